import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { DeviceInfo } from '../../device';
import { environment } from '../../environments/environment';
import { toBase64 } from '../../wire/base64';
import { fieldKey } from '../../wire/ciphers';
import { textSignature } from '../../wire/signature';
import { AppSessionObject } from '../appsessionobjects/appsessionobject';
import { enAppSession, type SessionKey } from '../appsessionobjects/enappsession';
import { kept } from '../appsessionobjects/kept';
import { CommonService } from '../common/common';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';
import { Helpers } from '../helpers';
import type { DeviceValidityStatus } from '../model/domain';
import type { SettingKey } from '../model/settingkey';
import type { SessionClock } from '../pagescripts/sessiontimeout';
import { Events } from './events';
import { LastWork } from './lastwork';
import { LoggingService } from './logging/loggingservice';
import { ModalService } from './modal';
import { MultiLingualService } from './multilingual';

const MINUTE = 60_000;
const DAY = 86_400_000;

/** How long a sign-in lasts. Times in milliseconds, retention in days. */
export interface SessionTimes {
  readonly warning: number;
  readonly end: number;
  readonly retention: number;
}

/** A tenant that names no time ("NA", "-", 0) gets a short web session and ten days on a phone. */
export function sessionTimes(timeoutMinutes: string, retentionDays: string): SessionTimes {
  const [minutes, days] = [Number(timeoutMinutes), Number(retentionDays)];
  const [warning, end] = minutes > 0 ? [MINUTE * (minutes - 5), MINUTE * minutes] : [MINUTE, 2 * MINUTE];
  return { warning, end, retention: days > 0 ? days : 10 };
}

/** Says whether a sign-in still counts, here and at the server. */
@Service()
export class UserSessionService {
  private readonly _appSessionObject = inject(AppSessionObject);
  private readonly _commonService = inject(CommonService);
  private readonly _encryptedStorage = inject(EncryptedStorage);
  private readonly _events = inject(Events);
  private readonly _loggingService = inject(LoggingService);
  private readonly _modalService = inject(ModalService);
  private readonly _multiLingual = inject(MultiLingualService);
  private readonly _translateService = inject(TranslateService);
  private readonly device = inject(DeviceInfo);
  private readonly lastWork = inject(LastWork);

  /** A tab that was opened later, or a reload, goes on with the same time. */
  private readonly clock: SessionClock = {
    startedAt: () => Date.parse(this.text(enAppSession.LastLoginDate)) || Date.now(),
    restart: () => {
      if (this._appSessionObject.isSignedIn())
        this._encryptedStorage.set(enAppSession.LastLoginDate, new Date());
    },
    end: () => {
      // The learner has pressed "Sign out".
      if (!this.isOver()) this.forgetDrafts();
      this.announce('logoutDevice');
    },
  };

  /** True while a check of device and account waits or one of its notices shows. */
  isSingleDeviceMessageShown = false;

  async initUserSession(_flag = false): Promise<boolean> {
    this.isSingleDeviceMessageShown = false;
    if (!this._appSessionObject.isSignedIn()) return false;
    const times = this.times();
    kept.set('LMSver', environment.version);
    void this._loggingService.initializeGoogleAnalytics();
    if (!(await this.validateSessionOnStartup(times.end, times.retention))) return false;
    void this.watchTimeout(times);
    setTimeout(() => this._appSessionObject.isSignedIn() && this._events.publish('signIn'), 1000);
    return true;
  }

  private async watchTimeout({ warning, end }: SessionTimes): Promise<void> {
    if (this._commonService.isMobile() || this._commonService.isElectron()) return;
    await this._multiLingual.loaded;
    const text = (key: string): string => this._translateService.instant(key);
    Helpers.InitSession(
      warning,
      end,
      end,
      text('SESSIONCOUNTDOWNMESSAGE'),
      text('SESSIONTITLE'),
      text('SESSIONMESSAGE'),
      text('LOGOUT'),
      text('STAYCONNECTED'),
      this.clock,
    );
  }

  /** A web session lasts from the sign-in on, or from the last answer to its warning. */
  async validateSessionOnStartup(lifetime: number | null, retention: number): Promise<boolean> {
    if (lifetime === null || !this.isOver({ end: lifetime, retention })) return true;
    this._encryptedStorage.remove(enAppSession.hasLoggedIn);
    return false;
  }

  /** Whether the sign-in no longer counts. */
  isOver({ end, retention }: Omit<SessionTimes, 'warning'> = this.times()): boolean {
    const elapsed = Math.abs(Date.now() - this.clock.startedAt());
    return this._commonService.isMobile() ? Math.ceil(elapsed / DAY) > retention : elapsed >= end;
  }

  /** What is typed stays for whoever only went away, and while some of it may be on its way: that may not arrive. */
  forgetDrafts(): void {
    if (this.lastWork.isUnderWay()) return;
    const { accountID, domainID, password } = this.signIn();
    // Where they lie takes more to compute than the sign-in screen should have to load.
    const loaded = import('../appsessionobjects/typedtexts');
    this.lastWork.add(
      loaded.then(({ sealOf }) => kept.remove(sealOf(`${domainID}/${accountID}`, password).place)),
    );
  }

  private times(): SessionTimes {
    return sessionTimes(this.setting('txtSessionTimeout'), this.setting('txtRetentionPeriodForOfflineApp'));
  }

  /** Address that opens the tenant's web portal signed in, or undefined without a tenant. */
  async getAutoLoginUrl(): Promise<string | undefined> {
    const { userCode, password, domainID, accountID } = this.signIn();
    if (!domainID) return undefined;
    const secret = this.text(enAppSession.apiSecretKey);
    const proof = [userCode, password, domainID, this.text(enAppSession.apiId)].join(':');
    const key = fieldKey(secret, environment.autoLoginKeyPart);
    const token = this._encryptedStorage.clientServerEncrypt(this._commonService.guid(), key);
    const query = [toBase64(accountID), textSignature(proof, secret), token].map(encodeURIComponent);
    return `${this.text(enAppSession.domainUrl)}/autologin.aspx?RequestedID=${query[0]}&p=${query[1]}&q=${query[2]}`;
  }

  /** The sign-in as one token for the address of a launch page, or undefined without a tenant. */
  async getAutoSession(): Promise<string | undefined> {
    const { userCode, password, domainID, accountID } = this.signIn();
    if (!domainID) return undefined;
    return encodeURIComponent(
      this._encryptedStorage.encrypt([userCode, password, domainID, accountID].join(':')),
    );
  }

  private signIn() {
    return {
      userCode: this.text(enAppSession.UserCode),
      password: this.text(enAppSession.UserPassWord),
      domainID: this.text(enAppSession.domainID),
      accountID: this.text(enAppSession.UserAccountID),
    };
  }

  /** Asks the server, a second from now, whether this device and account may stay signed in. */
  validateDeviceAndaccountStatus(): void {
    setTimeout(() => void this.checkStatus(), 1000);
  }

  /** Asks now. False when the server does not even take the question: nothing signs the learner's calls any more. */
  async checkStatus(): Promise<boolean> {
    if (!this._appSessionObject.isSignedIn()) return true;
    const { userCode, domainID } = this.signIn();
    try {
      const status = await firstValueFrom(
        this._commonService.checkDeviceValidity(domainID, this.deviceID(), userCode),
      );
      this.isSingleDeviceMessageShown = false;
      // On a phone somebody else may have signed in meanwhile.
      if (status && userCode === this.signIn().userCode) this.act(status);
      return true;
    } catch (error) {
      this.isSingleDeviceMessageShown = false;
      console.error(error);
      return !(error instanceof HttpErrorResponse && error.status === 401);
    }
  }

  /** The device's own id. A browser has none and is told by its name and its user. */
  private deviceID(): string {
    const { browser = '', osVersion = '' } = this._commonService.DeviceDetails() ?? {};
    const user = this.text(enAppSession.id) + this.text(enAppSession.domainID);
    return this.device.uuid ?? browser + user + osVersion;
  }

  private act(status: DeviceValidityStatus): void {
    if (this._commonService.isMobile() && status.IsUserActive != null) {
      if (String(status.IsUserLock) === '1')
        return this.endAccount('eraseUserofflineData', 'Your Account is locked');
      if (String(status.IsUserActive) === '0')
        return this.endAccount('clearUserData', 'Your Account is deactivated');
    }
    // The server may not know this device yet.
    if (String(status.IsDeviceActive) === '0' && this.text(enAppSession.isDeviceInfoSet) === 'yes') {
      const text: string = this._translateService.instant('SIGNINOTHERDEVICE');
      const isTranslated = text !== '' && text !== 'SIGNINOTHERDEVICE';
      return void this.endDevice(isTranslated ? text : 'It seems that you have signed-in another device.');
    }
    // Whoever signs in again gets both.
    if (this.isChanged(enAppSession.PasswordChangeDate, status.PasswordChangeDate))
      return void this.endDevice(this._translateService.instant('SIGNINAGAIN'));
    if (this.haveSettingsChanged(status.DomainChangeDate))
      void this.endDevice(this._translateService.instant('SETTINGSCHANGED'));
  }

  /**
   * Whether the organisation has other settings now than those that this browser has loaded. Once for each change: a
   * server that tells two different dates would have the learner sign in for ever.
   */
  haveSettingsChanged(date: string | null | undefined): boolean {
    const isNews = this.isChanged(enAppSession.DomainChangeDate, date);
    if (!isNews || sessionStorage.getItem('settings of') === date) return false;
    sessionStorage.setItem('settings of', String(date));
    return true;
  }

  private isChanged(key: SessionKey, date: string | null | undefined): boolean {
    const stored = this.text(key);
    return !!date && !!stored && stored !== 'null' && stored !== date;
  }

  private endAccount(event: 'eraseUserofflineData' | 'clearUserData', message: string): void {
    this._modalService.error(this._translateService.instant(message), true);
    this.announce(event);
  }

  /** Signs out once the learner has read why: a course in its own window goes on until then. */
  private async endDevice(message: string): Promise<void> {
    this.isSingleDeviceMessageShown = true;
    this._modalService.error(message);
    await this._modalService.closed();
    this.announce('logoutDevice');
  }

  private announce(event: 'eraseUserofflineData' | 'clearUserData' | 'logoutDevice'): void {
    this.isSingleDeviceMessageShown = true;
    const { domainID, accountID } = this.signIn();
    this._events.publish(event, domainID, accountID);
  }

  private text(key: SessionKey): string {
    return this._appSessionObject.text(key);
  }

  private setting(key: SettingKey): string {
    return this._appSessionObject.domainSetting(key)[0].SwitchValue;
  }
}
