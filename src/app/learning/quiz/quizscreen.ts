import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BackButton } from '../../../device';
import { secTOhhmmss } from '../../../wire/times';
import { LinkSignIn } from '../../appservices/linksignin';
import { EventCodes } from '../../appservices/logging/eventcodes';
import { PageCodes } from '../../appservices/logging/pagecodes';
import { AppBaseComponent } from '../../appbase';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { NetworkWatch } from '../../common/networkwatch';
import { Icon } from '../../icon';
import { SessionTimeoutService } from '../../pagescripts/sessiontimeout';
import { ListState } from '../../shared/liststate/liststate';
import { Viewer } from '../../shared/viewer/viewer';
import { type Id, sameId } from '../courses/course';
import { soon } from '../offline/newest';
import { PhoneList } from '../offline/phonelist';
import { OpenDocument } from '../opendocument';
import { Ask } from './ask';
import { ASSESSMENT_KEY, AssessmentSharedDataService } from './assessmentshareddata';
import { AttemptStore } from './attemptstore';
import { categoriesOf, instructionsOf, preparedQuiz } from './preparation';
import type { Quiz, QuizQuestion } from './quiz';
import { isNetwork, QuizAttempt } from './quizattempt';
import { QuizLog } from './quizlog';
import { type Attachment, QuizQuestionView } from './quizquestion';
import { QuizResult } from './quizresult';
import { secondsOf, timingOf } from './timing';

const PAGE = PageCodes.PG_B2B_USER_ASSESS_QUIZ;
/** So soon the second half of a double click arrives. */
const DOUBLE_CLICK_MS = 300;

export interface PlayedAssessment {
  readonly assessmentID: Id;
  readonly courseID?: Id;
  readonly type: string;
  /** Signs the learner in, who comes by a link. */
  readonly signature?: string;
}

/** The screen of one attempt: what it asks, the questions, the result. It covers the page that it was opened from. */
@Component({
  selector: 'app-quizscreen',
  imports: [Ask, Icon, ListState, NgTemplateOutlet, QuizQuestionView, QuizResult, TranslatePipe, Viewer],
  templateUrl: './quizscreen.html',
  styleUrl: './quizscreen.css',
  // The parts of the screen share its styles.
  encapsulation: ViewEncapsulation.None,
  providers: [AttemptStore, QuizAttempt, QuizLog],
})
export class QuizScreen extends AppBaseComponent {
  readonly played = input.required<PlayedAssessment>();
  readonly left = output<'close' | 'finalclose'>();

  private readonly _assessmentSharedDataService = inject(AssessmentSharedDataService);
  private readonly linkSignIn = inject(LinkSignIn);
  private readonly documents = inject(OpenDocument);
  private readonly store = inject(AttemptStore);
  private readonly phoneList = inject(PhoneList);
  private readonly log = inject(QuizLog);
  protected readonly attempt = inject(QuizAttempt);
  private readonly life = inject(DestroyRef);
  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');
  private readonly main = viewChild.required<ElementRef<HTMLElement>>('main');
  private readonly question = viewChild.required(Ask);

  /** The saved state with which the learner did not want to go on. */
  private declined: string | undefined = '';
  protected readonly isStarting = signal(false);
  protected readonly state = signal<'loading' | 'failed' | 'empty' | 'unknown' | 'ready'>('loading');
  /** Why it did not load, as a translation key. */
  protected readonly reason = signal('');
  protected readonly attachment = signal<Attachment | undefined>(undefined);
  /** Whatever leads to another question closes the last look at them, also a question's time that has run out. */
  private readonly isReviewing = linkedSignal({ source: this.attempt.index, computation: () => false });
  protected readonly view = computed(() => {
    if (this.state() !== 'ready') return this.state();
    if (this.attempt.isSubmitted()) return 'result';
    if (this.attempt.gone()) return 'gone';
    if (!this.attempt.isStarted()) return 'instructions';
    return this.isReviewing() ? 'review' : 'questions';
  });
  /** Instructions or a result that somebody has left open keep neither the page nor the session. */
  private readonly isRunning = computed(() => ['questions', 'review'].includes(this.view()));
  protected readonly quiz = this.attempt.quiz;
  protected readonly count = computed(() => this.quiz().questions.length);
  protected readonly instructions = computed(() => instructionsOf(this.quiz()));
  protected readonly hasQuestionClocks = computed(() => {
    const { config, questions } = this.quiz();
    return timingOf(config) === 'question' && questions.some((question) => secondsOf(config, question));
  });
  protected readonly categories = computed(() => {
    const { config, questions } = this.quiz();
    const categories = config.categoryGrouping ? categoriesOf(config) : [];
    return categories
      .map((category) => ({
        ...category,
        first: questions.findIndex(({ categoryId }) => sameId(categoryId, category.id)),
      }))
      .filter(({ first }) => first >= 0);
  });
  protected readonly current = computed(() => this.quiz().questions[this.attempt.index()]);
  protected readonly answered = computed(
    () => this.quiz().questions.filter(({ answered }) => answered).length,
  );
  /** The questions in groups, for a last look at them. */
  protected readonly groups = computed(() => {
    const { config, questions } = this.quiz();
    if (!config.allowReview) return [];
    const placesOf = (isMeant: (question: QuizQuestion) => boolean | undefined) =>
      questions.flatMap((question, index) => (isMeant(question) ? index : []));
    return [
      { name: 'NOTANSWERED', places: placesOf(({ answered }) => !answered) },
      { name: 'FORREVIEW', places: placesOf(({ reviewRequired }) => reviewRequired) },
      { name: 'ANSWERED', places: placesOf(({ answered }) => answered) },
    ].filter(({ places }) => places.length);
  });
  protected readonly places = computed(() => this.quiz().questions.map((_, index) => index));
  protected readonly isShort = computed(() => {
    const time = this.attempt.time();
    return (this.attempt.left() ?? time) <= Math.min(60, time / 4);
  });
  /** Told once when the time gets short. */
  protected readonly timeWarning = computed(() => {
    const left = this.attempt.timing() === 'attempt' ? this.attempt.left() : undefined;
    if (!left || left > 300) return '';
    return left > 60 ? 'FIVEMINUTESLEFT' : 'ONEMINUTELEFT';
  });
  protected readonly clock = secTOhhmmss;

  constructor() {
    super();
    const ask = (event: BeforeUnloadEvent) => {
      if (!this.isRunning()) return;
      event.preventDefault();
      event.returnValue = 'Are you sure ?';
    };
    addEventListener('beforeunload', ask);
    const release = inject(BackButton).register(9999, () => undefined);
    this.life.onDestroy(() => {
      removeEventListener('beforeunload', ask);
      release();
    });
    const network = inject(NetworkWatch);
    const hold = (isRunning: boolean) => {
      SessionTimeoutService.hold(isRunning);
      network.isQuiet = isRunning;
    };
    effect((onCleanup) => {
      if (!this.isRunning()) return;
      hold(true);
      onCleanup(() => hold(false));
    });
    effect(() => {
      const { assessmentID, courseID } = this.played();
      if (this.attempt.isSubmitted()) void this.phoneList.updateCoursedata(assessmentID, courseID);
    });
    // What was asked is settled once time is up, or the answers have arrived.
    effect(() => {
      this.view();
      if (this.attempt.isClosed()) this.question().withdraw();
    });
    let shownAt = 0;
    afterNextRender(() => {
      const dialog = this.dialog().nativeElement;
      // A double click would answer, skip or submit also what has only just come into view. Fingers' taps aren't counted.
      const once = (event: PointerEvent) => {
        const isSecond = event.detail > 1 || event.pointerType === 'touch';
        if (!isSecond || event.timeStamp > shownAt + DOUBLE_CLICK_MS) return;
        event.stopPropagation();
        event.preventDefault();
      };
      dialog.addEventListener('click', once, { capture: true });
      dialog.showModal();
      void this.load();
    });
    // Whatever comes next begins at its top, and is read out.
    afterRenderEffect(() => {
      this.view();
      shownAt = performance.now();
      const place = this.attempt.index() - this.attempt.first();
      const main = this.main().nativeElement;
      const headings = main.querySelectorAll<HTMLElement>('[tabindex="-1"]');
      const heading = headings[place] ?? headings[0];
      if (place) heading.scrollIntoView({ block: 'start' });
      else main.scrollTop = 0;
      heading?.focus({ preventScroll: true });
      for (const current of main.querySelectorAll('.numbers [aria-current], .tabs [aria-current]'))
        current.scrollIntoView({ block: 'nearest', inline: 'center' });
    });
    this._base._loggingService.savePageSession(PAGE);
  }

  protected async load(): Promise<void> {
    this.state.set('loading');
    const { assessmentID, type, signature } = this.played();
    this.log.assessmentID = assessmentID;
    if (signature) await this.linkSignIn.signIn(signature);
    await this._base._commonService.isAppInitialized();
    const { domainId } = this._base;
    const userCode = this._base.session(enAppSession.UserCode);
    if (!userCode) return this.state.set('unknown');
    this.log.saveLog('domanId', domainId);
    this.log.saveLog('assessmentID', assessmentID);
    this.log.saveLog('assessID', assessmentID);
    this.log.saveLog('UserCode', userCode);
    this.log.saveLog('logDateTime', new Date());
    try {
      let found = signature ? undefined : await this.store.find(assessmentID);
      if (this.life.destroyed) return; // closed meanwhile
      if (found && !found.submission) {
        const goesOn = await this.question().ask(RESUME);
        if (!goesOn) this.declined = found.state;
        // The question may have stood there while she went on elsewhere.
        found = goesOn ? await this.store.find(assessmentID) : undefined;
        if (this.life.destroyed) return;
      }
      if (found) {
        this.show(found.quiz);
        this.attempt.start(found.quiz, found);
        return;
      }
      const request = this._assessmentSharedDataService.getAssessmentQuestionList(
        assessmentID,
        domainId,
        type,
      );
      const quiz = preparedQuiz(this.read(await firstValueFrom(request)));
      if (quiz?.questions.length) this.show(quiz);
      else this.state.set('empty');
    } catch (error) {
      this.reason.set(isNetwork(error) ? 'TECHNICALISSUE' : 'TECHNICALISSUES');
      this.state.set('failed');
      this.log.saveLog('Error_Assessment_Quiz_Get_Questions_Failed', JSON.stringify(error));
      this.attempt.report('Error_Assessment_Quiz_Get_Questions_Failed', error);
    }
  }

  protected async start(): Promise<void> {
    if (this.isStarting()) return;
    this.isStarting.set(true);
    // Since this page was opened she may have begun elsewhere: a new attempt would take the place of that one.
    const { assessmentID, signature } = this.played();
    const found = signature ? undefined : await soon(this.store.find(assessmentID));
    if (this.life.destroyed) return;
    this.isStarting.set(false);
    if (found && found.state !== this.declined) return this.load();
    this.attempt.start(this.quiz());
  }

  protected goTo(index: number): void {
    this.isReviewing.set(false); // also for the question where the learner is
    this.attempt.goTo(index);
  }

  protected back(): void {
    this.goTo(this.attempt.first() - this.attempt.size());
  }

  protected next(): void {
    if (this.attempt.isLast()) this.review();
    else this.goTo(this.attempt.first() + this.attempt.size());
  }

  protected review(): void {
    this.isReviewing.set(true);
    this._base.log('ASSESS', 'QUIZ', 'ASSESSLISTCLICKED', 'VIEWREVIEWCLICKED');
  }

  /** The numbers are one stop of the keyboard: the arrow keys lead from one to the next. */
  protected focus({ target }: Event, way: 1 | -1): void {
    const number = target as HTMLElement;
    const isMirrored = getComputedStyle(number).direction === 'rtl';
    const next = (way === 1) === isMirrored ? number.previousElementSibling : number.nextElementSibling;
    (next as HTMLElement | null)?.focus();
  }

  protected continue(): void {
    this.isReviewing.set(false);
  }

  /** A quiz that moves by itself goes on once the last question in view is answered. */
  protected moveOn(question: QuizQuestion): void {
    if (this.quiz().config.autoMove && this.attempt.questions().at(-1)?.id === question.id)
      this.goTo(this.attempt.first() + this.attempt.size());
  }

  /** What the page cannot show opens outside of it. */
  protected open(attachment: Attachment): void {
    const { _loggingService } = this._base;
    this.documents.ofServer(attachment.address, () => this.attachment.set(attachment));
    this._base.log('ASSESS', 'QUIZ', 'OPENATTACHMENTCLICKED', 'OPENATTACHMENTCLICKED');
    _loggingService.SendActivityData(
      PAGE,
      'Click',
      'B2B_Assessment',
      'attach',
      'Button clicked',
      'Open Attachment',
    );
    const event = EventCodes.EVT_USER_ASSESSMENT_ATTACHMENT;
    _loggingService.triggerEvent(
      PAGE,
      event,
      'Success',
      '',
      'Assessment',
      '',
      false,
      attachment.address.toLowerCase(),
    );
  }

  protected mark(question: QuizQuestion): void {
    this.attempt.answer({ ...question, reviewRequired: !question.reviewRequired });
  }

  /** The learner wants to leave. Whoever has begun hands in what is there. */
  protected async close(): Promise<void> {
    const { attempt } = this;
    if (attempt.isSending()) return;
    if (!attempt.isStarted() || attempt.isSubmitted() || attempt.gone()) {
      this.left.emit('close');
    } else if (attempt.isClosed() || !this._base._commonService.isOnLine()) {
      // What was submitted follows by itself.
      const text = attempt.isClosed() ? 'PROGRESSWAITS' : 'ANSWERSWAITHERE';
      if (!(await this.question().ask({ ...LEAVE, text }))) return;
    } else if (!(await this.question().ask(SUBMIT)) || !(await attempt.submit())) return;
    // Before it is gone: so the keyboard is back at the button that opened it.
    this.dialog().nativeElement.close();
    this.left.emit('finalclose');
  }

  private show(quiz: Quiz): void {
    this.quiz.set(quiz);
    this.log.saveLog('AssessmentName', quiz.name);
    this.state.set('ready');
    this._base.log('ASSESS', 'LAUNCHASSES', 'LAUNCHASSESCLICKED', 'USERCLICKEDONLAUNCHASSESS', quiz.name);
  }

  private read(reply: unknown): unknown {
    if (typeof reply !== 'string') return reply;
    try {
      return JSON.parse(this._base._encryptedStorage.clientServerDecrypt(reply, ASSESSMENT_KEY)) as unknown;
    } catch {
      return undefined;
    }
  }
}

const RESUME = {
  heading: 'GOONWITHASSESSMENT',
  text: 'RESUMECONFIRM',
  no: 'STARTANEW',
  yes: 'GOON',
  safe: 'yes',
} as const;
const SUBMIT = {
  heading: 'SUBMITANDCLOSE',
  text: 'CONFIRMATTEMPTCOUNT',
  no: 'KEEPWORKING',
  yes: 'SUBMIT',
  safe: 'no',
} as const;
const LEAVE = {
  heading: 'LEAVEFORNOW',
  no: 'STAY',
  yes: 'LEAVE',
  safe: 'no',
} as const;
