import { Component, DestroyRef, inject, injectAsync } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  NavigationCancel,
  NavigationEnd,
  NavigationError,
  NavigationStart,
  Router,
  RouterOutlet,
} from '@angular/router';
import { Windows } from '../../../device';
import { AppBaseComponent } from '../../appbase';
import { Events } from '../../appservices/events';
import { MultiLingualService, MultilingualModule } from '../../appservices/multilingual';
import { MultiTenancy } from '../../appservices/multitenancy';
import { UserSessionService } from '../../appservices/usersession';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { kept } from '../../appsessionobjects/kept';
import { AppGuard } from '../../auth/guards';
import { Helpers } from '../../helpers';
import { idle } from '../../idle';
import { PaymentResults } from '../../learning/cart/paymentresults';
import { isInAdministrationFrame, isPage, pageKind } from '../../pagekind';
import { SessionTimeoutService } from '../../pagescripts/sessiontimeout';
import { ShadowCssDirective } from '../../start/shadowcss';
import { LateWork } from '../../learning/latework';
import { PendingAttempts } from '../../learning/launch/pendingattempts';
import type { Owner } from '../../learning/offline/phonerows';
import { LateSubmissions } from '../../learning/quiz/latesubmissions';
import { AsideNavComponent } from './asidenav';
import { FooterComponent } from './footer';
import { HeaderNavComponent } from './headernav';
import { ScrollTopComponent } from './scrolltop';
import { SideMenu } from './sidemenu';

/** What a phone still has to send may take this long. */
const CLEANING_MS = 15_000;

/** Surrounds every signed-in screen, and looks after the session while the learner moves about. */
@Component({
  selector: '.m-grid.m-grid--hor.m-grid--root.m-page',
  imports: [
    AsideNavComponent,
    FooterComponent,
    HeaderNavComponent,
    MultilingualModule,
    RouterOutlet,
    ScrollTopComponent,
    ShadowCssDirective,
  ],
  templateUrl: './pageframe.html',
  styleUrl: './pageframe.css',
  host: { '(window:storage)': 'followLearner($event.key)', '(click)': 'stayHere($event)' },
})
export class PageFrameComponent extends AppBaseComponent {
  private readonly _events = inject(Events);
  private readonly _multiLingual = inject(MultiLingualService);
  private readonly _multiTenancy = inject(MultiTenancy);
  private readonly _userSession = inject(UserSessionService);
  private readonly lateWork = inject(LateWork);
  private readonly guard = inject(AppGuard);
  /** A browser keeps nothing. */
  private readonly phone = injectAsync(() =>
    import('../../learning/offline/phonedata').then((file) => file.PhoneData),
  );
  protected readonly menu = inject(SideMenu);
  private readonly router = inject(Router);
  private readonly windows = inject(Windows);

  /** An organisation with a single module needs no menu. */
  private readonly hasMenu = this._multiTenancy.isCompleteVersion !== 'no' || pageKind().admin;
  private readonly learner = this._base.session(enAppSession.UserCode);
  private isLeaving = false;
  private settling?: ReturnType<typeof setTimeout>;

  constructor() {
    super();
    Helpers.setLoading(false);
    if (isInAdministrationFrame()) this._base._commonService.showMainUI(true);
    void this._multiLingual.initLanguage();
    void this.unToggleMenuInWeb();
    this.b2bsubscribeEvent();
    // An earlier visit may have left something to them.
    for (const sender of [PendingAttempts, LateSubmissions, PaymentResults]) inject<unknown>(sender);
    // The way out must be open without a connection too.
    void idle().then(() => import('../../auth/component/logout/logout').catch(() => undefined));
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationStart) this.leavePage(event.url);
      if (event instanceof NavigationEnd) this.openPage(event.urlAfterRedirects);
      if (event instanceof NavigationCancel || event instanceof NavigationError) this.uncover();
      // A test let nobody sign out. The next page asks again whether the learner may stay.
      if (event instanceof NavigationCancel && isPage(['logout'], event.url))
        this._userSession.isSingleDeviceMessageShown = false;
    });
  }

  /**
   * Tabs share one session. When it ends elsewhere, or becomes another learner's, nothing may go on here in the old one's
   * name. Who works in a quiz or a course may still sign in again, to hand it in.
   */
  protected async followLearner(changed: string | null): Promise<void> {
    if (changed !== String(enAppSession.UserCode) || this.isLeaving) return;
    const learner = () => this._base.session(enAppSession.UserCode);
    if (!learner()) await SessionTimeoutService.released();
    if (learner() === this.learner || this.isLeaving) return;
    this.isLeaving = true;
    location.assign('/');
  }

  /**
   * Other sites, to which texts of the organisation lead, open beside the academy: in its place they would end the session,
   * and on a phone there would be no way back. Links to places within a text would load the first page, as the places' names
   * don't come through.
   */
  protected stayHere(event: Event): void {
    const link = (event.target as Element).closest('a');
    if (link?.getAttribute('href')?.startsWith('#')) event.preventDefault();
    if (event.defaultPrevented || !link?.protocol.startsWith('http') || link.origin === location.origin)
      return;
    link.target = '_blank';
    if (!this._base._commonService.isMobile()) return;
    event.preventDefault();
    this.windows.openSystemBrowser(link.href);
  }

  private leavePage(target: string): void {
    clearTimeout(this.settling);
    this._base._commonService.showMainUI(false);
    this.menu.isOpen.set(false);
    if (target.includes('undefined')) void this.goHome();
  }

  /** For an address that was built from a missing value. */
  private async goHome(): Promise<void> {
    this._base._breadCrumbService.clearAll();
    await this._base._navigation.navigate([await this.guard.getDefaultUrl()]);
  }

  private openPage(address: string): void {
    Helpers.setLoading(false);
    this._base._commonService.closeModalBackDrop();
    this.uncover(() => this.settle(address));
    if (!this._base._appSessionObject.isSignedIn()) return;
    void this.lateWork.send();
    this.checkDevice();
  }

  /** Shows the page after the new screen had a moment to build itself. */
  private uncover(before?: () => void): void {
    clearTimeout(this.settling);
    this.settling = setTimeout(() => {
      before?.();
      this._base._commonService.isContinueLoading = false;
      this._base._commonService.showMainUI(true);
    }, 100);
  }

  private settle(address: string): void {
    const { _breadCrumbService, _commonService, _loggingService } = this._base;
    const { domainName } = this._multiTenancy;
    if (!_commonService.isMobile()) this._multiTenancy.initMultiTenancy(domainName).catch(() => undefined);
    _loggingService.setGoogleAnalyticsScreenPageView(domainName, address, address);
    const { breadcrumbs } = _breadCrumbService;
    // Some pages lie behind one of another module, and lead back to it.
    const places = [breadcrumbs[0]?.rootmodule, breadcrumbs.at(-1)?.url];
    if (!places.some((place) => place !== undefined && address.includes(place)))
      _breadCrumbService.clearAll();
    this.followOutsideLaunch(address);
  }

  /** A page that was launched from outside its module shows no trail; the next one does again. */
  private followOutsideLaunch(address: string): void {
    if (kept.get('islaunchfromextmodule') !== 'true') return;
    const launched = kept.get('url_ext');
    const isOver = !!launched && launched !== 'null' && launched !== address;
    kept.set('islaunchfromextmodule', String(!isOver));
    kept.set('url_ext', isOver ? '' : address);
    if (isOver) this._base._breadCrumbService.show();
    else this._base._breadCrumbService.shown.set(false);
  }

  /** The session service lowers the flag when a check ends without a finding. */
  private checkDevice(): void {
    const isRegistered = this._base.session(enAppSession.isDeviceInfoSet) === 'yes';
    if (!isRegistered || this._userSession.isSingleDeviceMessageShown) return;
    this._userSession.isSingleDeviceMessageShown = true;
    setTimeout(() => this._userSession.validateDeviceAndaccountStatus(), 500);
  }

  /** The menu begins as the organisation wants it; from then on the learner decides. */
  private async unToggleMenuInWeb(): Promise<void> {
    const { _appSessionObject, _commonService } = this._base;
    const [{ SwitchValue }] = await _appSessionObject.getDomainSetting('rbtLeftMenuToggle');
    this.menu.isOffered.set(this.hasMenu && SwitchValue !== 'Hide');
    this.menu.isMenuHide.set(SwitchValue === 'Closed' && !_commonService.isMobile());
    if (!this.menu.isOffered()) kept.set('AssingedCourse', 'true');
  }

  /** The server no longer knows this account, or the app was replaced. */
  private b2bsubscribeEvent(): void {
    if (this._base._commonService.isMobile()) void this.phone().then((phone) => phone.start());
    for (const event of ['eraseUserofflineData', 'clearUserData'] as const) {
      const leave = (domain?: string, user?: string) => void this.cleanAndLeave(event, domain, user);
      this._events.subscribe(event, leave);
      inject(DestroyRef).onDestroy(() => this._events.unsubscribe(event, leave));
    }
  }

  /** Whatever the phone has to do before, the learner is signed out. */
  private async cleanAndLeave(
    event: 'eraseUserofflineData' | 'clearUserData',
    domain = '',
    user = '',
  ): Promise<void> {
    if (this._base._commonService.isMobile()) {
      const enough = new Promise((goOn) => setTimeout(goOn, CLEANING_MS));
      const cleaned = this.clean(event, { domain, user });
      await Promise.race([cleaned, enough]).catch((failure: unknown) => console.error(failure));
    }
    // Whoever's account was closed has been told so.
    if (!user) this._base._alertService.success('APPWASUPDATED', true);
    await this._base._navigation.navigate(['/logout']);
  }

  private async clean(event: 'eraseUserofflineData' | 'clearUserData', owner: Owner): Promise<void> {
    const phone = await this.phone();
    if (event === 'eraseUserofflineData') await phone.erase(owner);
    else await phone.clear();
  }
}
