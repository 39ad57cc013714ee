import { Component, effect, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { BackButton } from '../../../device';
import { AppBaseComponent } from '../../appbase';
import { MultiLingualService, MultilingualModule } from '../../appservices/multilingual';
import { MultiTenancy } from '../../appservices/multitenancy';
import { WalkthroughService } from '../../appservices/walkthrough';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { kept } from '../../appsessionobjects/kept';
import { AppGuard } from '../../auth/guards';
import { Icon } from '../../icon';
import { pageKind } from '../../pagekind';
import type { NotificationItem } from './notification';
import { NotificationsComponent } from './notifications';
import { NotificationService } from './notificationservice';
import { screenPaths } from '../../learning/modules';
import { AccountMenu } from './accountmenu';
import { Avatar } from './avatar';
import { CartButton } from './cartbutton';
import { storeDateTime } from './headerrules';
import { ProjectLogo } from '../../shared/projectlogo';
import { SearchBox } from './searchbox';
import { SideMenu } from './sidemenu';

const NOTIFICATIONS = 5;

type Panel = 'account' | 'notifications';

/** The bar above every signed-in page. */
@Component({
  selector: 'app-header-nav',
  imports: [
    AccountMenu,
    Avatar,
    CartButton,
    Icon,
    MultilingualModule,
    NotificationsComponent,
    ProjectLogo,
    SearchBox,
  ],
  templateUrl: './headernav.html',
  styleUrl: './headernav.css',
  host: {
    id: 'desktopWidth',
    '(document:keydown.escape)': 'escapePanel()',
    '(focusout)': 'focusMoved($event)',
  },
})
export class HeaderNavComponent extends AppBaseComponent {
  private readonly _multiLingual = inject(MultiLingualService);
  private readonly _multiTenancy = inject(MultiTenancy);
  private readonly _notification = inject(NotificationService);
  private readonly _walkthrough = inject(WalkthroughService);
  private readonly guard = inject(AppGuard);
  private readonly translate = inject(TranslateService);
  protected readonly menu = inject(SideMenu);

  protected readonly hasSearch = screenPaths().has('global');
  protected readonly panel = signal<Panel | undefined>(undefined);
  protected readonly fullName = this._base.session(enAppSession.full_name);
  protected readonly isShoppingCartEnabled = signal(false);
  protected readonly badge = this._notification.badge;
  protected readonly notificationData = signal<readonly NotificationItem[] | null | undefined>(undefined);
  protected readonly notificationCount = NOTIFICATIONS;
  /** Where the mouse was last seen in the panel. */
  protected pointer?: PointerEvent;

  constructor() {
    super();
    void this.start();
    const backButton = inject(BackButton);
    effect((onCleanup) => {
      // On a phone the panels cover the page, which stays.
      if (this.panel()) onCleanup(backButton.register(1000, () => this.closePanel()));
    });
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationStart),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.closePanel());
    this._base._commonService.eventAnnouced$.pipe(takeUntilDestroyed()).subscribe((text) => {
      if (text === 'reset language') void this._multiLingual.initLanguage();
    });
  }

  private async start(): Promise<void> {
    const { _appSessionObject, _commonService } = this._base;
    await _commonService.isAppInitialized();
    _commonService.init();
    void this._multiTenancy.setProjetIconTitle();
    const modules = await _appSessionObject.getDomainSetting('chkModules');
    this.isShoppingCartEnabled.set(modules.some(({ SwitchValue }) => SwitchValue === 'Shopping Cart'));
  }

  /** The logo leads home. */
  protected async redirectlogo(click: Event): Promise<void> {
    click.preventDefault();
    if (pageKind().admin) return location.assign('/admin/index');
    const isExperience = this._multiTenancy.rbtInterface.toUpperCase() === 'LXP';
    await this._base._navigation.navigate([isExperience ? '/home' : await this.guard.getDefaultUrl()]);
  }

  /** The bell. Opening it for the first time since there was something new is reported to the server. */
  protected notificationDrop(): void {
    const { _commonService, _modalService } = this._base;
    this.toggle('notifications');
    if (this.panel() !== 'notifications') return;
    if (!_commonService.isOnLine()) _modalService.error(this.translate.instant('Please check Internet.'));
    else if ((kept.get('notificationFirstClick') ?? '0') === '0') this.reportFirstLook();
    this.badge.set('');
    this.getNotification();
  }

  private reportFirstLook(): void {
    const now = storeDateTime(new Date());
    this._walkthrough
      .postNotificationStoreDateTime(
        this._base.session(enAppSession.id),
        this._base.session(enAppSession.domainID),
        now,
      )
      .subscribe({ error: () => undefined });
    kept.set('notificationFirstClick', '1');
    kept.set('notificationDateTime', now);
  }

  private getNotification(): void {
    const domainId = this._base.session(enAppSession.domainID);
    this._notification.getNotificationList(domainId, 'User', NOTIFICATIONS).subscribe({
      next: (rows) => this.notificationData.set(rows),
      error: (error: unknown) => {
        this.notificationData.set(null);
        this._base._globalErrorHandler.logError(
          error,
          'NotificationsModule',
          'NotificationsComponent',
          'getNotification()',
          location.href,
        );
      },
    });
  }

  /** A finger that is lifted, or a mouse below which the panel shrinks, leaves it too but has not gone elsewhere. */
  protected pointerLeft({ pointerType, clientX, clientY }: PointerEvent): void {
    const hasMoved = this.pointer?.clientX !== clientX || this.pointer.clientY !== clientY;
    if (pointerType === 'mouse' && hasMoved) this.closePanel();
  }

  protected menuOpen(): void {
    this.menu.isOpen.set(true);
  }

  protected toggle(panel: Panel): void {
    this.panel.update((open) => (open === panel ? undefined : panel));
  }

  /** The focus returns to the button that opened the panel. In Safari a mouse gives it to no button. */
  protected escapePanel(): void {
    if (!this.panel()) return;
    document.querySelector<HTMLElement>('.holder > [aria-expanded="true"]')?.focus();
    this.closePanel();
  }

  /** A panel that the keyboard has left would cover the page. */
  protected focusMoved({ target, relatedTarget }: FocusEvent): void {
    const holder = (target as Element).closest('.holder');
    if (relatedTarget && !holder?.contains(relatedTarget as Node)) this.closePanel();
  }

  protected closePanel(): void {
    this.panel.set(undefined);
  }
}
