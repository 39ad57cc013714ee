import { placeIn } from '../../src/scorm/places.ts';
import { readAuthorization } from '../../src/wire/signature.ts';
import { hhmmssTOsec, secTOhhmmss } from '../../src/wire/times.ts';
import { forLearner, Refusal, type Calls, type LearnerCall } from '../calls.ts';
import type { CourseSeed } from '../seed/catalogue.ts';
import type { Progress } from '../seed/progress.ts';
import { momentText } from '../times.ts';
import { catalogueOf, nextNumber, progressOf } from '../world.ts';
import { addSession, progressFor, raiseStatus, statusNamed, totalSeconds } from './courses.ts';

type PhoneStatus = {
  readonly Course_Status: string;
  readonly RawScore: string;
  readonly TotalTime: string;
  /** Empty while the course is not completed. */
  readonly CourseCompletion_Date?: string | null;
};
type PhoneRecord = {
  readonly CourseID: number;
  readonly ScormItemID: number;
  readonly UserID: number;
  readonly LessonStatus: string;
  readonly LessonLocation: string;
  readonly SuspendData: string;
  /** "12/31/2026 16:40", in UTC. */
  readonly LastAccessed_Date: string;
  readonly CourseDetails: readonly (PhoneStatus & { readonly CourseHistory: readonly PhoneStatus[] })[];
};

const statusForPackages = {
  NOTSTARTED: 'not attempted',
  'In Progress': 'In Progress',
  Completed: 'completed',
  'Equivalent Completed': 'completed',
};

export const scormCalls: Calls = {
  /** Opens an attempt and hands back what the last one left. */
  'POST v1/Scorm/InitializeUser': forLearner((call) => {
    const { world, tenant, learner, body } = call;
    if (body.number('studentId') !== learner.id)
      throw new Refusal(403, '"studentId" is not the learner who signed.');
    const course = body.number('courseId');
    const seed = catalogueOf(tenant).courses.find(({ id }) => id === course);
    if (!seed) throw new Refusal(403, `The learner has no course ${course}.`);
    const progress = progressOf(world, learner.id, course);
    // Films and recordings have no attempts.
    const attempt = isPackage(seed) ? nextNumber(world) : 0;
    progress.opened.set(attempt, { at: new Date(), place: placeIn(progress.values) });
    return [
      {
        communicationid: attempt,
        userCourseDetailsID: learner.id * 10_000 + course,
        suspend_data: progress.values['cmi.suspend_data'] ?? '',
        raw: progress.score === '-' ? '' : progress.score,
        lesson_status: statusForPackages[progress.status],
        lesson_location: progress.values['cmi.core.lesson_location'] ?? '',
        credit: 'credit',
        assessmentAttempts: progress.assessmentAttempts,
        templateFileUrl: '',
      },
    ];
  }),

  /** The whole attempt as it stands. May come again, and may come late, after a newer attempt has begun. */
  'POST v1/Scorm/UserKeyValues': forLearner((call) => {
    const { learner, body } = call;
    if (body.text('userCode') !== learner.userCode)
      throw new Refusal(403, '"userCode" is not the learner who signed.');
    const attempt = body.number('communicationid');
    const values = body.all['obj'];
    if (!attempt || !values || typeof values !== 'object')
      throw new Refusal(400, 'The record needs a "communicationid" and the values in "obj".');
    const progress = progressFor(call);
    const texts = Object.fromEntries(
      Object.entries(values).map(([name, value]) => [name, String(value ?? '')]),
    );

    takeIn(progress, attempt, texts);
    const place = placeIn(texts);
    // A window that was left open says the same again: the learner may be further on by now.
    const { at: began = new Date(0), place: named } = progress.opened.get(attempt) ?? {};
    const isMove = ![named, placeIn(progress.values)].includes(place);
    const isLate = isMove && began < (progress.began ?? began);
    // Whatever follows in that window, she does from now on. A late record that repeats where she stands says nothing of it.
    if (isMove) progress.opened.set(attempt, { at: isLate ? new Date() : began, place });
    if (isMove && !isLate) Object.assign(progress, { attempt, values: texts, moved: new Date(), began });
    progress.assessmentAttempts = Math.max(progress.assessmentAttempts, body.number('assessmentAttempts'));
  }),
  'POST v1/Scorm/Parameter': forLearner(({ body }) => {
    body.text('parameter');
    return [{ ErrorCode: '0' }];
  }),

  'GET v1/Scorm/OfflineInitialize': forLearner(attemptRows),
  /** What a phone played without a connection. A session that comes again, since the phone missed the answer, counts once. */
  'POST v1/Synchronization/ScormCourse': forLearner((call) => {
    const { body, learner, world } = call;
    const records = body.all['Communication'];
    if (!Array.isArray(records)) throw new Refusal(400, 'The body needs the list "Communication".');
    // A phone's clock may be wrong by hours. Its signature says what it shows now.
    const { timestamp } = readAuthorization(String(call.headers['authorization']));
    const slow = Date.now() - 1000 * Number(timestamp);
    for (const record of records as PhoneRecord[]) {
      if (Number(record.UserID) !== learner.id)
        throw new Refusal(403, `The record of ${record.UserID} comes from ${learner.id}.`);
      if (record.CourseDetails.some(({ CourseCompletion_Date: date }) => (date ?? 'null') === 'null'))
        throw new Refusal(400, 'A course has no "CourseCompletion_Date".');
      if (!record.ScormItemID) throw new Refusal(400, 'A record does not say which "ScormItemID" it is of.');
      takeFromPhone(progressOf(world, learner.id, Number(record.CourseID)), record, slow);
    }
    return attemptRows(call);
  }),

  'GET v2/Game/Status': forLearner(({ world, learner, query }) => {
    const row = world.notes.get(`game/${learner.id}/${query.text('GameID')}`);
    return row ? [row] : [];
  }),
  'POST v2/Game/Status': forLearner(({ world, learner, body }) => {
    world.notes.set(`game/${learner.id}/${body.text('GameID')}`, body.all);
  }),
};

/** Adds what an attempt has reached. */
function takeIn(progress: Progress, attempt: number, values: Record<string, string>): void {
  const status = statusNamed(values['cmi.core.lesson_status'] ?? '');
  const score = values['cmi.core.score.raw'] ?? '';
  const wasCompleted = progress.status.endsWith('Completed');
  raiseStatus(progress, status === 'NOTSTARTED' ? 'In Progress' : status);
  if (score !== '' && !(wasCompleted && Number(score) < Number(progress.score))) progress.score = score;
  addSession(progress, String(attempt), hhmmssTOsec(values['cmi.core.session_time'] ?? ''));
}

/** The learner may have gone on elsewhere since the phone was last on line: its place counts only when it is newer. */
function takeFromPhone(progress: Progress, record: PhoneRecord, slow: number): void {
  const [reached] = record.CourseDetails;
  const { lastOpened, moved, setBack } = progress;
  const now = Date.now();
  const played = Math.min(Date.parse(`${record.LastAccessed_Date} UTC`) + slow || now, now);
  const isOlder = !!moved && played + 60_000 <= moved.getTime();
  for (const session of reached?.CourseHistory ?? [])
    addSession(progress, `phone ${JSON.stringify(session)}`, hhmmssTOsec(session.TotalTime));
  progress.lastOpened = new Date(Math.max(played, lastOpened?.getTime() ?? 0));
  // The phone's copy does not know yet that she is to begin anew.
  if (setBack && completedBy(reached?.CourseCompletion_Date ?? '', slow) < setBack.getTime()) return;
  for (const status of ['in progress', record.LessonStatus, reached?.Course_Status ?? ''])
    raiseStatus(progress, statusNamed(status));
  const score = parseFloat(reached?.RawScore ?? '');
  if (score > (Number(progress.score) || -1)) progress.score = String(score);
  const values = {
    'cmi.core.lesson_location': record.LessonLocation,
    'cmi.suspend_data': record.SuspendData,
  };
  if (!isOlder && placeIn(values) !== placeIn(progress.values))
    Object.assign(progress, { values, moved: new Date(played), began: new Date(played) });
}

/**
 * When a course was completed at the latest. Phones tell the minute in UTC, but what the server has told learners comes back
 * as it was: "31/12/2026 04:40 PM".
 */
const completedBy = (text: string, slow: number): number =>
  /M$/.test(text)
    ? Date.parse(text.replace(/^(\d+)\/(\d+)/, '$2/$1'))
    : Date.parse(`${text} UTC`) + 60_000 + slow;

const isPackage = ({ play }: CourseSeed) => ['SCORM Course', 'Microlearning Course'].includes(play.type);

function attemptRows({ world, tenant, learner }: LearnerCall) {
  return catalogueOf(tenant)
    .courses.filter(isPackage)
    .map(({ id, name }) => {
      const progress = progressOf(world, learner.id, id);
      return {
        courseID: id,
        courseName: name,
        userID: learner.id,
        scormItemID: id,
        communicationID: progress.attempt,
        cmiID: learner.id * 10_000 + id,
        LessonStatus: statusForPackages[progress.status],
        LessonLocation: progress.values['cmi.core.lesson_location'] ?? 'null',
        SuspendData: progress.values['cmi.suspend_data'] ?? 'null',
        RawScore: progress.score === '-' ? 'null' : progress.score,
        SessionTime: '00:00:00',
        ExitType: 'null',
        TotalTime: secTOhhmmss(totalSeconds(progress)),
        LastAccessed_Date: momentText(progress.lastOpened),
        IsSyn: '1',
      };
    });
}
