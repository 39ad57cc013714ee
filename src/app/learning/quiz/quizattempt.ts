import { HttpErrorResponse } from '@angular/common/http';
import { computed, DestroyRef, inject, Service, signal } from '@angular/core';
import { firstValueFrom, TimeoutError } from 'rxjs';
import { Network } from '../../../device';
import { AppBase } from '../../appbase';
import { UserSessionService } from '../../appservices/usersession';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { idle } from '../../idle';
import { LateWork } from '../latework';
import { soon } from '../offline/newest';
import { AssessmentSharedDataService } from './assessmentshareddata';
import { AttemptStore, type Whereabouts } from './attemptstore';
import { type QuizFault, QuizLog } from './quizlog';
import type { AssessmentStatusRequest, AssessmentUserActivity, Quiz, QuizQuestion } from './quiz';
import { scoreOf, statusRequest, submittedQuiz, withHistory } from './scoring';
import { secondsOf, Stopwatch, timingOf } from './timing';

/** Attempts to have an attempt counted. */
const COUNTS = 4;
const TICK_MS = 250;
/** How long an answer stays in the page alone. */
const KEEP_AFTER_MS = 2_000;
/** How long an answer stays in this browser alone, where the learner does not go on to the next question. */
const SAVE_AFTER_MS = 10_000;

/** One attempt at a quiz, from the first question until it is handed in. */
@Service({ autoProvided: false })
export class QuizAttempt {
  private readonly base = inject(AppBase);
  private readonly _assessmentSharedDataService = inject(AssessmentSharedDataService);
  private readonly store = inject(AttemptStore);
  private readonly log = inject(QuizLog);
  private readonly session = inject(UserSessionService);

  readonly quiz = signal<Quiz>({ id: '', config: {}, questions: [] });
  readonly index = signal(0);
  readonly isStarted = signal(false);
  readonly isSending = signal(false);
  readonly isSubmitted = signal(false);
  /** Nothing can be changed any more: time is up, or the answers are on their way. */
  readonly isClosed = signal(false);
  /** Why it does not go on here, though nobody handed it in here. */
  readonly gone = signal<Exclude<Whereabouts, 'here'> | 'locked' | undefined>(undefined);
  /** Translation key of what the learner has to know; empty for nothing. */
  readonly notice = signal('');
  /** Seconds left, of the attempt or of the question. */
  readonly left = signal<number | undefined>(undefined);
  /** What `left` began with. */
  readonly time = signal(0);

  readonly timing = computed(() => timingOf(this.quiz().config));
  /** Whether the learner may go to any question. */
  readonly isFree = computed(() => !this.quiz().config.LinearMode && this.timing() !== 'question');
  readonly size = computed(() =>
    this.timing() === 'question' ? 1 : Math.max(1, Math.floor(Number(this.quiz().config.pageSize)) || 1),
  );
  /** Position of the first question in view. */
  readonly first = computed(() => this.index() - (this.index() % this.size()));
  /** Those in view. */
  readonly questions = computed(() => this.quiz().questions.slice(this.first(), this.first() + this.size()));
  readonly isLast = computed(() => this.first() + this.size() >= this.quiz().questions.length);
  readonly hasBack = computed(() => {
    const { allowBack, autoMove } = this.quiz().config;
    return !!allowBack && !autoMove && this.timing() !== 'question';
  });

  private watch?: Stopwatch;
  private ticking?: ReturnType<typeof setInterval>;
  private keeping?: ReturnType<typeof setTimeout>;
  private saving?: ReturnType<typeof setTimeout>;
  /** Seconds of the clocks that ran before. */
  private usedSeconds = 0;
  private counting?: Promise<void>;
  private tracking?: Promise<void>;
  private following?: Promise<boolean>;
  private request?: AssessmentStatusRequest;
  private submission?: Promise<boolean>;

  constructor() {
    const keep = () => this.keep();
    const followOtherTabs = ({ key }: StorageEvent) => {
      if (key === 'assess_Activity_Data') this.isRunning();
    };
    // Who puts a device aside may go on at another one, and come back.
    const meetOtherDevices = () => void this.meetOtherDevices();
    addEventListener('pagehide', keep);
    addEventListener('storage', followOtherTabs);
    document.addEventListener('visibilitychange', meetOtherDevices);
    const unwatch = inject(Network).onChange((change) => {
      if (change !== 'returned') return;
      if (this.isClosed() && !this.isSubmitted()) return void this.submit();
      this.notice.set('');
      meetOtherDevices();
    });
    const late = inject(LateWork);
    inject(DestroyRef).onDestroy(() => {
      this.keep();
      if (this.request && !this.isSubmitted()) late.wait();
      clearTimeout(this.saving);
      this.stopClock();
      unwatch();
      removeEventListener('pagehide', keep);
      removeEventListener('storage', followOtherTabs);
      document.removeEventListener('visibilitychange', meetOtherDevices);
    });
  }

  /** The first question, or the one where the learner stopped. */
  start(quiz: Quiz, resumed?: AssessmentUserActivity): void {
    this.store.start(quiz.id, resumed);
    const duration = Number(resumed?.durationRemain ?? Number(quiz.config.duration) * 60) || 0;
    this.quiz.set({ ...quiz, config: { ...quiz.config, duration } });
    this.index.set(Math.min(resumed?.pager.index ?? 0, quiz.questions.length - 1));
    this.isStarted.set(true);
    this.request = resumed?.submission;
    if (this.request) return void this.submit();
    this.startClock();
    // Other devices can only tell by that where it goes on.
    if (resumed) void this.follow().then(() => this.save());
    else this.counting = this.count().then(() => this.save());
  }

  answer(question: QuizQuestion): void {
    if (this.isClosed()) return;
    this.quiz.update((quiz) => ({
      ...quiz,
      questions: quiz.questions.map((old) => (old.id === question.id ? question : old)),
    }));
    this.keeping ??= setTimeout(() => void idle().then(() => this.keeping && this.keep()), KEEP_AFTER_MS);
    this.saving ??= setTimeout(() => void this.meetOtherDevices(), SAVE_AFTER_MS);
  }

  goTo(index: number): void {
    if (this.isClosed() || !this.isRunning()) return;
    const isThere = !!this.quiz().questions[index];
    if (isThere) this.index.set(index);
    this.track();
    if (!isThere) return;
    if (this.timing() === 'question') this.startClock();
    this.base.log('ASSESS', 'QUIZ', 'GOTOCLICKED', 'GOTOCLICKED');
  }

  /** Hands it in, once however often it is asked for. Says whether the server has it. */
  submit(): Promise<boolean> {
    return (this.submission ??= this.send().finally(() => (this.submission = undefined)));
  }

  /** Tells the support team. */
  report(code: QuizFault, error: unknown): void {
    const quiz = this.quiz();
    const { marks, totalMarks } = scoreOf(quiz);
    const { assessmenttype, totalDuration } = statusRequest(quiz, this.base.domainId, this.seconds);
    const facts = {
      domainID: this.base.domainId,
      userCode: this.base.session(enAppSession.UserCode),
      name: quiz.name,
      type: assessmenttype,
      score: marks,
      totalMarks,
      duration: totalDuration,
    };
    this.log.sendEmail(code, facts, error);
  }

  private async send(): Promise<boolean> {
    if (this.isSubmitted()) return true;
    if (!this.isRunning() || !this.isOwn()) return false;
    this.isSending.set(true);
    this.isClosed.set(true);
    this.stopClock();
    return this.handIn().finally(() => this.isSending.set(false));
  }

  private async handIn(): Promise<boolean> {
    if (!this.request) this.track();
    // What arrives after the submission would look like a new attempt.
    await this.counting;
    await soon(Promise.all([this.follow(), this.tracking]));
    if (!this.isRunning()) return false;
    const { domainId } = this.base;
    // Without a connection she may begin anew elsewhere before it arrives, and the server forgets what it has.
    const isSaved = this.base._commonService.isOnLine() && this.store.hasTaken(this.activity());
    this.request ??= statusRequest(submittedQuiz(this.quiz()), domainId, this.seconds, isSaved);
    this.keep();
    if (!this.canSend()) return false;
    this.log.saveLog('Assessment_Submit', 'InProgress');
    this.log.saveLog('Assessment_Submit_Date', new Date());
    this.log.saveLog('Assessment_Quiz_Data', JSON.stringify(this.request));
    try {
      await firstValueFrom(this._assessmentSharedDataService.setAssessmentStatus(this.request));
    } catch (error) {
      this.notice.set(await this.reasonFor(error, 'NOTSUBMITTEDYET'));
      this.log.saveLog('Assessment_Submit_FailedDate', new Date());
      this.report('Error_Assessment_Quiz_Submit_Failed', error);
      return false;
    }
    this.log.saveLog('Assessment_Submit_Status', 'Success');
    this.store.forget();
    this.notice.set('');
    this.isSubmitted.set(true);
    return true;
  }

  /** Tells the server where the attempt stands, and keeps it there. Nobody waits for that. */
  private track(): void {
    this.quiz.update(withHistory);
    if (!this.canSend()) return this.keep();
    const request = statusRequest(this.quiz(), this.base.domainId, this.seconds);
    this.log.saveLog('OnNextSubmitIndex', this.index());
    this.tracking = this.follow().then(async (isHere) => {
      if (!isHere || !this.store.isOwn || this.request) return;
      this.save();
      await Promise.all([this.tell(request), this.store.settled]);
    });
  }

  private async tell(request: AssessmentStatusRequest): Promise<void> {
    try {
      await firstValueFrom(this._assessmentSharedDataService.setAssessmentStatusOnNext(request));
      this.log.forgetErrors();
      if (!this.isClosed()) this.notice.set('');
    } catch (error) {
      const reason = await this.reasonFor(error, 'PROGRESSWAITS');
      if (!this.isClosed()) this.notice.set(reason);
      this.log.saveLog('Error_Assessment_Quiz_Attempt_Track_Failed', JSON.stringify(request));
      this.report('Error_Assessment_Quiz_Attempt_Track_Failed', error);
    }
  }

  /** What the learner has to know where the server did not take something. */
  private async reasonFor(error: unknown, otherwise: string): Promise<string> {
    const isRefused = error instanceof HttpErrorResponse && error.status === 401;
    if (!isRefused || (await this.session.checkStatus())) return otherwise;
    // A phone has no other tab to do that in.
    return this.base._commonService.isMobile() ? 'SIGNINAGAIN' : 'SIGNINTOGOON';
  }

  /** Says it, where nothing can leave this page. */
  private canSend(): boolean {
    if (!this.isOwn()) return false;
    const isOnLine = this.base._commonService.isOnLine();
    if (!isOnLine) this.notice.set('NOINTERNETCONNETION');
    return isOnLine;
  }

  /** Says it, where the learner is no longer signed in. */
  private isOwn(): boolean {
    if (!this.store.isOwn) this.notice.set('SIGNINTOGOON');
    return this.store.isOwn;
  }

  /** Whether there is an attempt that goes on in this page. */
  private isRunning(): boolean {
    if (!this.isStarted() || this.isSubmitted() || this.gone()) return false;
    const { whereabouts } = this.store;
    if (whereabouts === 'here') return true;
    this.end(whereabouts);
    return false;
  }

  /**
   * The same, after a look at the learner's other devices. Who asks meanwhile gets the same answer. Between the count of
   * an attempt and its first answers the server has nothing to go on with, as if it had been handed in.
   */
  private follow(): Promise<boolean> {
    const keep = () => this.keeping && this.keep();
    this.following ??= Promise.resolve(this.counting)
      .then(() => (this.base._commonService.isOnLine() ? this.store.follow(keep) : undefined))
      .then(() => this.isRunning())
      .finally(() => (this.following = undefined));
    return this.following;
  }

  /** Stops where she has gone on elsewhere. Otherwise she can go on there with all that she did here. */
  private async meetOtherDevices(): Promise<void> {
    clearTimeout(this.saving);
    this.saving = undefined;
    this.keep();
    if (this.isClosed() || !this.base._commonService.isOnLine() || !(await this.follow())) return;
    if (!this.isClosed() && !this.store.hasTaken(this.activity())) this.save();
  }

  /** An attempt that cannot be counted goes on all the same. */
  private async count(): Promise<void> {
    let failure: unknown;
    for (let n = 0; n < COUNTS; n++) {
      if (this.isClosed()) return;
      this.log.saveLog('SetAttempt', 'InProgress');
      try {
        const { domainId } = this.base;
        const request = this._assessmentSharedDataService.setAssessmentAttemptCount(domainId, this.quiz().id);
        const reply = await firstValueFrom(request);
        if (reply?.message === 'Success') {
          this.store.isCounted = true;
          return this.log.saveLog('Attempt_Success', reply.message);
        }
        // After a failure it may have been this very attempt that was the last one.
        if (reply?.message === 'Locked' && !failure) return this.lock();
        failure = reply;
      } catch (error) {
        failure = error;
        // A server that is only slow would count two.
        if (error instanceof TimeoutError) break;
      }
    }
    this.notice.set(isNetwork(failure) ? 'PROGRESSWAITS' : 'TECHNICALISSUES');
    this.log.saveLog('Error_Assessment_Quiz_Attempt_Failed', JSON.stringify(failure));
    this.report('Error_Assessment_Quiz_Attempt_Failed', failure);
  }

  /** No attempts are left, so that whatever she answers would be in vain. */
  private lock(): void {
    this.store.forget();
    this.end('locked');
  }

  private end(reason: ReturnType<typeof this.gone>): void {
    this.stopClock();
    this.isClosed.set(true);
    this.notice.set('');
    this.gone.set(reason);
  }

  private startClock(): void {
    this.stopClock();
    const timing = this.timing();
    const { config, questions } = this.quiz();
    const time = timing === 'question' ? secondsOf(config, questions[this.index()]) : Number(config.duration);
    this.watch = new Stopwatch();
    if (!timing || (timing === 'question' && !time)) return;
    this.time.set(time);
    const tick = () => {
      const left = Math.max(0, time - (this.watch?.seconds ?? 0));
      this.left.set(left);
      if (!left) this.endTime();
    };
    tick();
    if (this.left()) this.ticking = setInterval(tick, TICK_MS);
  }

  private endTime(): void {
    clearInterval(this.ticking);
    const isOver = this.timing() === 'attempt' || this.isLast();
    if (!isOver) return this.goTo(this.index() + 1);
    this.isClosed.set(true);
    void this.submit();
  }

  private stopClock(): void {
    clearInterval(this.ticking);
    this.usedSeconds = this.seconds;
    this.watch = undefined;
    this.left.set(undefined);
  }

  /** So far, in a quiz with a clock. */
  private get seconds(): number {
    return this.timing() ? this.usedSeconds + (this.watch?.seconds ?? 0) : 0;
  }

  /** Not after the submission: it would look like a new attempt. */
  private save(): void {
    if (this.isRunning() && !this.request) this.store.save(this.activity());
  }

  private keep(): void {
    clearTimeout(this.keeping);
    this.keeping = undefined;
    if (this.isRunning()) this.store.keep(this.activity());
  }

  private activity(): AssessmentUserActivity {
    const quiz = this.quiz();
    const elapsed = this.timing() === 'attempt' ? this.seconds : 0;
    return {
      pager: { index: this.index(), size: this.size(), count: quiz.questions.length },
      quiz,
      durationRemain: Number(quiz.config.duration) - elapsed,
      submission: this.request,
    };
  }
}

/** Whether the server has heard nothing, or was not heard. Gateways answer with a 504 in the place of a silent one. */
export const isNetwork = (failure: unknown): boolean =>
  failure instanceof TimeoutError ||
  (failure instanceof HttpErrorResponse && [0, 504].includes(failure.status));
