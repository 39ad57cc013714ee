import {
  booleanAttribute,
  Component,
  DestroyRef,
  inject,
  input,
  type OnDestroy,
  type OnInit,
  signal,
} from '@angular/core';
import { form, required } from '@angular/forms/signals';
import { AppBaseComponent } from '../../../appbase';
import { MultilingualModule } from '../../../appservices/multilingual';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { AlertComponent } from '../../../messages/alert';
import { userTypeOf } from '../../../model/usermaster';
import { AccountForm } from '../codeform/accountform';
import { CodeForm } from '../codeform/codeform';
import { type ChosenPassword, NewPasswordForm } from '../forgotpasswordmodule/newpasswordform';
import { signInSettings } from '../signin/settings';
import type { Outcome } from '../forgotpasswordmodule/outcome';
import { NOT_TAKEN } from '../signin/ownservice';
import { FieldPassword } from './fieldpassword';

/** Time to read what has happened. */
const READING_MS = 2000;

/** From an e-mail address or mobile number over a one-time password to a new password. */
@Component({
  selector: 'app-password-steps',
  host: { style: 'display: contents' },
  templateUrl: './passwordsteps.html',
  imports: [AccountForm, AlertComponent, CodeForm, MultilingualModule, NewPasswordForm],
  providers: [FieldPassword],
})
export class PasswordSteps extends AppBaseComponent implements OnInit, OnDestroy {
  private readonly destroyRef = inject(DestroyRef);
  private readonly fieldPassword = inject(FieldPassword);
  private leaving?: ReturnType<typeof setTimeout>;

  /** The learner changes the password instead of having forgotten it. */
  readonly isSignedIn = input(false, { transform: booleanAttribute });
  /** Where "Cancel" leads. */
  readonly wayBack = input.required<string>();

  protected readonly tenant = signInSettings(this._base._appSessionObject);
  private readonly userType = userTypeOf(this._base.session(enAppSession.UserMasters));
  /** Guests prove first that the account is theirs; for all others the old password does. */
  private readonly isGuest = ['', 'guest'].includes(this.userType);
  protected readonly step = signal<'request' | 'otp' | 'password' | 'done'>('request');
  protected readonly asksForOld = signal(false);
  protected readonly busy = signal<'sending' | 'checking' | undefined>(undefined);
  protected readonly request = form(
    signal(this._base.session(enAppSession.Email)),
    (name) => required(name, { message: 'EMAILIDREQUIRED' }),
    { submission: { action: () => this.RequestPassword() } },
  );

  ngOnInit(): void {
    if (this.isSignedIn() && !this.isGuest) this.step.set('password');
  }

  ngOnDestroy(): void {
    clearTimeout(this.leaving);
  }

  private get flag(): 'ChangePassword' | 'FORGOTPASSWORD' {
    return this.isSignedIn() ? 'ChangePassword' : 'FORGOTPASSWORD';
  }

  private async RequestPassword(): Promise<void> {
    const { result } = await this.work('sending', () =>
      this.fieldPassword.request(this.request().value().trim(), this.flag),
    );
    if (result === 'next') this.step.set('otp');
    if (result === 'mailed') this.leave('/login', 3 * READING_MS);
  }

  protected resend(): void {
    void this.work('sending', () => this.fieldPassword.resend(this.flag));
  }

  protected async validateRequestedOTP(code: string): Promise<void> {
    const { result } = await this.work('checking', () => this.fieldPassword.confirm(code));
    if (result === 'next') this.step.set('password');
  }

  protected async changePassword({ old, password }: ChosenPassword): Promise<void> {
    const change = () =>
      this.isSignedIn()
        ? this.fieldPassword.change(old, password, this.userType)
        : this.fieldPassword.choose(old, password);
    const { result, text } = await this.work('checking', change, true);
    if (text === NOT_TAKEN) this.asksForOld.set(true);
    if (result === 'refused') return;
    this.step.set('done');
    this.leave(this.isSignedIn() ? '/logout' : '/login', READING_MS);
  }

  protected cancelForgotPassword(): void {
    void this._base._navigation.navigate([this.wayBack()]);
  }

  private leave(page: string, after: number): void {
    this.leaving = setTimeout(() => this._base._navigation.navigate([page]), after);
  }

  private async work(
    kind: 'sending' | 'checking',
    step: () => Promise<Outcome>,
    isLast = false,
  ): Promise<Outcome> {
    if (this.busy()) return { result: 'refused', text: '' };
    this.busy.set(kind);
    const outcome = await step();
    this.busy.set(undefined);
    if (this.destroyRef.destroyed) return { ...outcome, result: 'refused' }; // went elsewhere meanwhile
    const { result, text } = outcome;
    const isGood = result === 'next' || result === 'mailed';
    if (isGood) this._base._alertService.success(text, isLast);
    else this._base._alertService.error(text);
    return outcome;
  }
}
