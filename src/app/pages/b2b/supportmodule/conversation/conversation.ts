import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { form, validate } from '@angular/forms/signals';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { Windows } from '../../../../../device';
import { AppBaseComponent } from '../../../../appbase';
import { PageCodes } from '../../../../appservices/logging/pagecodes';
import { addressOfScreen, openScreen, stillShown } from '../../../../appservices/openscreen';
import { enAppSession } from '../../../../appsessionobjects/enappsession';
import { Icon } from '../../../../icon';
import { AlertComponent } from '../../../../messages/alert';
import { shownDay, shownTime } from '../../../../learning/dates';
import { draft } from '../../../../shared/draft';
import { mistake, SignalField } from '../../../../shared/field/signalfield';
import { ListState } from '../../../../shared/liststate/liststate';
import { Attachments } from '../attachments';
import { FilePicker } from '../filepicker';
import { Outbox } from '../outbox';
import { TicketLists } from '../support/ticketlists';
import { SupportService, type Ticket, type TicketConversationEntry, ticketRows } from '../supportservice';
import { getDocIcon, kindOf, statusName } from './messages';

const TYPES = [
  'image/jpeg',
  'image/jpg',
  'image/png',
  'image/gif',
  'text/plain',
  'audio/x-ms-wma',
  'audio/mp3',
  'application/msword',
  'application/x-shockwave-flash',
  'application/vnd.ms-excel',
  'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  'application/vnd.ms-powerpoint',
  'application/pdf',
  'video/quicktime',
];
const STEP = 20;
/** The server needs a moment until the reply stands in the conversation. */
const SETTLING_MS = 1000;

/** What the three ways to open a ticket differ in, by the first part of their address. */
const WAYS = {
  ticketdetails: {
    page: PageCodes.PG_B2B_USER_SUPPORT_TICKETDETAILS,
    crumb: 'Pending Tickets',
    heading: 'TICKETSNO',
    log: 'TICKETDETAILS',
    status: 'InProgress',
    success: 'TICKETCONVERSASUCCESS',
    closedOn: '',
  },
  reopenticketdetails: {
    page: PageCodes.PG_B2B_USER_SUPPORT_REOPENTICKETDETAILS,
    crumb: 'Closed Tickets',
    heading: 'RETICKETSNO',
    log: 'REOPENTICKET',
    status: 'Reopen',
    success: 'TICKETREOPENSUCCESS',
    closedOn: 'TICKETCLISEDON',
  },
  closedticketdetails: {
    page: PageCodes.PG_B2B_USER_SUPPORT_CLOSEDTICKETDETAILS,
    crumb: 'Closed Tickets Details',
    heading: 'RETICKETSNO',
    log: 'REOPENTICKET',
    status: undefined,
    success: '',
    closedOn: 'Ticket closed on',
  },
} as const;

/** What the learner and a support department have written about one ticket, and the form to go on with it. */
@Component({
  selector: 'app-ticketdetails',
  imports: [AlertComponent, FilePicker, Icon, ListState, SignalField, TranslatePipe],
  templateUrl: './conversation.html',
  styleUrl: './conversation.css',
})
export class TicketConversation extends AppBaseComponent {
  private readonly _supportservices = inject(SupportService);
  private readonly attachments = inject(Attachments);
  private readonly lists = inject(TicketLists);
  private readonly outbox = inject(Outbox);
  private readonly route = inject(ActivatedRoute);
  private readonly translate = inject(TranslateService);
  private readonly windows = inject(Windows);

  private readonly address = this.route.snapshot.url.map(({ path }) => path);
  protected readonly way = WAYS[this.address[0] as keyof typeof WAYS];
  private readonly ticketId = this.address[1];
  /** How many messages the last request asked for. */
  private count = 0;
  private readonly isStillShown = stillShown();

  protected readonly conversation = signal<readonly TicketConversationEntry[] | undefined>(undefined);
  protected readonly hasFailed = signal(false);
  /** Says what the ticket is. */
  protected readonly first = computed(() => this.conversation()?.[0]);
  protected readonly messages = computed(() => {
    const language = this.translate.getCurrentLang() ?? 'en';
    return (this.conversation() ?? []).map((entry) => ({
      entry,
      kind: kindOf(entry),
      // Details of a device stand behind what the learner wrote, which may be nothing.
      text: entry.Description?.trim(),
      day: shownDay(entry.CreatedDateTime, language),
      time: shownTime(entry.CreatedDateTime, language),
      icon: getDocIcon(entry.Filepath),
      file: entry.Filepath && this.fileAddress(entry.Filepath),
      status: statusName(entry.Status),
    }));
  });

  protected readonly types = TYPES;
  protected readonly typed = draft(
    () => `reply ${this.ticketId}`,
    () => ({ description: '' }),
  );
  protected readonly reply = form(
    this.typed.text,
    ({ description }) =>
      validate(description, ({ value }) => mistake(value().trim() ? undefined : 'FIELDREQUIRED')),
    { submission: { action: () => this.typed.send((text) => this.submit(text)) } },
  );

  constructor() {
    super();
    openScreen({
      page: this.way.page,
      log: [this.way.log, 'SUPPORTMODULE', 'TICKETLODE', 'TICKETSUCCESS'],
      trail: () => [
        {
          label: this.way.crumb,
          address: addressOfScreen(this.route),
          title: 'SUPPORT',
          module: 'support',
          icon: 'breadCrumb_support',
        },
      ],
    });
    // The way back leads to its list, also for who came by a link.
    this.lists.choose(this.way.status === 'InProgress' ? 'PENDING' : 'CLOSED');
    void this.load();
    this.outbox.sent
      .pipe(takeUntilDestroyed())
      .subscribe(({ ticket }) => ticket === this.ticketId && this.isStillShown() && this.goOn());
  }

  /** Each request asks for more messages than the one before, until there are no more. */
  protected async load(): Promise<void> {
    this.count += STEP;
    this.hasFailed.set(false);
    try {
      const request = this._supportservices.getTicketDetails(this._base.domainId, this.count, this.ticketId);
      const entries = ticketRows<TicketConversationEntry>(await firstValueFrom(request));
      this.conversation.set(entries);
      if (entries.length >= this.count) await this.load();
    } catch (error) {
      this.hasFailed.set(!this.conversation());
      this.logError(error, 'getTicketDetails()');
    }
  }

  protected onNavigate(click: Event): void {
    click.preventDefault();
    this.windows.openSystemBrowser((click.currentTarget as HTMLAnchorElement).href);
  }

  protected cancel(): void {
    this._base.log(this.way.log, 'SUPPORTMODULE', 'TICKETCANCEL', 'TICKETSUCCESS');
    void this._base._navigation.navigate(['/index']);
  }

  protected allTickets(): void {
    void this._base._navigation.navigate(['/support']);
  }

  /** Says whether the server has taken it. */
  private async submit({ description }: { readonly description: string }): Promise<boolean> {
    const ticket = this.first();
    const { status, success } = this.way;
    if (!ticket || !status) return false;
    const file = this.typed.file();
    return this.outbox.send({
      ticket: this.ticketId,
      attachment: () => this.attachments.send(file, TYPES),
      post: (fileUrl) => this.SavData(ticket, status, description, fileUrl),
      texts: { sent: success, notSent: 'REPLYNOTSENT', unknown: 'REPLYMAYBESENT' },
      lookAgain: () => this.lookAgain(),
    });
  }

  /** Where only the answer was lost, the reply stands there. A ticket that the desk has closed meanwhile takes none. */
  private async lookAgain(): Promise<boolean> {
    if (!this.isStillShown()) return false;
    await this.load();
    const isClosed = this.conversation()?.at(-1)?.Status === 'Closed';
    if (!isClosed || this.way.status !== 'InProgress' || !this.isStillShown()) return false;
    this._base._alertService.warning('CLOSEDMEANWHILE', true);
    // What she wrote waits there.
    return this._base._navigation.navigate(['/support', 'reopenticketdetails', this.ticketId]);
  }

  private SavData(
    { ISubjectDetails_ID: id }: Ticket,
    status: 'InProgress' | 'Reopen',
    description: string,
    fileUrl: string,
  ): Observable<unknown> {
    this._base.log(this.way.log, 'SUPPORTMODULE', 'TICKETSUBMITE', 'TICKETSUCCESS');
    const { domainId } = this._base;
    return this._supportservices.postTicketConversation(domainId, id, status, description, fileUrl);
  }

  private goOn(): void {
    const { status, success } = this.way;
    const { _alertService, _navigation } = this._base;
    if (status === 'InProgress') {
      _alertService.success(success);
      setTimeout(() => this.isStillShown() && this.load(), SETTLING_MS);
      return;
    }
    // The ticket is among the pending ones again.
    this.lists.choose('PENDING');
    _alertService.success(success, true);
    void _navigation.navigate(['/support']);
  }

  private fileAddress(path: string): string {
    const { _commonService } = this._base;
    const home = this._base.session(enAppSession.domainUrl);
    return _commonService.downloadUrlPrepare(_commonService.getProcessedUrl(home, path));
  }

  private logError(error: unknown, operation: string): void {
    const { _globalErrorHandler } = this._base;
    _globalErrorHandler.logError(error, 'supportmodule', 'ticketdetails.component', operation, location.href);
  }
}
