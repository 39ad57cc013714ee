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

/** An attempt as this browser keeps it. */
interface KeptAttempt {
  /** As it is sent to the server. */
  readonly activityjson: string;
  /** The server has had some state of it. */
  readonly isKnown: boolean;
  /** The page in which it goes on. */
  readonly page: string;
}

/**
 * Keeps the attempt in progress, in this browser at once and on the server as soon as it can. So the learner goes on
 * after a reload, without a connection, and in another browser.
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
  private attempt?: string;
  private saves = 0;
  private isKnown = false;
  private isTaken = false;
  private next?: AssessmentUserActivity;
  private sending?: Promise<void>;

  /** The attempt with which the learner can go on. */
  async find(assessmentID: Id): Promise<AssessmentUserActivity | undefined> {
    const { domainId } = this.base;
    const own = this.kept()[this.placeOf(assessmentID)];
    this.wasHere = !!own;
    const status = inTime(this._assessmentSharedDataService.getResumeStatus(domainId, assessmentID));
    const isOpen = await status.then(
      (rows) =>
        rowsOf<{ readonly ObjectExtraDetails?: string }>(rows)[0]?.ObjectExtraDetails === 'Resume Available',
      () => undefined,
    );
    // What the server once had and has no more was handed in elsewhere.
    if (isOpen === false) return own?.isKnown ? undefined : this.read(own?.activityjson);
    const reply = isOpen && inTime(this._assessmentSharedDataService.getUserActivity(domainId, assessmentID));
    const saved = await Promise.resolve(reply).catch(() => undefined);
    return newer(this.read(own?.activityjson), this.read((saved || undefined)?.activityjson));
  }

  /**
   * What was found, as it is now: the learner may have gone on in another tab before saying so here. Nothing when it was
   * handed in there.
   */
  latest(assessmentID: Id, found: AssessmentUserActivity): AssessmentUserActivity | undefined {
    const own = this.kept()[this.placeOf(assessmentID)];
    return !own && this.wasHere ? undefined : newer(this.read(own?.activityjson), found);
  }

  /**
   * To be called before the first state is kept: with what was found, or with nothing for a new attempt. From now on it
   * is this page's: two pages would each hand it in.
   */
  start(assessmentID: Id, found?: AssessmentUserActivity): void {
    this.assessmentID = assessmentID;
    this.place = this.placeOf(assessmentID);
    this.attempt = found?.attempt ?? guid();
    this.saves = found?.saves ?? 0;
    const own = found && this.kept()[this.place];
    this.isKnown = !!own?.isKnown;
    this.isTaken = false;
    this.write({ activityjson: own?.activityjson ?? '', isKnown: this.isKnown });
  }

  /** Whether the attempt has not been taken up, or handed in, in another tab. */
  get isHere(): boolean {
    return this.kept()[this.place]?.page === this.page;
  }

  /** Whether its learner is still the one who is signed in here. */
  get isOwn(): boolean {
    return this.place === this.placeOf(this.assessmentID);
  }

  /** Keeps it in this browser. */
  keep(activity: AssessmentUserActivity): string {
    const text = JSON.stringify({ ...activity, attempt: this.attempt, saves: ++this.saves });
    const activityjson = this.base._encryptedStorage.clientServerEncrypt(text, ASSESSMENT_KEY);
    this.write({ activityjson, isKnown: this.isKnown });
    return activityjson;
  }

  /** Keeps it on the server too. Of what waits, only the newest state is sent. */
  save(activity: AssessmentUserActivity): void {
    this.next = activity;
    this.sending ??= this.send().finally(() => (this.sending = undefined));
  }

  /** Settles when the server has had its chance to take what was saved. */
  get saved(): Promise<void> {
    return this.sending ?? Promise.resolve();
  }

  /** Whether the server holds the newest state. */
  get isSaved(): boolean {
    return this.isTaken && !this.sending;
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
      if (!activity || !this.isHere || !this.isOwn) return;
      const request = this._assessmentSharedDataService.setUserActivity(
        this.base.domainId,
        this.assessmentID,
        this.keep(activity),
      );
      this.isTaken = await inTime(request).then(
        () => true,
        () => false,
      );
      if (!this.isTaken || this.isKnown || !this.isHere) continue;
      this.isKnown = true;
      const own = this.kept()[this.place];
      if (own) this.write({ ...own, isKnown: true });
    }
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

  private write(state?: Omit<KeptAttempt, 'page'>): void {
    const attempt = state && { ...state, page: this.page };
    kept.set('assess_Activity_Data', JSON.stringify({ ...this.kept(), [this.place]: attempt }));
  }
}

/** The server's, unless this browser holds a later state of the same attempt. */
function newer(
  own: AssessmentUserActivity | undefined,
  saved: AssessmentUserActivity | undefined,
): AssessmentUserActivity | undefined {
  if (!own || !saved) return saved ?? own;
  return own.attempt === saved.attempt && (own.saves ?? 0) >= (saved.saves ?? 0) ? own : saved;
}
