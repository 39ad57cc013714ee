import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { guid } from '../../../../wire/random';
import { AppBase } from '../../../appbase';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { kept } from '../../../appsessionobjects/kept';
import { UserSessionService } from '../../../appservices/usersession';
import type { CouponCodeRow, LoginResponse } from '../../../model/loginresponse';
import { AuthService } from '../../authservice';
import { inTime } from '../../../api/intime';
import { FirstPage } from './firstpage';
import { NO_MATCH, type Refusal, UNREACHABLE } from './refusal';
import { externalAnswer, refusalOf } from './replies';

export interface Credentials {
  readonly email: string;
  readonly password: string;
  readonly remember: boolean;
  /** "true" when the tenant's own directory knows the user. */
  readonly IsCustomAD: 'true' | 'false';
  readonly coupancode: string;
}

export type Answer = { readonly reply: LoginResponse } | { readonly refusal: Refusal };

/** After that the learner goes on without the modules: whoever needs them asks again. */
const MODULES_WAIT_MS = 10_000;

/** The way from typed credentials to a stored session. Nothing is stored before the last step. */
@Service()
export class PasswordSignIn {
  private readonly _authService = inject(AuthService);
  private readonly _base = inject(AppBase);
  private readonly _translate = inject(TranslateService);
  private readonly _userSession = inject(UserSessionService);
  private readonly firstPage = inject(FirstPage);
  /** What the server knows about the coupon code of the latest attempt; without a code nothing. */
  private coupon?: CouponCodeRow;

  /** Asks the server who this is. */
  async check(typed: Credentials): Promise<Answer> {
    if (!this._base._commonService.isOnLine()) return refused('Please_check_internet_connectivity');
    kept.set('userdomainId', guid().slice(0, 16));
    kept.set('thirdPartyLogoDownloadFirstTime', '0');
    kept.set('logoDownloadFirstTime', '0');
    const domainId = this._base._appSessionObject.text(enAppSession.domainID);
    if (!domainId) return refused(UNREACHABLE);
    try {
      const sharing = await inTime(this._authService.getDuplicate_Email(domainId, typed.email));
      if (sharing >= 1) return refused('PLEASEUSEUSERNAME');
      this.coupon = typed.coupancode ? await this.couponOf(domainId, typed) : undefined;
      if (this.coupon?.ccresponse) return refused(this.coupon.ccresponse);
      return this.judge(await this.login(domainId, typed));
    } catch (failure) {
      this.logSignIn(textOf(failure));
      return refused(isTurnedDown(failure) ? NO_MATCH : UNREACHABLE);
    }
  }

  /**
   * Opens the session of a learner whom the server knows, and the first page. Gives what is in the way. `service` is
   * the address of the organisation's own authentication service, which then has a say too, or "-".
   */
  async enter(reply: LoginResponse, typed: Credentials, service: string): Promise<Refusal | undefined> {
    const { _encryptedStorage, _navigation } = this._base;
    const refusal = service === '-' ? undefined : await this.IsPSAuthanticate(typed, service);
    if (refusal) return refusal;
    _encryptedStorage.set(enAppSession.firsttimeLogin, 1);
    if (Number(reply.NeedToRegister) === 1 && typed.IsCustomAD === 'false') {
      await _navigation.navigate(['/changepassword']);
    } else if (!(await this.open(reply, typed))) {
      await _navigation.navigate(['/logout']);
    } else if (!(await this.firstPage.open(reply))) {
      return { text: UNREACHABLE };
    }
    return undefined;
  }

  private async IsPSAuthanticate(
    { email, password }: Credentials,
    service: string,
  ): Promise<Refusal | undefined> {
    const parameters = JSON.stringify([
      { ParamName: 'strUserName', ParamValue: email },
      { ParamName: 'strPassword', ParamValue: password },
    ]);
    const request = this._authService.psIsLoginAuthanbticate(parameters, `${service}/LoginAuthentication`);
    const reply = await inTime(request).catch(() => undefined);
    const answer = externalAnswer(reply?.Content);
    return answer === 'accepted' ? undefined : { text: answer ?? UNREACHABLE, isKept: true };
  }

  /** Gives false when the session is out of date already. */
  private async open(reply: LoginResponse, typed: Credentials): Promise<boolean> {
    if (this.coupon) this._authService.setCoupanSession([this.coupon]);
    const password = typed.IsCustomAD === 'false' ? typed.password : 'SSO';
    await Promise.race([
      this._authService.setUserSession(reply, password, typed.remember, typed.email),
      new Promise((goOn) => setTimeout(goOn, MODULES_WAIT_MS)),
    ]);
    this._base._alertService.success('login_success', true);
    this._base._loggingService.saveSession(true).catch(() => undefined);
    this._base._loggingService.initOneSignal();
    this.logSignIn(reply.Message);
    return this._userSession.initUserSession();
  }

  private async couponOf(domainId: string, { coupancode, email }: Credentials): Promise<CouponCodeRow> {
    const [row] = await inTime(this._authService.IsCoupanCode(domainId, coupancode, email));
    return row ?? { ccresponse: 'Invalid Coupon Code', couponCode: '', logo: '' };
  }

  private async login(domainId: string, typed: Credentials): Promise<LoginResponse | null> {
    const [mode] = await this._base._appSessionObject.getDomainSetting('rbtAPIRequestMode');
    const isAdvanced = mode.SwitchValue === 'Advance';
    return inTime(
      this._authService.login(typed.email, typed.password, domainId, typed.IsCustomAD, isAdvanced),
    );
  }

  private judge(reply: LoginResponse | null): Answer {
    // Shows that the reply belongs to the latest attempt.
    const proof = reply?.userdomainId;
    const attempt = kept.get('userdomainId') ?? '';
    if (proof && !this._base._encryptedStorage.clientServerDecrypt(proof, attempt))
      return { refusal: { text: 'INVALID_RESPONSE_DATA', isKept: true } };
    const refusal = refusalOf(reply);
    if (refusal?.isLogged) this.logSignIn(String(reply?.Message));
    return refusal ? { refusal } : { reply: reply as LoginResponse };
  }

  private logSignIn(result: string): void {
    const text = (key: string) => String(this._translate.instant(key));
    this._base._loggingService.setEventlog(
      text('SIGNIN'),
      text('SIGNIN'),
      text('SIGNINBUTTONCLICKED'),
      text('USERHASSIGNINGTOTHEAPP'),
      result,
      text('SUCCESS'),
    );
  }
}

const refused = (text: string): Answer => ({ refusal: { text } });

const isTurnedDown = (failure: unknown) =>
  failure instanceof HttpErrorResponse && failure.status >= 400 && failure.status < 500;

/** Addresses inside the text lose their query: it may hold what nobody else should read. */
function textOf(failure: unknown): string {
  const { message } = Object(failure) as Partial<Error>;
  return String(message ?? failure).replace(/\?\S*/g, '');
}
