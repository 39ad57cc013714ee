/*
 * Answers the calls by which a course player opens an attempt, sends its values and fetches the
 * state of its courses for offline use; game notes are stored here too. The lasting state is one
 * progress record for each learner and course. Opening an attempt reads that record and hands out
 * a number, and the values come back under this number, which decides whether they are the newest.
 */
import { forLearner, Refusal, type Calls } from './calls.ts';
import { addSession, progressFor, raiseStatus, statusNamed, totalSeconds } from './courses.ts';
import { durationText, momentText, secondsOf } from './times.ts';
import { catalogueOf, nextNumber, progressOf } from './world.ts';

/**
 * Turns the stored status into the word a package gets. Both kinds of completion look the same to
 * it.
 */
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
    if (!catalogueOf(tenant).courses.some(({ id }) => id === course))
      throw new Refusal(404, `The learner has no course ${course}.`);
    const progress = progressOf(world, learner.id, course);
    // The details id joins learner and course: learner 5101 and course 12 give 51010012, which
    // stays unique while course ids are below 10,000. A stored score of "-" means none and goes
    // out as empty text.
    return [
      {
        communicationid: nextNumber(world),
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
    // An attempt number of 0 is refused like a missing one.
    if (!attempt || !values || typeof values !== 'object')
      throw new Refusal(400, 'The record needs a "communicationid" and the values in "obj".');
    const progress = progressFor(call);
    // Players may send numbers or null; from here on 87 is "87" and null is "".
    const texts = Object.fromEntries(
      Object.entries(values).map(([name, value]) => [name, String(value ?? '')]),
    );

    const status = statusNamed(texts['cmi.core.lesson_status'] ?? '');
    const score = texts['cmi.core.score.raw'] ?? '';
    // Taken before raiseStatus, which may complete the course with this very record. "Equivalent
    // Completed" counts as well.
    const wasCompleted = progress.status.endsWith('Completed');
    // A record shows that the course was opened, so it counts as begun at least.
    raiseStatus(progress, status === 'NOTSTARTED' ? 'In Progress' : status);
    // Once completed, a score can only rise: after 87 a 50 is ignored and a 95 is stored. Before
    // that the newest to arrive wins, even if lower. A stored "-" compares as not a number and
    // gives way to any score.
    if (score !== '' && !(wasCompleted && Number(score) < Number(progress.score))) progress.score = score;
    addSession(progress, String(attempt), secondsOf(texts['cmi.core.session_time'] ?? ''));
    // The larger count stays, so a late record cannot lower it.
    progress.assessmentAttempts = Math.max(progress.assessmentAttempts, body.number('assessmentAttempts'));
    // If attempt 8 is stored, a late 7 may still raise the status but leaves the place and suspend
    // data of 8 alone. An equal number passes, so one attempt can be sent repeatedly as it grows.
    if (attempt >= progress.attempt) Object.assign(progress, { attempt, values: texts });
  }),
  'POST v1/Scorm/Parameter': forLearner(({ body }) => {
    body.text('parameter');
    return [{ ErrorCode: '0' }];
  }),

  'GET v1/Scorm/OfflineInitialize': forLearner(({ world, tenant, learner }) =>
    catalogueOf(tenant)
      .courses.filter(({ play }) => play.type === 'SCORM Course' || play.type === 'Microlearning Course')
      .map(({ id }) => {
        const progress = progressOf(world, learner.id, id);
        // The number is that of the last stored attempt; unlike InitializeUser, this call draws no
        // new one.
        return {
          courseID: id,
          userID: learner.id,
          communicationID: progress.attempt,
          cmiID: learner.id * 10_000 + id,
          LessonStatus: statusForPackages[progress.status],
          LessonLocation: progress.values['cmi.core.lesson_location'] ?? '',
          SuspendData: progress.values['cmi.suspend_data'] ?? '',
          RawScore: progress.score === '-' ? '' : progress.score,
          SessionTime: '00:00:00',
          ExitType: '',
          TotalTime: durationText(totalSeconds(progress)),
          LastAccessed_Date: momentText(progress.lastOpened),
          IsSyn: '1',
        };
      }),
  ),

  'GET v2/Game/Status': forLearner(({ world, learner, query }) => {
    const row = world.notes.get(`game/${learner.id}/${query.text('GameID')}`);
    return row ? [row] : [];
  }),
  'POST v2/Game/Status': forLearner(({ world, learner, body }) => {
    // The whole body replaces the earlier note for this learner and game, and the GET above
    // returns it unchanged.
    world.notes.set(`game/${learner.id}/${body.text('GameID')}`, body.all);
  }),
};
