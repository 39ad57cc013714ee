import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppBase } from '../../../appbase';
import { AuthService } from '../../authservice';
import { FAULT, type Outcome, refused } from '../forgotpasswordmodule/outcome';
import { externalMessage, folded, LOGGED_IN, STRANGER } from './replies';

/** The service has not changed the password: only the present one, or another new one, helps. */
export const NOT_TAKEN = 'PASSWORDNOTTAKENTHERE';

/** Some organisations keep passwords in an authentication service of their own. The server asks it for us. */
@Service()
export class OwnService {
  private readonly _authService = inject(AuthService);
  private readonly _base = inject(AppBase);

  /** A change that the service has made, and the academy has not yet. */
  private half?: { readonly user: string; readonly old: string; readonly password: string };
  /** Whom it has mailed the password. Who asks again could not sign in with it. */
  private readonly mailed = new Set<string>();

  async exists(): Promise<boolean> {
    return !['', '-'].includes(await this.address());
  }

  /** What it says; nothing when it does not answer, or nobody can read the answer. */
  async ask(
    page: 'LoginAuthentication' | 'ForgotPassword' | 'ChangePassword',
    values: Readonly<Record<string, string>>,
  ): Promise<string | undefined> {
    const parameters = Object.entries(values).map(([ParamName, ParamValue]) => ({ ParamName, ParamValue }));
    const request = this._authService.psIsLoginAuthanbticate(
      JSON.stringify(parameters),
      `${await this.address()}/${page}`,
    );
    return externalMessage((await firstValueFrom(request).catch(() => undefined))?.Content);
  }

  /**
   * Brings the service and the academy to one new password. The service comes first, because it judges the old one;
   * `changeHere` learns whether it has. Whatever goes wrong between them, another try does what is missing.
   */
  async changePassword(
    user: string,
    old: string,
    password: string,
    changeHere: (isOldRight: boolean) => Promise<Outcome>,
  ): Promise<Outcome> {
    if (!(await this.exists())) return changeHere(false);
    if (old === password) return refused('NEWPWDANDOLDPWDCANNOTBESAME');
    const isHalf = this.half?.user === user && this.half.old === old;
    const now = isHalf ? this.half!.password : old;
    const said = now === password ? CHANGED : await this.changeThere(user, now, password);
    if (said === undefined) return refused();
    const says = (known: string) => folded(said) === folded(known);
    // It does not keep every learner.
    if (says(STRANGER)) return changeHere(false);
    if (!says(CHANGED) && !says(LOGGED_IN)) {
      // The message says that it mails the present one.
      this.mailed.clear();
      return refused(NOT_TAKEN);
    }
    this.half = { user, old, password };
    const outcome = await changeHere(true);
    if (outcome.result !== 'refused') this.half = undefined;
    return outcome.text === FAULT ? refused('CHANGEDONLYTHERE') : outcome;
  }

  /** Who comes back to a half-made change may not know what the service takes now, or choose just that: a sign-in there tells. */
  private async changeThere(user: string, old: string, password: string): Promise<string | undefined> {
    const said = await this.ask('ChangePassword', {
      strUserCode: user,
      strOldPassword: old,
      strNewPassword: password,
      strConfirmPassword: password,
    });
    const says = (known: string) => folded(said ?? '') === folded(known);
    if (!said || says(CHANGED) || says(STRANGER)) return said;
    return !old || says('New Password and Old Password can not be same.')
      ? this.ask('LoginAuthentication', { strUserName: user, strPassword: password })
      : said;
  }

  /** Whether it has mailed the learner the password, for the first time. */
  async mailsPassword(email: string): Promise<boolean> {
    if (this.hasMailed(email) || !(await this.exists())) return false;
    const said = await this.ask('ForgotPassword', { strUserCode: '', strEmailID: email });
    if (said !== 'Your password has been mailed to your Email Id.') return false;
    this.mailed.add(email);
    return true;
  }

  hasMailed(email: string): boolean {
    return this.mailed.has(email);
  }

  private address(): Promise<string> {
    return this._base._appSessionObject.settingValue('txtAuthenticationWebServiceUrl');
  }
}

const CHANGED = 'Password has been changed successfully.';
