import { inject, Service } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { AppInfo } from '../../device';
import { hexDigest } from '../../wire/digest';
import { keyAuthorization } from '../../wire/signature';
import { ApiService } from '../api/apiservice';
import * as ApiConstant from '../api/apiconstant';
import { queryOf } from '../api/queryof';
import { AppSessionObject } from '../appsessionobjects/appsessionobject';
import { enAppSession, type SessionKey } from '../appsessionobjects/enappsession';
import { kept } from '../appsessionobjects/kept';
import { CommonService } from '../common/common';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';
import { SessionTimeoutService } from '../pagescripts/sessiontimeout';
import type {
  CouponCodeRow,
  DomainRow,
  ExternalAuthReply,
  LoginResponse,
  TokenClaims,
} from '../model/loginresponse';

/** Reply fields that are stored unchanged under the session key of the same name. */
const SAME_NAME = [
  'id',
  'UserCode',
  'Salutation',
  'full_name',
  'FirstName',
  'MiddleName',
  'LastName',
  'ScreenName',
  'Email',
  'Address',
  'CountyID',
  'StateID',
  'CityID',
  'CountryName',
  'StateName',
  'CityName',
  'MobileNumber',
  'PhoneNumber',
  'TimeZoneID',
  'UserPhoto',
  'Gender',
  'UserType',
  'InternetAccess',
  'ActiveDays',
  'UCMMCode',
  'userAccessLevel',
  'DateFormat',
  'PasswordChangeDate',
] as const satisfies readonly (keyof LoginResponse & keyof typeof enAppSession)[];

/** Opens and ends a learner's session. Everything it keeps lies in the encrypted store. */
@Service()
export class AuthService {
  private readonly _apiService = inject(ApiService);
  private readonly _encryptedStorage = inject(EncryptedStorage);
  private readonly _appSessionObject = inject(AppSessionObject);
  private readonly _commonService = inject(CommonService);
  private readonly appInfo = inject(AppInfo);

  /** The advanced form never sends the password as typed; the organisation's own directory needs it so. */
  login(
    userCode: string,
    password: string,
    domainId: string,
    customDirectory = 'false',
    advanced = false,
  ): Observable<LoginResponse> {
    const user = { DomainID: domainId, UserCode: userCode };
    if (customDirectory !== 'false') {
      return this._apiService.post(ApiConstant.loginModule.signInCustomActiveDirectory, {
        ...user,
        Password: password,
        IsAdvancedLogin: false,
        IsCustomAD: customDirectory,
      });
    }
    return this._apiService.post(ApiConstant.loginModule.signIn, {
      ...user,
      Password: advanced ? this.advancedPassword(password) : password,
      IsAdvancedLogin: advanced,
    });
  }

  /**
   * Stores the session. All but the module list is there when the call returns; the promise waits for that too.
   * The password is the one that signs the user's requests, or "SSO" when the reply brings it along.
   */
  async setUserSession(
    reply: LoginResponse,
    password: string,
    remember: unknown,
    userName: string,
    hashType = '',
  ): Promise<true> {
    reply.hideProfile ||= false;
    for (const name of SAME_NAME) this.store(enAppSession[name], reply[name]);
    this.store(enAppSession.UserAccountID, reply.id);
    this.store(enAppSession.hasLoggedIn, true);
    this.store(enAppSession.hideProfile, reply.hideProfile);
    if (remember) this.store(enAppSession.remember, remember);
    else this._encryptedStorage.remove(enAppSession.remember);
    this.store(enAppSession.username, remember ? userName : '');
    // What signs the requests of those whom another system knows is nothing that they could type.
    this.store(enAppSession.PassWord, remember && password !== 'SSO' ? password : '');
    this.store(enAppSession.isManager, Number(reply.isManager) === 1);
    this.store(enAppSession.UserMasters, JSON.stringify(reply.UserMasters));
    this.store(
      enAppSession.UserPassWord,
      password === 'SSO' ? this.signOnPassword(reply.userSSOKey, hashType) : password,
    );
    this.store(enAppSession.LastLoginDate, new Date().toString());
    this.store(enAppSession.currentUser, JSON.stringify(reply));
    this.store(enAppSession.DateFormatID, reply.DateFormateID);
    this.store(enAppSession.trainingUserRole, reply.UserRole);

    await this._commonService.switchEnvoirement();
    return this.getUserModules();
  }

  /** Fetches the modules that the learner may open. A failure leaves the stored ones. */
  async getUserModules(): Promise<true> {
    try {
      const modules = await firstValueFrom(this._commonService.getUserModule(this._apiService.DomainID));
      this.store(enAppSession.userModule, JSON.stringify(modules));
    } catch {
      // The guards ask the server again when the list is missing.
    }
    return true;
  }

  /** Ends the session on this device; tells nobody. */
  async logout(): Promise<'clear'> {
    const store = this._encryptedStorage;
    SessionTimeoutService.cancel();
    // The password may have changed since the sign-in.
    if (store.read(enAppSession.PassWord))
      this.store(enAppSession.PassWord, store.read(enAppSession.UserPassWord));
    if (!store.read(enAppSession.remember)) store.remove(enAppSession.remember);
    store.clear('sign-out');
    kept.set('permissions', 'agree');
    this.appInfo.version().then(
      (version) => kept.set('currentVersion', version),
      () => undefined, // only an app package has one
    );
    return 'clear';
  }

  setCoupanSession(rows: readonly CouponCodeRow[]): void {
    this.store(enAppSession.couponCode, rows[0].couponCode);
    this.store(enAppSession.logo, rows[0].logo);
  }

  getAllDomain(): Observable<DomainRow[]> {
    return this._apiService.get(ApiConstant.multitenancy.getAllDomain);
  }

  getAllDomainStatus(domainId: string): Observable<(DomainRow & { readonly DomainLogoUrl: string })[]> {
    return this._apiService.get('v1/DomainSettings/DomainStatus' + queryOf({ DomainID: domainId }));
  }

  /** How many other accounts share the e-mail; 0 for an ordinary account. */
  getDuplicate_Email(domainId: string, userName: string): Observable<number> {
    const ciphered = this._encryptedStorage.clientServerEncrypt(
      userName,
      this._appSessionObject.sessionFieldKey(),
    );
    return this._apiService.get(
      ApiConstant.loginModule.getDuplicate_Email + queryOf({ REF_DOMAIN_ID: domainId, USER_EMAIL: ciphered }),
    );
  }

  IsCoupanCode(domainId: string, couponCode: string, userCode: string): Observable<CouponCodeRow[]> {
    return this._apiService.get(
      ApiConstant.b2cRegister.CouponCode +
        queryOf({ DoaminID: domainId, CouponCode: couponCode, UserCode: userCode }),
    );
  }

  /**
   * Asks the organisation's own authentication service through the server. The address of this call holds the
   * password: never log it, nor the text of its failure.
   */
  psIsLoginAuthanbticate(parameters: string, serviceAddress: string): Observable<ExternalAuthReply> {
    return this._apiService.get(
      ApiConstant.BOM.AddCart + queryOf({ param: parameters, serviceURL: serviceAddress }),
    );
  }

  b2cregisterUser(registration: unknown): Observable<string> {
    return this._apiService.post(ApiConstant.b2cRegister.register, registration);
  }

  sSOLogin(request: { readonly uniqueID: string }): Observable<LoginResponse> {
    return this.postUnsigned(ApiConstant.loginModule.ssoLogin, request);
  }

  v10_ssoLogin<Reply>(request: { readonly uniqueID: string }): Observable<Reply | null> {
    return this.postUnsigned(ApiConstant.loginModule.v10_ssoLogin, request);
  }

  /** Call it only with an identity from a verified source: the server believes the e-mail. */
  sSOLoginInMobile(
    request: { readonly emailID: string },
    apiId: string,
    apiSecretKey: string,
  ): Observable<LoginResponse> {
    return this.postUnsigned(ApiConstant.loginModule.ssoLoginInMobile, request, apiId, apiSecretKey);
  }

  /** The claims of a token that another system has signed. */
  sSOLoginInUsingJwtToken(
    request: { readonly token: string; readonly domainID: string },
    apiId: string,
    apiSecretKey: string,
  ): Observable<TokenClaims> {
    return this.postUnsigned(ApiConstant.loginModule.ssoLoginUsingJwtToken, request, apiId, apiSecretKey);
  }

  /** What a deep link stands for: the user, the page and its parameters "Param1", "Param2" and so on. */
  deepLinkUrl(
    request: { readonly uniqueID: string },
    apiId: string,
    apiSecretKey: string,
  ): Observable<Readonly<Record<string, string>>> {
    return this.postUnsigned(ApiConstant.loginModule.deeplinkurl, request, apiId, apiSecretKey);
  }

  ssoLoginDeeplink(
    request: { readonly emailID: string },
    apiId: string,
    apiSecretKey: string,
  ): Observable<LoginResponse> {
    return this.postUnsigned(ApiConstant.loginModule.ssoLoginDeeplink, request, apiId, apiSecretKey);
  }

  /** Marks the deep link as used. */
  updateDeeplinkStatusDetails(
    request: { readonly uniqueID: string; readonly Ref_Domain_ID: string },
    apiId: string,
    apiSecretKey: string,
  ): Observable<unknown> {
    return this.postUnsigned(ApiConstant.loginModule.updateDeepLinkDetails, request, apiId, apiSecretKey);
  }

  isUserExistInLMS(request: unknown, apiId: string, apiSecretKey: string): Observable<LoginResponse> {
    return this.postUnsigned(ApiConstant.loginModule.isUserExist, request, apiId, apiSecretKey);
  }

  getIndustriesReferenceData<Row>(
    request: unknown,
    apiId: string,
    apiSecretKey: string,
  ): Observable<readonly Row[] | null> {
    return this.postUnsigned(ApiConstant.loginModule.getReferenceData, request, apiId, apiSecretKey);
  }

  private postUnsigned<T>(path: string, body: unknown, apiId?: string, apiSecretKey?: string): Observable<T> {
    const headers =
      apiId === undefined || apiSecretKey === undefined
        ? undefined
        : { Authorization: keyAuthorization(apiId, apiSecretKey) };
    return this._apiService.postExternal(`${this._apiService.url}/${path}`, body, { headers });
  }

  private advancedPassword(password: string): string {
    return this._encryptedStorage.clientServerEncrypt(
      hexDigest(password + this._apiService.apiSecretKey),
      this._appSessionObject.sessionFieldKey(),
    );
  }

  private signOnPassword(key: string | undefined, hashType: string): string {
    if (!key || hashType.toLowerCase() === 'md5') return key ?? '';
    return this._encryptedStorage.clientServerDecrypt(key, this._appSessionObject.sessionFieldKey());
  }

  private store(key: SessionKey, value: unknown): void {
    this._encryptedStorage.set(key, value);
  }
}
