import { Component, computed, inject, input, output, resource } from '@angular/core';
import { form, validate } from '@angular/forms/signals';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { DeviceInfo } from '../../../../../device';
import { AppBaseComponent } from '../../../../appbase';
import { stillShown } from '../../../../appservices/openscreen';
import { kept } from '../../../../appsessionobjects/kept';
import { Icon } from '../../../../icon';
import { rowsOf } from '../../../../model/rowsof';
import { draft } from '../../../../shared/draft';
import { mistake, SignalField } from '../../../../shared/field/signalfield';
import { Attachments } from '../attachments';
import { FilePicker } from '../filepicker';
import { Outbox } from '../outbox';
import { type Department, SupportService, type SupportTicket } from '../supportservice';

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
  private readonly outbox = inject(Outbox);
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

  constructor() {
    super();
    this.outbox.sent
      .pipe(takeUntilDestroyed())
      .subscribe(({ ticket }) => !ticket && this.isStillShown() && this.goOn());
  }

  protected cancel(): void {
    this._base.log('SUPPORTDETAILS', 'SUPPORTMODULE', 'TICKETCANCEL', 'TICKETSUCCESS');
    // What is on its way may not arrive.
    if (!this.typed.isSending()) {
      this.typed.text.set(NOTHING);
      this.typed.file.set(undefined);
    }
    this.goHome();
  }

  protected removeScreenshot(): void {
    kept.remove('screen-shot');
    this.screenshotGone.emit();
  }

  /** Says whether the server has taken it. */
  private async submit({ DepartmentID, Subject, description }: typeof NOTHING): Promise<boolean> {
    const screenshot = this.screenshot();
    const file = this.typed.file();
    const ticket = {
      Subject,
      description: description + this.deviceConfig(),
      DepartmentID: DepartmentID || 0,
      DomainID: this._base.domainId,
    };
    const isSent = await this.outbox.send({
      ticket: '',
      attachment: () =>
        screenshot ? this.attachments.sendScreenshot(screenshot) : this.attachments.send(file, TYPES),
      post: (FileURL) => this.SavData({ FileURL, ...ticket }),
      texts: { sent: 'TICKETRAISEDSUCCESS', notSent: 'TICKETNOTSENT', unknown: 'TICKETMAYBESENT' },
    });
    if (isSent && screenshot) kept.remove('screen-shot');
    return isSent;
  }

  private SavData(ticket: SupportTicket): Observable<unknown> {
    this._base.log('SUPPORTDETAILS', 'SUPPORTMODULE', 'TICKETSUBMITE', 'TICKETSUCCESS');
    return this.supportMode() === 'Normal'
      ? this._supportservices.postTicketMiniSupport(ticket)
      : this._supportservices.postTicketFullSupport(ticket);
  }

  private goOn(): void {
    this._base._alertService.success('TICKETRAISEDSUCCESS');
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
