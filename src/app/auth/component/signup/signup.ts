import {
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  type OnInit,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { RouterLink } from '@angular/router';
import { BackButton } from '../../../../device';
import { AppBaseComponent } from '../../../appbase';
import { MultiLingualService, MultilingualModule } from '../../../appservices/multilingual';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import type { LanguageDetail } from '../../../model/domain';
import { rowsOf } from '../../../model/rowsof';
import type { SettingKey } from '../../../model/settingkey';
import { CodeForm } from '../codeform/codeform';
import { type ChosenPassword, NewPasswordForm } from '../forgotpasswordmodule/newpasswordform';
import { type NewSignIn, type Outcome, Registration } from './registration';
import { type SentForm, SignUpForm } from './signupform';
import { candidates, pupils, templateOf } from './templates';

/** Makes an account: the tenant's form, a one-time password, and a password of one's own. */
@Component({
  selector: 'app-sign-up',
  host: { style: 'display: contents' },
  templateUrl: './signup.html',
  imports: [CodeForm, MultilingualModule, NewPasswordForm, RouterLink, SignUpForm],
  providers: [Registration],
})
export class SignUp extends AppBaseComponent implements OnInit {
  private readonly _multiLingual = inject(MultiLingualService);
  private readonly registration = inject(Registration);
  private readonly enroll = viewChild.required<ElementRef<HTMLDialogElement>>('enroll');

  /** The sign-in of somebody who has registered before, but never typed the one-time password. */
  readonly unconfirmed = input<NewSignIn>();
  /** The account is ready. */
  readonly registered = output<NewSignIn>();
  /** There is nothing more to do here. Brings along what the sign-in form may offer, if anything. */
  readonly left = output<NewSignIn | undefined>();

  private readonly template = templateOf(this.setting('ddlSignUpTemplate'));
  protected readonly isMPIN = this.setting('rbtIsMPIN') === 'Yes';
  protected readonly languages = rowsOf<LanguageDetail>(this._base.session(enAppSession.languageMaster));
  protected readonly step = signal<'language' | 'form' | 'otp' | 'password'>(
    this.template === pupils && ['', '0'].includes(this._base.session(enAppSession.selvinLanguage))
      ? 'language'
      : 'form',
  );
  protected readonly busy = signal<'sending' | 'checking' | undefined>(undefined);
  /** Somebody whom the organisation knew before has a code already. */
  protected readonly isKnown = signal(false);

  /** Some pupils have none: their one-time password comes to the phone. */
  protected readonly hasMail = signal(true);

  /** Lets the person in once the account is ready. */
  protected readonly signIn = signal<NewSignIn>({ email: '', password: '', coupancode: '' });

  /** The account has this password already. Only the mail that follows is still to be sent. */
  private changedTo = '';

  constructor() {
    super();
    // Before the sign-in screen's own, which closes the app.
    inject(DestroyRef).onDestroy(inject(BackButton).register(100, () => this.left.emit(undefined)));
  }

  ngOnInit(): void {
    const waiting = this.unconfirmed();
    if (!waiting) return;
    this.signIn.set(waiting);
    this.step.set('otp');
    void this.work('sending', () => this.registration.resume(waiting));
  }

  protected change(code: string): void {
    this._base._encryptedStorage.set(enAppSession.selvinLanguage, code);
    this._multiLingual.changeLanguage(code);
    this.step.set('form');
  }

  protected async register(form: SentForm): Promise<void> {
    const record = this.template.recordOf(form, {
      domainId: this._base.domainId,
      language: this._base.session(enAppSession.defaultLanguage) || 'en',
      couponCode: form.couponCode,
      number: this._base._commonService.randomNumber(),
    });
    const { isDone, isKnown } = await this.work('sending', () => this.registration.register(record));
    if (!isDone) return;
    this.signIn.set({
      email: record[this.template.userName] ?? '',
      password: record.Password,
      coupancode: record.coupancode,
    });
    this.isKnown.set(!!isKnown);
    this.hasMail.set(!!record.EmailID);
    if (this.template === candidates) this.enroll().nativeElement.showModal();
    else this.step.set('otp');
  }

  protected sendotp(): void {
    void this.work('sending', () => this.registration.sendotp());
  }

  protected async validateOTP(typed: string): Promise<void> {
    const { isDone } = await this.work('checking', () => this.registration.validateOTP(typed));
    if (!isDone) return;
    if (this.template === pupils) this.registered.emit(this.signIn());
    else this.step.set('password');
  }

  protected async setpassword({ password }: ChosenPassword): Promise<void> {
    if (password !== this.changedTo) {
      const change = () => this.registration.setpassword(password);
      const { isDone, isMailed } = await this.work('checking', change, true);
      if (!isDone) return;
      if (isMailed) return this.left.emit(undefined);
      this.changedTo = password;
    }
    // Whoever comes back to an old registration has just proved the mailbox.
    if (this.setting('rbtIsLoginAfterSignUp') === 'Yes' || this.unconfirmed())
      return this.registered.emit({ ...this.signIn(), password });
    const mailed = await this.work('sending', () => this.registration.confirmationmail(), true);
    if (mailed.isDone) this.left.emit(undefined);
  }

  protected cancelvalidation(): void {
    void this._base._navigation.navigate(['/logout']);
  }

  /**
   * The message of the last step is still there when the sign-in form has come back. A second click, which the forms may
   * not know from the first, does nothing.
   */
  private async work<T extends Outcome>(
    kind: 'sending' | 'checking',
    step: () => Promise<T>,
    isLast = false,
  ): Promise<Partial<T>> {
    if (this.busy()) return {};
    this.busy.set(kind);
    const outcome = await step();
    this.busy.set(undefined);
    const alerts = this._base._alertService;
    if (!outcome.isDone) alerts.error(outcome.text);
    else if (outcome.text) alerts.success(outcome.text, isLast);
    return outcome;
  }

  private setting(key: SettingKey): string {
    return this._base._appSessionObject.domainSetting(key)[0].SwitchValue;
  }
}
