import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, type Observable, timeout } from 'rxjs';
import { guid } from '../../../../wire/random';
import { AppBase } from '../../../appbase';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { UserSessionService } from '../../../appservices/usersession';
import type { LoginResponse } from '../../../model/loginresponse';
import { AuthService } from '../../authservice';
import { externalAnswer, NO_MATCH, type Refusal, refusalOf } from './replies';

export interface Credentials {
  readonly email: string;
  readonly password: string;
  readonly remember: boolean;
  /** "true" when the tenant's own directory knows the user. */
  readonly IsCustomAD: 'true' | 'false';
}

export type Answer = { readonly reply: LoginResponse } | { readonly refusal: Refusal };

export const PATIENCE_MS = 30_000;
export const UNREACHABLE = 'Unable to connect to remote server, please try again';

/** The way from typed credentials to a stored session. Nothing is stored before the last step. */
@Service()
export class PasswordSignIn {
  private readonly _authService = inject(AuthService);
  private readonly _base = inject(AppBase);
  private readonly _translate = inject(TranslateService);
  private readonly _userSession = inject(UserSessionService);

  /** Asks the server who this is. */
  async check(typed: Credentials): Promise<Answer> {
    if (!this._base._commonService.isOnLine()) return refused('Please_check_internet_connectivity');
    localStorage.setItem('userdomainId', guid().slice(0, 16));
    const domainId = this._base._appSessionObject.text(enAppSession.domainID);
    if (!domainId) return refused(UNREACHABLE);
    try {
      const sharing = await answered(this._authService.getDuplicate_Email(domainId, typed.email));
      if (sharing >= 1) return refused('PLEASEUSEUSERNAME');
      return this.judge(await this.login(domainId, typed));
    } catch (failure) {
      this.logSignIn(textOf(failure));
      return refused(isTurnedDown(failure) ? NO_MATCH : UNREACHABLE);
    }
  }

  /** Asks the organisation's own authentication service, which has a say too. Gives its refusal. */
  async IsPSAuthanticate({ email, password }: Credentials, service: string): Promise<Refusal | undefined> {
    const parameters = JSON.stringify([
      { ParamName: 'strUserName', ParamValue: email },
      { ParamName: 'strPassword', ParamValue: password },
    ]);
    const request = this._authService.psIsLoginAuthanbticate(parameters, `${service}/LoginAuthentication`);
    const reply = await answered(request).catch(() => undefined);
    const answer = externalAnswer(reply?.Content);
    return answer === 'accepted' ? undefined : { text: answer ?? UNREACHABLE, isKept: true };
  }

  /** Stores the session. Gives false when it is out of date already. */
  async open(reply: LoginResponse, typed: Credentials): Promise<boolean> {
    const password = typed.IsCustomAD === 'false' ? typed.password : 'SSO';
    // The modules may be late: whoever needs them asks again.
    await Promise.race([
      this._authService.setUserSession(reply, password, typed.remember, typed.email),
      new Promise((goOn) => setTimeout(goOn, PATIENCE_MS)),
    ]);
    this._base._loggingService.saveSession(true).catch(() => undefined);
    this._base._loggingService.initOneSignal();
    this.logSignIn(reply.Message);
    return this._userSession.initUserSession();
  }

  private async login(domainId: string, typed: Credentials): Promise<LoginResponse | null> {
    const [mode] = await this._base._appSessionObject.getDomainSetting('rbtAPIRequestMode');
    const isAdvanced = mode.SwitchValue === 'Advance';
    return answered(
      this._authService.login(typed.email, typed.password, domainId, typed.IsCustomAD, isAdvanced),
    );
  }

  private judge(reply: LoginResponse | null): Answer {
    // Shows that the reply belongs to the latest attempt.
    const proof = reply?.userdomainId;
    const attempt = localStorage.getItem('userdomainId') ?? '';
    if (proof && !this._base._encryptedStorage.clientServerDecrypt(proof, attempt))
      return { refusal: { text: 'INVALID_RESPONSE_DATA', isKept: true } };
    const refusal = refusalOf(reply?.Message);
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

/** Nobody waits for ever: without an answer the learner may try again. */
export const answered = <T>(request: Observable<T>) => firstValueFrom(request.pipe(timeout(PATIENCE_MS)));

const refused = (text: string): Answer => ({ refusal: { text } });

const isTurnedDown = (failure: unknown) =>
  failure instanceof HttpErrorResponse && failure.status >= 400 && failure.status < 500;

/** Addresses inside the text lose their query: it may hold what nobody else should read. */
function textOf(failure: unknown): string {
  const { message } = Object(failure) as Partial<Error>;
  return String(message ?? failure).replace(/\?\S*/g, '');
}
