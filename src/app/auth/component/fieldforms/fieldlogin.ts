import { type DestroyRef, inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { LoginResponse } from '../../../model/loginresponse';
import { userTypeOf } from '../../../model/usermaster';
import { FieldAccounts, lacksCountryCode } from '../../fieldaccounts';
import { SignupService } from '../../signupservice';
import { sessionOfFields } from '../arrival/fieldsession';
import { type Answer, type Credentials, PasswordSignIn, refused } from '../signin/passwordsignin';
import type { Refusal } from '../signin/refusal';

/** Where an organisation composes its registration, accounts are known by their fields: name, e-mail address, mobile number. */
@Service()
export class FieldLogin extends PasswordSignIn {
  private readonly _signupService = inject(SignupService);
  private readonly accounts = inject(FieldAccounts);

  protected override async ask(domainID: string, { email, password }: Credentials): Promise<Answer> {
    if (lacksCountryCode(email)) return refused('LOGINFIELDNUMBERVALIDATION');
    const request = this._signupService.loginProcess({
      domainID,
      userFieldCode: (await this.accounts.codeOf('EmailID')).toUpperCase(),
      userFieldValue: email,
      PasswordFieldCode: (await this.accounts.codeOf('Password')).toUpperCase(),
      Password: password,
      IsAdvancedLogin: false,
      Flag: 'LOGIN',
    });
    const reply = await firstValueFrom(request);
    if (reply?.Message !== 'LOGIN') return refused('LOGINFAILEDPLEASECHECKUSERNAMEANDPASSWORD');
    const user = sessionOfFields(reply);
    const UserCode = (isGuest(user) && user.Email) || user.UserCode;
    return { reply: { ...user, UserCode, hideProfile: false } };
  }

  /** Guests are nobody's employees. */
  override async enter(
    reply: LoginResponse,
    typed: Credentials,
    form: DestroyRef,
  ): Promise<Refusal | undefined> {
    const refusal = isGuest(reply) ? undefined : await this.IsPSAuthanticate(typed, true);
    return refusal ?? this.open(reply, { ...typed, email: reply.Email || typed.email }, form);
  }
}

const isGuest = ({ UserMasters }: LoginResponse) => userTypeOf(UserMasters) === 'guest';
