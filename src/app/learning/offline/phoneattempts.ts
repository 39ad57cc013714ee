import { inject, Service } from '@angular/core';
import { isPlace } from '../../../scorm/attempt';
import { sparingly } from '../../../scorm/flood';
import { localMoment, momentText, msToHMS, utcMoment } from '../../../wire/times';
import { AppSessionObject } from '../../appsessionobjects/appsessionobject';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { kept } from '../../appsessionobjects/kept';
import { type Id, rowsOf, sameId, type VorodeCourse } from '../courses/course';
import type { LaunchItem } from '../launch/launchitem';
import {
  bestOf,
  cappedTime,
  firstValues,
  isWorse,
  outcomeOf,
  type PhoneAttempt,
  type Reached,
} from './attemptrules';
import {
  ATTEMPTS,
  COURSES,
  isStepOf,
  type ScormTableRow,
  SESSIONS,
  type UserCourseStatusHistoryRow,
  STATUSES,
  STEPS,
} from './phonefiles';
import { type Owner, PhoneRows } from './phonerows';

/** What a course that plays from a phone's files reads and writes. */
export interface AttemptValues {
  get(name: string): string;
  set(name: string, value: string): void;
}

/**
 * Keeps what learners do in packages that play from the phone's own files. While a course plays, its values are stored
 * with every change, and `finish` puts them into the phone's lists, from which they are sent.
 */
@Service()
export class PhoneAttempts {
  private readonly session = inject(AppSessionObject);
  private readonly table = new PhoneRows(ATTEMPTS);
  private readonly courses = new PhoneRows(COURSES);
  private readonly steps = new PhoneRows(STEPS);
  private readonly statuses = new PhoneRows(STATUSES);
  private readonly sessions = new PhoneRows(SESSIONS);
  private finishing: Promise<void> = Promise.resolve();
  private isPlaying = false;

  /** Opens a session. Rejects while the phone has no room for the results of the last one. */
  async begin(item: LaunchItem): Promise<AttemptValues> {
    await this.finish();
    const owner = this.table.owner();
    const numbers = (await this.sessions.own('all')).map((row) => row.Ref_UserCSDetails_ID);
    let attempt: PhoneAttempt = {
      owner,
      courseID: item.id,
      session: largest(numbers) + 1,
      before: { row: await this.rowOf(item, owner), ...(await this.reached(item, owner)) },
      values: {},
      at: Date.now(),
    };
    // Another course has begun and ended meanwhile: its results come first.
    if (kept.get('phoneAttempt')) return this.begin(item);
    this.isPlaying = true;
    const save = () => kept.set('phoneAttempt', JSON.stringify(attempt));
    const saveOften = sparingly(save);
    save();
    const first = firstValues(attempt.before.row, owner.user, this.session.text(enAppSession.full_name));
    const get = (name: string) => attempt.values[name] ?? first[name] ?? '';
    return {
      get,
      set: (name, value) => {
        // The time before it still counts.
        if (name === 'cmi.core.session_time' && !cappedTime(value)) return;
        if (isWorse(attempt, name, value)) return;
        const at = Date.now();
        // The first place is where the course begins. One that names its page may note much beside it when she only looks.
        const isNamed = name === 'cmi.core.lesson_location' || !get('cmi.core.lesson_location');
        const isMove = isPlace(name) && isNamed && get(name) && value !== get(name);
        const movedAt = isMove ? at : attempt.movedAt;
        attempt = { ...attempt, values: { ...attempt.values, [name]: value }, at, movedAt };
        saveOften();
      },
    };
  }

  /**
   * The course is over: puts the session into the phone's lists. Rejects when the phone has no room; the session stays, and
   * the next call tries again.
   */
  finish(): Promise<void> {
    this.isPlaying = false;
    return this.queue(() => this.write());
  }

  /** The same for a session that ended with the app. One that runs is left alone, also when it has just begun. */
  recover(): Promise<void> {
    return this.queue(async () => {
      if (!this.isPlaying) await this.write();
    });
  }

  /**
   * The learner has opened a downloaded file, film or recording. Nobody can tell how far they get, so that completes it.
   * Rejects when the phone did not keep it.
   */
  async setProgressfornonscormfile(item: LaunchItem): Promise<void> {
    const length = msToHMS((item.Course_Time ?? 0) * 60_000);
    const now = localMoment();
    const shown = momentText(new Date());
    const report = {
      Status: 'InProgress',
      AccessedTime: now,
      TotalAccessTime: length,
      CurrentSessionTime: length,
      IsSyn: '0',
    };
    const { id, pathId } = item;
    const course = { courseStatus: 'Completed', lastAccessedDate: shown };
    await this.courses.change(isCourse(id), pathId ? course : { ...course, ...report });
    const step = { ModuleStatus: 'COMPLETED', LastAccessedDate: shown, lastAccessedDate: now };
    await this.steps.change(isStepOf(id), ({ Ref_LearningPath_ID }) =>
      pathId && sameId(Ref_LearningPath_ID, pathId) ? { ...step, ...report } : step,
    );
  }

  private queue(work: () => Promise<void>): Promise<void> {
    this.finishing = this.finishing.catch(() => undefined).then(work);
    return this.finishing;
  }

  private async write(): Promise<void> {
    const text = kept.get('phoneAttempt');
    if (!text) return;
    const attempt = JSON.parse(text) as PhoneAttempt;
    const { courseID, owner, session } = attempt;
    const outcome = outcomeOf(attempt);

    await this.table.change((row) => sameId(row.courseID, courseID), outcome.row, owner);
    await this.courses.change(isCourse(courseID), outcome.course, owner);
    await this.steps.change(isStepOf(courseID), outcome.step, owner);
    // An app that ended amid this begins again, and the server may have the session by now.
    const written = await this.sessions.own(owner);
    if (!written.some((row) => row.Ref_UserCSDetails_ID === session)) {
      const hasAnswers = Object.keys(outcome.answers).length > 0;
      const answers = hasAnswers && { answers: outcome.answers };
      const row: UserCourseStatusHistoryRow = {
        ...outcome.session,
        Ref_UserCSDetails_ID: session,
        CourseID: courseID,
        ...answers,
      };
      await this.sessions.add(row, owner);
    }
    await this.statuses.save({ ...outcome.status, CourseID: courseID }, owner);
    if (kept.get('phoneAttempt') === text) kept.remove('phoneAttempt');
  }

  /** Takes over where the server says that the learner stands. What she does elsewhere from now on is newer. */
  async takeRows(reply: unknown, owner: Owner): Promise<void> {
    const LastAccessed_Date = utcMoment();
    const rows = rowsOf<ScormTableRow>(reply).map((row) => ({ ...row, LastAccessed_Date }));
    await this.table.merge(rows, {}, owner);
  }

  /** Where the signed-in learner stands; undefined for a course that is not theirs. */
  async rowFor(courseId: Id): Promise<ScormTableRow | undefined> {
    return (await this.table.own()).find(({ courseID }) => sameId(courseID, courseId));
  }

  /** A course that was assigned since the phone last asked has no row yet, and one from the server may lack numbers. */
  private async rowOf({ id, name = '' }: LaunchItem, owner: Owner): Promise<ScormTableRow> {
    const all = await this.table.own('all');
    const own = await this.rowFor(id);
    if (own && Number(own.cmiID) && Number(own.communicationID)) return own;
    const row = {
      ...(own ?? { courseID: id, courseName: name }),
      cmiID: largest(all.map(({ cmiID }) => cmiID)) + 1,
      communicationID: largest(all.map(({ communicationID }) => communicationID)) + 1,
    };
    await this.table.save(row, owner);
    return row;
  }

  /**
   * The list of courses has every session, and whatever the organisation has set back. A course that is in none stands in
   * learning paths only, which are as old as the last look at them.
   */
  private async reached(item: LaunchItem, owner: Owner): Promise<Reached> {
    const waiting = (await this.statuses.waiting(owner)).filter(({ CourseID }) => sameId(CourseID, item.id));
    const isListed = ({ id, Active }: VorodeCourse) => Active === '1' && sameId(id, item.id);
    const courses = (await this.courses.own(owner)).filter(isListed);
    const steps = courses.length ? [] : (await this.steps.own(owner)).filter(isStepOf(item.id));
    return bestOf([
      ...waiting.map((row) =>
        reachedAt(row.Course_Status, row.RawScore, row.AssessmentAttempts, row.CourseCompletion_Date),
      ),
      ...(courses.length ? courses : [item]).map((course) =>
        reachedAt(course.courseStatus, course.Score, course.assessmentAttempts, course.CourseCompletionDate),
      ),
      ...steps.map((step) => reachedAt(step.ModuleStatus, step.ModuleScore, undefined, step.CompletionDate)),
    ]);
  }
}

const isCourse =
  (courseId: Id) =>
  ({ id }: VorodeCourse): boolean =>
    sameId(id, courseId);

const reachedAt = (status = '', score: Id = '-', attempts: Id = '', completed = ''): Reached => ({
  status,
  score: String(score),
  attempts: String(attempts),
  completed,
});

const largest = (numbers: readonly unknown[]) => Math.max(0, ...numbers.map((number) => Number(number) || 0));
