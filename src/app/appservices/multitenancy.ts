import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { Meta } from '@angular/platform-browser';
import { firstValueFrom, type Observable } from 'rxjs';
import { environment } from '../../environments/environment';
import { answered } from '../api/answered';
import * as ApiConstant from '../api/apiconstant';
import { ApiService } from '../api/apiservice';
import { AppSessionObject } from '../appsessionobjects/appsessionobject';
import { enAppSession } from '../appsessionobjects/enappsession';
import { CommonService } from '../common/common';
import { Fingerprint } from '../common/fingerprint';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';
import { GlobalErrorHandler } from '../errorhandler/globalerrorhandler';
import { Helpers } from '../helpers';
import type { DomainDetails, DomainSwitchOptions, LanguageDetail } from '../model/domain';
import { businessModel, protocolIn, settingGroups } from '../model/settinggroups';
import { toBase64 } from '../../wire/base64';
import { keyAuthorization } from '../../wire/signature';
import type { SettingKey } from '../model/settingkey';
import { pageKind } from '../pagekind';
import { tenantName, themeOf } from '../pagescripts/headstart';
import { AccessNotAllowed } from '../pagescripts/outside';
import { Events } from './events';

const LANGUAGE_WAIT_MS = 3000;

/** Finds the organisation that this client serves, keeps its settings and applies its look. */
@Service()
export class MultiTenancy {
  private readonly _apiService = inject(ApiService);
  private readonly _appSessionObject = inject(AppSessionObject);
  private readonly _commonService = inject(CommonService);
  private readonly fingerprint = inject(Fingerprint);
  private readonly _encryptedStorage = inject(EncryptedStorage);
  private readonly _events = inject(Events);
  private readonly _globalErrorHandler = inject(GlobalErrorHandler);
  private readonly meta = inject(Meta);

  domainName = '';
  domainID = '';
  /** "b2b", "b2c" or "coaching"; "" until the settings are there. */
  currentDomainModel = '';
  currentDomainTemplate = '';
  isCompleteVersion = 'yes';
  /** The one module of a tenant without the complete version. */
  activeModuleName = '';
  topicStructure = '';
  rbtInterface = '';
  isDomainCssLoaded = false;
  /** Settles when the tenant's colours are there, or cannot be had. */
  coloured: Promise<unknown> = Promise.resolve();
  intCntr = 0;

  /** Settles when the tenant's languages are known, or cannot be had. */
  language: Promise<unknown> = Promise.resolve();

  /** The tenant's identifier, once its settings are at hand: the stored ones, or else the server's. */
  async initMultiTenancy(host = '', _flag?: boolean): Promise<string> {
    return this.hasStoredTenant() ? this.openStored(host) : this.openFresh(host);
  }

  private async openStored(host: string): Promise<string> {
    await this.getDomainDetails(host);
    this.linkResponsiveStyles();
    this.setDomainconfiguration(this.domainID);
    void this.loadLogoManagement();
    await this._commonService.switchEnvoirement();
    return this.validateClientAccessOverInternet();
  }

  private async openFresh(host: string): Promise<string> {
    await this.loadDomain(host);
    this.setDomainconfiguration(this.domainID);
    this.linkResponsiveStyles();
    void this.setProjetIconTitle();
    await this._commonService.switchEnvoirement();
    if (this._commonService.isMobile()) void this.offerFingerprint();
    void this.loadLogoManagement();
    await this.validateClientAccessOverInternet();
    await this.languageInTime();
    return this.domainID;
  }

  /** Nobody waits for the languages longer than a moment. */
  languageInTime(): Promise<unknown> {
    return Promise.race([this.language, new Promise((done) => setTimeout(done, LANGUAGE_WAIT_MS))]);
  }

  /** A damaged entry counts as no tenant at all: the server still knows everything. */
  hasStoredTenant(): boolean {
    if (!this._appSessionObject.text(enAppSession.domainID)) return false;
    try {
      return Array.isArray(JSON.parse(this._appSessionObject.text(enAppSession.DomainObject)));
    } catch {
      return false;
    }
  }

  /** Takes over the stored tenant. The host plays no part. */
  async getDomainDetails(_host?: string): Promise<string> {
    this.domainID = this._appSessionObject.text(enAppSession.domainID);
    await this.readTenant();
    this._commonService.isCompleteVersion = this.isCompleteVersion;
    setTimeout(() => this._events.publish('domainLoaded', this.domainID), 100);
    return this.currentDomainModel;
  }

  private async readTenant(): Promise<void> {
    this.rbtInterface = await this.setting('rbtInterface');
    this.currentDomainModel = businessModel(await this.setting('rbtBusinessModel'));
    this._events.publish('switchDomainModel', this.currentDomainModel);
    this.currentDomainTemplate = (await this.setting('ddlTemplates'))
      .toLowerCase()
      .replace(/^none$/, 'template1');
    this.isCompleteVersion = (await this.setting('rbtCompleteVersionOfLMS')).toLowerCase();
    this.activeModuleName = (await this.setting('ddlChooseRequiringModule')).toLowerCase();
    this.topicStructure = await this.setting('ddlTopicStructure');
  }

  /** Takes over the tenant at this host. `prepare` runs before that: where it fails, nothing has changed. */
  async loadDomain(host: string, prepare?: (tenant: DomainDetails) => Promise<void>): Promise<string> {
    const tenant = await this.getInitialDomainDetails(host);
    await prepare?.(tenant);
    return this.setDomainData(tenant.Domaindata, tenant.domainID, tenant.domainName);
  }

  /** Asks the server whose host this is, and for that tenant's settings. */
  async getInitialDomainDetails(host: string): Promise<DomainDetails> {
    this.domainName = this.hostToAsk(host);
    if (this._commonService.isMobile()) await this.checkCertificate();
    const domainID = await this.ask<string | number>(
      ApiConstant.multitenancy.domainName + toBase64(this.domainName),
      'Domain Setting domainName',
      'domainName',
    ).catch((error: unknown) => {
      throw error instanceof HttpErrorResponse && error.status === 404
        ? new UnknownTenant(this.domainName)
        : error;
    });
    if (!domainID) throw new UnknownTenant(this.domainName);
    Helpers.setLoading(true);
    this.domainID = String(domainID);
    try {
      const Domaindata = await this.ask<DomainSwitchOptions[]>(
        `${ApiConstant.multitenancy.switchOptions}?DomainID=${this.domainID}`,
        'Domain Setting switchOptions',
        'switchOptions',
      );
      Helpers.setLoading(true);
      return { Domaindata, domainID: this.domainID, domainName: this.domainName };
    } catch (error) {
      if (this.intCntr >= 2) throw error;
      this.intCntr++;
      return this.getInitialDomainDetails(this.domainName);
    }
  }

  private hostToAsk(host: string): string {
    const phone = this._commonService.isMobile();
    const address = host || (phone ? environment.appDomainbaseURL : location.origin);
    return tenantName(this._commonService.isElectron() ? environment.appDomainbaseURL : address);
  }

  private async ask<T>(path: string, module: string, component: string): Promise<T> {
    try {
      return await firstValueFrom(this.get<T>(path));
    } catch (error) {
      if (this._commonService.isMobile()) this.log(error, module, component, 'getDomainDetails');
      throw error;
    }
  }

  private get<T>(path: string): Observable<T> {
    return answered(path, () => this._apiService.getSync<T>(path));
  }

  private log(error: unknown, module: string, component: string, functionName: string): void {
    this._globalErrorHandler.logError(error, module, component, functionName, location.href);
  }

  /** A phone talks only to the server whose certificate it can vouch for. */
  private async checkCertificate(): Promise<void> {
    let fingerprint: unknown;
    try {
      fingerprint = await firstValueFrom(this.sslCertificate(environment.apiId, environment.apiSecretKey));
      if (!fingerprint || typeof fingerprint !== 'string') throw new Error('empty fingerprint');
    } catch {
      const reason = 'Getting SSL Certificate Failed';
      this.log(reason, 'Getting SSL Certificate', 'Getting SSL Certificate', 'Getting SSL Certificate');
      throw new Error(reason);
    }
    const pairs = (fingerprint as string).match(/..?/g) ?? [];
    if ((await this._commonService.sslCertificateChecker(pairs.join(' '))) !== 'CONNECTION_SECURE') {
      const reason = 'SSL pinning mismatch';
      this.log(reason, 'SSL pinning check', 'SSL pinning', 'sslCertificateChecker');
      throw new Error(reason);
    }
  }

  /** The fingerprint of the server's certificate, as hexadecimal text. */
  sslCertificate(apiId: string, apiSecretKey: string): Observable<unknown> {
    return this._apiService.getExternal(
      `${this._apiService.url}/${ApiConstant.multitenancy.getSSLCertificate}`,
      {
        headers: { Authorization: keyAuthorization(apiId, apiSecretKey) },
      },
    );
  }

  /** Keeps a tenant's settings. Everything is read before the first entry is written. */
  async setDomainData(
    reply: readonly DomainSwitchOptions[],
    domainID: string,
    host: string,
  ): Promise<string> {
    const options = reply[0];
    if (!options) throw new Error('The tenant has no settings');
    const groups = settingGroups(options);
    const store = this._encryptedStorage;
    store.setLater(enAppSession.DomainChangeDate, options.LastUpdatedDateTime);
    store.setLater(enAppSession.DomainObject, JSON.stringify(groups));
    store.setLater(enAppSession.domainID, domainID);
    store.setLater(enAppSession.apiSecretKey, await this.setting('txtAPPKEY'));
    store.setLater(enAppSession.apiId, await this.setting('txtAPPID'));
    const protocol = protocolIn(groups);
    store.setLater(enAppSession.domainProtoCol, `${protocol}//`);
    // A phone's own address ends in a slash.
    store.setLater(enAppSession.domainUrl, `${protocol}//${host.replace(/\/$/, '')}`);
    this._events.publish('switchProtocol', protocol);
    await this.readTenant();

    // Pages that only play something show no text.
    if (pageKind().launch) {
      this.setDomainconfiguration(domainID);
    } else {
      // The list is signed with the identity the client still has, so it is asked for before the switch.
      this.language = this.loadLanguages(domainID).catch(() => undefined);
    }
    void this._apiService.SwitchEnvoirement(false);
    return domainID;
  }

  private async loadLanguages(domainID: string): Promise<void> {
    const languages = await firstValueFrom(this.getGetLanguageMaster(domainID));
    this._encryptedStorage.setLater(enAppSession.languageMaster, JSON.stringify(languages));
    const wanted = languageKey(await this.setting('ddlSelectDefaultLanguage'));
    const match = languages.find(({ Language_Name }) => languageKey(Language_Name) === wanted);
    const chosen = await this._appSessionObject.getLanguage();
    this._encryptedStorage.setLater(enAppSession.defaultLanguage, chosen || match?.Language_Code || 'en');
  }

  getGetLanguageMaster(domainID: string): Observable<LanguageDetail[]> {
    return this.get(`${ApiConstant.multitenancy.languageMaster}?DomainID=${domainID}`);
  }

  getTimeZoneMaster(): Observable<unknown> {
    return this._apiService.getSync(ApiConstant.multitenancy.timeZoneDetails);
  }

  /** Some tenants open an area only to clients from their own network. */
  async validateClientAccessOverInternet(): Promise<string> {
    if (this._commonService.isMobile()) return this.domainID;
    const area = pageKind().admin ? 'rbtAllowAdminAccessOverInternet' : 'rbtAllowUserAccessOverInternet';
    return (await this.setting(area)) === 'No' ? this.validateClientAccess_FromServer() : this.domainID;
  }

  /** Never settles when the server keeps this client out: the page then says so and stays as it is. */
  async validateClientAccess_FromServer(): Promise<string> {
    if (await this.isClientAllowed()) return this.domainID;
    AccessNotAllowed('');
    return new Promise(() => undefined);
  }

  async isAdminButtonVisible(): Promise<boolean> {
    return (await this.setting('rbtAllowAdminAccessOverInternet')) !== 'No' || this.isClientAllowed();
  }

  /** An unanswered question lets the client in: the server still decides about every request. */
  private async isClientAllowed(): Promise<boolean> {
    const path = `${ApiConstant.multitenancy.ValidateClientAccess}?DomainID=${this.domainID}`;
    try {
      return Number(await firstValueFrom(this._apiService.getSync<unknown>(path))) === 1;
    } catch {
      return true;
    }
  }

  setDomainconfiguration(domainID: string): void {
    this.renderdomainTheme(domainID);
  }

  /** Links the tenant's style sheets, once. The order of the links decides which rule wins. */
  renderdomainTheme(domainID: string): void {
    if (this.isDomainCssLoaded) return;
    if (domainID && this.isThemeDownloaded()) {
      removeTenantStyles();
      void this.themeFolder(domainID).then((folder) => {
        void Helpers.loadStyles('head', [stamped(folder, 'responsive.css'), stamped(folder, 'style.css')]);
        this.isDomainCssLoaded = true;
      });
    } else if (domainID) {
      this.isDomainCssLoaded = true;
      removeTenantStyles();
      const folder = themeOf(domainID);
      const styles = [stamped(folder, 'responsive.css'), stamped(folder, 'style.css')];
      this.coloured = Helpers.loadStyles('head', styles);
    }
    void Helpers.loadStyles('head', stamped(themeOf(domainID), 'responsive.css'));
  }

  private linkResponsiveStyles(): void {
    if (this.isThemeDownloaded()) {
      void this.themeFolder(this.domainID).then((folder) =>
        Helpers.loadStyles('head', `${folder}responsive.css`),
      );
    } else {
      void Helpers.loadStyles('head', `${themeOf(this.domainID)}responsive.css`);
    }
  }

  private isThemeDownloaded(): boolean {
    return (environment.isDynamicBinding || environment.isClientBinding) && this._commonService.isMobile();
  }

  private async themeFolder(domainID: string): Promise<string> {
    const data = this._encryptedStorage.read('dynamicCSSFolderPath') ?? '';
    return `${data}assets/${domainID}/CSS/custom/`;
  }

  async loadLogoManagement(): Promise<void> {
    const project = await this.setting('brProjectLogo');
    const topLeft = await this.setting('brTopLeftLogo');
    await this.logoManagement(project, topLeft);
  }

  /** Who came through a partner sees the partner's logo, as far as the tenant wants that. */
  async logoManagement(projectLogo: string, topLeftLogo: string): Promise<void> {
    const common = this._commonService;
    common.brTopLeftLogo = topLeftLogo;
    const hasPartner = !!this._appSessionObject.text(enAppSession.thirdPartyName);
    const shown = hasPartner ? await this.setting('rbtShowProjectLogo') : '';
    const partnerLogo = this._appSessionObject.text(enAppSession.tpLogoUrl);
    common.brProjectLogo = shown === 'Only Third Party Logo' ? undefined : projectLogo;
    common.brProjectLogoForTp =
      shown === 'Only Third Party Logo' || shown === 'Third Party With Project Logo'
        ? partnerLogo
        : undefined;
  }

  async setProjetIconTitle(): Promise<void> {
    Helpers.setDomainTitle(await this.setting('txtProjectTitle'));
    const icon = this._commonService.isMobile() ? '' : await this.setting('brProjectIcon');
    if (icon) Helpers.loadFavIcon('head', icon);
    show('.logo_new');
    await this.getMetaTagsBind();
  }

  async setProjetIconTitleForTP(): Promise<void> {
    show('.logo_new_tp');
    await this.getMetaTagsBind();
  }

  async getMetaTagsBind(): Promise<true> {
    this.meta.addTag({ name: 'keywords', content: await this.setting('tfMetaKeywords') }, true);
    this.meta.addTag({ name: 'description', content: await this.setting('tfMetaDescription') }, true);
    return true;
  }

  private async offerFingerprint(): Promise<void> {
    await this.fingerprint.offer((await this.setting('rbtIsAutoLoginbyfingerprint')).toLowerCase() === 'yes');
  }

  private setting(key: SettingKey): Promise<string> {
    return this._appSessionObject.settingValue(key);
  }
}

/** Nobody's address: asking again will not help. */
export class UnknownTenant extends Error {
  constructor(host: string) {
    super(`No organisation uses the address ${host}`);
  }
}

/** Language names are compared in any case and without their first blank. */
const languageKey = (name: string) => name.toLowerCase().replace(' ', '');

const stamped = (folder: string, file: string) =>
  `${folder}${file}?timestamp=${new Date().toUTCString().replace(/[:, ]/g, '')}`;

function removeTenantStyles(): void {
  for (const link of document.querySelectorAll('[domaincss="yes"]')) link.remove();
}

function show(selector: string): void {
  for (const element of document.querySelectorAll<HTMLElement>(selector)) element.style.display = 'block';
}
