import { Component, DestroyRef, inject, output, signal } from '@angular/core';
import { form, required } from '@angular/forms/signals';
import { RouterLink } from '@angular/router';
import { inTime } from '../../../api/intime';
import { AppBaseComponent } from '../../../appbase';
import { MultilingualModule } from '../../../appservices/multilingual';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { Icon } from '../../../icon';
import type { LoginResponse } from '../../../model/loginresponse';
import { SignalField } from '../../../shared/field/signalfield';
import { FieldAccounts, lacksCountryCode } from '../../fieldaccounts';
import type { FieldValueLoginResponse } from '../../registration';
import { SignupService } from '../../signupservice';
import { TypedName } from '../../typedname';
import { sessionOfFields } from '../arrival/fieldsession';
import { OtherWays } from '../signin/otherways';
import { OwnService } from '../signin/ownservice';
import { UNREACHABLE } from '../signin/refusal';
import { externalAnswer } from '../signin/replies';
import { SecondFactor } from '../signin/secondfactor';
import { type SignedIn, SessionStart } from '../signin/sessionstart';
import { signInSettings } from '../signin/settings';

interface Accepted {
  readonly session: LoginResponse;
  readonly by: SignedIn;
}

/** The sign-in form of tenants that compose their registration: by user name, e-mail address or mobile number. */
@Component({
  selector: 'app-login',
  host: { style: 'display: contents' },
  templateUrl: './fieldlogin.html',
  imports: [Icon, MultilingualModule, OtherWays, RouterLink, SecondFactor, SignalField],
})
export class FieldLogin extends AppBaseComponent {
  /** Whom the organisation's directory knows signs in by the other form. */
  readonly isEmployee = output();

  private readonly _signupService = inject(SignupService);
  private readonly accounts = inject(FieldAccounts);
  private readonly life = inject(DestroyRef);
  private readonly ownService = inject(OwnService);
  private readonly sessionStart = inject(SessionStart);

  protected readonly tenant = signInSettings(this._base._appSessionObject);
  protected readonly txtLoginUserNamePHText =
    this.setting('txtLoginUsernameWatermarkText') || 'Enter Username here';
  protected readonly emailTo = this.setting('txtEmailTo');
  protected readonly busy = signal(false);
  protected readonly isPasswordShown = signal(false);
  /** Whose password was right, where a one-time password must follow. */
  protected readonly accepted = signal<Accepted | undefined>(undefined);

  protected readonly form = form(
    signal({
      userFieldValue: this._base.session(enAppSession.username) || inject(TypedName).text,
      Password: this._base.session(enAppSession.PassWord),
      remember: this._base.session(enAppSession.remember) === 'true',
    }),
    (path) => {
      required(path.userFieldValue, { message: 'EMAILIDREQUIRED' });
      required(path.Password, { message: 'PASS_REQUIRED' });
    },
    { submission: { action: () => this.loginProcessData() } },
  );

  private async loginProcessData(): Promise<void> {
    if (this.busy()) return;
    const { userFieldValue, Password } = this.form().value();
    if (lacksCountryCode(userFieldValue)) return this.refuse('LOGINFIELDNUMBERVALIDATION');
    if (!this._base._commonService.isOnLine()) return this.refuse('Please_check_internet_connectivity');
    this.busy.set(true);
    const reply = await this.ask(userFieldValue, Password).catch(() => undefined);
    const refusal = reply ? await this.enter(reply) : UNREACHABLE;
    this.busy.set(false);
    if (refusal && !this.life.destroyed) this.refuse(refusal);
  }

  private async ask(userFieldValue: string, Password: string): Promise<FieldValueLoginResponse> {
    return inTime(
      this._signupService.loginProcess({
        domainID: this._base.domainId,
        userFieldCode: (await this.accounts.codeOf('EmailID')).toUpperCase(),
        userFieldValue,
        PasswordFieldCode: (await this.accounts.codeOf('Password')).toUpperCase(),
        Password,
        IsAdvancedLogin: false,
        Flag: 'LOGIN',
      }),
    );
  }

  /** Gives what is in the way. */
  private async enter(reply: FieldValueLoginResponse): Promise<string | undefined> {
    if (reply.Message !== 'LOGIN') return 'LOGINFAILEDPLEASECHECKUSERNAMEANDPASSWORD';
    const types = (reply.UserMasters ?? []).filter(({ UserMaster }) => UserMaster === 'UserType');
    const isGuest = types.at(-1)?.UserMasterData?.toLowerCase() === 'guest';
    const refusal = isGuest ? undefined : await this.IsPSAuthanticate();
    if (refusal || this.life.destroyed) return refusal;
    const user = sessionOfFields(reply);
    const { Password, remember } = this.form().value();
    this._base._encryptedStorage.set(enAppSession.firsttimeLogin, 1);
    const session = { ...user, UserCode: isGuest ? user.Email : user.UserCode, hideProfile: false };
    const by = { form: this.life, password: Password, userName: user.Email, remember };
    if (!this.tenant.isTwofactorauthantication) return (await this.sessionStart.open(session, by))?.text;
    this.accepted.set({ session, by });
    return undefined;
  }

  protected async open({ session, by }: Accepted): Promise<void> {
    const refusal = await this.sessionStart.open(session, by);
    if (!refusal || this.life.destroyed) return;
    this.accepted.set(undefined);
    this.refuse(refusal.text);
  }

  /** Whom the organisation knows, its own service must let in too. */
  private async IsPSAuthanticate(): Promise<string | undefined> {
    if (!(await this.ownService.exists())) return undefined;
    const { userFieldValue, Password } = this.form().value();
    const values = { strUserName: userFieldValue, strPassword: Password };
    const answer = externalAnswer(await this.ownService.ask('LoginAuthentication', values), true);
    return answer === 'accepted' ? undefined : (answer ?? UNREACHABLE);
  }

  protected refuse(text: string): void {
    this._base._alertService.error(text);
  }

  private setting(key: string): string {
    return this._base._appSessionObject.domainSetting(key)[0].SwitchValue ?? '';
  }
}
