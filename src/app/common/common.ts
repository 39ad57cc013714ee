import { inject, Service } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import { finalize, firstValueFrom, map, type Observable, share, Subject } from 'rxjs';
import { AppInfo, CertificateCheck, Downloads, Files, Platform, Windows } from '../../device';
import { environment } from '../../environments/environment';
import { bytesOfBase64, textOfBytes } from '../../wire/base64';
import { guid, randomNumber } from '../../wire/random';
import * as ApiConstant from '../api/apiconstant';
import { ApiService } from '../api/apiservice';
import { queryOf } from '../api/queryof';
import { AppSessionObject } from '../appsessionobjects/appsessionobject';
import { enAppSession } from '../appsessionobjects/enappsession';
import { Helpers } from '../helpers';
import type { DeviceValidityStatus, MenuModuleItem } from '../model/domain';
import { rowsOf } from '../model/rowsof';
import { type DeviceSpec, deviceSpec } from '../pagescripts/devicespec';
import * as addresses from './addresses';
import { HandOver } from './handover';
import { NetworkWatch } from './networkwatch';
import { coverMainView, revealMainView, show } from './mainview';
import { defaultPageRole, type PageRole, pageRole, type RoleRow } from './roles';
import * as texts from './texts';

/**
 * What every screen asks: on what does the app run, is it on line, are the tenant's settings there; and the small
 * helpers that screens share.
 */
@Service()
export class CommonService extends HandOver {
  private readonly session = inject(AppSessionObject);
  private readonly api = inject(ApiService);
  private readonly device = inject(Platform);
  private readonly network = inject(NetworkWatch);
  private readonly app = inject(AppInfo);
  private readonly files = inject(Files);
  private readonly downloads = inject(Downloads);
  private readonly certificates = inject(CertificateCheck);
  private readonly windows = inject(Windows);

  browser?: DeviceSpec;
  /** Short name of the browser, also a style class of the main container. */
  readonly browserSpecs = { name: deviceSpec.browser.split(' ').at(-1) ?? '' };
  devicePlatform?: 'iOS' | 'Android' | 'Web Browser';
  version = '';
  packageName = '';
  domainUrl = '';
  domainProtoCol = '';
  activeAdminMenuUrl = '';
  status = false;

  /** True while a screen hands over to another one that will uncover the page itself. */
  isContinueLoading = false;
  isFeedbackShown = false;
  isCompleteVersion = 'yes';
  /** The reply of `getIpAddress`, or "-" when it could not be had. */
  ipAddress: { readonly ip: string } | string = '';
  brProjectLogo?: string;
  brProjectLogoForTp?: string;
  brTopLeftLogo?: string;

  private readonly announcements = new Subject<string>();
  private readonly accomplishmentPoints = new Subject<void>();
  /** Each time that the server client takes over a tenant. */
  private readonly tenants = new Subject<void>();
  private modules?: Observable<MenuModuleItem[]>;
  private revealing?: ReturnType<typeof setTimeout>;

  /** Texts by which open screens tell each other about the network, the cart and the language. */
  readonly eventAnnouced$ = this.announcements.asObservable();

  /** Runs again with each header; the network is watched once. */
  init(): void {
    this.browser = deviceSpec;
    const { system } = this.device;
    this.devicePlatform = system === 'ios' ? 'iOS' : system === 'android' ? 'Android' : 'Web Browser';
    this.network.start(this.isMobile(), (text) => this.eventParam(text));
    if (this.isMobile()) {
      void this.readAppPackage();
    } else {
      this.version = environment.version;
      this.packageName = 'v9';
    }
  }

  /** Inside a desktop shell. */
  isElectron(): boolean {
    const { process } = globalThis as {
      readonly process?: { readonly type?: string; readonly versions?: { readonly electron?: string } };
    };
    return (
      process?.type === 'renderer' ||
      !!process?.versions?.electron ||
      navigator.userAgent.includes('Electron')
    );
  }

  /** The phone app, not a phone's browser. */
  isMobile(): boolean {
    return this.device.isPhone && !this.isElectron();
  }

  /** Off a phone always true. */
  isOnLine(): boolean {
    return !this.isMobile() || this.network.isOnline;
  }

  onlyforIos(): boolean {
    return this.isMobile() && this.device.system !== 'android';
  }

  platform(): string {
    return this.browserSpecs.name;
  }

  DeviceDetails(): DeviceSpec | undefined {
    return this.browser;
  }

  getVersion(): string {
    return this.version;
  }

  /** Uncovers the page, or covers it with a loader. */
  showMainUI(isShown: boolean): void {
    clearTimeout(this.revealing);
    document.querySelector('app-root')?.classList.remove('m-page--loading-non-block');
    show('#mainloader_afterLogin', false);
    if (isShown && !this.isContinueLoading) {
      this.revealing = setTimeout(() => {
        this.readDomainUrl();
        revealMainView(this.isCompleteVersion !== 'no');
      });
    } else {
      Helpers.setLoading(false);
      coverMainView(this.session.isSignedIn());
    }
  }

  /** The tenant's identifier, as soon as its settings are stored and the server client uses them. */
  async isAppInitialized(): Promise<string> {
    while (!this.session.text(enAppSession.DomainObject) || !(await this.switchEnvoirement())) {
      await firstValueFrom(this.tenants);
    }
    return this.session.text(enAppSession.domainID);
  }

  /** Has the server client use the tenant that is stored. Whoever waits for one goes on. */
  async switchEnvoirement(): Promise<boolean> {
    const hasTenant = await this.api.SwitchEnvoirement(false);
    if (hasTenant) this.tenants.next();
    return hasTenant;
  }

  eventParam(text: string): void {
    this.announcements.next(text);
  }

  changeaccomplishmentpoint(): void {
    this.accomplishmentPoints.next();
  }

  watchForaccomplishmentpoint(): Observable<void> {
    return this.accomplishmentPoints.asObservable();
  }

  setBackClicked(status: boolean): void {
    this.status = status;
  }

  getBackClicked(): boolean {
    return this.status;
  }

  /** "CONNECTION_SECURE", or the text of what went wrong. */
  sslCertificateChecker(fingerprint: string): Promise<string> {
    return this.certificates.check(environment.apibaseURL, fingerprint).catch(String);
  }

  checkDeviceValidity(
    domainId: string,
    deviceId: string,
    userCode: string,
  ): Observable<DeviceValidityStatus> {
    const query = queryOf({ deviceID: deviceId, domainID: domainId, userCode });
    return this.api.get(ApiConstant.common.deviceValidity + query);
  }

  /** The server's current value of one tenant setting. */
  DomainSwitchValue(domainId: string, key: string): Observable<{ readonly SwitchOptions: string }[]> {
    return this.api.get(
      `${ApiConstant.multitenancy.domainSwitchValue}/${key}${queryOf({ DomainID: domainId })}`,
    );
  }

  checkForThirdParty(name: string): Observable<{ readonly logoUrl: string }[] | null> {
    const query = queryOf({ DoaminID: this.api.DomainID, ThirdParty: name });
    return this.api.get(ApiConstant.b2cThirdParty.isThirdParty + query);
  }

  /** The sign-in, the first page and the menu ask at the same moment: one request serves them all. */
  getUserModule(domainId: string): Observable<MenuModuleItem[]> {
    this.modules ??= this.api.get(ApiConstant.common.userModule + queryOf({ DomainID: domainId })).pipe(
      map(rowsOf<MenuModuleItem>),
      finalize(() => (this.modules = undefined)),
      share(),
    );
    return this.modules;
  }

  getAdminModule(domainId: string): Observable<MenuModuleItem[]> {
    return this.api
      .get(ApiConstant.common.adminModule + queryOf({ DomainID: domainId }))
      .pipe(map(rowsOf<MenuModuleItem>));
  }

  getSearchHistory<T>(domainId: string): Observable<T[]> {
    return this.api.get(
      ApiConstant.common.MostSearchedText + queryOf({ DomianID: domainId, SearchedBy: "''" }),
    );
  }

  getUserMenuRoles(domainId: string, pageId: string): Observable<RoleRow[]> {
    const query = queryOf({ DomainID: domainId, PageID: pageId });
    return this.api.get(ApiConstant.rightsManagement.UserFieldLevelRights + query);
  }

  getIpAddress(): Observable<{ readonly ip?: unknown } | null> {
    return this.api.getExternal(environment.ipifyUrl);
  }

  /** A parameter of the given address, or of the page's own. */
  getQueryStringValue(key: string, address = ''): string {
    return addresses.queryValue(key, address || location.search);
  }

  getProcessedUrl(base: string, path: string): string {
    return addresses.processedUrl(base, path);
  }

  getThumbnailUrl(value: string | null | undefined): string {
    return addresses.thumbnailUrl(value, this);
  }

  /** Where a picture can be loaded. A phone keeps a copy, and shows that while it is off line. */
  pathbind(address: string, folder: string): string {
    if (!address || !this.isMobile()) return address;
    const name = this.getFileNameFromPath(this.downloadUrlPrepare(address)).replace(/\s/g, '');
    const path = `${folder}/${name}`;
    if (!this.isOnLine()) return this.files.address(path);
    // Off line, what is missing has a stand-in.
    void this.offlineImagesStore(address, path).catch(() => undefined);
    return address;
  }

  private async offlineImagesStore(address: string, path: string): Promise<void> {
    if (!(await this.files.exists(path)))
      await this.downloads.download(this.downloadUrlPrepare(address), path);
  }

  downloadUrlPrepare(path: string): string {
    return addresses.downloadUrl(path);
  }

  getFileNameFromPath(path: string): string {
    return addresses.fileNameFromPath(path);
  }

  getMIMEtype(extension: string): string | undefined {
    return addresses.contentType(extension);
  }

  /** Opens the value where the tenant's server hides its addresses; the record keeps the result. */
  async decryptUrl(record: { Value: string }): Promise<string> {
    record.Value = await this.decryptUrlString(record.Value);
    return record.Value;
  }

  async decryptUrlString(value: string): Promise<string> {
    if ((await this.session.settingValue('rbtEncryptedurlinresponse')) !== 'Yes') return value;
    return [1, 2, 3].reduce((text) => textOfBytes(bytesOfBase64(text)), value);
  }

  getUrl(address: string): string {
    return addresses.repairedUrl(address);
  }

  /** "active" for the menu entry of the open page. */
  getActiveClass(modelPath: string, entryPath: string): string {
    const isActive = addresses.isActiveEntry(
      modelPath,
      entryPath,
      location.pathname,
      this.activeAdminMenuUrl,
    );
    return isActive ? 'active' : '';
  }

  setActiveAdminMenu(address: string): void {
    this.activeAdminMenuUrl = address;
  }

  async processedRolesObj(rows: readonly RoleRow[]): Promise<PageRole> {
    try {
      return pageRole(rows);
    } catch {
      throw 'Error While Processing !!';
    }
  }

  getDefaultPageRole(): PageRole {
    return defaultPageRole;
  }

  maskMobileNO(keepStart: number, keepEnd: number, text: string): string {
    return texts.maskedNumber(keepStart, keepEnd, text);
  }

  /** From 100000 to 999998. */
  randomNumber(): number {
    return Math.min(randomNumber(6), 999_998);
  }

  guid(): string {
    return guid();
  }

  joinArray<T>(...lists: readonly (readonly T[])[]): T[] {
    return lists.flat() as T[];
  }

  generatePaddingData(text: string, count: number): string {
    return text.repeat(count);
  }

  padStartData(text: string, width: number, fill: string): string {
    return fill.repeat(Math.max(width - text.length, 0)) + text;
  }

  getCurrentDateTime(): string {
    return texts.utcDateTime(new Date());
  }

  showPrice(price?: string | null): string {
    return texts.priceMarkup(price);
  }

  /** Closes every open dialog but the session's warning, which needs its answer. */
  closeModalBackDrop(): void {
    for (const dialog of document.querySelectorAll<HTMLDialogElement>('dialog[open]')) {
      if (dialog.id !== 'session-timeout-dialog') dialog.close();
    }
  }

  scroller(elementId: string, offset = 0, duration = 1000): void {
    setTimeout(async () => {
      const { scrollPageTo } = await import('./scrolling');
      scrollPageTo(elementId, offset, duration);
    }, 50);
  }

  markFormGroupTouched(form: FormGroup): void {
    form.markAllAsTouched();
  }

  getDropDownText<T>(value: unknown, list: readonly T[], field: keyof T): T | undefined {
    return list.find((entry) => String(entry[field]) === String(value));
  }

  emailopen(address: string): void {
    this.windows.composeMail(address, '');
  }

  async measureConnectionSpeed(): Promise<void> {
    const { measureConnectionSpeed } = await import('./connectionspeed');
    await measureConnectionSpeed();
  }

  private async readAppPackage(): Promise<void> {
    this.version = await this.app.version().catch(() => environment.version);
    this.packageName = await this.app.packageId().catch(() => '');
  }

  private readDomainUrl(): void {
    if (this.session.isSignedIn()) {
      this.domainUrl = this.session.text(enAppSession.domainUrl);
      this.domainProtoCol = this.session.text(enAppSession.domainProtoCol);
    } else {
      const isLocal = !this.isMobile() && location.hostname.includes('localhost');
      this.domainUrl = isLocal ? environment.appDomainbaseURL : location.origin;
      this.domainProtoCol = `${this.domainUrl.split('/')[0]}//`;
    }
  }
}
