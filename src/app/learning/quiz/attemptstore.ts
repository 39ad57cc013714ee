import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { guid } from '../../../wire/random';
import { bodyDigest } from '../../../wire/signature';
import { AppBase } from '../../appbase';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { kept } from '../../appsessionobjects/kept';
import { idle } from '../../idle';
import { rowsOf } from '../../model/rowsof';
import { type Id, sameId } from '../courses/course';
import { ASSESSMENT_KEY, AssessmentSharedDataService, type LastAction } from './assessmentshareddata';
import type { AssessmentUserActivity, QuizQuestion } from './quiz';
import { scoreOf } from './scoring';
import { timingOf } from './timing';

/** An attempt as this browser keeps it. */
interface KeptAttempt {
  /** As it is sent to the server. */
  readonly activityjson: string;
  /** Tells what this browser saved from what others did. */
  readonly browser: string;
  /** A state with which the server said that the learner can go on; none before it has said so. */
  readonly known?: string;
  readonly isCounted?: boolean;
  /** A digest of each question with its answer, as the server last had them. */
  readonly taken?: readonly string[];
  /** The page in which it goes on. */
  readonly page: string;
  /** The learner has handed it in, and the server does not have it yet. */
  readonly isSubmitted?: boolean;
}

/** The organisation has set it back: it goes on as one that was never counted, and the answers are here alone. */
const SET_BACK = { known: undefined, isCounted: false, taken: undefined } as const;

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
  private browser = '';
  private began?: number;
  private turn = 0;
  private known?: string;
  /** By the server. It takes the answers of any other attempt for those of the last one that was handed in. */
  isCounted = false;
  /** The server did not say where the attempt goes on: a save might undo what was done elsewhere. */
  private isUnsure = false;
  private taken?: readonly string[];
  /** What the server had when it was asked. */
  private saved?: AssessmentUserActivity;
  private isSubmitted?: boolean;
  private next?: AssessmentUserActivity;
  private sending?: Promise<void>;

  /**
   * The attempt with which the learner can go on, or which she has handed in and the server lacks. Rejects when the server
   * has one and does not hand it out.
   */
  async find(
    assessmentID: Id,
    place = this.placeOf(assessmentID),
  ): Promise<AssessmentUserActivity | undefined> {
    const standing = await this.standing(assessmentID);
    this.saved = standing === 'open' ? await this.savedOf(assessmentID) : undefined;
    // She may have gone on in another tab meanwhile.
    const own = this.kept()[place];
    if (standing === 'none' && own?.known) this.put(place, { ...own, ...SET_BACK });
    if (standing !== 'handed in' || !own?.known) return this.newest(own, this.saved);
    // What the server once had and has no more was handed in.
    if (!own.isSubmitted) return undefined;
    const here = this.read(own.activityjson);
    const last = await this.savedOf(assessmentID).catch(() => undefined);
    return here && isMissing(own, here, last) ? here : undefined;
  }

  /**
   * To be called before the first state is kept: with what was found, or with nothing for a new attempt. From now on it
   * is this page's: two pages would each hand it in.
   */
  start(assessmentID: Id, found?: AssessmentUserActivity): void {
    this.assessmentID = assessmentID;
    this.place = this.placeOf(assessmentID);
    const own = this.kept()[this.place];
    // What she handed in before goes out when this one is over.
    if (own?.isSubmitted && this.saved && !found?.submission) this.put(`${this.place}/${guid()}`, own);
    this.browser = own?.browser ?? guid();
    this.began = found ? found.began : Date.now();
    this.turn = found?.turn ?? 0;
    const last = found && (this.saved ? { known: this.saved.state, taken: digestsOf(this.saved) } : own);
    this.known = last?.known;
    this.taken = last?.taken;
    this.isCounted = !!found && !!(this.saved || own?.known || own?.isCounted);
    this.isUnsure = !!found;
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
   * undo that. Without an answer it stays, and is kept here alone. `keep` keeps what she has done meanwhile.
   */
  async follow(keep: () => void): Promise<void> {
    if (!this.isOwn) return;
    // An answer from before the server had an attempt to go on with says nothing of this one.
    const { known } = this;
    const [standing, saved] = await Promise.all([
      this.standing(this.assessmentID),
      this.savedOf(this.assessmentID).catch(() => undefined),
    ]);
    this.isUnsure = !standing || (standing === 'open' && !saved);
    // Somebody else may have signed in.
    if (this.whereabouts !== 'here' || !this.isOwn) return;
    keep();
    const own = this.kept()[this.place];
    const here = this.read(own?.activityjson);
    const isHandedIn = standing === 'handed in' && known;
    if (isHandedIn && !(own && here && isMissing(own, here, saved))) return this.forget();
    // Her answers stay: she may have had no more than a look elsewhere.
    if (standing === 'open' && own && here && saved && isTakenUp(own, here, saved))
      this.write(own.activityjson, '');
    if (standing === 'none' && known) Object.assign(this, SET_BACK);
  }

  /** Whether its learner is still the one who is signed in here. */
  get isOwn(): boolean {
    return this.place === this.placeOf(this.assessmentID);
  }

  /** Where there are attempts that this learner has handed in and that the server does not have yet, each with its assessment. */
  submitted(): ReadonlyMap<string, Id> {
    const owner = this.placeOf('');
    const kept = Object.entries(this.kept());
    const own = kept.filter(([place, attempt]) => attempt?.isSubmitted && place.startsWith(owner));
    return new Map(own.map(([place]) => [place, place.slice(owner.length).split('/')[0]]));
  }

  /** Keeps it in this browser, as it is sent. */
  keep(activity: AssessmentUserActivity, state = guid()): string {
    // A save that waits would set this back. After the submission none may go out.
    this.next &&= activity.submission ? undefined : activity;
    const { began, browser } = this;
    const text = JSON.stringify({ ...activity, began, browser, state, turn: ++this.turn });
    const activityjson = this.base._encryptedStorage.clientServerEncrypt(text, ASSESSMENT_KEY);
    this.isSubmitted = activity.submission && true;
    this.write(activityjson);
    return activityjson;
  }

  /** Keeps it on the server too, where that can do no harm. Of what waits, only the newest state is sent. */
  save(activity: AssessmentUserActivity): void {
    if (!this.isCounted || this.isUnsure) return void this.keep(activity);
    this.next = activity;
    this.sending ??= this.send().finally(() => (this.sending = undefined));
  }

  /** Settles when the server has had its chance to take what was saved. */
  get settled(): Promise<void> {
    return this.sending ?? Promise.resolve();
  }

  /** Whether the server has these answers. */
  hasTaken(activity: AssessmentUserActivity): boolean {
    return String(this.taken) === String(digestsOf(activity));
  }

  /** The attempt was handed in. */
  forget(place = this.place): void {
    this.next = undefined;
    this.put(place);
  }

  private async send(): Promise<void> {
    while (this.next) {
      await idle();
      const activity = this.next;
      this.next = undefined;
      if (!activity || this.whereabouts !== 'here' || !this.isOwn) return;
      const state = guid();
      const activityjson = this.keep(activity, state);
      const { domainId } = this.base;
      const request = this._assessmentSharedDataService.setUserActivity(
        domainId,
        this.assessmentID,
        activityjson,
      );
      const isTaken = await firstValueFrom(request).then(
        () => true,
        () => false,
      );
      if (!isTaken) continue;
      this.taken = digestsOf(activity);
      // An attempt that was not counted is never offered again, and no sign of one that was handed in.
      if (!this.known && (await this.standing(this.assessmentID)) === 'open') this.known = state;
      const own = this.kept()[this.place];
      if (own?.page !== this.page) return;
      this.write(own.activityjson);
    }
  }

  /** Whether the server has an attempt to go on with, or one that was handed in, or none; undefined when it does not say. */
  private async standing(assessmentID: Id): Promise<'open' | 'handed in' | 'none' | undefined> {
    const request = this._assessmentSharedDataService.getResumeStatus(this.base.domainId, assessmentID);
    const [row] = rowsOf<LastAction>(await firstValueFrom(request).catch(() => []));
    if (!row) return undefined;
    if (row.ObjectExtraDetails === 'Resume Available') return 'open';
    return /^not ?started$/i.test(row.ObjectStatus ?? '') ? 'none' : 'handed in';
  }

  /** What the server holds of the attempt. */
  private async savedOf(assessmentID: Id): Promise<AssessmentUserActivity | undefined> {
    const request = this._assessmentSharedDataService.getUserActivity(this.base.domainId, assessmentID);
    return this.read((await firstValueFrom(request))?.activityjson);
  }

  /** This browser's own attempt, unless the learner has gone on elsewhere: then that one, with what she did here since. */
  private newest(own?: KeptAttempt, saved?: AssessmentUserActivity): AssessmentUserActivity | undefined {
    const here = this.read(own?.activityjson);
    if (!own || !here || !saved) return saved ?? here;
    // In a full storage an old state stays.
    const isOwn = saved.browser === own.browser && saved.began === here.began;
    if (isOwn && Number(saved.turn) > Number(here.turn)) return saved;
    if (!isTakenUp(own, here, saved)) return here;
    return isLater(saved, here) ? saved : joined(here, saved, own.taken);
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

  /** By the account: organisations change the codes of their learners. A code may be the number of another's account. */
  private placeOf(assessmentID: Id): string {
    const account = `account ${this.base.session(enAppSession.UserAccountID)}`;
    return [this.base.domainId, account, assessmentID].join('/');
  }

  private kept(): Readonly<Record<string, KeptAttempt | undefined>> {
    // The version before has kept them by the learner's code.
    const old = `${this.base.domainId}/${this.base.session(enAppSession.UserCode)}/`;
    const placed = (place: string) => (place.startsWith(old) ? this.placeOf(place.slice(old.length)) : place);
    try {
      const all = JSON.parse(kept.get('assess_Activity_Data') ?? '{}') as Record<string, KeptAttempt>;
      return Object.fromEntries(Object.entries(all).map(([place, attempt]) => [placed(place), attempt]));
    } catch {
      return {};
    }
  }

  private write(activityjson: string, page = this.page): void {
    const { browser, known, isCounted, taken, isSubmitted } = this;
    this.put(this.place, { activityjson, browser, known, isCounted, taken, page, isSubmitted });
  }

  private put(place: string, attempt?: KeptAttempt): void {
    kept.set('assess_Activity_Data', JSON.stringify({ ...this.kept(), [place]: attempt }));
  }
}

/** The learner has opened it on another device since, and not handed it in here before; or has begun anew. */
function isTakenUp(own: KeptAttempt, here: AssessmentUserActivity, saved: AssessmentUserActivity): boolean {
  if (isLater(saved, here)) return true;
  if (saved.browser === own.browser || saved.state === own.known) return false;
  return !(isLater(here, saved) || isHandedIn(here));
}

/**
 * Whether the server got something else than what was handed in here: a later attempt, or what she did with this one on
 * another device. Where the last result counts, one that she failed before may not take the place of that.
 */
function isMissing(own: KeptAttempt, here: AssessmentUserActivity, last?: AssessmentUserActivity): boolean {
  if (!here.submission || !last) return false;
  const isOther = isLater(last, here) || (last.browser !== own.browser && isHandedIn(here));
  const { quiz } = here;
  const isLastCounting = quiz.config.scoreDisplayType === 'Latest Attempt Score';
  return isOther && !(isLastCounting && scoreOf(quiz).outcome === 'failed');
}

/** Whether it is an attempt that began after the other. Older clients don't tell: then both are the same. */
const isLater = (one: AssessmentUserActivity, other: AssessmentUserActivity): boolean =>
  Number(one.began) > Number(other.began);

/** By the learner herself, not by the clock: that counts, even if she has looked at the attempt elsewhere since. */
const isHandedIn = ({ durationRemain, quiz, submission }: AssessmentUserActivity): boolean =>
  !!submission && (timingOf(quiz.config) !== 'attempt' || durationRemain > 0);

/** What the server has, with the answers that have changed here since it took them. */
function joined(
  here: AssessmentUserActivity,
  saved: AssessmentUserActivity,
  taken: readonly string[] = digestsOf(here),
): AssessmentUserActivity {
  const isOld = (question: QuizQuestion, index: number) => digestOf(question) === taken[index];
  const changed = here.quiz.questions.filter((question, index) => !isOld(question, index));
  if (!changed.length) return saved;
  const questions = saved.quiz.questions.map(
    (question) => changed.find(({ id }) => sameId(id, question.id)) ?? question,
  );
  const durationRemain = Math.min(here.durationRemain, saved.durationRemain);
  return { ...saved, pager: here.pager, quiz: { ...saved.quiz, questions }, durationRemain };
}

const digestOf = (question: QuizQuestion): string => bodyDigest(question);
const digestsOf = ({ quiz }: AssessmentUserActivity): readonly string[] => quiz.questions.map(digestOf);
