import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppBase } from '../../../appbase';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { Drafts } from '../../../shared/draft';
import { type AccountField, FieldAccounts, lacksCountryCode } from '../../fieldaccounts';
import { SignupService } from '../../signupservice';
import { FAULT, next, type Outcome, refused } from '../forgotpasswordmodule/outcome';
import { OwnService } from '../signin/ownservice';

const NOT_SENT = { unknown: 'EMAILDOESNOTEXIST', 'too many': 'MAXIMUMNUMBEROFOTPREQUEST', failed: FAULT };
const NOT_CONFIRMED = {
  expired: 'OTPEXPIRED',
  'too many': 'MAXIMUM_OTP_ATTEMPT',
  invalid: 'OTPENTEREDISINVALID',
  failed: FAULT,
};

/**
 * New passwords for accounts that are known by their fields: by e-mail address or mobile number, over a one-time
 * password, or with the old one. No operation rejects.
 */
@Service({ autoProvided: false })
export class FieldPassword {
  private readonly _base = inject(AppBase);
  private readonly _signupService = inject(SignupService);
  private readonly accounts = inject(FieldAccounts);
  private readonly drafts = inject(Drafts);
  private readonly ownService = inject(OwnService);

  private account?: AccountField & { readonly id: string | number };
  private isConfirmed = false;

  /** Finds the account, and sends its owner a one-time password. */
  async request(typed: string, Flag: 'FORGOTPASSWORD' | 'ChangePassword'): Promise<Outcome> {
    if (lacksCountryCode(typed)) return refused('LOGINFIELDNUMBERVALIDATION');
    try {
      const codes = [await this.accounts.codeOf('EmailID'), await this.accounts.codeOf('MobileNumber')];
      const UserFieldCode = codes
        .filter(Boolean)
        .map((code) => `${code},`)
        .join('');
      const [holder] = await this.accounts.holders({ UserFieldCode, UserFieldValue: typed });
      if (!holder) return refused('EMAILDOESNOTEXIST');
      this.account = {
        id: holder.Ref_User_ID,
        UserFieldCode: holder.userFieldCode,
        UserFieldValue: holder.userFieldStartValue,
      };
    } catch {
      return refused();
    }
    const isMailed = this.ownService.hasMailed(this.account.UserFieldValue);
    if (Flag === 'FORGOTPASSWORD' && !isMailed && (await this.ownService.exists()))
      return this.mailPassword();
    return this.resend(Flag);
  }

  async resend(Flag: 'FORGOTPASSWORD' | 'ChangePassword'): Promise<Outcome> {
    if (!this.account) return refused();
    const { UserFieldCode, UserFieldValue } = this.account;
    const answer = await this.accounts.sendCode({ UserFieldCode, UserFieldValue }, Flag);
    return answer === 'sent' ? next('OTPSENDTOPROD') : refused(NOT_SENT[answer]);
  }

  /** Where the organisation keeps the passwords, its service mails them, or else the server does. */
  private async mailPassword(): Promise<Outcome> {
    const { id, UserFieldValue } = this.account!;
    const mailed: Outcome = { result: 'mailed', text: 'YOURPASSWORDHASBEENMAILEDTOEMAIL' };
    if (await this.ownService.mailsPassword(UserFieldValue)) return mailed;
    const event = {
      EventStatus: 'success',
      Event_Identifier: 'EVT_USER_FORGOT_PASSWORD',
      TriggerBy_User: id,
      TriggerFor_User: id,
      TriggerOn_Object: null,
    };
    const asked = this._signupService.triggerPassword(event, this._base.domainId, false);
    return firstValueFrom(asked).then(
      () => mailed,
      () => refused(),
    );
  }

  async confirm(code: string): Promise<Outcome> {
    if (!this.account) return refused();
    const { UserFieldCode, UserFieldValue } = this.account;
    const answer = await this.accounts.checkCode({ UserFieldCode, UserFieldValue }, code, UserFieldValue);
    this.isConfirmed = answer === 'valid';
    return answer === 'valid' ? next('OTPVALIDATEPWD') : refused(NOT_CONFIRMED[answer]);
  }

  /** For whoever has typed the one-time password. */
  async choose(old: string, password: string): Promise<Outcome> {
    if (!this.account || !this.isConfirmed) return refused();
    const { id, UserFieldValue } = this.account;
    const values = { userFieldValue: password, userConfirmValue: password, ref_User_ID: id };
    return this.ownService.changePassword(UserFieldValue, old, password, () => this.send(values));
  }

  /** For a learner who is signed in, and who is an employee, a guest or of no known type. */
  async change(old: string, password: string, userType: string): Promise<Outcome> {
    const here = this._base.session(enAppSession.UserPassWord);
    const UserEmail = this._base.session(enAppSession.Email);
    const changeHere = async (isOldRight: boolean) => {
      // After a portal's link only the server knows it.
      if (here && old !== here && !isOldRight) return refused('OLDPASSWORDINCORRECT');
      const outcome = await this.send({
        userConfirmValue: password,
        userCurrentPasswordValue: here || old,
        userCodeFieldValue: null,
        userFieldCode: (await this.accounts.codeOf('Password').catch(() => '')).toLowerCase(),
        userFieldValue: password,
        ref_User_ID: this._base.session(enAppSession.id),
        UserEmail,
        IsEventTrigger: ['', 'guest'].includes(userType),
      });
      // The old one signs no request any more.
      if (outcome.result === 'next') this.drafts.changePassword(password);
      return outcome;
    };
    // Guests are nobody's employees.
    if (userType === 'guest') return changeHere(false);
    return this.ownService.changePassword(UserEmail, old, password, changeHere);
  }

  private async send(values: Readonly<Record<string, unknown>>): Promise<Outcome> {
    const request = this._signupService.managePassword({ domainID: this._base.domainId, ...values });
    const reply = await firstValueFrom(request).catch(() => undefined);
    return reply === 'USERPASSWORDUPDATED' ? next('PASSWORD_CHANGED') : refused();
  }
}
