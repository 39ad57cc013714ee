import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  output,
  signal,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { finalize, type Observable, type Subscription } from 'rxjs';
import { Network } from '../../../device';
import { AppBase } from '../../appbase';
import { EventCodes } from '../../appservices/logging/eventcodes';
import { PageCodes } from '../../appservices/logging/pagecodes';
import { MultiTenancy } from '../../appservices/multitenancy';
import { kept } from '../../appsessionobjects/kept';
import { Icon } from '../../icon';
import { moduleNamed, screenPaths } from '../../learning/modules';
import { badgeText, type NotificationCategoryCount, type NotificationItem } from './notification';
import { NotificationService } from './notificationservice';

const PAGE_SIZE = 5;

/** The content of the header's notification panel. It also sets the number on the bell. */
@Component({
  selector: 'app-Header-notification',
  imports: [Icon, TranslatePipe],
  templateUrl: './notifications.html',
  styleUrl: './notifications.css',
  host: { tabindex: '-1', '(document:visibilitychange)': 'recount()' },
})
export class NotificationsComponent {
  /**
   * The learner's own newest notifications: undefined while they are on their way, null when they did not come. Each new
   * list starts the panel anew.
   */
  readonly notificationData = input<readonly NotificationItem[] | null>();
  readonly count = input(PAGE_SIZE);
  /** The panel has done its work. */
  readonly closed = output();

  private readonly _base = inject(AppBase);
  private readonly _notification = inject(NotificationService);
  private readonly injector = inject(Injector);
  private readonly panel = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly screens = screenPaths();
  private request?: Subscription;

  protected readonly moduleNamed = moduleNamed;
  protected readonly countAndCategory = signal<readonly NotificationCategoryCount[]>([]);
  protected readonly rows = linkedSignal(() => this.notificationData());
  /** Some come without a text. */
  protected readonly shown = computed(() => this.rows()?.filter(({ Massage }) => Massage));
  protected readonly currentCategory = linkedSignal({
    source: this.notificationData,
    computation: () => 'User',
  });
  /** For how many rows the server was asked that are shown. */
  protected readonly wanted = linkedSignal({
    source: () => ({ rows: this.notificationData(), count: this.count() }),
    computation: ({ count }) => count,
  });
  protected readonly isBusy = signal(false);

  constructor() {
    // On the bell may still stand what the last learner had.
    this._notification.badge.set('');
    if (inject(MultiTenancy).isCompleteVersion !== 'yes') return;
    void this.start();
    // A phone may have been started without one.
    const unwatch = inject(Network).onChange((change) => {
      if (change === 'returned' && !this.countAndCategory().length) this.getNotificationCount();
    });
    inject(DestroyRef).onDestroy(unwatch);
  }

  getNotificationCount(): void {
    this._notification.getNotificationCount(this._base.domainId).subscribe({
      next: (counts) => {
        if (counts.length) this.countAndCategory.set(counts);
        this.displayNotificationOnBellIcon(counts[0]?.NotificationCount);
      },
      error: (error: unknown) =>
        this.logError(error, 'NotificationsModule', 'NotificationsComponent', 'getNotificationCount'),
    });
  }

  /** She may have read some of them on another device. A bell that she has rung stays silent. */
  protected recount(): void {
    if (!document.hidden && this._notification.badge()) this.getNotificationCount();
  }

  displayNotificationOnBellIcon(count = 0): void {
    // The header reports the first look at new notifications.
    if (count || !kept.get('notificationDateTime')) {
      kept.set('notificationFirstClick', '0');
    }
    this._notification.badge.set(badgeText(count));
  }

  getNotification(category = 'User', count = PAGE_SIZE): void {
    this.logActivity('Get notification data ');
    if (category !== this.currentCategory() || !this.rows()) {
      this.currentCategory.set(category);
      this.rows.set(undefined);
    }
    // A late reply must not show its rows below another tab.
    this.request?.unsubscribe();
    this.request = this._notification.getNotificationList(this._base.domainId, category, count).subscribe({
      next: (rows) => {
        const before = this.shown()?.length ?? 0;
        this.rows.set(rows);
        if (count > this.wanted()) this.focusRow(before);
        this.wanted.set(count);
      },
      error: (error: unknown) => {
        if (!this.rows()) this.rows.set(null);
        this.logError(error, 'NotificationsModule', 'NotificationsComponent', 'getNotification()');
      },
    });
  }

  viewMoreNotification(): void {
    this.logActivity('View notifications');
    this.getNotification(this.currentCategory(), this.wanted() + PAGE_SIZE);
  }

  /** The button that the learner has pressed goes down with the list, or away. */
  private focusRow(at: number): void {
    const focus = () =>
      (this.panel.querySelectorAll<HTMLElement>('.row__text button')[at] ?? this.panel).focus();
    afterNextRender({ write: focus }, { injector: this.injector });
  }

  setNotification(id: number): void {
    this.logActivity('Set notification ');
    const body = { DomainID: this._base.domainId, NotificationID: id };
    this.change(this._notification.notificationIsRead(body), 'setNotification');
  }

  deleteNotification(id: number): void {
    this.logActivity('Delete notification');
    // The row would take the focus with it.
    this.panel.focus({ preventScroll: true });
    const body = { DomainID: this._base.domainId, NotificationID: id };
    this.change(this._notification.notificationRemove(body), 'deleteNotification');
  }

  /** Opens the module's start page, if the module has one here. */
  redirectnavigate(module: string): void {
    this.logActivity('Redirect to selected LI');
    this._base._loggingService.triggerEvent(
      PageCodes.PG_B2B_USER_NOTIFICATION,
      EventCodes.EVT_REDIRECT_LI,
      'Success',
      '',
      module,
      '',
      false,
      module,
    );
    this.wanted.set(PAGE_SIZE);
    const target = moduleNamed(module);
    if (!target || !this.screens.has(target.path)) return;
    void this._base._navigation.navigate([target.path]);
    this.closed.emit();
  }

  protected open({ Module, Ref_Notification_ID }: NotificationItem): void {
    this.redirectnavigate(Module);
    this.setNotification(Ref_Notification_ID);
  }

  private async start(): Promise<void> {
    await this._base._commonService.isAppInitialized();
    this.getNotificationCount();
    this._base._loggingService.savePageSession(PageCodes.PG_B2B_USER_NOTIFICATION);
  }

  private change(request: Observable<unknown>, functionName: string): void {
    this.isBusy.set(true);
    request.pipe(finalize(() => this.isBusy.set(false))).subscribe({
      next: () => this.getNotification(this.currentCategory(), this.wanted()),
      error: (error: unknown) => this.logError(error, 'notification', 'notifications', functionName),
    });
  }

  private logActivity(text: string): void {
    this._base._loggingService.SendActivityData(
      PageCodes.PG_B2B_USER_NOTIFICATION,
      'Click',
      'notification',
      'button',
      'Button clicked',
      text,
    );
  }

  private logError(error: unknown, module: string, component: string, functionName: string): void {
    this._base._globalErrorHandler.logError(error, module, component, functionName, location.href);
  }
}
