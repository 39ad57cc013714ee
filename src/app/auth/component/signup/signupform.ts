import {
  Component,
  computed,
  effect,
  inject,
  input,
  output,
  resource,
  signal,
  untracked,
} from '@angular/core';
import { form, validate } from '@angular/forms/signals';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppBase } from '../../../appbase';
import { MultilingualModule } from '../../../appservices/multilingual';
import { shownDay } from '../../../learning/dates';
import type { SettingKey } from '../../../model/settingkey';
import { isComposing, mistake, SignalField } from '../../../shared/field/signalfield';
import { RegisterService } from '../../registerservice';
import { entriesOf } from '../../registrationfields';
import { EmailDomainService } from './emaildomains';
import { birthLimits, cleaned, isEmail, type Question } from './questions';
import type { Newcomer } from './registrationrecord';
import { templateOf } from './templates';

export interface SentForm extends Newcomer {
  /** Empty unless the person has one. */
  readonly couponCode: string;
}

/** Asks what the tenant wants to know of somebody new. */
@Component({
  selector: 'app-sign-up-form',
  host: { style: 'display: contents' },
  templateUrl: './signupform.html',
  imports: [MultilingualModule, SignalField],
})
export class SignUpForm {
  private readonly _base = inject(AppBase);
  private readonly _EmailDomainService = inject(EmailDomainService);
  private readonly _registerService = inject(RegisterService);
  private readonly _translate = inject(TranslateService);

  readonly busy = input(false);
  readonly sent = output<SentForm>();

  protected readonly questions = this.asked();
  protected readonly rbtDisplayCouponCode = this.setting('rbtDisplayCouponCode') === 'Yes';
  protected readonly txtCouponTitle = this.setting('txtCouponTitleKey') || 'HAVECOMPANYCODE';
  protected readonly txtCouponTextTitleKey = this.setting('txtCouponTextTitleKey') || 'COUPONCODE';
  /** The person has a code to enter. */
  protected readonly isCoupanCode = signal(false);

  private readonly typed = signal<Record<string, string>>(
    Object.fromEntries([...this.questions.map(({ name }) => [name, '']), ['coupancode', '']]),
  );
  private readonly lists = Object.fromEntries(
    this.questions.filter(({ list }) => list).map((question) => [question.name, this.entriesFor(question)]),
  );
  protected readonly hasFailedLists = computed(() => Object.values(this.lists).some((list) => list.error()));

  protected readonly form = form(
    this.typed,
    (path) => {
      for (const question of this.questions)
        validate(path[question.name], ({ value }) => mistake(this.wrong(question, value().trim())));
      validate(path['coupancode'], ({ value }) =>
        mistake(this.isCoupanCode() && !value().trim() ? 'COUPONREQUIREDHERE' : undefined),
      );
    },
    { submission: { action: async () => this.send() } },
  );

  constructor() {
    // Another country has other states, and those other cities.
    for (const { name, below } of this.questions) {
      if (!below) continue;
      effect(() => {
        this.form[below]().value();
        untracked(() => this.form[name]().value.set(''));
      });
    }
  }

  protected entries({ name }: Question) {
    const list = this.lists[name];
    return list.hasValue() ? list.value() : [];
  }

  /** Some countries have no states, and states no cities: an empty list asks for nothing, nor does what hangs below it. */
  protected isShown(question: Question): boolean {
    const above = this.questions.find(({ name }) => name === question.below);
    if (above && !this.isShown(above)) return false;
    const isKnown = !question.list || this.lists[question.name].hasValue();
    return isKnown && question.list ? this.entries(question).length > 0 : !question.isSkippedWithoutEntries;
  }

  protected clean({ name, kind }: Question, event: Event): void {
    if (isComposing(event)) return;
    const control = this.form[name]().value;
    const text = cleaned(control(), kind);
    if (text !== control()) control.set(text);
  }

  protected havecoupancode(): void {
    this.isCoupanCode.update((isOpen) => !isOpen);
    this.form['coupancode']().value.set('');
  }

  protected loadListsAgain(): void {
    for (const list of Object.values(this.lists)) if (list.error()) list.reload();
  }

  private asked(): readonly Question[] {
    const asksCompany = this.setting('rbtAskCompanyName') === 'Yes';
    const { questions } = templateOf(this.setting('ddlSignUpTemplate'));
    return questions.filter(({ name }) => asksCompany || name !== 'CompanyName');
  }

  private entriesFor({ list = '', below }: Question) {
    return resource({
      params: () => (below === undefined ? -1 : below && (this.typed()[below] || undefined)),
      loader: async ({ params }) => {
        const reply = await firstValueFrom(
          this._registerService.bindState(this._base.domainId, list, params),
        );
        return entriesOf(reply);
      },
    });
  }

  /** What is wrong with an answer, if anything. */
  private wrong(question: Question, answer: string): string | undefined {
    if (!answer) return this.isShown(question) ? question.missing : undefined;
    if (question.kind === 'date') return this.wrongDay(question, answer);
    if (question.kind !== 'email') return undefined;
    if (!isEmail(answer)) return 'ENTERVALIDEMAIL';
    const isWorkWanted = this.setting('rbtIsCorporateEmailID') === 'Yes';
    return isWorkWanted && this._EmailDomainService.isPrivate(answer) ? 'WORKEMAILREQUIRED' : undefined;
  }

  private wrongDay({ name }: Question, day: string): string | undefined {
    if (name !== 'DateOfBirth') return undefined;
    const [mindob, maxdob] = birthLimits(
      this.setting('txtMaximumUserAge'),
      this.setting('txtMinimumUserAge'),
    );
    if (day >= mindob && day <= maxdob) return undefined;
    const language = this._translate.getCurrentLang() ?? 'en';
    return String(
      this._translate.instant('BIRTHDATEBETWEEN', {
        from: shownDay(mindob, language),
        to: shownDay(maxdob, language),
      }),
    );
  }

  private send(): void {
    if (this.busy()) return;
    const { coupancode, ...answers } = this.typed();
    const typed = Object.fromEntries(Object.entries(answers).map(([name, answer]) => [name, answer.trim()]));
    const chosen = this.questions
      .filter(({ list }) => list)
      .map((question) => [
        question.name,
        this.entries(question).find(({ Id }) => String(Id) === typed[question.name]),
      ]);
    this.sent.emit({ typed, chosen: Object.fromEntries(chosen), couponCode: coupancode.trim() });
  }

  private setting(key: SettingKey): string {
    return this._base._appSessionObject.domainSetting(key)[0].SwitchValue;
  }
}
