import {
  afterNextRender,
  Component,
  type ComponentRef,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  Injector,
  type OnDestroy,
  type OnInit,
  output,
  signal,
  type Type,
  untracked,
  viewChild,
  ViewContainerRef,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { AppBaseComponent } from '../../../appbase';
import { MultilingualModule } from '../../../appservices/multilingual';
import { loadPart } from '../../../appservices/parts';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { Icon } from '../../../icon';
import { AlertComponent } from '../../../messages/alert';
import type { LoginResponse } from '../../../model/loginresponse';
import { handOver } from '../../../pagescripts/earlypage';
import { fitsPattern } from '../../fitspattern';
import { TypedName } from '../../typedname';
import type { Answer, Credentials, PasswordSignIn } from './passwordsignin';
import { NO_MATCH, type Refusal, UNREACHABLE, WEAK } from './refusal';
import { isKnownByFields, type SignInSettings, signInSettings } from './settings';

/** Time to read why another page comes. */
const READING_MS = 2000;

/** Signs in with name and password, on the tenant's sign-in page and wherever else somebody may sign in. */
@Component({
  selector: 'app-sign-in-form',
  templateUrl: './signinform.html',
  imports: [Icon, MultilingualModule, RouterLink],
  host: { style: 'display: contents', '(window:pagehide)': 'keepName()' },
})
export class SignInForm extends AppBaseComponent implements OnInit, OnDestroy {
  /** The tenant's settings are there, and with them the form. */
  readonly drawn = output();

  private readonly _translate = inject(TranslateService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly typedName = inject(TypedName);
  /** The name that the organisation's form began with. */
  private remembered = '';
  private readonly alertSignin = viewChild.required('alertSignin', { read: ViewContainerRef });
  private readonly place = viewChild.required('place', { read: ViewContainerRef });
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly fragment = toSignal(this.route.fragment);
  /** Anybody can write the address: the organisation decides whether it registers people. */
  private readonly isSigningUp = computed(() => this.fragment() === 'signup' && !!this.settings()?.signUp);
  private leaving?: ReturnType<typeof setTimeout>;

  protected readonly settings = signal<SignInSettings | undefined>(undefined);
  protected readonly loading = signal(false);
  protected readonly submitted = signal(false);
  protected readonly isPasswordShown = signal(false);
  protected readonly userTypeADFS = signal<'true' | 'false'>('false');
  /** Another form stands in the place of this one. */
  protected readonly isCovered = signal(false);

  /** The organisation knows the account by its fields. */
  protected readonly isOfFields = computed(() => {
    const settings = this.settings();
    return !!settings && isKnownByFields(settings, this.userTypeADFS());
  });

  // Plain fields: everybody waits for this screen, and a forms library would double it.
  protected readonly email = signal('');
  protected readonly password = signal('');
  protected readonly remember = signal(false);
  protected readonly coupancode = signal('');
  /** The learner has a coupon code to enter. */
  protected readonly isCoupanCode = signal(false);
  /** What is wrong with the user's name, as a translation key. */
  protected readonly nameMistake = computed(() => {
    if (this.isOfFields()) return this.email() ? undefined : 'EMAILIDREQUIRED';
    // Some organisations ask for something else, such as the first name.
    const isName = this.settings()?.txtLoginUserNameText === 'USERNAMEEMAILID';
    if (!this.email()) return isName ? 'USERNAMEREQUIRED' : 'Field is required';
    return this.settings()?.pattern1.test(this.email()) ? undefined : 'ENTERVALIDEMAIL';
  });
  private readonly nameField = viewChild<ElementRef<HTMLInputElement>>('nameField');
  private readonly passwordField = viewChild<ElementRef<HTMLInputElement>>('passwordField');
  private readonly couponField = viewChild<ElementRef<HTMLInputElement>>('couponField');
  /** There where the organisation lets other systems say who the learner is. */
  private readonly waysPlace = viewChild('waysPlace', { read: ViewContainerRef });

  constructor() {
    super();
    // Some learners come with a message from the page before.
    afterNextRender(() => this.clearMessage());
    // The address says who wants an account: the page may be opened or loaded anew there.
    effect(() => {
      const isNew = this.isSigningUp();
      const settings = this.settings();
      if (!settings) return;
      untracked(() => {
        if (isNew) void this.openSignUp();
        else this.uncover();
      });
    });
    effect(() => {
      const place = this.waysPlace();
      if (place) void this.showOtherWays(place);
    });
  }

  ngOnInit(): void {
    // What follows the form is fetched while the learner types.
    addEventListener(
      'focusin',
      () =>
        this.passwordSignIn()
          .then(firstScreens)
          .catch(() => undefined),
      {
        once: true,
      },
    );
    void this.load();
  }

  ngOnDestroy(): void {
    clearTimeout(this.leaving);
    this.typedName.text = this._base._appSessionObject.isSignedIn() ? '' : this.email();
  }

  /** Another organisation begins with a new page. A name that is remembered belongs to the one before. */
  protected keepName(): void {
    const isTyped = this.email() !== this.remembered;
    this.typedName.text = isTyped ? this.email() : '';
  }

  private async load(): Promise<void> {
    const { _appSessionObject: session, _commonService } = this._base;
    const isReady = _commonService.isAppInitialized();
    // Mostly the settings are there already, and then the form is drawn with the page around it.
    if (!session.text(enAppSession.DomainObject)) await isReady;
    const settings = signInSettings(session);
    this.settings.set(settings);
    this.userTypeADFS.set(settings.userTypeADFS);
    const remembered = (this.remembered = session.text(enAppSession.username));
    const name = this.typedName.text || remembered;
    this.email.set(name);
    this.password.set(name === remembered ? session.text(enAppSession.PassWord) : '');
    this.remember.set(session.text(enAppSession.remember) === 'true');
    const element = this.element;
    afterNextRender(
      () => {
        const form = element.querySelector('form');
        if (form) handOver(form);
        this.drawn.emit();
      },
      { injector: this.injector },
    );
    if (settings.asksLanguageFirst && ['', '0'].includes(session.text(enAppSession.selvinLanguage)))
      this.setFragment('signup');
  }

  private async showOtherWays(place: ViewContainerRef): Promise<void> {
    const { OtherWays } = await loadPart(() => import('./otherways'));
    if (this.destroyRef.destroyed || this.waysPlace() !== place) return;
    const ways = place.createComponent(OtherWays).instance;
    ways.started.subscribe(() => this.clearMessage());
    ways.refused.subscribe((text) => this.refuse({ text }));
  }

  protected havecoupancode(): void {
    this.isCoupanCode.update((isOpen) => !isOpen);
    this.coupancode.set('');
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
    // What fills in the fields by itself does not always say so.
    this.email.set(this.nameField()!.nativeElement.value.trim());
    this.password.set(this.passwordField()!.nativeElement.value.trim());
    this.coupancode.update((text) => text.trim());
    const wrong = this.wrongField();
    if (!wrong) return this.isLoginSuccess();
    if (this.isPasswordWeak(this.credentials())) return this.refuse(WEAK);
    wrong.nativeElement.focus();
  }

  private wrongField(): ElementRef<HTMLInputElement> | undefined {
    if (this.nameMistake()) return this.nameField();
    if (!this.password()) return this.passwordField();
    return this.isCoupanCode() && !this.coupancode() ? this.couponField() : undefined;
  }

  /** Asks again each time, since what did not arrive off line arrives later. */
  private async passwordSignIn({ isOfFields } = this.credentials()): Promise<PasswordSignIn> {
    const service = isOfFields
      ? (await loadPart(() => import('../fieldforms/fieldlogin'))).FieldLogin
      : (await loadPart(() => import('./passwordsignin'))).PasswordSignIn;
    return this.injector.get(service);
  }

  private async isLoginSuccess(isNew = false): Promise<void> {
    this.loading.set(true);
    const typed = this.credentials();
    const answer = await this.passwordSignIn(typed).then((service) => service.check(typed), notLoaded);
    if (this.destroyRef.destroyed) return; // went elsewhere meanwhile
    if ('refusal' in answer) {
      this.refuse(answer.refusal);
      return answer.refusal.asksForCode && this.openSignUp(typed);
    }
    if (!isNew && this.isPasswordWeak(typed)) return this.refuse(WEAK);
    if (!this.settings()?.isTwofactorauthantication) return this.isloginvalidate(answer.reply, typed);
    await this.askSecondFactor(answer.reply, typed).catch(() => this.refuse({ text: UNREACHABLE }));
  }

  private async askSecondFactor(authdata: LoginResponse, typed: Credentials): Promise<void> {
    const { SecondFactor } = await loadPart(() => import('./secondfactor'));
    const factor = this.cover(SecondFactor);
    factor.setInput('reservemail', authdata.Email ?? '');
    factor.setInput('userCode', authdata.UserCode);
    factor.setInput('sentText', this.settings()?.txtOTPValidationmessage);
    factor.instance.confirmed.subscribe(() => this.isloginvalidate(authdata, typed));
    this.loading.set(false);
  }

  /** For somebody new, or for whoever has registered but never typed the one-time password. */
  private async openSignUp(unconfirmed?: Credentials): Promise<void> {
    try {
      if (this.settings()?.IsNewSignUp) return await this.openFieldSignUp();
      const { SignUp } = await loadPart(() => import('../signup/signup'));
      if (!unconfirmed && !this.isSigningUp()) return; // changed their mind meanwhile
      if (!unconfirmed) this.clearMessage();
      const form = this.cover(SignUp);
      form.setInput('unconfirmed', unconfirmed);
      const { instance } = form;
      instance.registered.subscribe((account) => {
        this.returnFromSignUp(account);
        void this.isLoginSuccess(true);
      });
      instance.left.subscribe((account) => this.returnFromSignUp(account));
    } catch {
      this.refuse({ text: UNREACHABLE });
    }
  }

  private async openFieldSignUp(): Promise<void> {
    const { FieldSignUp } = await loadPart(() => import('../fieldforms/fieldsignup'));
    if (!this.isSigningUp()) return;
    this.clearMessage();
    this.cover(FieldSignUp).instance.left.subscribe(() => this.setFragment());
  }

  private returnFromSignUp(account?: Pick<Credentials, 'email' | 'password' | 'coupancode'>): void {
    if (account) {
      this.email.set(account.email);
      this.password.set(account.password);
      this.coupancode.set(account.coupancode);
      this.isCoupanCode.set(!!account.coupancode);
    }
    this.uncover();
    this.setFragment();
  }

  private setFragment(fragment?: string): void {
    void this.router.navigate([], {
      relativeTo: this.route,
      queryParamsHandling: 'preserve',
      fragment,
      replaceUrl: true,
    });
  }

  private cover<T>(form: Type<T>): ComponentRef<T> {
    this.place().clear();
    this.isCovered.set(true);
    return this.place().createComponent(form);
  }

  private uncover(): void {
    this.place().clear();
    this.isCovered.set(false);
  }

  private credentials(): Credentials {
    return {
      email: this.email(),
      password: this.password(),
      remember: this.remember(),
      IsCustomAD: this.isOfFields() ? 'false' : this.userTypeADFS(),
      isOfFields: this.isOfFields(),
      coupancode: this.coupancode(),
    };
  }

  /**
   * The directory has rules of its own, and accounts known by their fields have none. The tenant's rule counts on the sign-in
   * page, not where another page embeds it.
   */
  private isPasswordWeak({ password, IsCustomAD, isOfFields }: Credentials): boolean {
    if (IsCustomAD === 'true' || isOfFields || location.pathname !== '/login') return false;
    return !!password && !fitsPattern(password, this.settings()?.passpatt ?? '');
  }

  private async isloginvalidate(reply: LoginResponse, typed: Credentials): Promise<void> {
    const entering = this.passwordSignIn(typed).then((service) =>
      service.enter(reply, typed, this.destroyRef),
    );
    const refusal = await entering.catch(() => ({ text: UNREACHABLE }));
    if (refusal && !this.destroyRef.destroyed) this.refuse(refusal);
  }

  private clearMessage(): void {
    this._base._alertService.initAlert('alertSignin', AlertComponent, { alertSignin: this.alertSignin() });
  }

  private refuse({ text, isKept, asksForPassword }: Refusal): void {
    this._base._alertService.error(text === NO_MATCH ? this.noMatchText() : text, isKept || asksForPassword);
    this.uncover();
    this.loading.set(false);
    if (!asksForPassword) return;
    this.typedName.password = this.password();
    this.leaving = setTimeout(() => this._base._navigation.navigate(['/changepassword']), READING_MS);
  }

  private noMatchText(): string {
    const text = (key = '') => String(this._translate.instant(key));
    const { txtLoginUserNameText, txtPasswordText } = this.settings() ?? {};
    return `${text(NO_MATCH)}${text(txtLoginUserNameText)} ${text('AND')} ${text(txtPasswordText)}${text('FULLSTOP')}`;
  }
}

const notLoaded = (): Answer => ({ refusal: { text: UNREACHABLE } });

/** Most learners start among the courses. */
const firstScreens = () =>
  Promise.all([
    import('../../../pages/b2b/b2b.routes'),
    import('../../../pages/b2b/vorodemodule/vorode.module'),
  ]);
