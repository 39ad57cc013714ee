import { inject, Service } from '@angular/core';
import { guid } from '../../../wire/random';
import { inTime } from '../../api/intime';
import { AppBase } from '../../appbase';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { kept } from '../../appsessionobjects/kept';
import { idle } from '../../idle';
import { rowsOf } from '../../model/rowsof';
import type { Id } from '../courses/course';
import { ASSESSMENT_KEY, AssessmentSharedDataService } from './assessmentshareddata';
import type { AssessmentUserActivity } from './quiz';
import { timingOf } from './timing';

/** An attempt as this browser keeps it. */
interface KeptAttempt {
  /** As it is sent to the server. */
  readonly activityjson: string;
  /** Tells what this browser saved from what others did. */
  readonly browser: string;
  /** The state with which the server said that the learner can go on; none before it has said so. */
  readonly known?: string;
  /** Marks what the learner had done when the server last took it. */
  readonly taken?: string;
  /** The page in which it goes on. */
  readonly page: string;
  /** The learner has handed it in, and the server does not have it yet. */
  readonly isSubmitted?: boolean;
}

/** Where the learner goes on with an attempt, if she does. */
export type Whereabouts = 'here' | 'elsewhere' | 'handed in';

/**
 * Keeps the attempt in progress, in this browser at once and on the server as soon as it can. So the learner goes on
 * after a reload, without a connection, and on another device.
 */
@Service({ autoProvided: false })
export class AttemptStore {
  private readonly base = inject(AppBase);
  private readonly _assessmentSharedDataService = inject(AssessmentSharedDataService);
  private readonly page = guid();
  private assessmentID: Id = '';
  /** Several learners may share a browser. */
  private place = '';
  /** This browser kept some state when it was asked. */
  private wasHere = false;
  private browser = '';
  private known?: string;
  /** Marks what was kept last. */
  private state = '';
  /** What the learner has done so far, and its mark. */
  private work = '';
  private done = '';
  private attempt = '';
  private taken?: string;
  private isSubmitted?: boolean;
  private next?: AssessmentUserActivity;
  private sending?: Promise<void>;

  /** The attempt with which the learner can go on. Rejects when the server has one and does not hand it out. */
  async find(assessmentID: Id): Promise<AssessmentUserActivity | undefined> {
    const own = this.kept()[this.placeOf(assessmentID)];
    this.wasHere = !!own;
    const isOpen = await this.isOpen(assessmentID);
    // What the server once had and has no more was handed in elsewhere.
    if (isOpen === false && own?.known) return undefined;
    return this.newer(own, isOpen ? await this.saved(assessmentID) : undefined);
  }

  /**
   * What was found, as it is now: the learner may have gone on in another tab before saying so here. Nothing when it was
   * handed in there.
   */
  latest(assessmentID: Id, found: AssessmentUserActivity): AssessmentUserActivity | undefined {
    const own = this.kept()[this.placeOf(assessmentID)];
    return !own && this.wasHere ? undefined : this.newer(own, found);
  }

  /**
   * To be called before the first state is kept: with what was found, or with nothing for a new attempt. From now on it
   * is this page's: two pages would each hand it in.
   */
  start(assessmentID: Id, found?: AssessmentUserActivity): void {
    this.assessmentID = assessmentID;
    this.place = this.placeOf(assessmentID);
    const own = this.kept()[this.place];
    this.browser = own?.browser ?? guid();
    const isOwn = found?.browser === this.browser;
    this.known = isOwn ? own?.known : found?.state;
    this.taken = isOwn ? own?.taken : found?.done;
    this.done = found?.done ?? '';
    this.attempt = found?.attempt ?? guid();
    this.work = found ? workOf(found) : '';
    if (found) this.keep(found);
    else this.write('');
  }

  /** As far as this browser knows. */
  get whereabouts(): Whereabouts {
    // Where nobody's attempt is kept, the browser's data were cleared, and the only copy is here.
    if (kept.get('assess_Activity_Data') === null) return 'here';
    const own = this.kept()[this.place];
    if (!own) return 'handed in';
    return own.page === this.page ? 'here' : 'elsewhere';
  }

  /**
   * Asks the server, and lets go of an attempt that was taken up, or handed in, on another device: what is here would
   * undo that. Without an answer it stays.
   */
  async follow(): Promise<void> {
    if (!this.known || !this.isOwn) return;
    const [isOpen, saved] = await Promise.all([
      this.isOpen(this.assessmentID),
      this.saved(this.assessmentID).catch(() => undefined),
    ]);
    // Somebody else may have signed in.
    if (this.whereabouts !== 'here' || !this.isOwn) return;
    if (isOpen === false) return this.forget();
    const own = this.kept()[this.place];
    // Its answers stay: she may have had no more than a look elsewhere.
    if (isOpen && own && saved && this.isTakenUp(own, saved)) this.write(own.activityjson, '');
  }

  /** Whether its learner is still the one who is signed in here. */
  get isOwn(): boolean {
    return this.place === this.placeOf(this.assessmentID);
  }

  /** Assessments that this learner has handed in and that the server does not have yet. */
  submitted(): readonly Id[] {
    const owner = this.placeOf('');
    const attempts = Object.entries(this.kept());
    return attempts.flatMap(([place, attempt]) =>
      attempt?.isSubmitted && place.startsWith(owner) ? place.slice(owner.length) : [],
    );
  }

  /** Keeps it in this browser. */
  keep(activity: AssessmentUserActivity): string {
    this.isSubmitted = activity.submission && true;
    this.state = guid();
    const work = workOf(activity);
    if (work !== this.work) this.done = guid();
    this.work = work;
    const { attempt, browser, done, state } = this;
    const text = JSON.stringify({ ...activity, attempt, browser, done, state });
    const activityjson = this.base._encryptedStorage.clientServerEncrypt(text, ASSESSMENT_KEY);
    this.write(activityjson);
    return activityjson;
  }

  /** Keeps it on the server too. Of what waits, only the newest state is sent. */
  save(activity: AssessmentUserActivity): void {
    this.next = activity;
    this.sending ??= this.send().finally(() => (this.sending = undefined));
  }

  /** Settles when the server has had its chance to take what was saved. */
  get settled(): Promise<void> {
    return this.sending ?? Promise.resolve();
  }

  /** Whether the server holds the newest state. */
  get isSaved(): boolean {
    return this.taken === this.done && !this.sending;
  }

  /** The attempt was handed in. */
  forget(): void {
    this.next = undefined;
    this.write();
  }

  private async send(): Promise<void> {
    while (this.next) {
      await idle();
      const activity = this.next;
      this.next = undefined;
      if (!activity || this.whereabouts !== 'here' || !this.isOwn) return;
      const activityjson = this.keep(activity);
      const { done, state } = this;
      const { domainId } = this.base;
      const request = this._assessmentSharedDataService.setUserActivity(
        domainId,
        this.assessmentID,
        activityjson,
      );
      const isTaken = await inTime(request).then(
        () => true,
        () => false,
      );
      if (isTaken) this.taken = done;
      // An attempt that was not counted is never offered again, and no sign of one that was handed in.
      if (!isTaken || this.known || !(await this.isOpen(this.assessmentID))) continue;
      const own = this.kept()[this.place];
      if (own?.page !== this.page) return;
      this.known = state;
      this.write(own.activityjson);
    }
  }

  /** Whether the server has an attempt to go on with; undefined when it does not say. */
  private async isOpen(assessmentID: Id): Promise<boolean | undefined> {
    const request = this._assessmentSharedDataService.getResumeStatus(this.base.domainId, assessmentID);
    const [row] = rowsOf<{ readonly ObjectExtraDetails?: string }>(await inTime(request).catch(() => []));
    return row && row.ObjectExtraDetails === 'Resume Available';
  }

  /** What the server holds of the attempt. */
  private async saved(assessmentID: Id): Promise<AssessmentUserActivity | undefined> {
    const request = this._assessmentSharedDataService.getUserActivity(this.base.domainId, assessmentID);
    return this.read((await inTime(request))?.activityjson);
  }

  /** Whatever this browser kept is newer than what it sent. Only another one can have gone on since. */
  private newer(own?: KeptAttempt, saved?: AssessmentUserActivity): AssessmentUserActivity | undefined {
    const here = this.read(own?.activityjson);
    if (!own || !here || !saved) return saved ?? here;
    return this.isTakenUp(own, saved) && saved.done !== own.taken ? saved : here;
  }

  /** The learner has opened it on another device since, and not handed it in here before; or it is a later attempt. */
  private isTakenUp(own: KeptAttempt, saved: AssessmentUserActivity): boolean {
    const here = this.read(own.activityjson);
    const isLater = !!here?.attempt && !!saved.attempt && here.attempt !== saved.attempt;
    const isNews = saved.browser !== own.browser && saved.state !== own.known;
    return isNews && (isLater || !(here && isHandedIn(here)));
  }

  private read(activityjson?: string): AssessmentUserActivity | undefined {
    if (!activityjson) return undefined;
    const text = this.base._encryptedStorage.clientServerDecrypt(activityjson, ASSESSMENT_KEY);
    try {
      const activity = JSON.parse(text) as AssessmentUserActivity;
      return activity.quiz.questions.length && activity.quiz.config ? activity : undefined;
    } catch {
      return undefined;
    }
  }

  private placeOf(assessmentID: Id): string {
    return [this.base.domainId, this.base.session(enAppSession.UserCode), assessmentID].join('/');
  }

  private kept(): Readonly<Record<string, KeptAttempt | undefined>> {
    try {
      return JSON.parse(kept.get('assess_Activity_Data') ?? '{}') as Record<string, KeptAttempt>;
    } catch {
      return {};
    }
  }

  private write(activityjson?: string, page = this.page): void {
    const { browser, known, taken, isSubmitted } = this;
    const attempt =
      activityjson === undefined ? undefined : { activityjson, browser, known, taken, page, isSubmitted };
    kept.set('assess_Activity_Data', JSON.stringify({ ...this.kept(), [this.place]: attempt }));
  }
}

/** By the learner herself, not by the clock: that counts, even if she has looked at the attempt elsewhere since. */
const isHandedIn = ({ durationRemain, quiz, submission }: AssessmentUserActivity): boolean =>
  !!submission && (timingOf(quiz.config) !== 'attempt' || durationRemain > 0);

/** What the learner has done, whoever looked at it since. */
const workOf = ({ pager, quiz, submission }: AssessmentUserActivity): string =>
  JSON.stringify([pager.index, quiz.questions, submission]);
