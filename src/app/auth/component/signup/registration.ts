import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppBase } from '../../../appbase';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import type { CouponCodeRow } from '../../../model/loginresponse';
import { rowsOf } from '../../../model/rowsof';
import type { SettingKey } from '../../../model/settingkey';
import { AuthService } from '../../authservice';
import { OneTimePasswords, type OtpPurpose } from '../../onetimepasswords';
import { otpRequestAnswer } from '../../otpanswer';
import { RegisterService } from '../../registerservice';
import type { B2BRegistrationRequest } from '../../registration';
import { candidates, pupils, templateOf } from './templates';

export interface Outcome {
  readonly isDone: boolean;
  /** What the learner reads: a translation key, or a text that is translated already. */
  readonly text: string;
}

/** What lets somebody in once the account is ready. */
export interface NewSignIn {
  readonly email: string;
  readonly password: string;
  /** The company code that the account was made with, if any. It counts from the first session on. */
  readonly coupancode: string;
}

const FAULT = 'SOMETHING_WENT_WRONG';
const done = (text = ''): Outcome => ({ isDone: true, text });
const refused = (text = FAULT): Outcome => ({ isDone: false, text });

const TAKEN = ['Email id already exists', 'User Code already exists'];
const NOT_SENT = { unknown: 'EMAILDOESNOTEXIST', 'too many': 'MAXIMUMNUMBEROFOTPREQUEST', failed: FAULT };
const NOT_CONFIRMED = {
  expired: 'INVALIDOTPOREXPIRED',
  'too many': 'MAXIMUM_OTP_ATTEMPT',
  invalid: 'OTPENTEREDISINVALID',
  failed: FAULT,
};

/** Leads one person from the sign-up form over a one-time password to an account. No operation rejects. */
@Service({ autoProvided: false })
export class Registration {
  private readonly _authService = inject(AuthService);
  private readonly _base = inject(AppBase);
  private readonly _registerService = inject(RegisterService);
  private readonly _translate = inject(TranslateService);
  private readonly oneTimePasswords = inject(OneTimePasswords);

  /** The account's user code. */
  private userCode = '';
  /** Where its mails go. */
  private email = '';

  private readonly template = templateOf(this.setting('ddlSignUpTemplate'));

  /** Somebody who has registered before, but never typed the one-time password. */
  resume({ email, password }: NewSignIn): Promise<Outcome> {
    this.userCode = this.template === pupils ? email + password : email;
    this.email = email;
    return this.sendotp(this.setting('txtOTPValidationmessage') || 'OTPSENDTOYOUREMAILORMOBILENUMBER');
  }

  /** Nothing when the code may be used. */
  private async isvalidcoupan(code: string, email: string): Promise<Outcome | undefined> {
    this._base._encryptedStorage.set(enAppSession.isCouponCode, 'true');
    try {
      const reply = await firstValueFrom(this._authService.IsCoupanCode(this._base.domainId, code, email));
      const [row] = rowsOf<CouponCodeRow>(reply);
      if (!row || row.ccresponse === 'Invalid Coupon Code') return refused('COUPONUNKNOWN');
      return row.ccresponse ? refused(row.ccresponse) : undefined;
    } catch {
      return refused();
    }
  }

  /** The server's word on a new account, and whether it has just been made. */
  async register(record: B2BRegistrationRequest): Promise<Outcome & { readonly isKnown?: true }> {
    const { EmailID = '', coupancode } = record;
    const refusal = coupancode && (await this.isvalidcoupan(coupancode, EmailID));
    if (refusal) return refusal;
    const reply = await firstValueFrom(this._registerService.registeruser(record)).catch(() => '');
    const [message, userId] = String(reply).split('|');
    const [candidate] = message.split('~');
    if (candidate === 'User already exists in norvale hirelane')
      return { ...done('VALIDATIONSUCCESSFUL'), isKnown: true };
    if (candidate === 'User not eligible in norvale hirelane') return refused('USEREXISTHIRELANE');
    if (TAKEN.includes(message)) return refused(`${EmailID || record.FirstName} ${this.text('EMAILEXISTS')}`);
    if (message === 'Mobile Number already exists') return refused('USERISEXISTS');
    const answer = otpRequestAnswer(message);
    if (answer !== 'sent') return refused(NOT_SENT[answer]);

    this.userCode = record.UserCode;
    this.email = EmailID;
    // What a new user finds at the first sign-in; nobody waits for it.
    this._registerService
      .runInitialConfiguration(this._base.domainId, userId)
      .subscribe({ error: () => undefined });
    return done(this.template === candidates ? 'VALIDATIONSUCCESSFUL' : this.sentText());
  }

  sendotp(text = this.sentText()): Promise<Outcome> {
    return this.oneTimePasswords
      .request(this.purpose('SIGNUP'))
      .then((answer) => (answer === 'sent' ? done(text) : refused(NOT_SENT[answer])));
  }

  /** Pupils are ready then; all others still choose a password. */
  async validateOTP(typed: string): Promise<Outcome> {
    const answer = await this.oneTimePasswords.check(this.purpose('Login'), typed);
    if (answer !== 'valid') return refused(NOT_CONFIRMED[answer]);
    if (this.template === pupils) return this.completed();
    return done(this.isMPIN() ? 'OTPVALIDATED' : 'OTPVALIDATEDENTERPASSWORD');
  }

  private async completed(): Promise<Outcome> {
    const asked = this._registerService.validateB2BRegisterationOTP(
      this._base.domainId,
      this.userCode,
      'VALIDATE',
    );
    const reply = await firstValueFrom(asked).catch(() => undefined);
    if (reply === undefined) return refused();
    void this._base._loggingService.setEventslog('event_register_registered', 'Success', 'Success');
    const answer = String(reply).trim().toUpperCase();
    if (answer === 'VALIDATE') return done();
    return refused(answer === 'RESENDOTP' ? 'INVALIDOTPOREXPIRED' : FAULT);
  }

  /** "OldPassword" holds the repetition: so the server reads it. The server may have mailed another one instead. */
  async setpassword(password: string): Promise<Outcome & { readonly isMailed?: true }> {
    const request = {
      Option: 'ChangePassword',
      DomainID: this._base.domainId,
      UserCode: this.email,
      userEmail: this.email,
      OldPassword: password,
      NewPassword: password,
      isSecuredPassword: true,
      isUserActivated: false,
    } as const;
    const key = this._base._appSessionObject.sessionFieldKey();
    const reply = await firstValueFrom(this._registerService.changePassword({ ...request }, key)).catch(
      () => null,
    );
    switch (reply?.message) {
      case 'Password Changed Successfully.':
        this.logPassword();
        return done(this.setting('rbtSignUp') === 'YES' ? 'SIGNUPSUCCESSFULLY' : this.changedText());
      case 'Your password has been mailed to your Email Id.':
        this.logPassword();
        return { ...done(this.changedText()), isMailed: true };
      case 'NoSuchUser':
        return refused('NO_SUCH_USER');
      case 'PasswordMatch':
        return refused(this.isMPIN() ? 'CANNOTSETOLDMPIN' : 'CANNOTSETOLDPASSWORD');
      default:
        return refused();
    }
  }

  /** Sends the mail whose link opens the account. */
  async confirmationmail(): Promise<Outcome> {
    const request = {
      Ref_Domain_Id: this._base.domainId,
      User_Email: this.email,
      Template: '',
      DownloadURL: this._base.session(enAppSession.domainUrl),
      Created_By: this.email,
    } as const;
    const reply = await firstValueFrom(this._registerService.confirmationmail(request)).catch(() => '');
    return reply === 'SEND' ? done(this.text('MAILCONFIRMATIONLINK') + this.email) : refused();
  }

  private purpose(Flag: 'SIGNUP' | 'Login'): OtpPurpose {
    return { RequestedID: this.userCode, RequestedBy: 'USERCODE', Flag, Type: 'SIGNUP' };
  }

  private sentText(): string {
    if (this.email.includes('@')) return this.text('OTPSENDTO') + this.email;
    return this.setting('txtOTPValidationmessage') || 'OTPSENDTOYOUREMAILORMOBILENUMBER';
  }

  private changedText(): string {
    return this.isMPIN() ? 'MPIN_CHANGED' : 'PASSWORD_CHANGED';
  }

  private isMPIN(): boolean {
    return this.setting('rbtIsMPIN') === 'Yes';
  }

  private setting(key: SettingKey): string {
    return this._base._appSessionObject.domainSetting(key)[0].SwitchValue;
  }

  private text(key: string): string {
    return String(this._translate.instant(key));
  }

  private logPassword(): void {
    const changed = this.text('PASSWORD_CHANGED');
    this._base._loggingService.setEventlog(
      this.text('PASSWORDCHANGE'),
      this.text('CHANGEPASSWORD'),
      changed,
      changed,
      changed,
      this.text('SUCCESS'),
    );
  }
}
