import { Component, inject, input, type OnInit, output, signal, viewChild } from '@angular/core';
import { applyEach, form, validate } from '@angular/forms/signals';
import { TranslateService } from '@ngx-translate/core';
import { defer, firstValueFrom, retry } from 'rxjs';
import { AppBaseComponent } from '../../appbase';
import { MultilingualModule } from '../../appservices/multilingual';
import { draft } from '../../shared/draft';
import { mistake, SignalField } from '../../shared/field/signalfield';
import { sameId } from '../courses/course';
import { VorodeSharedDataService } from '../courses/vorodeshareddata';
import { PhoneList } from '../offline/phonelist';
import { Rewards } from '../rewards/rewards';
import { FeedbackFormService } from './feedbackformservice';
import { type AskedQuestion, askedQuestions, encodedAnswers } from './form';

/**
 * Asks for feedback on a course, a learning path or a training, with a form that the organisation has built.
 *
 *     <app-feedbackform [id]="courseId" [feedbackFromID]="formId" moduleType="VORODE" (onFormSubmit)="next()" />
 */
@Component({
  selector: 'app-feedbackform',
  imports: [MultilingualModule, Rewards, SignalField],
  templateUrl: './feedbackform.html',
  host: { style: 'display: contents' },
})
export class FeedbackFormComponent extends AppBaseComponent implements OnInit {
  /** What the feedback is about. */
  readonly id = input.required<string | number>();
  readonly feedbackFromID = input.required<string | number>();
  readonly managerFeedBackID = input<string | number>(0);
  readonly moduleType = input.required<string>();
  /** "1" when the screen around the form wants to hear that it was sent. */
  readonly isFeedbackMandatory = input('');
  readonly reporteeUserCode = input<string>();
  /** The server has taken a mandatory form, or there was nothing to ask. */
  readonly onFormSubmit = output<'complete'>();

  private readonly _feedbackFormService = inject(FeedbackFormService);
  private readonly _vorodeSharedDataService = inject(VorodeSharedDataService);
  private readonly phoneList = inject(PhoneList);
  private readonly translate = inject(TranslateService);
  private readonly rewards = viewChild.required(Rewards);

  protected readonly state = signal<'loading' | 'failed' | 'ready'>('loading');
  protected readonly questions = signal<readonly AskedQuestion[]>([]);
  protected readonly isFBSubmitted = signal(false);
  protected readonly typed = draft(
    () => this.name(),
    () => ({ answers: this.questions().map(() => '') }),
  );
  protected readonly form = form(
    this.typed.text,
    (path) =>
      applyEach(path.answers, (answer) =>
        validate(answer, ({ value, index }) => {
          const { isNeeded, options } = this.questions()[index()];
          return mistake(isNeeded && !value() ? (options ? 'SELECTALLOPTIONS' : 'FILLALLFBTEXT') : undefined);
        }),
      ),
    { submission: { action: () => this.typed.send(({ answers }) => this.submitFeedback(answers)) } },
  );

  ngOnInit(): void {
    void this.getFeedbackFormDetails();
  }

  protected async getFeedbackFormDetails(): Promise<void> {
    this.state.set('loading');
    await this._base._commonService.isAppInitialized();
    const ids = [this.id(), this.feedbackFromID(), this.managerFeedBackID()] as const;
    // Each try is a call of its own: no signature counts twice.
    const request = defer(() => this._feedbackFormService.getFormDetails(this._base.domainId, ...ids));
    try {
      const questions = askedQuestions(await firstValueFrom(request.pipe(retry({ count: 3, delay: 100 }))));
      this.questions.set(questions);
      this.state.set('ready');
      if (!questions.length) this.onFormSubmit.emit('complete');
    } catch (error) {
      this.state.set('failed');
      this.logError(error, 'getFeedbackFormDetails');
    }
  }

  /** Answers belong to the questions that were asked. */
  private name(): string {
    const questions = this.questions().map(({ question }) => question.Ref_CQM_ID);
    const about = [this.moduleType(), this.id(), this.managerFeedBackID(), this.reporteeUserCode()];
    return questions.length ? ['feedback', ...about, ...questions].join(' ') : '';
  }

  /** Says whether the server has taken it. */
  private async submitFeedback(answers: readonly string[]): Promise<boolean> {
    const submission = {
      feedBackID: Number(this.feedbackFromID()),
      managerFeedBackID: Number(this.managerFeedBackID()),
      domainID: Number(this._base.domainId),
      moduleID: Number(this.id()),
      moduleType: this.moduleType(),
      reporteeCode: this.reporteeUserCode(),
      ...encodedAnswers(
        this.questions(),
        answers.map((text, at) => ({ text, isTouched: !!text || this.form.answers[at]().dirty() })),
      ),
      feedbackComment: '',
    } as const;
    try {
      await firstValueFrom(this._feedbackFormService.postFormDetails(submission));
    } catch (error) {
      this._base._modalService.error(this.translate.instant('FEEDBACKNOTSENT'));
      this.logError(error, 'submitFeedback');
      return false;
    }
    void this.thank();
    return true;
  }

  private async thank(): Promise<void> {
    this.isFBSubmitted.set(true);
    const form = 'FEEDBACKFORMSUBMIT';
    this._base.log(form, 'FEEDBACK', form, 'FEEDBACKFORMDATA', '', 'FEEDBACKFORMSUBMITSUCCESS');
    void this.refreshPhone().catch((error: unknown) => this.logError(error, 'submitFeedback'));
    if (this.isFeedbackMandatory() === '1') this.onFormSubmit.emit('complete');
    await this.rewards().showPointPopup();
    this._base._commonService.changeaccomplishmentpoint();
  }

  /** Feedback may open the next test, which a phone has to know off line too. */
  private async refreshPhone(): Promise<void> {
    if (!this._base._commonService.isMobile()) return;
    const reply = this._vorodeSharedDataService.getCourseData(this._base.domainId, this.id());
    const [course] = (await firstValueFrom(reply)).courses ?? [];
    if (!course) return;
    const { feedback_Form, PreAssess_Availibility, PostAssess_Availibility } = course;
    const changes = { feedback_Form, PreAssess_Availibility, PostAssess_Availibility };
    await this.phoneList.change(({ id }) => sameId(id, this.id()), changes);
  }

  private logError(error: unknown, operation: string): void {
    this._base._globalErrorHandler.logError(error, 'Feedback', 'feedbackform', operation, location.href);
  }
}
