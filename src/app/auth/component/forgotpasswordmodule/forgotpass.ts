import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  type OnDestroy,
  type OnInit,
  signal,
  viewChild,
  ViewContainerRef,
} from '@angular/core';
import { form, validate } from '@angular/forms/signals';
import { ActivatedRoute } from '@angular/router';
import { AppBaseComponent } from '../../../appbase';
import { Events } from '../../../appservices/events';
import { MultilingualModule } from '../../../appservices/multilingual';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { AlertComponent } from '../../../messages/alert';
import { addressHolds } from '../../../pagekind';
import { mistake } from '../../../shared/field/signalfield';
import { AccountForm } from '../codeform/accountform';
import { CodeForm } from '../codeform/codeform';
import { Door } from '../door/door';
import { MakerLine } from '../door/makerline';
import { NOT_TAKEN } from '../signin/ownservice';
import { signInSettings, type SignInSettings } from '../signin/settings';
import { type ChosenPassword, NewPasswordForm } from './newpasswordform';
import { TypedName } from '../../typedname';
import type { Outcome } from './outcome';
import { partnerName, PasswordRecovery } from './passwordrecovery';

/** After that the learner hears that the server takes its time. */
const PATIENCE_MS = 20_000;
/** Time to read that the password is changed. */
const READING_MS = 2000;

/** Leads a learner whose password is forgotten, weak, expired or not yet set to a new one. */
@Component({
  selector: 'app-auth-forgot-pass-component',
  host: { style: 'display: contents' },
  templateUrl: './forgotpass.html',
  imports: [AccountForm, CodeForm, Door, MakerLine, MultilingualModule, NewPasswordForm, NgTemplateOutlet],
  providers: [PasswordRecovery],
})
export class AuthForgotPassComponent extends AppBaseComponent implements OnInit, OnDestroy {
  private readonly destroyRef = inject(DestroyRef);
  private readonly events = inject(Events);
  protected readonly recovery = inject(PasswordRecovery);
  private readonly route = inject(ActivatedRoute);
  private readonly alertForgotPass = viewChild.required('alertForgotPass', { read: ViewContainerRef });
  private readonly isChange = addressHolds('/changepassword');
  private readonly welcomeLink = this.route.snapshot.paramMap.get('usercode');
  private timer?: ReturnType<typeof setTimeout>;

  /** The page lies in the signed-in area. */
  readonly isSignedIn = input(false, { transform: booleanAttribute });

  protected readonly settings = signal<SignInSettings | undefined>(undefined);
  /** The tenant wants the old password too, also after the one-time password. */
  protected readonly Fourfield = computed(() => {
    const [{ SwitchValue }] = this._base._appSessionObject.domainSetting('rbtShowChangePassword');
    return this.isSignedIn() && SwitchValue === 'Yes (4 Field)';
  });
  /** The organisation's own service has asked for it. */
  protected readonly asksForOld = signal(false);
  protected readonly isMPIN = signal(false);
  protected readonly placeholder = signal('');
  protected readonly passTitle = computed(() => {
    if (this.welcomeLink) return 'Set New Password';
    if (this.isChange) return this.isMPIN() ? 'CHANGEMPIN' : 'CHANGEPASSWORD';
    return this.isMPIN() ? 'FORGOT_MPIN' : (this.settings()?.ForgotPasswordTitleLabel ?? '');
  });
  protected readonly step = signal<'request' | 'otp' | 'password' | 'done'>('request');
  protected readonly busy = signal<'sending' | 'checking' | undefined>(undefined);

  private readonly UserEmail = signal(this._base.session(enAppSession.Email) || inject(TypedName).text);
  protected readonly request = form(
    this.UserEmail,
    (name) => validate(name, ({ value }) => mistake(this.nameMistake(value().trim()))),
    { submission: { action: () => this.ForgotPassword() } },
  );

  constructor() {
    super();
    // Some learners come with a message from the page before.
    afterNextRender(() => this.clearMessage());
  }

  ngOnInit(): void {
    void this.load();
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
  }

  private async load(): Promise<void> {
    const { _appSessionObject: session, _commonService } = this._base;
    await _commonService.isAppInitialized();
    const settings = await signInSettings(session);
    const placeholder = await session.settingValue('txtLoginUsernameWatermarkText');
    this.placeholder.set(placeholder || settings.txtLoginUserNamePHText);
    this.isMPIN.set((await session.settingValue('rbtIsMPIN')) === 'Yes');
    this.settings.set(settings);
    _commonService.showMainUI(true);
    if (this.welcomeLink) await this.openWelcomeLink(this.welcomeLink);
  }

  private async openWelcomeLink(usercode: string): Promise<void> {
    if (!(await this.recovery.openWelcomeLink(usercode)))
      return this.end({ result: 'refused', text: 'WELCOMELINKBROKEN' });
    this.step.set('otp');
    await this.ResendOTP();
  }

  private nameMistake(name: string): string | undefined {
    if (!name) return 'USERNAMEREQUIRED';
    return this.settings()?.pattern1.test(name) ? undefined : 'ENTERVALIDEMAIL';
  }

  private async ForgotPassword(): Promise<void> {
    if (this.busy()) return;
    this.busy.set('sending');
    this.timer = setTimeout(() => this.tell('PROCESSREQUEST'), PATIENCE_MS);
    const Flag = this.isChange || this.welcomeLink ? 'ChangePassword' : 'ForgotPassword';
    const outcome = await this.recovery.ForgotPassword(this.UserEmail().trim(), Flag);
    clearTimeout(this.timer);
    this.end(outcome, 'otp');
  }

  protected async ResendOTP(): Promise<void> {
    if (this.busy()) return;
    this.busy.set('sending');
    this.end(await this.recovery.ResendOTP());
  }

  protected async validateOTP(typed: string): Promise<void> {
    if (this.busy()) return;
    this.busy.set('checking');
    this.end(await this.recovery.validateOTP(typed), 'password');
  }

  protected async changePassword({ password, old }: ChosenPassword): Promise<void> {
    if (this.busy()) return;
    this.busy.set('checking');
    const outcome = await this.recovery.changePassword(password, old, this.Fourfield());
    if (outcome.text === NOT_TAKEN) this.asksForOld.set(true);
    this.end(outcome, 'done');
    if (this.step() !== 'done') return;
    // Whoever is signed in here goes: the link says that somebody else sits at this browser now.
    const target = this.welcomeLink && !this._base.session(enAppSession.UserCode) ? '/index' : '/logout';
    this.timer = setTimeout(() => this._base._navigation.navigate([target]), READING_MS);
  }

  protected CancelButton(): void {
    void this.recovery.logCancel(this.step() === 'otp');
    const partner = partnerName();
    if (this.isSignedIn()) void this._base._navigation.navigate(['/user/profile']);
    else if (this.isChange) void this._base._navigation.navigate(['/logout']);
    else if (partner) this.events.publish('checkForThirdParty', partner);
    else void this._base._navigation.navigate(['/index']);
  }

  private end({ result, text }: Outcome, next = this.step()): void {
    if (this.destroyRef.destroyed) return; // the learner went elsewhere meanwhile
    this.busy.set(undefined);
    this.tell(text, result !== 'refused');
    if (result === 'next') this.step.set(next);
  }

  /** The old message stays until then: without it the buttons would move under a second click. */
  private tell(text: string, isGood = false): void {
    this.clearMessage();
    if (isGood) this._base._alertService.success(text, this.step() === 'password');
    else this._base._alertService.error(text);
  }

  private clearMessage(): void {
    const place = { alertForgotPass: this.alertForgotPass() };
    this._base._alertService.initAlert('alertForgotPass', AlertComponent, place);
  }
}
