import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppBase } from '../../../appbase';
import { type AccountField, FieldAccounts } from '../../fieldaccounts';
import type { FieldValueLoginResponse, UserFieldCheckRow } from '../../registration';
import type { RegistrationFieldDescriptor } from '../../registrationfields';
import { SignupService } from '../../signupservice';
import { type Answers, maskedAddress, maskedNumber, userRecord, wholeNumber } from './userrecord';

export interface Outcome {
  readonly isDone: boolean;
  /** It is done, but something went wrong that the text tells. */
  readonly hasFault?: boolean;
  /** What the learner reads: a translation key, or a text that is translated already. */
  readonly text: string;
}

/** Fields by which somebody may be known already, and what the learner then reads. */
export const KNOWN_BY = {
  EmailID: 'User already registered with this Email ID, please login through Sign-in',
  MobileNumber: 'User already registered with this Mobile No., please login through Sign-in',
} as const;

const FAULT = 'SOMETHING_WENT_WRONG';
const done = (text: string): Outcome => ({ isDone: true, text });
const refused = (text: string = FAULT): Outcome => ({ isDone: false, text });
const NOT_SENT = { unknown: 'EMAILDOESNOTEXIST', 'too many': 'MAXIMUMNUMBEROFOTPREQUEST', failed: FAULT };
const NOT_CONFIRMED = {
  expired: 'OTPEXPIRED',
  'too many': 'MAXIMUM_OTP_ATTEMPT',
  invalid: 'OTPENTEREDISINVALID',
  failed: FAULT,
};
const ACCEPTED = ['USERADDED', 'USERMODIFIED', 'EMAILEXISTS'];

/** Registers one person with the fields that the tenant has composed. The server mails a code and a password. */
@Service({ autoProvided: false })
export class FieldRegistration {
  private readonly _base = inject(AppBase);
  private readonly _signupService = inject(SignupService);
  private readonly _translate = inject(TranslateService);
  private readonly accounts = inject(FieldAccounts);

  private email: AccountField = { UserFieldCode: '', UserFieldValue: '' };
  private mobile = '';

  /** Whoever holds the answer already. Rejects when the server does not say. */
  async holder(
    name: keyof typeof KNOWN_BY,
    fields: readonly RegistrationFieldDescriptor[],
    answers: Answers,
  ): Promise<UserFieldCheckRow | undefined> {
    const field = fields.find(({ controlName }) => controlName === name);
    if (!field || !answers[name]) return undefined;
    const [row] = await this.accounts.holders({
      UserFieldCode: field.id.toLowerCase(),
      UserFieldValue: name === 'MobileNumber' ? wholeNumber(fields, answers) : answers[name],
    });
    return row;
  }

  /** Makes the account, or completes one that was begun before, and has the code mailed. */
  async begin(fields: readonly RegistrationFieldDescriptor[], answers: Answers): Promise<Outcome> {
    try {
      const byEmail = await this.holder('EmailID', fields, answers);
      const byMobile = await this.holder('MobileNumber', fields, answers);
      if (byEmail?.isRegistrationDone) return refused(KNOWN_BY.EmailID);
      if (byMobile?.isRegistrationDone) return refused(KNOWN_BY.MobileNumber);
      const known = byEmail?.Ref_User_ID ?? byMobile?.Ref_User_ID ?? 0;
      const password = this._base._commonService.randomNumber();
      const record = userRecord(fields, answers, this._base.domainId, known, password);
      const reply = await firstValueFrom(this._signupService.postFormDataForAddAndModify(record));
      if (!ACCEPTED.includes(reply)) return refused();
    } catch {
      return refused();
    }
    this.email = {
      UserFieldCode: (await this.accounts.codeOf('EmailID')).toLowerCase(),
      UserFieldValue: answers['EmailID'],
    };
    this.mobile = answers['MobileNumber'] ?? '';
    const { isDone, text } = await this.sendCode();
    // From here on the code can be asked for again.
    return { isDone: true, hasFault: !isDone, text };
  }

  async sendCode(): Promise<Outcome> {
    const answer = await this.accounts.sendCode(this.email, 'SIGNUP');
    return answer === 'sent'
      ? done(this.text('OTPSENDTO') + this.place('EmailOTP'))
      : refused(NOT_SENT[answer]);
  }

  async confirm(code: string): Promise<Outcome> {
    const answer = await this.accounts.checkCode(this.email, code);
    return answer === 'valid' ? done('OTPVALIDATESIGNUP') : refused(NOT_CONFIRMED[answer]);
  }

  async resendPassword(): Promise<Outcome> {
    const request = { ...this.email, Ref_domain_Id: this._base.domainId };
    const reply = await firstValueFrom(this._signupService.resendPassword(request)).catch(() => '');
    return reply ? done(this.text('PWDSENDTO') + this.place('Password')) : refused();
  }

  /** Where the code or the password went, so that only its owner knows the place. */
  place(name: string): string {
    return name === 'Password' ? maskedNumber(this.mobile) : maskedAddress(this.email.UserFieldValue);
  }

  /** The first sign-in, which ends the registration. Gives the reply, or what is in the way. */
  async signIn(Password: string): Promise<FieldValueLoginResponse | Outcome> {
    if (!this._base._commonService.isOnLine()) return refused('Please_check_internet_connectivity');
    const request = this._signupService.loginProcess({
      domainID: this._base.domainId,
      userFieldCode: (await this.accounts.codeOf('EmailID')).toUpperCase(),
      userFieldValue: this.email.UserFieldValue,
      PasswordFieldCode: (await this.accounts.codeOf('Password')).toUpperCase(),
      Password,
      IsAdvancedLogin: false,
      Flag: 'SIGNUP',
      isRegistrationDone: true,
      domainurl: '',
    });
    const reply = await firstValueFrom(request).catch(() => undefined);
    if (reply?.Message === 'LOGIN') return reply;
    return refused(reply?.Message === 'USERANDPASSWORDINCORRECT' ? 'INCORRECTPWD' : FAULT);
  }

  private text(key: string): string {
    return String(this._translate.instant(key));
  }
}
