import {
  Component,
  computed,
  type ElementRef,
  inject,
  injectAsync,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Router } from '@angular/router';
import { Screen, Windows } from '../../../device';
import { toBase64 } from '../../../wire/base64';
import { AppBase } from '../../appbase';
import { MultilingualModule } from '../../appservices/multilingual';
import { MultiTenancy } from '../../appservices/multitenancy';
import { UserSessionService } from '../../appservices/usersession';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { kept } from '../../appsessionobjects/kept';
import { NEWS } from '../../common/networkwatch';
import { AppGuard } from '../../auth/guards';
import { Helpers } from '../../helpers';
import { Icon } from '../../icon';
import type { SettingKey } from '../../model/settingkey';
import { pageKind } from '../../pagekind';
import { Avatar } from './avatar';
import { FooterComponent } from './footer';
import { screenPaths } from '../../learning/modules';
import { PhoneList } from '../../learning/offline/phonelist';

/** What the learner's name in the header opens: their own pages, help, the administrator's view and the way out. */
@Component({
  selector: 'app-account-menu',
  imports: [Avatar, FooterComponent, Icon, MultilingualModule],
  templateUrl: './accountmenu.html',
  styleUrl: './accountmenu.css',
})
export class AccountMenu {
  private readonly _base = inject(AppBase);
  private readonly _multiTenancy = inject(MultiTenancy);
  private readonly _userSession = inject(UserSessionService);
  private readonly guard = inject(AppGuard);
  private readonly router = inject(Router);
  private readonly screen = inject(Screen);
  private readonly windows = inject(Windows);
  private readonly translate = inject(TranslateService);
  private readonly phoneList = inject(PhoneList);
  private readonly phone = injectAsync(() =>
    import('../../learning/offline/phonedata').then((file) => file.PhoneData),
  );
  private readonly clearCachemodal = viewChild.required<ElementRef<HTMLDialogElement>>('clearCachemodal');
  /** An entry was chosen. */
  readonly closed = output();

  protected readonly mode = pageKind().admin ? 'admin' : 'user';
  protected readonly fullName = this._base.session(enAppSession.full_name);
  protected readonly emailID = this._base.session(enAppSession.Email);
  protected readonly pages = signal<readonly { path: string; label: string; icon: string }[]>([]);
  /** Its address. */
  protected readonly manual = signal('');
  protected readonly hasScreenshots = signal(false);
  protected readonly isAdmin = signal(false);
  protected readonly isPhone = this._base._commonService.isMobile();
  /** Results wait on the phone. */
  protected readonly showSyncbtn = signal(false);
  private readonly views = signal<readonly string[]>([]);
  protected readonly isAdvanceAdmin = computed(() => this.views().includes('advance admin view'));
  protected readonly isOldAdmin = computed(() => this.views().includes('old admin view'));

  constructor() {
    void this.readSettings(screenPaths());
    void this.loadUserDetails();
    if (this.isPhone)
      void this.phoneList.hasUnsentResults().then((isWaiting) => this.showSyncbtn.set(isWaiting));
  }

  /** The organisation says what it offers. */
  private async readSettings(screens: ReadonlySet<string>): Promise<void> {
    const { _appSessionObject, _commonService } = this._base;
    const modules = await this.options('chkModules');
    const mayHideProfile = _appSessionObject.text(enAppSession.hideProfile) === 'true';
    const pages = [
      {
        path: 'user/profile',
        label: 'PROFILE',
        icon: 'person',
        isOffered: !(mayHideProfile && (await this.isOn('txtHideProfileForSSO'))),
      },
      {
        path: 'download',
        label: 'DOWNLOADS',
        icon: 'down',
        isOffered: _commonService.isMobile() && (await this.isOn('rbtShowManageDownloads')),
      },
      { path: 'support', label: 'SUPPORT', icon: 'help', isOffered: modules.includes('IMS') },
      { path: 'contact', label: 'CONTACTUS', icon: 'talk', isOffered: await this.isOn('rbtShowContactUs') },
    ];
    this.pages.set(pages.filter(({ path, isOffered }) => isOffered && screens.has(path)));
    this.hasScreenshots.set(screens.has('support') && (await this.isOn('rbtTakeScreenshots')));
    const manuals = await this.options('chkUsermanual');
    const [side, file]: [string, SettingKey] =
      this.mode === 'admin' ? ['Admin Side', 'brHelpFile'] : ['User Side', 'brUserHelpFile'];
    const [manual] = await this.options(file);
    if (manuals.includes(side) && manual !== '-') this.manual.set(manual.replaceAll('zip', 'pdf'));
    this.views.set((await this.options('chkAdminViewTemplate')).map((view) => view.toLowerCase()));
  }

  private async loadUserDetails(): Promise<void> {
    const type = this._base.session(enAppSession.UserType);
    if (!['Admin', 'Administrator'].includes(type) || this._base._commonService.isMobile()) return;
    this.isAdmin.set(await this._multiTenancy.isAdminButtonVisible());
  }

  protected openPage(path: string): void {
    this.closed.emit(); // where she is there already, nothing else closes it
    void this._base._navigation.navigate([path]);
  }

  protected user_Manual(): void {
    this.closed.emit();
    const manual = this.manual();
    const { _appSessionObject, _commonService } = this._base;
    const domainUrl = _appSessionObject.text(enAppSession.domainUrl);
    this.windows.openSystemBrowser(
      _commonService.isMobile() ? _commonService.getProcessedUrl(domainUrl, manual) : manual,
    );
  }

  /** Sends what waits on the phone, and says how that went. */
  protected async synclocaldata(): Promise<void> {
    this.closed.emit();
    this.showSyncbtn.set((await this.phoneList.sendNow()) !== 0);
    // The open page may say that something waits.
    this._base._commonService.eventParam(NEWS);
  }

  protected askToClear(): void {
    this.clearCachemodal().nativeElement.showModal();
  }

  /** Takes everything off the phone that the server can give again, and signs out. */
  protected async clearCache(): Promise<void> {
    this.clearCachemodal().nativeElement.close();
    Helpers.setLoading(true);
    try {
      const left = await (await this.phone()).clear();
      await this._base._navigation.navigate(['/logout']);
      this.say('success', left ? 'CLEAREDBUTRESULTSWAIT' : 'CHACHECLEAREDSUCCESSFULLY');
    } catch (failure) {
      console.error('Unable to clear app data.', failure);
      this.say('error', 'PHONEDATANOTCLEARED');
    } finally {
      Helpers.setLoading(false);
    }
  }

  private say(kind: 'success' | 'error', key: string): void {
    this._base._modalService[kind](this.translate.instant(key), true);
  }

  /** Takes a picture of the page, without the header, along to the support screen. */
  protected async takePicture(): Promise<void> {
    this.closed.emit();
    const header = document.getElementById('HeaderDiv');
    header?.toggleAttribute('hidden', true);
    try {
      await new Promise((resume) => setTimeout(resume, 1000));
      kept.set('screen-shot', await this.screen.capture(50));
      await this._base._navigation.navigate(['/support']);
    } catch {
      // The device took no picture, or has no room for it.
    } finally {
      header?.toggleAttribute('hidden', false);
    }
  }

  /** Changes between the learner's and the administrator's view. */
  protected async redirectToAdminNew(): Promise<void> {
    if (this.mode === 'user') {
      kept.set('mode', 'admin');
      return location.assign('/admin/index');
    }
    kept.set('mode', 'user');
    this._base._breadCrumbService.clearAll();
    const home = await this.guard.getDefaultUrl();
    await this.router.navigateByUrl(`/${this._multiTenancy.currentDomainModel}${home}`);
  }

  /** The administration pages of the organisation's web portal. */
  protected async redirectToAdmin(): Promise<void> {
    this.closed.emit();
    const signIn = await this._userSession.getAutoLoginUrl();
    const host = this._base._appSessionObject
      .text(enAppSession.domainUrl)
      .replace(/^https?:\/\//, '')
      .replace(/^www\./, '');
    this.windows.openSystemBrowser(`${signIn}&returnUrl=${toBase64(`${host}/Admin/admin_home.aspx`)}`);
  }

  protected redirect(): void {
    Helpers.setLoading(true);
    kept.remove('SplashShowed');
    kept.remove('isFeedbackShown');
    this._userSession.forgetDrafts();
    this._userSession.isSingleDeviceMessageShown = true;
    void this._base._navigation.navigate(['/logout']);
  }

  private async options(key: SettingKey): Promise<string[]> {
    const records = await this._base._appSessionObject.getDomainSetting(key);
    return records.map(({ SwitchValue }) => SwitchValue);
  }

  private async isOn(key: SettingKey): Promise<boolean> {
    return (await this.options(key))[0].toLowerCase() === 'yes';
  }
}
