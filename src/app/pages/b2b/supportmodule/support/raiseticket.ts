import { Component, computed, inject, input, output, resource, signal } from '@angular/core';
import { form, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { DeviceInfo } from '../../../../../device';
import { inTime } from '../../../../api/intime';
import { AppBaseComponent } from '../../../../appbase';
import { stillShown } from '../../../../appservices/openscreen';
import { kept } from '../../../../appsessionobjects/kept';
import { Icon } from '../../../../icon';
import { rowsOf } from '../../../../model/rowsof';
import { draft } from '../../../../shared/draft';
import { mistake, SignalField } from '../../../../shared/field/signalfield';
import { Attachments } from '../attachments';
import { FilePicker } from '../filepicker';
import { type Department, SupportService } from '../supportservice';

const TYPES = [
  'image/jpeg',
  'image/jpg',
  'image/png',
  'image/gif',
  'application/msword',
  'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  'application/pdf',
];
/** Time to read that the ticket was sent. */
const READING_MS = 1300;
const NOTHING = { DepartmentID: '', Subject: '', description: '' };

/** The form for a new ticket. With a screenshot it can go out as it is, and tells about the device. */
@Component({
  selector: 'app-raiseticket',
  imports: [FilePicker, Icon, SignalField, TranslatePipe],
  templateUrl: './raiseticket.html',
  styles: `
    img {
      display: block;
      max-inline-size: 100%;
      max-block-size: 40dvh;
      border: 1px solid var(--line);
      border-radius: var(--radius-m);
    }
    figure {
      display: grid;
      gap: var(--space-1);
      justify-items: start;
    }
    figure .btn {
      margin-inline-start: calc(-1 * var(--space-4));
    }
    pre {
      margin: 0;
      font: inherit;
      white-space: pre-wrap;
      overflow-wrap: anywhere;
    }
    summary {
      min-block-size: var(--touch);
      align-content: center;
      cursor: pointer;
    }
  `,
})
export class RaiseTicket extends AppBaseComponent {
  /** A data address, or empty. */
  readonly screenshot = input.required<string>();
  readonly screenshotGone = output();

  private readonly _supportservices = inject(SupportService);
  private readonly attachments = inject(Attachments);
  private readonly device = inject(DeviceInfo);
  private readonly isStillShown = stillShown();

  /** "Normal" stands for the small support: one desk, and the learner goes on learning afterwards. */
  private readonly supportMode = computed(() => {
    const [setting] = this._base._appSessionObject.domainSetting('rbtSupportModule');
    return this.screenshot() ? 'Normal' : setting.SwitchValue;
  });
  protected readonly ddlDepartment = resource({
    params: () => this.supportMode(),
    loader: ({ params }) => this.departmentDropdownBind(params),
    defaultValue: [],
  });
  protected readonly deviceConfig = computed(() => (this.screenshot() ? this.describeDevice() : ''));

  protected readonly types = TYPES;
  protected readonly file = signal<File | undefined>(undefined);
  protected readonly typed = draft(
    () => 'ticket',
    () => NOTHING,
  );
  protected readonly ticket = form(
    this.typed.text,
    ({ Subject, description }) => {
      const needs = (text: string, key: string) =>
        mistake(text.trim() || this.screenshot() ? undefined : key);
      validate(Subject, ({ value }) => needs(value(), 'SUBJECTREQUIRED'));
      validate(description, ({ value }) => needs(value(), 'DESCRIPTIONREQUIRED'));
    },
    { submission: { action: () => this.typed.send((text) => this.submit(text)) } },
  );

  protected cancel(): void {
    this._base.log('SUPPORTDETAILS', 'SUPPORTMODULE', 'TICKETCANCEL', 'TICKETSUCCESS');
    this.typed.text.set(NOTHING);
    this.goHome();
  }

  protected removeScreenshot(): void {
    kept.remove('screen-shot');
    this.screenshotGone.emit();
  }

  /** Says whether the server has taken it. */
  private async submit(typed: typeof NOTHING): Promise<boolean> {
    const { _alertService, _globalErrorHandler } = this._base;
    try {
      const address = this.screenshot()
        ? await this.attachments.sendScreenshot(this.screenshot())
        : await this.attachments.send(this.file(), TYPES);
      if (address === undefined) return false;
      await this.SavData(typed, address);
    } catch (error) {
      _globalErrorHandler.logError(error, 'supportmodule', 'support.component', 'submit()', location.href);
      _alertService.error('TICKETNOTSENT');
      return false;
    }
    if (this.isStillShown()) this.goOn();
    return true;
  }

  private async SavData(
    { DepartmentID, Subject, description }: typeof NOTHING,
    FileURL: string,
  ): Promise<void> {
    this._base.log('SUPPORTDETAILS', 'SUPPORTMODULE', 'TICKETSUBMITE', 'TICKETSUCCESS');
    const post = this.supportMode() === 'Normal' ? 'postTicketMiniSupport' : 'postTicketFullSupport';
    const ticket = {
      FileURL,
      Subject,
      description: description + this.deviceConfig(),
      DepartmentID: DepartmentID || 0,
      DomainID: this._base.domainId,
    };
    await inTime(this._supportservices[post](ticket));
    if (this.screenshot()) kept.remove('screen-shot');
  }

  private goOn(): void {
    this._base._alertService.success('TICKETRAISEDSUCCESS');
    this.file.set(undefined);
    if (this.supportMode() !== 'Normal') return;
    this.removeScreenshot();
    setTimeout(() => this.isStillShown() && this.goHome(), READING_MS);
  }

  private goHome(): void {
    void this._base._navigation.navigate(['/index']);
  }

  private async departmentDropdownBind(mode: string): Promise<Department[]> {
    try {
      const reply = await firstValueFrom(this._supportservices.getDepartment(this._base.domainId, mode));
      const departments = rowsOf<Department>(reply);
      const chosen = this.ticket.DepartmentID().value;
      // A ticket with a screenshot goes to other desks.
      if (!departments.some(({ DepartmentID }) => String(DepartmentID) === chosen())) chosen.set('');
      return departments;
    } catch (error) {
      const { _globalErrorHandler } = this._base;
      const operation = 'departmentDropdownBind()';
      _globalErrorHandler.logError(error, 'supportmodule', 'support.component', operation, location.href);
      return []; // The desk finds out itself whom the ticket concerns.
    }
  }

  private describeDevice(): string {
    const { osVersion = '', model = '', uuid = '', containerVersion = '' } = this.device;
    return [
      '\n\n\nDevice Configurations:\n',
      `Device OS Version = ${osVersion}`,
      `Device name = ${model}`,
      `Application Version = ${this._base._commonService.getVersion()}`,
      `Device UDID = ${uuid}`,
      `Container Version = ${containerVersion}`,
    ].join('\n');
  }
}
