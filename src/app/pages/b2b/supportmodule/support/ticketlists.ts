import { computed, inject, Service, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppBase } from '../../../../appbase';
import { SupportService, type Ticket, ticketRows, type TicketType } from '../supportservice';

const STEP = 20;

/** The learner's tickets, those of one kind at a time. It outlives the support screen: the way back leads to what was open. */
@Service({ autoProvided: false })
export class TicketLists {
  private readonly _base = inject(AppBase);
  private readonly _supportservices = inject(SupportService);
  /** How many rows the last request asked for. */
  private count = 0;
  private latest = 0;

  readonly type = signal<TicketType>('PENDING');
  /** Undefined until they are there. */
  readonly data = signal<readonly Ticket[] | undefined>(undefined);
  readonly hasFailed = signal(false);
  readonly hasMore = signal(false);
  readonly state = computed(() => {
    if (this.hasFailed()) return 'failed';
    const data = this.data();
    return !data ? 'loading' : data.length ? 'ready' : 'empty';
  });

  /** What was listed before would stand under the wrong name. */
  choose(type: TicketType): void {
    if (type !== this.type() || this.hasFailed()) this.data.set(undefined);
    this.type.set(type);
    this.hasFailed.set(false);
  }

  /** Each request asks for more rows than the one before. Only the newest one's answer counts. */
  async getTicket(type: TicketType): Promise<void> {
    this._base.log('SUPPORTDETAILS', 'SUPPORTMODULE', 'GETTICKETDETAILS', 'TICKETSUCCESS');
    this.choose(type);
    this.count += STEP;
    const { count } = this;
    const load = ++this.latest;
    const request = this._supportservices.getTicketTypePendingClose(this._base.domainId, count, type);
    try {
      const reply = await firstValueFrom(request);
      if (load !== this.latest) return;
      const rows = ticketRows<Ticket>(reply).filter((row) => row.ISubjectDetails_ID);
      this.data.set(rows);
      this.hasMore.set(rows.length >= count);
    } catch (error) {
      if (load === this.latest) this.hasFailed.set(true);
      this.logError(error, 'getTicket()');
    }
  }

  /** Says whether the server took it. */
  async approveTicket({ ISubjectDetails_ID }: Ticket): Promise<boolean> {
    this._base.log('SUPPORTDETAILS', 'SUPPORTMODULE', 'APPROVEDTICKETS', 'TICKETSUCCESS');
    const closing = this._supportservices.postTicketManageClosed(this._base.domainId, ISubjectDetails_ID);
    try {
      await firstValueFrom(closing);
      return true;
    } catch (error) {
      this.logError(error, 'approveTicket()');
      return false;
    }
  }

  private logError(error: unknown, operation: string): void {
    this._base._globalErrorHandler.logError(
      error,
      'supportmodule',
      'support.component',
      operation,
      location.href,
    );
  }
}
