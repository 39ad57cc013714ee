import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AppBase } from '../../../appbase';
import { UserSessionService } from '../../../appservices/usersession';
import type { LoginResponse } from '../../../model/loginresponse';
import { AuthService } from '../../authservice';
import { FirstPage } from './firstpage';
import { type Refusal, UNREACHABLE } from './refusal';

export interface SignedIn {
  /** Signs the learner's later requests; "SSO" when the reply brings along what does. */
  readonly password: string;
  /** What the sign-in screen offers next time, if the learner wants that. */
  readonly userName?: string;
  readonly remember?: boolean;
  /** How the reply's own key is written, where a way in knows that. */
  readonly hashType?: string;
}

/** After that the learner goes on without the modules: whoever needs them asks again. */
const MODULES_WAIT_MS = 10_000;

/** Where every way to sign in ends: the server's reply becomes a session, and the learner's first page opens. */
@Service()
export class SessionStart {
  private readonly _authService = inject(AuthService);
  private readonly _base = inject(AppBase);
  private readonly _translate = inject(TranslateService);
  private readonly _userSession = inject(UserSessionService);
  private readonly firstPage = inject(FirstPage);

  /** Gives what is in the way. */
  async open(reply: LoginResponse, by: SignedIn): Promise<Refusal | undefined> {
    const { password, userName = '', remember = false, hashType } = by;
    await Promise.race([
      this._authService.setUserSession(reply, password, remember, userName, hashType),
      new Promise((goOn) => setTimeout(goOn, MODULES_WAIT_MS)),
    ]);
    this._base._alertService.success('login_success');
    this._base._loggingService.saveSession(true).catch(() => undefined);
    this._base._loggingService.initOneSignal();
    this.log(reply.Message);
    if (!(await this._userSession.initUserSession())) await this._base._navigation.navigate(['/logout']);
    else if (!(await this.firstPage.open(reply))) return { text: UNREACHABLE };
    return undefined;
  }

  /** Notes in the server's event log how the attempt ended. */
  log(result: string): void {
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
