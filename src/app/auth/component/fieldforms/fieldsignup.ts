import {
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  Injector,
  type OnInit,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { disabled, type FieldTree, form, validate } from '@angular/forms/signals';
import { RouterLink } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { BackButton } from '../../../../device';
import { AppBaseComponent } from '../../../appbase';
import { MultilingualModule } from '../../../appservices/multilingual';
import { asciiDigits } from '../../../common/texts';
import { isComposing, mistake, SignalField } from '../../../shared/field/signalfield';
import { FieldAccounts } from '../../fieldaccounts';
import type { FieldValueLoginResponse } from '../../registration';
import {
  fillLists,
  followState,
  mapRegistrationFields,
  type RegistrationFieldDescriptor,
  wrongAnswer,
} from '../../registrationfields';
import { SignupService } from '../../signupservice';
import { sessionOfFields } from '../arrival/fieldsession';
import { SessionStart } from '../signin/sessionstart';
import { FieldRegistration, KNOWN_BY, type Outcome } from './fieldregistration';

/** Nobody is looked up before the learner pauses. */
const PAUSE_MS = 500;
const OTP_LENGTH = 6;

/** The sign-up form of a tenant that has composed it field by field. */
@Component({
  selector: 'app-signup',
  host: { style: 'display: contents' },
  templateUrl: './fieldsignup.html',
  // The country code stands before its number.
  styles: `
    .fields {
      display: flex;
      gap: var(--space-3);
    }
    .fields > * {
      align-content: start;
    }
    .fields > :last-child {
      flex: 1;
      min-inline-size: 0;
    }
  `,
  imports: [MultilingualModule, RouterLink, SignalField],
  providers: [FieldRegistration],
})
export class FieldSignUp extends AppBaseComponent implements OnInit {
  private readonly _signupService = inject(SignupService);
  private readonly _translate = inject(TranslateService);
  private readonly accounts = inject(FieldAccounts);
  private readonly injector = inject(Injector);
  private readonly life = inject(DestroyRef);
  private readonly registration = inject(FieldRegistration);
  private readonly sessionStart = inject(SessionStart);
  private readonly done = viewChild.required<ElementRef<HTMLDialogElement>>('done');

  /** There is nothing more to do here. */
  readonly left = output();

  protected readonly fields = signal<readonly RegistrationFieldDescriptor[]>([]);
  protected readonly form = signal<FieldTree<Record<string, string>> | undefined>(undefined);
  protected readonly hasFailed = signal(false);
  protected readonly busy = signal(false);
  /** The account is made. What the server has mailed is still to be typed. */
  protected readonly isSent = signal(false);
  /** The one-time password was right. */
  protected readonly isOTPValidate = signal(false);
  /** First the person's details, then the code, then the password. */
  protected readonly shown = computed(() =>
    this.fields()
      .filter(({ type, disableField }) => type !== 'Button' && !disableField)
      .filter(({ parentID }) => !!parentID === this.isSent())
      .filter(({ controlName }) => !this.isSent() || (controlName === 'Password') === this.isOTPValidate()),
  );
  protected readonly sendCaption = computed(
    () => this.fields().find(({ type }) => type === 'Button')?.fieldName ?? 'SENDOTP',
  );

  private readonly answers = signal<Record<string, string>>({});
  /** As they are checked and sent. */
  private readonly typed = computed(() =>
    Object.fromEntries(Object.entries(this.answers()).map(([name, answer]) => [name, answer.trim()])),
  );
  private finalLogingData?: FieldValueLoginResponse;
  /** The field whose message shows. */
  private knownBy?: keyof typeof KNOWN_BY;

  constructor() {
    super();
    this.life.onDestroy(inject(BackButton).register(100, () => this.left.emit()));
    this.follow('State', (state) => void this.showCities(state));
    this.follow('EmailOTP', (code) => code.length >= OTP_LENGTH && void this.validOTPSync(code));
    for (const name of ['EmailID', 'MobileNumber'] as const) this.follow(name, () => this.lookUp(name));
    // The field that had the keyboard's focus is gone with each step.
    afterRenderEffect(() => {
      const [first] = this.isSent() ? this.shown() : [];
      if (first) untracked(() => this.form()?.[first.controlName]().focusBoundControl());
    });
  }

  ngOnInit(): void {
    void this.getRegistrationFields();
  }

  protected async getRegistrationFields(): Promise<void> {
    this.hasFailed.set(false);
    try {
      const fields = mapRegistrationFields(await this.accounts.fields());
      this.fields.set(await fillLists(fields, this.ask, true));
    } catch {
      // The same message stands for a tenant without fields.
    }
    if (!this.fields().length) return this.hasFailed.set(true);
    const answers = Object.fromEntries(this.fields().map(({ controlName }) => [controlName, '']));
    const [mobile] = this.fields().filter(({ extraControlName }) => extraControlName);
    if (mobile?.extraControlName) answers[mobile.extraControlName] = String(mobile.data[0]?.Id ?? '');
    this.answers.set(answers);
    this.form.set(this.newForm());
  }

  private newForm(): FieldTree<Record<string, string>> {
    return form(
      this.answers,
      (path) => {
        for (const [at, { controlName }] of this.fields().entries()) {
          validate(path[controlName], ({ value }) => {
            const field = this.fields()[at];
            const wrong = this.shown().includes(field) && wrongAnswer(field, value().trim());
            return wrong ? mistake(String(this._translate.instant(...wrong))) : undefined;
          });
          disabled(path[controlName], () => this.fields()[at].disable);
        }
      },
      { injector: this.injector, submission: { action: () => this.submit() } },
    );
  }

  /** Calls back with each new answer. */
  private follow(name: string, act: (answer: string) => void): void {
    const answer = computed(() => this.answers()[name]);
    effect(() => {
      const typed = answer();
      if (typed !== undefined) untracked(() => act(typed));
    });
  }

  private readonly ask = (name: string, parentId?: string | number) =>
    this._signupService.masterManagement(this._base.domainId, name, parentId);

  /** The cities of another state have other names. */
  private async showCities(state: string): Promise<void> {
    const city = this.fields().find(({ controlName }) => controlName.toLowerCase() === 'city');
    const name = city?.controlName;
    if (!name) return;
    this.answers.update((answers) => ({ ...answers, [name]: '' }));
    const fields = await followState(this.fields(), state, this.ask).catch(() => undefined);
    if (!fields) this._base._alertService.error('CHOICESDIDNOTLOAD');
    else if (state === this.answers()['State']) this.fields.set(fields);
  }

  /** Tells early that somebody has an account, for as long as the answer stays. */
  private lookUp(name: keyof typeof KNOWN_BY): void {
    if (this.knownBy === name) {
      this._base._alertService.dismiss();
      this.knownBy = undefined;
    }
    const answer = this.answers()[name];
    const field = this.fields().find(({ controlName }) => controlName === name);
    if (!answer || !field || wrongAnswer(field, answer)) return;
    setTimeout(async () => {
      const isTyped = () => this.answers()[name] === answer && !this.isSent();
      if (!isTyped()) return;
      const holder = await this.registration.holder(name, this.fields(), this.typed()).catch(() => undefined);
      if (!holder?.isRegistrationDone || !isTyped()) return;
      this._base._alertService.error(KNOWN_BY[name]);
      this.knownBy = name;
    }, PAUSE_MS);
  }

  protected clean({ controlName, isNumeric }: RegistrationFieldDescriptor, event: Event): void {
    if (isComposing(event)) return;
    const control = this.form()?.[controlName]().value;
    const text = isNumeric && control && asciiDigits(control()).replace(/\D/g, '');
    if (control && typeof text === 'string' && text !== control()) control.set(text);
  }

  protected place({ controlName }: RegistrationFieldDescriptor): string {
    return String(this._translate.instant('SENTTO', { place: this.registration.place(controlName) }));
  }

  private async submit(): Promise<void> {
    if (this.busy()) return;
    if (!this.isSent()) return this.sendOtpAndPassword();
    if (this.isOTPValidate()) return this.loginProcessData();
    await this.validOTPSync(this.typed()['EmailOTP']);
  }

  private async sendOtpAndPassword(): Promise<void> {
    const { isDone } = await this.work(this.registration.begin(this.fields(), this.typed()));
    this.isSent.set(isDone);
    this.isOTPValidate.set(!this.fields().some(({ controlName }) => controlName === 'EmailOTP'));
  }

  /** Sends what the learner is asked for once more. */
  protected async resendEvent(): Promise<void> {
    if (this.busy()) return;
    await this.work(this.isOTPValidate() ? this.registration.resendPassword() : this.registration.sendCode());
  }

  private async validOTPSync(code: string): Promise<void> {
    if (this.busy() || this.isOTPValidate() || !code) return;
    const { isDone } = await this.work(this.registration.confirm(code));
    this.isOTPValidate.set(isDone);
  }

  /** Back to the first step. Sending it again changes the account that is begun. */
  protected correct(): void {
    this.answers.update((answers) => ({ ...answers, EmailOTP: '', Password: '' }));
    this.isSent.set(false);
  }

  private async loginProcessData(): Promise<void> {
    const reply = await this.work(this.registration.signIn(this.typed()['Password']));
    if ('isDone' in reply) return;
    this.finalLogingData = reply;
    this.done().nativeElement.showModal();
  }

  protected async isLogin(): Promise<void> {
    if (!this.finalLogingData) return;
    const reply = sessionOfFields(this.finalLogingData);
    const session = { ...reply, UserCode: reply.Email, UserType: '', hideProfile: false };
    this.busy.set(true);
    const refusal = await this.sessionStart.open(session, {
      form: this.life,
      password: this.typed()['Password'],
    });
    this.busy.set(false);
    if (refusal) this._base._alertService.error(refusal.text);
  }

  private async work<T extends Outcome | FieldValueLoginResponse>(step: Promise<T>): Promise<T> {
    this.busy.set(true);
    const outcome = await step;
    this.busy.set(false);
    if ('isDone' in outcome) {
      if (outcome.isDone && !outcome.hasFault) this._base._alertService.success(outcome.text);
      else this._base._alertService.error(outcome.text);
    }
    return outcome;
  }
}
