import {
  Component,
  inject,
  type OnDestroy,
  type OnInit,
  signal,
  viewChild,
  ViewContainerRef,
} from '@angular/core';
import { form, FormField, FormRoot, pattern, required } from '@angular/forms/signals';
import { RouterLink } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { AppBaseComponent } from '../../../appbase';
import { MultilingualModule } from '../../../appservices/multilingual';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { Icon } from '../../../icon';
import { AlertComponent } from '../../../messages/alert';
import type { LoginResponse } from '../../../model/loginresponse';
import { Door } from '../door/door';
import { FirstPage } from './firstpage';
import { type Credentials, PasswordSignIn, UNREACHABLE } from './passwordsignin';
import { isWeak, NO_MATCH, type Refusal } from './replies';
import { SecondFactor } from './secondfactor';
import { type SignInSettings, signInSettings } from './settings';

/** Time to read why another page comes. */
const READING_MS = 2000;
const WEAK: Refusal = { text: 'PASSWORDWEAK', isKept: true, asksForPassword: true };

/** The tenant's sign-in screen. */
@Component({
  selector: 'app-auth',
  templateUrl: './signin.html',
  imports: [Door, FormField, FormRoot, Icon, MultilingualModule, RouterLink, SecondFactor],
})
export class AuthComponent extends AppBaseComponent implements OnInit, OnDestroy {
  private readonly _translate = inject(TranslateService);
  private readonly firstPage = inject(FirstPage);
  private readonly passwordSignIn = inject(PasswordSignIn);
  private readonly alertSignin = viewChild.required('alertSignin', { read: ViewContainerRef });
  private leaving?: ReturnType<typeof setTimeout>;

  protected readonly settings = signal<SignInSettings | undefined>(undefined);
  protected readonly loading = signal(false);
  protected readonly submitted = signal(false);
  protected readonly isPasswordShown = signal(false);
  protected readonly userTypeADFS = signal<'true' | 'false'>('false');
  /** An accepted password that waits for its second factor. */
  protected readonly accepted = signal<{ authdata: LoginResponse; typed: Credentials } | undefined>(
    undefined,
  );

  private readonly model = signal({ email: '', password: '', remember: false });
  protected readonly signInForm = form(this.model, (path) => {
    required(path.email);
    pattern(path.email, () => this.settings()?.pattern1);
    required(path.password);
  });

  ngOnInit(): void {
    document.body.classList.add('Login_specific');
    void this.load();
  }

  ngOnDestroy(): void {
    document.body.classList.remove('Login_specific');
    clearTimeout(this.leaving);
  }

  private async load(): Promise<void> {
    const { _appSessionObject: session, _commonService, _loggingService } = this._base;
    await _commonService.isAppInitialized();
    const settings = await signInSettings(session);
    this.settings.set(settings);
    this.userTypeADFS.set(settings.userTypeADFS);
    this.model.set({
      email: session.text(enAppSession.username),
      password: session.text(enAppSession.PassWord),
      remember: session.text(enAppSession.remember) === 'true',
    });
    _commonService.showMainUI(true);
    _loggingService.savePageSession('PG_B2B_USER_LOGIN');
  }

  /** "1" for users of the tenant's own directory, "0" for the others. */
  protected getType(kind: string): void {
    this.userTypeADFS.set(kind === '1' ? 'true' : 'false');
    this.clearMessage();
  }

  protected showPwd(): void {
    if (!this.loading()) this.isPasswordShown.update((isShown) => !isShown);
  }

  protected async signin(): Promise<void> {
    if (this.loading()) return;
    clearTimeout(this.leaving);
    this.clearMessage();
    this.submitted.set(true);
    this.model.update((typed) => ({
      ...typed,
      email: typed.email.trim(),
      password: typed.password.trim(),
    }));
    if (this.signInForm().valid()) return this.isLoginSuccess();
    if (this.isPasswordWeak(this.model().password)) this.refuse(WEAK);
    else this.signInForm().errorSummary()[0]?.fieldTree().focusBoundControl();
  }

  private async isLoginSuccess(): Promise<void> {
    this.loading.set(true);
    const typed = { ...this.model(), IsCustomAD: this.userTypeADFS() };
    const answer = await this.passwordSignIn.check(typed);
    if ('refusal' in answer) return this.refuse(answer.refusal);
    if (typed.IsCustomAD === 'false' && this.isPasswordWeak(typed.password)) return this.refuse(WEAK);
    if (!this.settings()?.isTwofactorauthantication) return this.isloginvalidate(answer.reply, typed);
    this.accepted.set({ authdata: answer.reply, typed });
    this.loading.set(false);
  }

  /** The rule counts on the sign-in page itself, not where another page embeds the form. */
  private isPasswordWeak(password: string): boolean {
    return location.pathname === '/login' && isWeak(password, this.settings()?.passpatt ?? '');
  }

  /** Opens the session of a learner whom the server knows, and leaves for the first page. */
  protected async isloginvalidate(reply: LoginResponse, typed: Credentials): Promise<void> {
    const { _encryptedStorage, _navigation } = this._base;
    this.loading.set(true);
    const service = this.settings()?.AuthenticationWebServiceUrl ?? '-';
    const refusal = service === '-' ? undefined : await this.passwordSignIn.IsPSAuthanticate(typed, service);
    if (refusal) return this.refuse(refusal);
    _encryptedStorage.set(enAppSession.firsttimeLogin, 1);
    if (Number(reply.NeedToRegister) === 1 && typed.IsCustomAD === 'false') {
      await _navigation.navigate(['/changepassword']);
    } else if (!(await this.passwordSignIn.open(reply, typed))) {
      await _navigation.navigate(['/logout']);
    } else if (!(await this.firstPage.open(reply))) {
      this.refuse({ text: UNREACHABLE });
    }
  }

  protected cancelAuthantication(): void {
    void this._base._navigation.navigate(['/logout']);
  }

  private clearMessage(): void {
    this._base._alertService.initAlert('alertSignin', AlertComponent, { alertSignin: this.alertSignin() });
  }

  private refuse({ text, isKept, asksForPassword }: Refusal): void {
    this._base._alertService.error(text === NO_MATCH ? this.noMatchText() : text, isKept);
    this.accepted.set(undefined);
    this.loading.set(false);
    if (asksForPassword)
      this.leaving = setTimeout(() => this._base._navigation.navigate(['/changepassword']), READING_MS);
  }

  private noMatchText(): string {
    const text = (key = '') => String(this._translate.instant(key));
    const { txtLoginUserNameText, txtPasswordText } = this.settings() ?? {};
    return `${text(NO_MATCH)}${text(txtLoginUserNameText)} ${text('AND')} ${text(txtPasswordText)}`;
  }
}
