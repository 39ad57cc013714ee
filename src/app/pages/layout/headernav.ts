import { Component, computed, type ElementRef, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationStart, Router } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';
import { Screen, Windows } from '../../../device';
import { toBase64 } from '../../../wire/base64';
import { keyAuthorization } from '../../../wire/signature';
import * as ApiConstant from '../../api/apiconstant';
import { ApiService } from '../../api/apiservice';
import { queryOf } from '../../api/queryof';
import { AppBaseComponent } from '../../appbase';
import { MultiLingualService, MultilingualModule } from '../../appservices/multilingual';
import { MultiTenancy } from '../../appservices/multitenancy';
import { UserSessionService } from '../../appservices/usersession';
import { WalkthroughService } from '../../appservices/walkthrough';
import { enAppSession, type SessionKey } from '../../appsessionobjects/enappsession';
import { AppGuard } from '../../auth/guards';
import { Helpers } from '../../helpers';
import { Icon } from '../../icon';
import { pageKind } from '../../pagekind';
import type { NotificationItem } from '../b2b/notificationmodule/model/notification';
import { NotificationsComponent } from '../b2b/notificationmodule/notifications';
import { NotificationService } from '../b2b/notificationmodule/services/notification';
import { initialsOf, type Order, openOrderSize, storeDateTime } from './headerrules';
import { ProjectLogo } from './projectlogo';
import { SideMenu } from './sidemenu';

/** The folder of the platform's own server under which it names uploaded photos. */
const PHOTO_FOLDER = /^[a-z]:[\\/]+[^\\/]+/i;

const NOTIFICATIONS = 5;

type Panel = 'account' | 'notifications';

/** The bar above every signed-in page. */
@Component({
  selector: 'app-header-nav',
  imports: [Icon, MultilingualModule, NotificationsComponent, ProjectLogo],
  templateUrl: './headernav.html',
  styleUrl: './headernav.css',
  host: { '(keydown.escape)': 'escapePanel()' },
})
export class HeaderNavComponent extends AppBaseComponent {
  private readonly _apiService = inject(ApiService);
  private readonly _multiLingual = inject(MultiLingualService);
  private readonly _multiTenancy = inject(MultiTenancy);
  private readonly _notification = inject(NotificationService);
  private readonly _userSession = inject(UserSessionService);
  private readonly _walkthrough = inject(WalkthroughService);
  private readonly guard = inject(AppGuard);
  private readonly router = inject(Router);
  private readonly screen = inject(Screen);
  private readonly windows = inject(Windows);
  protected readonly menu = inject(SideMenu);

  protected readonly mode = pageKind().admin ? 'admin' : 'user';
  protected readonly panel = signal<Panel | undefined>(undefined);

  protected readonly userImage = signal('');
  protected readonly hasImage = signal(false);
  protected readonly fullName = signal('');
  protected readonly emailID = signal('');
  protected readonly initials = computed(() => initialsOf(this.fullName()));

  protected readonly isAdmin = signal(false);
  protected readonly isAdvanceAdmin = signal(false);
  protected readonly isOldAdmin = signal(false);
  protected readonly hasManual = signal(false);
  protected readonly isShoppingCartEnabled = signal(false);
  protected readonly addtocardcount = signal(0);
  protected readonly isCompleteVersion = signal(true);
  private readonly offered = signal<ReadonlySet<string>>(new Set());

  protected readonly badge = this._notification.badge;
  protected readonly notificationData = signal<readonly NotificationItem[]>([]);
  protected readonly notificationCount = NOTIFICATIONS;

  /** Paths of the signed-in area that have a screen. */
  private readonly served = new Set(inject(ActivatedRoute).routeConfig?.children?.map(({ path }) => path));
  /** Pages that the organisation offers here, as far as they exist. */
  protected readonly pages = computed(() =>
    [
      { path: 'user/profile', label: 'PROFILE', icon: 'person' },
      { path: 'download', label: 'DOWNLOADS', icon: 'down' },
      { path: 'support', label: 'SUPPORT', icon: 'help' },
      { path: 'contact', label: 'CONTACTUS', icon: 'talk' },
    ].filter(({ path }) => this.offered().has(path) && this.served.has(path)),
  );
  protected readonly canReportPicture = computed(
    () => this.offered().has('screenshot') && this.served.has('support'),
  );

  private readonly bar = viewChild.required<ElementRef<HTMLElement>>('bar');

  constructor() {
    super();
    void this.start();
    this.router.events
      .pipe(
        filter((event) => event instanceof NavigationStart),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.closePanel());
    this._base._commonService.eventAnnouced$.pipe(takeUntilDestroyed()).subscribe((text) => {
      if (text === 'reset language') void this._multiLingual.initLanguage();
      if (text === 'reset addtocart count') void this.showshoppingcartcout();
    });
  }

  private async start(): Promise<void> {
    await this._base._commonService.isAppInitialized();
    this._base._commonService.init();
    this.isCompleteVersion.set(this._multiTenancy.isCompleteVersion !== 'no' || this.mode === 'admin');
    await Promise.all([this.readSettings(), this.loadUserDetails()]);
  }

  private async readSettings(): Promise<void> {
    const modules = await this.options('chkModules');
    this.isShoppingCartEnabled.set(modules.includes('Shopping Cart'));
    const manuals = await this.options('chkUsermanual');
    this.hasManual.set(manuals.includes(this.mode === 'admin' ? 'Admin Side' : 'User Side'));
    const views = (await this.options('chkAdminViewTemplate')).map((view) => view.toLowerCase());
    this.isAdvanceAdmin.set(views.includes('advance admin view'));
    this.isOldAdmin.set(views.includes('old admin view'));

    const isProfileHidden =
      this.session(enAppSession.hideProfile) === 'true' && (await this.isOn('txtHideProfileForSSO'));
    const offers = {
      'user/profile': !isProfileHidden,
      download: this._base._commonService.isMobile() && (await this.isOn('rbtShowManageDownloads')),
      support: modules.includes('IMS'),
      contact: await this.isOn('rbtShowContactUs'),
      screenshot: await this.isOn('rbtTakeScreenshots'),
    };
    this.offered.set(new Set(Object.entries(offers).flatMap(([name, isOffered]) => (isOffered ? name : []))));
  }

  private async loadUserDetails(): Promise<void> {
    this.userImage.set(this.session(enAppSession.UserPhoto).replace(PHOTO_FOLDER, ''));
    this.fullName.set(this.session(enAppSession.full_name));
    this.emailID.set(this.session(enAppSession.Email));
    if (await this.isOn('rbtPayment')) void this.showshoppingcartcout();
    const isAdministrator = ['Admin', 'Administrator'].includes(this.session(enAppSession.UserType));
    if (isAdministrator && !this._base._commonService.isMobile()) {
      this.isAdmin.set(await this._multiTenancy.isAdminButtonVisible());
    }
  }

  /** A cart belongs to the browser, not to the learner. */
  private async showshoppingcartcout(): Promise<void> {
    if ((await this.rbtInterface()) !== 'LXP') return;
    const cart = localStorage.getItem('USGUID') || this._apiService.guid();
    localStorage.setItem('USGUID', cart);
    const query = queryOf({ DomainID: this.session(enAppSession.domainID), UserSessionID: cart });
    const Authorization = keyAuthorization(
      this.session(enAppSession.apiId),
      this.session(enAppSession.apiSecretKey),
      this.session(enAppSession.UserCode),
    );
    const orders = this._apiService.getExternal<Order[]>(
      `${this._apiService.url}/${ApiConstant.paymentgateway.Order}${query}`,
      { headers: { Authorization } },
    );
    try {
      this.addtocardcount.set(openOrderSize(await firstValueFrom(orders)));
    } catch {
      // The last known number stays.
    }
  }

  protected redirecttoshoppingcart(): void {
    void this._base._navigation.navigate(['/shoppingcart']);
  }

  /** The logo leads home. */
  protected async redirectlogo(click: Event): Promise<void> {
    click.preventDefault();
    if (this.mode === 'admin') return this.openAdministration();
    const isExperience = (await this.rbtInterface()) === 'LXP';
    await this._base._navigation.navigate([isExperience ? '/home' : await this.guard.getDefaultUrl()]);
  }

  /** Changes between the learner's and the administrator's view. */
  protected async redirectToAdminNew(): Promise<void> {
    if (this.mode === 'user') return this.openAdministration();
    localStorage.setItem('mode', 'user');
    this._base._breadCrumbService.clearAll();
    await this.router.navigateByUrl(
      `/${this._multiTenancy.currentDomainModel}${await this.guard.getDefaultUrl()}`,
    );
  }

  private openAdministration(): void {
    localStorage.setItem('mode', 'admin');
    location.assign('/admin/index');
  }

  /** The administration pages of the organisation's web portal. */
  protected async redirectToAdmin(): Promise<void> {
    this.closePanel();
    const signIn = await this._userSession.getAutoLoginUrl();
    const host = this.session(enAppSession.domainUrl)
      .replace(/^https?:\/\//, '')
      .replace(/^www\./, '');
    this.windows.openSystemBrowser(`${signIn}&returnUrl=${toBase64(`${host}/Admin/admin_home.aspx`)}`);
  }

  protected openPage(path: string): void {
    void this._base._navigation.navigate([path]);
  }

  protected async user_Manual(): Promise<void> {
    this.closePanel();
    const setting = this.mode === 'admin' ? 'brHelpFile' : 'brUserHelpFile';
    const [address] = await this.options(setting);
    const manual = address.replaceAll('zip', 'pdf');
    const { _commonService } = this._base;
    const domainUrl = this.session(enAppSession.domainUrl);
    this.windows.openSystemBrowser(
      _commonService.isMobile() ? _commonService.getProcessedUrl(domainUrl, manual) : manual,
    );
  }

  /** Takes a picture of the page, without this bar, along to the support screen. */
  protected async takePicture(): Promise<void> {
    this.closePanel();
    const bar = this.bar().nativeElement;
    bar.hidden = true;
    try {
      await new Promise((resume) => setTimeout(resume, 1000));
      localStorage.setItem('screen-shot', await this.screen.capture(50));
      await this._base._navigation.navigate(['/support']);
    } catch {
      // The device took no picture, or has no room for it.
    } finally {
      bar.hidden = false;
    }
  }

  /** The bell. Opening it for the first time since there was something new is reported to the server. */
  protected notificationDrop(): void {
    const { _commonService, _modalService } = this._base;
    this.toggle('notifications');
    if (this.panel() !== 'notifications') return;
    if (!_commonService.isOnLine()) _modalService.error('Please check Internet.');
    else if ((localStorage.getItem('notificationFirstClick') ?? '0') === '0') this.reportFirstLook();
    this.badge.set('');
    this.getNotification();
  }

  private reportFirstLook(): void {
    const now = storeDateTime(new Date());
    this._walkthrough
      .postNotificationStoreDateTime(this.session(enAppSession.id), this.session(enAppSession.domainID), now)
      .subscribe({ error: () => undefined });
    localStorage.setItem('notificationFirstClick', '1');
    localStorage.setItem('notificationDateTime', now);
  }

  private getNotification(): void {
    const domainId = this.session(enAppSession.domainID);
    this._notification.getNotificationList(domainId, 'User', NOTIFICATIONS).subscribe({
      next: (rows) => this.notificationData.set(rows ?? []),
      error: (error: unknown) =>
        this._base._globalErrorHandler.logError(
          error,
          'NotificationsModule',
          'NotificationsComponent',
          'getNotification()',
          location.href,
        ),
    });
  }

  /** A finger that is lifted leaves the panel too, but has not gone elsewhere. */
  protected pointerLeft({ pointerType }: PointerEvent): void {
    if (pointerType === 'mouse') this.closePanel();
  }

  protected menuOpen(): void {
    this.menu.isOpen.set(true);
  }

  /** Leaves through the sign-out page. On the web that is a new page, which forgets what this one's screens held. */
  protected redirect(): void {
    Helpers.setLoading(true);
    localStorage.removeItem('SplashShowed');
    localStorage.removeItem('isFeedbackShown');
    this._userSession.isSingleDeviceMessageShown = true;
    const { _commonService, _navigation } = this._base;
    if (_commonService.isMobile() || _commonService.isElectron()) void _navigation.navigate(['logout']);
    else (window.top ?? window).location.href = '/logout';
  }

  protected toggle(panel: Panel): void {
    this.panel.update((open) => (open === panel ? undefined : panel));
  }

  /** The focus returns to the button that opened the panel. */
  protected escapePanel(): void {
    document.activeElement?.closest('.holder')?.querySelector('button')?.focus();
    this.closePanel();
  }

  protected closePanel(): void {
    this.panel.set(undefined);
  }

  private session(key: SessionKey): string {
    return this._base._appSessionObject.text(key);
  }

  private async options(key: string): Promise<string[]> {
    const records = await this._base._appSessionObject.getDomainSetting(key);
    return records.map(({ SwitchValue }) => SwitchValue ?? '');
  }

  private async isOn(key: string): Promise<boolean> {
    return (await this.options(key))[0].toLowerCase() === 'yes';
  }

  private async rbtInterface(): Promise<string> {
    return (await this.options('rbtInterface'))[0].toUpperCase();
  }
}
