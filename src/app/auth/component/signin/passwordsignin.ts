import { HttpErrorResponse } from '@angular/common/http';
import { type DestroyRef, inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { guid } from '../../../../wire/random';
import { AppBase } from '../../../appbase';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { kept } from '../../../appsessionobjects/kept';
import type { CouponCodeRow, LoginResponse } from '../../../model/loginresponse';
import { rowsOf } from '../../../model/rowsof';
import { AuthService } from '../../authservice';
import { TypedName } from '../../typedname';
import { OwnService } from './ownservice';
import { NO_MATCH, type Refusal, UNREACHABLE } from './refusal';
import { externalAnswer, refusalOf, textOf } from './replies';
import { SessionStart } from './sessionstart';

export interface Credentials {
  readonly email: string;
  readonly password: string;
  readonly remember: boolean;
  /** "true" when the tenant's own directory knows the user. */
  readonly IsCustomAD: 'true' | 'false';
  /** The organisation knows the account by its fields. */
  readonly isOfFields: boolean;
  readonly coupancode: string;
}

export type Answer = { readonly reply: LoginResponse } | { readonly refusal: Refusal };

/** Has typed credentials checked. Nothing is stored before the session starts. */
@Service()
export class PasswordSignIn {
  private readonly _authService = inject(AuthService);
  private readonly _base = inject(AppBase);
  private readonly ownService = inject(OwnService);
  private readonly sessionStart = inject(SessionStart);
  private readonly typedName = inject(TypedName);
  /** What the server knows about the coupon code of the latest attempt; without a code nothing. */
  private coupon?: CouponCodeRow;

  /** Asks the server who this is. */
  async check(typed: Credentials): Promise<Answer> {
    if (!this._base._commonService.isOnLine()) return refused('Please_check_internet_connectivity');
    kept.set('userdomainId', guid().slice(0, 16));
    kept.set('thirdPartyLogoDownloadFirstTime', '0');
    kept.set('logoDownloadFirstTime', '0');
    const domainId = this._base.domainId;
    if (!domainId) return refused(UNREACHABLE);
    // Remembered with somebody else's name, it would count for this learner.
    if (typed.email !== this._base.session(enAppSession.username))
      this._base._encryptedStorage.remove(enAppSession.couponCode);
    try {
      this.coupon = typed.coupancode ? await this.couponOf(domainId, typed) : undefined;
      return this.coupon?.ccresponse ? refused(this.coupon.ccresponse) : await this.ask(domainId, typed);
    } catch (failure) {
      this.sessionStart.log(textOf(failure));
      return refused(isTurnedDown(failure) ? NO_MATCH : UNREACHABLE);
    }
  }

  protected async ask(domainId: string, typed: Credentials): Promise<Answer> {
    const sharing = await firstValueFrom(this._authService.getDuplicate_Email(domainId, typed.email));
    return sharing >= 1 ? refused('PLEASEUSEUSERNAME') : this.judge(await this.login(domainId, typed));
  }

  /**
   * Opens the session of a learner whom the server knows, and the first page. Gives what is in the way: the
   * organisation's own authentication service has a say too.
   */
  async enter(reply: LoginResponse, typed: Credentials, form: DestroyRef): Promise<Refusal | undefined> {
    return (await this.IsPSAuthanticate(typed)) ?? this.open(reply, typed, form);
  }

  protected async open(
    reply: LoginResponse,
    typed: Credentials,
    form: DestroyRef,
  ): Promise<Refusal | undefined> {
    if (form.destroyed) return undefined;
    const { _alertService, _encryptedStorage, _navigation } = this._base;
    _encryptedStorage.set(enAppSession.firsttimeLogin, 1);
    const isOfDirectory = typed.IsCustomAD === 'true';
    if (Number(reply.NeedToRegister) === 1 && !isOfDirectory) {
      _alertService.warning('FIRSTPASSWORD', true);
      this.typedName.password = typed.password;
      await _navigation.navigate(['/changepassword']);
      return undefined;
    }
    const { email: userName, password, remember } = typed;
    return this.sessionStart.open(reply, {
      coupon: this.coupon,
      form,
      password: isOfDirectory ? 'SSO' : password,
      userName,
      remember,
    });
  }

  protected async IsPSAuthanticate(
    { email, password }: Credentials,
    isExact = false,
  ): Promise<Refusal | undefined> {
    if (!(await this.ownService.exists())) return undefined;
    const values = { strUserName: email, strPassword: password };
    const answer = externalAnswer(await this.ownService.ask('LoginAuthentication', values), isExact);
    return answer === 'accepted' ? undefined : { text: answer ?? UNREACHABLE, isKept: true };
  }

  private async couponOf(domainId: string, { coupancode, email }: Credentials): Promise<CouponCodeRow> {
    const reply = await firstValueFrom(this._authService.IsCoupanCode(domainId, coupancode, email));
    return rowsOf<CouponCodeRow>(reply)[0] ?? { ccresponse: 'Invalid Coupon Code', couponCode: '', logo: '' };
  }

  private async login(domainId: string, typed: Credentials): Promise<LoginResponse | null> {
    const [mode] = await this._base._appSessionObject.getDomainSetting('rbtAPIRequestMode');
    const isAdvanced = mode.SwitchValue === 'Advance';
    return firstValueFrom(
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
    if (refusal?.isLogged) this.sessionStart.log(String(reply?.Message));
    return refusal ? { refusal } : { reply: reply as LoginResponse };
  }
}

export const refused = (text: string): Answer => ({ refusal: { text } });

const isTurnedDown = (failure: unknown) =>
  failure instanceof HttpErrorResponse && failure.status >= 400 && failure.status < 500;
