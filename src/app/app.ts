import {
  Component,
  computed,
  effect,
  inject,
  linkedSignal,
  signal,
  viewChild,
  ViewContainerRef,
  type OnInit,
} from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { exhaustMap, firstValueFrom } from 'rxjs';
import { Platform, Screen } from '../device';
import { environment } from '../environments/environment';
import { percentDecoded } from '../wire/escapes';
import { ApiService } from './api/apiservice';
import { AlertService } from './appservices/alert';
import { Events } from './appservices/events';
import { LoggingService } from './appservices/logging/loggingservice';
import { ModalService } from './appservices/modal';
import { MultiLingualService, MultilingualModule } from './appservices/multilingual';
import { MultiTenancy } from './appservices/multitenancy';
import { NavigationService } from './appservices/navigation';
import { UserSessionService } from './appservices/usersession';
import { loadPart } from './appservices/parts';
import { AppSessionObject } from './appsessionobjects/appsessionobject';
import { enAppSession } from './appsessionobjects/enappsession';
import { kept } from './appsessionobjects/kept';
import { webAddress } from './common/addresses';
import { AppVersion } from './common/appversion';
import { CommonService } from './common/common';
import { EncryptedStorage } from './encryptedstorage/encryptedstorage';
import { Helpers } from './helpers';
import { idle } from './idle';
import { ModalComponent } from './messages/modal';
import type { SettingKey } from './model/settingkey';
import { addressHolds, isPage, pageAddress, pageKind } from './pagekind';
import { arrivalAddress } from './pagescripts/arrival';
import { EARLY_PAGE } from './pagescripts/earlypage';
import { fitToTenant } from './start/fittotenant';
import { Partners } from './start/partners';
import { explainPermissions } from './start/permissions';
import { Obstacle, Problem, problemOf } from './start/problem';
import { ShadowCssDirective } from './start/shadowcss';
import { UpdateNotice, VersionCheck } from './start/updatenotice';
import { WebUpdates } from './start/webupdates';

/** After that the sign-in shows in whatever colours there are. */
const COLOURS_MS = 5000;

/** The outermost page. It finds the tenant, sets the language, restores the session and then shows the screens. */
@Component({
  selector: 'app-root',
  templateUrl: './app.html',
  styleUrl: './app.css',
  imports: [MultilingualModule, Problem, RouterOutlet, ShadowCssDirective, UpdateNotice],
})
export class AppComponent implements OnInit {
  private readonly _alertService = inject(AlertService);
  private readonly _apiService = inject(ApiService);
  private readonly _appSessionObject = inject(AppSessionObject);
  private readonly _commonService = inject(CommonService);
  private readonly _encryptedStorage = inject(EncryptedStorage);
  private readonly _events = inject(Events);
  private readonly _loggingService = inject(LoggingService);
  private readonly _modalService = inject(ModalService);
  private readonly _multiLingual = inject(MultiLingualService);
  private readonly _multiTenancy = inject(MultiTenancy);
  private readonly _navigation = inject(NavigationService);
  private readonly _platform = inject(Platform);
  private readonly _userSession = inject(UserSessionService);
  private readonly screen = inject(Screen);
  private readonly appVersion = inject(AppVersion);
  private readonly partners = inject(Partners);
  private readonly versionCheck = inject(VersionCheck);
  private readonly webUpdates = inject(WebUpdates);

  protected readonly isLangLoaded = signal(false);
  protected readonly isDomainLoaded = signal(pageKind().launch);
  protected readonly isNeedToUpdate = this.versionCheck.isNeedToUpdate;
  protected readonly problem = inject(Obstacle).kind;
  protected readonly platform = signal('');
  protected thirdPartyName = '';

  /** A phone shows its screens at once. The web waits until texts and tenant are there. No old version goes on. */
  protected readonly isPlatformIntialize = computed(
    () =>
      !this.isNeedToUpdate() && (this._platform.isPhone || (this.isLangLoaded() && this.isDomainLoaded())),
  );
  /** Screens that were shown once stay as they are while something else covers them. */
  protected readonly hasScreens = linkedSignal<boolean, boolean>({
    source: this.isPlatformIntialize,
    computation: (isOpen, before) => isOpen || !!before?.value,
  });

  /** Where the app's one dialog goes. */
  readonly modalComponent = viewChild.required('modalComponent', { read: ViewContainerRef });

  /** Counts the starts of this page, so that a newer one can stop what an older one still waits for. */
  private starts = 0;
  /** Somebody has brought a proof along, which a new start would lose. */
  private readonly isArrival = pageKind().launch || pageKind().signOn;
  private readonly partnerChecks = new Set<string>();

  constructor() {
    effect(() => {
      if (!this.isPlatformIntialize() && !this.isNeedToUpdate()) Helpers.setLoading(true);
    });
  }

  ngOnInit(): void {
    void this.webUpdates.checkForUpdates();
    if (!addressHolds('login', 'passwordmanagement', 'changepassword')) this._commonService.showMainUI(false);
    void this._platform.ready().then(() => {
      this.appInitSetup();
      void this.loadDomainSetting();
      this.screen.ignoreTextZoom();
      void this.appVersion.checkCodePush();
    });
  }

  private appInitSetup(): void {
    this._modalService.initModal('modalComponent', ModalComponent, this);
    this.subscribeEvent();
    void this._multiLingual.initLanguage();
    if (this._commonService.isMobile()) {
      explainPermissions(this._modalService);
      void this.followPushMessages();
    }
    this._commonService.init();
    this.platform.set(this._commonService.platform());
    this.screen.hideSplash();
  }

  private async followPushMessages(): Promise<void> {
    const { PushedMessageDialog } = await import('./start/pushedmessagedialog');
    this.modalComponent().createComponent(PushedMessageDialog);
  }

  private subscribeEvent(): void {
    // A sign-in form that stood open over night would let the learner in with the settings of yesterday, and out again.
    document.addEventListener('visibilitychange', () => {
      if (!document.hidden && isPage(['login'])) void this.checkForUpdate();
    });
    this._events.subscribe('changeLanguage', () => this.isLangLoaded.set(true), this);
    this._events.subscribe('signOut', () => void this.startAfterSignOut(), this);
    this._events.subscribe('logoutDevice', () => this.redirectToLogin(), this);
    this._apiService.refused
      .pipe(exhaustMap(() => this._userSession.checkStatus()))
      .subscribe((isTaken) => !isTaken && this.redirectToLogin('SIGNINAGAIN'));
    this._events.subscribe('switchProtocol', (protocol) => this.switchProtocol(protocol), this);
    this._events.subscribe(
      'checkForThirdParty',
      (partner) => {
        this.thirdPartyName = partner;
        void this.checkForThirdParty(partner);
      },
      this,
    );
  }

  /** This address may belong to another organisation than the one at which the learner had signed in. */
  private async startAfterSignOut(): Promise<void> {
    await this._apiService.SwitchEnvoirement();
    await this.loadDomainSetting();
  }

  private async loadDomainSetting(): Promise<void> {
    if (this._appSessionObject.isSignedIn() && (this.isSessionDamaged() || this._userSession.isOver())) {
      this.tell(this.whyOver());
      this.forgetSignIn();
    }
    if (pageKind().launch) return;
    if (this._appSessionObject.isSignedIn()) {
      this._multiTenancy.domainName = this._appSessionObject.text(enAppSession.domainUrl);
      return this.manageMultitenancy(this._multiTenancy.domainName);
    }
    if (!this._commonService.isMobile()) return this.manageMultitenancy('');
    if (!this._commonService.isOnLine() && !this._appSessionObject.text(enAppSession.domainID)) {
      this.requireSignIn();
    }
    if (environment.singleDomain) return this.manageMultitenancy(environment.appDomainbaseURL);
    const isChosen = this._multiTenancy.hasStoredTenant() && !!this._encryptedStorage.read('selected_org');
    return isChosen ? this.manageMultitenancy('') : this.chooseOrganisation();
  }

  private async chooseOrganisation(): Promise<void> {
    if (!this._commonService.isOnLine()) return this.problem.set('offline');
    const { OrganisationPicker } = await loadPart(
      () => import('./auth/component/organisation/organisationpicker'),
    );
    const picker = this.modalComponent().createComponent(OrganisationPicker);
    picker.instance.chosen.subscribe(() => {
      picker.destroy();
      void this.manageMultitenancy('');
    });
  }

  private isSessionDamaged(): boolean {
    const { UserCode, UserPassWord, apiId, apiSecretKey } = enAppSession;
    const signers = [UserCode, UserPassWord, apiId, apiSecretKey];
    return (
      !this._multiTenancy.hasStoredTenant() || signers.some((key) => this._encryptedStorage.isDamaged(key))
    );
  }

  /** The server would refuse every request of such a session. The tenant's settings are asked for anew. */
  private forgetSignIn(): void {
    this._encryptedStorage.clear('sign-out');
    // A browser has opened no page yet: its guards will see that nobody is signed in.
    if (this._commonService.isMobile()) void this._navigation.navigate(['/login']);
  }

  private async manageMultitenancy(host: string): Promise<void> {
    const start = ++this.starts;
    Helpers.setLoading(true);
    try {
      await this._multiTenancy.initMultiTenancy(host, true);
      if (start !== this.starts) return;
      if (await this.isUnderMaintenance()) return this.showMaintenance();
      await this.proceedfunctions();
    } catch (error) {
      console.error(error);
      // Who has to sign in first has been told so.
      const problem = problemOf(error);
      this.problem.update((told) => (problem === 'unknown' ? problem : (told ?? problem)));
    } finally {
      Helpers.setLoading(false);
    }
  }

  /** The stored setting may be old, so the server has the last word. Without an answer the start goes on. */
  private async isUnderMaintenance(): Promise<boolean> {
    if ((await this.setting('rbtMaintenanceMode')) !== 'True') return false;
    const now = this._commonService.DomainSwitchValue(this._multiTenancy.domainID, 'rbtMaintenanceMode');
    const [first] = await firstValueFrom(now).catch(() => []);
    return first?.SwitchOptions === 'True';
  }

  private async showMaintenance(): Promise<void> {
    const page = webAddress(await this.setting('txtMaintenanceModeURL'));
    // A web server may answer there with the client, which would load itself without end. The router changes `location`.
    const [loaded] = performance.getEntriesByType('navigation');
    if (page && page !== loaded?.name) location.href = page;
    else this.problem.set('maintenance');
  }

  private async proceedfunctions(): Promise<void> {
    if (this._commonService.isMobile()) this.requireSignIn();
    void idle().then(() => this.checkForUpdate());
    await this.proceedWith();
  }

  /** A phone without a session can do nothing without the server. */
  private requireSignIn(): void {
    if (this._appSessionObject.isSignedIn()) return;
    if (this._commonService.isOnLine()) {
      this.problem.set(undefined);
      // Who is there already may be typing, or is on the way in or out.
      if (!isPage(['login', 'logout']) && !pageKind().signOn) void this._navigation.navigate(['/logout']);
    } else {
      this.problem.set('signedout');
      this._commonService.showMainUI(false);
    }
  }

  private async proceedWith(): Promise<void> {
    const start = this.starts;
    await this._commonService.isAppInitialized();
    fitToTenant(this._multiTenancy);
    if (await this.usesOldSignIn()) {
      location.href = '/Login.aspx';
      return;
    }
    await this._apiService.SwitchEnvoirement(false);
    await this._multiLingual.initLanguage();
    if (!(await this._multiLingual.loaded)) throw new Error('No language could be loaded');
    await this.coloured();
    this.isDomainLoaded.set(true);
    this._loggingService.initOneSignal();
    this._loggingService.initializeGoogleAnalytics();
    if (start === this.starts) await this.ngAfterViewInits();
  }

  /** Whoever comes to sign in sees no other colours under the organisation's logo. The early form has waited for them. */
  private async coloured(): Promise<void> {
    if (this._appSessionObject.isSignedIn() || document.getElementById(EARLY_PAGE)) return;
    await Promise.race([this._multiTenancy.coloured, new Promise((goOn) => setTimeout(goOn, COLOURS_MS))]);
  }

  private async usesOldSignIn(): Promise<boolean> {
    if (
      this._commonService.isMobile() ||
      pageKind().signOn ||
      isLocal() ||
      environment.portalHosts.includes(location.hostname)
    ) {
      return false;
    }
    return (await this.setting('rbtAppRedirectVersion')).toUpperCase() === 'V8';
  }

  /** Restores the session, if there is one, and on a phone chooses the first screen. */
  private async ngAfterViewInits(): Promise<void> {
    this.partners.resetThirdPartySession();
    if (!this._commonService.isMobile()) {
      if (this._appSessionObject.isSignedIn()) await this.initializeUserSessionOnAutoLogin(true);
      return;
    }
    if (this._appSessionObject.isSignedIn()) {
      void this.appVersion.appRatingOnPlaystore();
      await this.initializeUserSessionOnAutoLogin(true);
      this.partners.logDistributor();
    } else if (this._platform.system !== 'android' && !pageKind().signOn) {
      const { currentDomainModel: model } = this._multiTenancy;
      await this._navigation.navigate(model === 'coaching' ? [model, 'splash'] : ['/login']);
    }
  }

  private async initializeUserSessionOnAutoLogin(flag: boolean): Promise<void> {
    const start = this.starts;
    const isRunning = await this._userSession.initUserSession(flag);
    if (start !== this.starts) return;
    if (!isRunning) return this.redirectToLogin();
    kept.set('thirdPartyLogoDownloadFirstTime', '0');
    kept.set('logoDownloadFirstTime', '0');
    this._loggingService.setDeviceInfo('LOGIN');
  }

  /** Several notices may end the session at once; the learner signs out once, and then reads the reason. */
  private redirectToLogin(reason = this.whyOver()): void {
    if (isPage(['logout'])) return;
    this.tell(reason);
    void this._navigation.navigate(['/logout']);
  }

  private whyOver(): string | undefined {
    return this._userSession.isOver() ? 'SESSIONOVER' : undefined;
  }

  /** Where the learner signs in. */
  private tell(reason: string | undefined): void {
    if (reason) this._alertService.warning(reason, true);
  }

  private async checkForUpdate(): Promise<void> {
    if (this.isArrival) return;
    const start = this.starts;
    const reply = await this.versionCheck.ask();
    if (!reply || start !== this.starts) return;
    this.versionCheck.announceUpdate(reply);
    // The server answers: what a new version of the app clears can be had again.
    if (this._commonService.isMobile() && (await this.appVersion.checkAppVersion()) === 'update') {
      if (this._appSessionObject.isSignedIn()) setTimeout(() => this._events.publish('clearUserData'), 2000);
      return;
    }
    if (this._userSession.haveSettingsChanged(reply.DomainChangeDate)) this.startAnew();
  }

  /** Nothing that this page holds counts any more. */
  private startAnew(): void {
    this.starts++;
    if (this._appSessionObject.isSignedIn()) return this.redirectToLogin('SETTINGSCHANGED');
    this._encryptedStorage.clear('sign-out');
    location.reload();
  }

  private switchProtocol(protocol: string): void {
    const isWeb = !this._commonService.isMobile() && !this._commonService.isElectron();
    if (!isWeb || isLocal() || location.protocol !== 'http:' || protocol !== 'https:') return;
    kept.set('LMSver', environment.version);
    const partner = percentDecoded(kept.get('tp') ?? '');
    // Nothing of this page may use up the proof that somebody has brought along.
    this.starts++;
    const page = `https://${location.host}${pageKind().signOn ? arrivalAddress() : pageAddress()}`;
    const hasPartner = partner !== '' && partner !== 'null';
    location.href = hasPartner ? `${page}b2cthirdpartylogin/${encodeURIComponent(partner)}` : page;
  }

  /** An address that leads nowhere may name a partner of the tenant. */
  private async checkForThirdParty(partner: string): Promise<void> {
    const name = percentDecoded(partner);
    if (this.partnerChecks.has(name)) return;
    this.partnerChecks.add(name);
    this.isDomainLoaded.set(false);
    try {
      await this._multiTenancy.initMultiTenancy(this._multiTenancy.domainName);
      const target = await this.partners.targetOf(name);
      this.isDomainLoaded.set(true);
      await this._navigation.navigate(target);
    } catch (error) {
      console.error(error);
      this.problem.set(problemOf(error));
    } finally {
      this.partnerChecks.delete(name);
    }
  }

  private setting(key: SettingKey): Promise<string> {
    return this._appSessionObject.settingValue(key);
  }
}

const isLocal = () => location.hostname.includes('localhost');
