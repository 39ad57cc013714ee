import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { toBase64 } from '../../../../wire/base64';
import { percentDecoded } from '../../../../wire/escapes';
import { AppBase } from '../../../appbase';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { kept } from '../../../appsessionobjects/kept';
import { Drafts } from '../../../shared/draft';
import { AuthService } from '../../authservice';
import { otpAnswer, otpRequestAnswer } from '../../otpanswer';
import { TypedName } from '../../typedname';
import { OwnService } from '../signin/ownservice';
import { FAULT, next, type Outcome, refused } from './outcome';
import { type PasswordOtpRequest, PasswordService } from './passwordservice';

/** Leads one learner from a name over a one-time password to a new password. */
@Service({ autoProvided: false })
export class PasswordRecovery {
  private readonly _authService = inject(AuthService);
  private readonly _base = inject(AppBase);
  private readonly _passServ = inject(PasswordService);
  private readonly _translate = inject(TranslateService);
  private readonly drafts = inject(Drafts);
  private readonly ownService = inject(OwnService);
  private readonly session = this._base._appSessionObject;
  private readonly typedName = inject(TypedName);

  /** Whom the one-time password is for. Its check and the new password are for nobody else. */
  private account?: PasswordOtpRequest;
  /** The account as the server looks it up. */
  private user = '';
  /** The one that holds until now, where anybody knows it here. */
  private old = this.session.text(enAppSession.UserPassWord) || this.typedName.password;
  private isWelcome = false;
  private isConfirmed = false;

  constructor() {
    this.typedName.password = '';
  }

  async ForgotPassword(typed: string, Flag: PasswordOtpRequest['Flag']): Promise<Outcome> {
    if (await this.isMPIN()) this.logClick('request');
    const email = this.session.text(enAppSession.Email);
    const UserCode = this.session.text(enAppSession.UserCode);
    const isNamed = (name: string) => name.toUpperCase() === typed.toUpperCase();
    if (email && ![email, UserCode].some(isNamed)) return refused('INVALID_USER');
    if (Flag === 'ForgotPassword' && !email && (await this.ownService.mailsPassword(typed)))
      return { result: 'mailed', text: 'YOURPASSWORDHASBEENMAILEDTOEMAIL' };
    if (!UserCode && typed !== this.typedName.text) this.old = '';
    this.begin(UserCode || typed, { UserEmail: typed, UserCode: partnerName() ? '' : UserCode, Flag });
    return this.GenerateOTP();
  }

  /** Takes the user from the link of a welcome mail, whoever is signed in. False when the link is damaged. */
  async openWelcomeLink(usercode: string): Promise<boolean> {
    const key = (await this.session.settingValue('txtAPPKEY')).slice(0, 16);
    const user = this._base._encryptedStorage.clientServerDecrypt(fromBase64(usercode), key);
    if (!user) return false;
    this.begin(user, { UserEmail: user, UserCode: '', Flag: 'ForgotPassword' });
    this.isWelcome = true;
    return true;
  }

  private begin(user: string, account: Pick<PasswordOtpRequest, 'UserEmail' | 'UserCode' | 'Flag'>): void {
    this.user = user;
    this.account = {
      Ref_User_ID: 0,
      ...account,
      OTP: '',
      PlainOTP: '',
      Ref_Domain_ID: this.session.text(enAppSession.domainID),
    };
  }

  async ResendOTP(): Promise<Outcome> {
    if (await this.isMPIN()) this.logClick('re-sendotp');
    return this.GenerateOTP();
  }

  private async GenerateOTP(): Promise<Outcome> {
    if (!this.account) return refused(FAULT);
    try {
      const sharing = this._authService.getDuplicate_Email(this.account.Ref_Domain_ID, this.user);
      if ((await firstValueFrom(sharing)) >= 1) return refused('PLEASEUSESERNAMECHANGEPWD');
      const answer = otpRequestAnswer(await firstValueFrom(this._passServ.passwordRecovery(this.account)));
      if (answer === 'sent') return next(await this.sentText(this.account));
      return refused({ unknown: 'NO_SUCH_USER', 'too many': 'INVALID_OTP_ATTEMPT', failed: FAULT }[answer]);
    } catch {
      return refused(FAULT);
    }
  }

  private async sentText({ Ref_Domain_ID, UserEmail }: PasswordOtpRequest): Promise<string> {
    const channel = await this.session.settingValue('rbtSendOTPAlert');
    if (await this.isMPIN()) {
      const request = this._passServ.GetUserMobileNo(Ref_Domain_ID, this.user);
      const mobile = await firstValueFrom(request).catch(() => '');
      if (!mobile) return 'OTP_TO_EMAIL';
      if (!UserEmail.includes('@')) return 'OTPSENDTOYOUREMAILORMOBILENUMBER';
      const number = this._base._commonService.maskMobileNO(3, 2, String(mobile));
      return `${this.text('OTP_TO_EMAIL')}${maskedEmail(UserEmail)} ${this.text('ANDALSOONMOBILENO')}${number}`;
    }
    if (channel === 'Email') return 'OTP_TO_EMAIL';
    if (channel === 'SMS') return 'OTPTOSMS';
    return (await this.session.settingValue('txtOTPValidationmessage')) || 'OTPSENDTOYOUREMAILORMOBILENUMBER';
  }

  async validateOTP(PlainOTP: string): Promise<Outcome> {
    if (!this.account) return refused(FAULT);
    if (await this.isMPIN()) this.logClick('submit');
    try {
      const request = { ...this.account, OTP: toBase64(PlainOTP), PlainOTP };
      const reply = await firstValueFrom(this._passServ.validateOTP(request));
      const answer = otpAnswer(reply, PlainOTP, this.session.text(enAppSession.apiSecretKey));
      if (answer === 'expired') return refused('OTP_EXPIRED');
      if (answer === 'too many') return refused('MAXIMUM_OTP_ATTEMPT');
      this.isConfirmed = answer === 'valid';
    } catch {
      return refused(FAULT);
    }
    if (this.isConfirmed) {
      this.log(
        'VALIDATING',
        'FORGOTPASSWORD',
        'SUBMITCLICKED',
        'SUCCESS',
        'OTPVALIDATESUCCESSFUL',
        'SUCCESS',
      );
      return next((await this.isMPIN()) ? 'OTPVALIDATED' : 'VALID_OTP');
    }
    this.log('VALIDATING', 'FORGOTPASSWORD', 'OTPVALIDATE', 'FAILED', 'OTPVALIDATEFAIL', 'FAILED');
    return refused('OTP_INVALID');
  }

  /** `typed` is the old password, where the form asks for it; with `mustKnow` nobody goes on without it. */
  async changePassword(password: string, typed = '', mustKnow = false): Promise<Outcome> {
    if (!this.account || !this.isConfirmed) return refused();
    if (mustKnow && typed === password) return refused('NOTSAMEASCURRENT');
    const changeHere = async (isOldRight: boolean) =>
      mustKnow && !isOldRight && typed !== this.session.text(enAppSession.UserPassWord)
        ? refused('CURRENTPASSWORDINCORRECT')
        : this.changeHere(this.account!, password);
    return this.isWelcome
      ? changeHere(false)
      : this.ownService.changePassword(this.user, typed || this.old, password, changeHere);
  }

  private async changeHere(account: PasswordOtpRequest, password: string): Promise<Outcome> {
    const isMPIN = await this.isMPIN();
    const message = await this.sendPassword(account, password).catch(() => undefined);
    if (message === 'NoSuchUser') return refused('NO_SUCH_USER');
    if (message === 'PasswordMatch') return refused(isMPIN ? 'CANNOTSETOLDMPIN' : 'CANNOTSETOLDPASSWORD');
    const isMailed = message === 'Your password has been mailed to your Email Id.';
    if (!isMailed && message !== 'Password Changed Successfully.') return refused();
    await this.dropOldPassword(password);
    this.typedName.text = account.UserEmail;
    const key = 'PASSWORD_CHANGED';
    this.log('PASSWORDCHANGE', 'CHANGEPASSWORD', key, key, key, 'SUCCESS');
    return next(isMPIN && (this.isWelcome || !isMailed) ? 'MPIN_CHANGED' : key);
  }

  /** "OldPassword" holds the new password and "NewPassword" its repetition: so the server reads them. */
  private async sendPassword(account: PasswordOtpRequest, password: string): Promise<string | undefined> {
    const request = {
      DomainID: account.Ref_Domain_ID,
      Option: 'ChangePassword' as const,
      UserCode: account.UserCode,
      OldPassword: password,
      NewPassword: password,
      userEmail: account.UserEmail,
      isSecuredPassword: true as const,
    };
    const reply = await firstValueFrom(
      this._passServ.changePassword(request, this.session.sessionFieldKey()),
    );
    return reply?.message;
  }

  /** The old one would no longer sign requests, and the sign-in screen must not offer it again. */
  private async dropOldPassword(password: string): Promise<void> {
    const { _commonService, _encryptedStorage } = this._base;
    const learner = this.session.text(enAppSession.UserCode);
    if (!learner) return _encryptedStorage.set(enAppSession.PassWord, '');
    // A welcome link changes the password of somebody else than the session's learner.
    if (learner.toLowerCase() !== this.user.toLowerCase()) return;
    this.drafts.changePassword(password);
    await _commonService.switchEnvoirement();
  }

  logDifferent(): void {
    const key = 'PASSWORD_NOTMATCHED';
    this.log(key, 'CHANGEPASSWORD', key, key, key, 'FAIL');
  }

  async logCancel(isAskingForCode: boolean): Promise<void> {
    if (await this.isMPIN()) this.logClick(isAskingForCode ? 'otpcancel' : 'cancel');
    else
      this.log(
        'CANCLEBUTTON',
        'FORGOTPASSWORD',
        'CANCLEBUTTONCLICKED',
        'SUCCESS',
        'CLICKEDSUCCESSFUL',
        'SUCCESS',
      );
  }

  private async isMPIN(): Promise<boolean> {
    return (await this.session.settingValue('rbtIsMPIN')) === 'Yes';
  }

  private text(key: string): string {
    return String(this._translate.instant(key));
  }

  private log(...keys: [string, string, string, string, string, string]): void {
    const [type, section, action, message, alert, status] = keys.map((key) => this.text(key));
    this._base._loggingService.setEventlog(type, section, action, message, alert, status);
  }

  private logClick(button: string): void {
    void this._base._loggingService.setEventslog(`event_bxemployee_authentication_${button}`, 'Click');
  }
}

/** The partner through whom the learner came; empty for most. */
export function partnerName(): string {
  const name = percentDecoded(kept.get('tp') ?? '');
  return name === 'null' ? '' : name;
}

/** Keeps two characters at both ends of the name, and what follows the last "@". */
export const maskedEmail = (address: string): string =>
  address.replace(
    /^(..)(.*)(..@[^@]*)$/,
    (_, start: string, middle: string, end: string) => start + '*'.repeat(middle.length) + end,
  );

function fromBase64(text: string): string {
  try {
    return atob(text);
  } catch {
    return '';
  }
}
