import { inject, Service } from '@angular/core';
import { inTime } from '../../../api/intime';
import { AppBase } from '../../../appbase';
import { AuthService } from '../../authservice';
import { externalMessage, STRANGER } from './replies';

/** Some organisations keep passwords in an authentication service of their own. The server asks it for us. */
@Service()
export class OwnService {
  private readonly _authService = inject(AuthService);
  private readonly _base = inject(AppBase);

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
    return externalMessage((await inTime(request).catch(() => undefined))?.Content);
  }

  /** Gives what is in the way; nothing when the password is changed there too, or there is no such service. */
  async changePassword(
    userCode: string,
    old: string,
    password: string,
  ): Promise<'NEWPWDANDOLDPWDCANNOTBESAME' | 'SOMETHING_WENT_WRONG' | undefined> {
    if (!(await this.exists())) return undefined;
    const said = await this.ask('ChangePassword', {
      strUserCode: userCode,
      strOldPassword: old,
      strNewPassword: password,
      strConfirmPassword: password,
    });
    // It does not keep every learner.
    if (said === 'Password has been changed successfully.' || said === STRANGER) return undefined;
    if (said !== 'New Password and Old Password can not be same.') return 'SOMETHING_WENT_WRONG';
    // Where the old one is another, or nobody knows it here, an earlier try has come this far: only the academy's half is
    // missing.
    return old !== password ? undefined : 'NEWPWDANDOLDPWDCANNOTBESAME';
  }

  /** Whether it has mailed the learner the password. */
  async mailsPassword(email: string): Promise<boolean> {
    if (!(await this.exists())) return false;
    const said = await this.ask('ForgotPassword', { strUserCode: '', strEmailID: email });
    return said === 'Your password has been mailed to your Email Id.';
  }

  private address(): Promise<string> {
    return this._base._appSessionObject.settingValue('txtAuthenticationWebServiceUrl');
  }
}
