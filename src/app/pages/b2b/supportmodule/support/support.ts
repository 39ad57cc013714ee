import { afterNextRender, Component, DestroyRef, inject, Injector, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationSkipped, Router, RouterLink, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { AppBaseComponent } from '../../../../appbase';
import { PageCodes } from '../../../../appservices/logging/pagecodes';
import { openScreen } from '../../../../appservices/openscreen';
import { kept } from '../../../../appsessionobjects/kept';
import { Icon } from '../../../../icon';
import { AlertComponent } from '../../../../messages/alert';
import { ShownDay } from '../../../../learning/shownday';
import { ListPage } from '../../../../shared/listpage/listpage';
import { statusName } from '../conversation/messages';
import { Outbox } from '../outbox';
import type { Ticket, TicketType } from '../supportservice';
import { RaiseTicket } from './raiseticket';
import { TicketLists } from './ticketlists';

/** The server needs a moment until its lists have changed. */
const SETTLING_MS = 1000;

/** The learner's questions to the support departments, and the form for a new one. */
@Component({
  selector: 'app-Header-support',
  imports: [AlertComponent, Icon, ListPage, RaiseTicket, RouterLink, RouterOutlet, ShownDay, TranslatePipe],
  templateUrl: './support.html',
  styleUrl: './support.css',
})
export class SupportComponent extends AppBaseComponent {
  protected readonly lists = inject(TicketLists);
  private readonly injector = inject(Injector);

  protected readonly tabs = [
    { type: 'PENDING', id: 'pending', name: 'PENDINGTICKETS' },
    { type: 'CLOSED', id: 'closed', name: 'CLOSEDTICKETS' },
    { type: undefined, id: 'raise', name: 'RAISETICKET' },
  ] as const;
  protected readonly emptiness = {
    PENDING: { heading: 'NOPENDINGTICKETS', text: 'PENDINGTICKETSHOWTO', action: 'RAISETICKET' },
    CLOSED: { heading: 'NOCLOSEDTICKETS', text: 'CLOSEDTICKETSHOWTO' },
  };
  /** The tab of the form is open. */
  protected readonly isRaising = signal(false);
  /** Taken in the header, to go along with the next ticket. */
  protected readonly screenshot = signal('');
  /** The tickets that are being closed. */
  protected readonly closing = signal<readonly Ticket[]>([]);

  protected readonly isCovered = openScreen({
    page: PageCodes.PG_B2B_USER_SUPPORT_SUPPORT,
    log: ['SUPPORTDETAILS', 'SUPPORTMODULE', 'TICKETLODE', 'TICKETSUCCESS'],
    trail: () => [
      {
        label: 'SUPPORT',
        address: '/support',
        title: 'SUPPORT',
        module: 'support',
        icon: 'breadCrumb_support',
        isRoot: true,
      },
    ],
    enter: () => {
      this.takeScreenshot();
      void this.lists.getTicket(this.lists.type());
    },
  });
  private settling?: ReturnType<typeof setTimeout>;

  constructor() {
    super();
    inject(DestroyRef).onDestroy(() => clearTimeout(this.settling));
    const { currentNavigation, lastSuccessfulNavigation } = inject(Router);
    const way = currentNavigation() ?? lastSuccessfulNavigation();
    if (way?.extras.info !== 'back') this.lists.choose('PENDING');
    inject(Outbox)
      .sent.pipe(takeUntilDestroyed())
      .subscribe(({ texts }) => this.tellInList(texts.sent));
    // A screenshot of this very screen leads to where the learner is.
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationSkipped),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.takeScreenshot());
  }

  protected open(type: TicketType | undefined): void {
    this.isRaising.set(!type);
    if (type) void this.lists.getTicket(type);
  }

  protected async approveTicket(ticket: Ticket): Promise<void> {
    if (this.closing().includes(ticket)) return;
    this._base._alertService.dismiss();
    this.closing.update((others) => [...others, ticket]);
    if (!(await this.lists.approveTicket(ticket))) {
      this.closing.update((all) => all.filter((one) => one !== ticket));
      return this._base._alertService.error('TICKETNOTCLOSED');
    }
    this.reloadSoon();
  }

  /** Whoever sent something and went on to look at her tickets. */
  private tellInList(text: string): void {
    if (this.isCovered() || this.isRaising()) return;
    this._base._alertService.success(text);
    this.reloadSoon();
  }

  private reloadSoon(): void {
    clearTimeout(this.settling);
    this.settling = setTimeout(() => void this.reload(), SETTLING_MS);
  }

  /** A ticket that was closed takes the focus with it. */
  private async reload(): Promise<void> {
    const type = this.lists.type();
    await this.lists.getTicket(type);
    const tab = () => document.getElementById(type.toLowerCase());
    const isLost = () => document.activeElement === document.body;
    afterNextRender(() => isLost() && tab()?.focus(), { injector: this.injector });
  }

  /** The links do the rest. */
  protected logOpening(action: string): void {
    this._base.log('SUPPORTDETAILS', 'SUPPORTMODULE', action, 'TICKETSUCCESS');
  }

  protected readonly statusName = statusName;

  private takeScreenshot(): void {
    this.screenshot.set(kept.get('screen-shot') ?? '');
    if (this.screenshot()) this.isRaising.set(true);
  }
}
