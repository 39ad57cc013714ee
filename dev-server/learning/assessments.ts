import { forLearner, Refusal, type Call, type Calls, type LearnerCall } from '../calls.ts';
import { resultSeeds } from '../seed/assessments.ts';
import type { AssessmentSeed } from '../seed/quizzes.ts';
import { daysFromToday, localMoment, momentText } from '../times.ts';
import { catalogueOf, type Learner, type World } from '../world.ts';
import {
  cipherQuiz,
  declaredOn,
  hasEssay,
  localTime,
  markQuiz,
  passMarkOf,
  resultTypeOf,
  timingOf,
  type Marks,
  type SentAnswer,
} from './quizzes.ts';
import { priceOf } from './orders.ts';
import { topicRows } from './topics.ts';

type Attempt = Marks & {
  readonly at: Date;
  /** What was handed in, as text: the same text again is the same attempt. */
  readonly sent: string;
};

/** What the server keeps of a learner's work on an assessment. */
type Record = {
  attempts: readonly Attempt[];
  started: number;
  /** When the attempt began that has not been handed in, and its share of right answers so far. */
  running?: { readonly since: Date; readonly percent: number };
  /** The newest saved attempt, as the player ciphered it. */
  activity: string;
  comment: string;
  /** A person has marked the texts of the last attempt. */
  reviewed: boolean;
  readonly equivalent: boolean;
};

export const assessmentCalls: Calls = {
  'GET v1/assessment/assessmentlistwithtopic': forLearner((call) => {
    const { topics, assessmentList } = assessmentCatalogue(call);
    return { topics, assessmentList: assessmentList.filter(({ IsEnrolled }) => IsEnrolled === 'YES') };
  }),
  /** A learner reads a list of rows; somebody who has not joined gets what the catalogue shows. */
  'GET v1/assessment/:id/': forLearner((call) => {
    const seed = catalogueOf(call.tenant).assessments.find(({ id }) => id === call.query.number('id'));
    const rows = seed ? [row(call, seed)] : [];
    return rows[0]?.IsEnrolled === 'NO' ? { topics: topicsOf(call), assessmentList: rows } : rows;
  }),
  'GET v1/assessment/AssessmentQuestionOption': forLearner(quiz),
  'GET v1/assessment/learningpath/details': forLearner(quiz),

  'POST v1/assessment/Attempts': forLearner((call) => {
    const [seed, record] = taken(call, call.query.number('AssestmentID'));
    const availability = availabilityOf(seed, record);
    if (availability !== 'Launch') return { message: availability };
    record.started++;
    record.running = { since: new Date(), percent: 0 };
    record.activity = '';
    return { message: 'Success' };
  }),
  'POST v1/assessment/UserAttemptTrack': forLearner((call) => {
    const [seed, record] = taken(call, call.body.number('assessmentId'));
    const { percent } = markQuiz(seed, answers(call), record.activity);
    if (record.running) record.running = { ...record.running, percent };
  }),
  'GET v1/assessment/UserActivity': forLearner((call) => {
    const [, { activity }] = taken(call, call.query.number('assestmentID'));
    return { activityjson: activity };
  }),
  'POST v1/assessment/UserActivity': forLearner((call) => {
    const [seed, record] = taken(call, call.body.number('assessmentId'));
    record.activity = call.body.text('activityjson');
    if (!record.running) markLast(seed, record);
  }),
  'POST v1/assessment/Status': forLearner((call) => {
    const [seed, record] = taken(call, call.body.number('assessmentId'));
    const sent = JSON.stringify(call.body.all);
    if (!record.running && record.attempts.at(-1)?.sent === sent) return;
    const marks = markQuiz(seed, answers(call), record.activity);
    record.attempts = [...record.attempts, { at: new Date(), sent, ...marks }];
    record.running = undefined;
    record.reviewed = false;
  }),
  'GET v1/assessment/GetAssessmentAttemptHistory': forLearner((call) => {
    const [seed, record] = taken(call, call.query.number('AssestmentID'));
    const declared = isDeclared(seed, record);
    const rows = record.attempts.map((attempt) => ({
      attemptDatetime: localMoment(attempt.at),
      score: declared ? `${attempt.percent} %` : '-',
      status: declared ? (isPassed(seed, attempt) ? 'Passed' : 'Failed') : pendingStatus(seed, record),
    }));
    if (record.running)
      rows.push({ attemptDatetime: localMoment(record.running.since), score: '-', status: 'In Progress' });
    return rows
      .map((row, index) => ({ attemptId: index + 1, attempt: index + 1, Lock: false, ...row }))
      .toReversed();
  }),
  'POST v1/assessment/ExpiryComment': forLearner((call) => {
    const [seed, record] = taken(call, call.body.number('assessmentId'));
    if (!seed.expired || record.comment) throw new Refusal(409, 'This assessment waits for no comment.');
    record.comment = call.body.text('expiryComment');
    return 'Success';
  }),
};

/** Everything that there is, also for visitors. */
export const assessmentCatalogue = (call: Call) => ({
  topics: topicsOf(call),
  assessmentList: listed(call).map((seed) => row(call, seed)),
});

/** The learner's last action on an assessment. */
export function lastAttemptOf(call: LearnerCall, id: number) {
  const [seed, record] = taken(call, id);
  const last = record.attempts.at(-1);
  return [
    {
      LinkObjectStatus: '-',
      ObjectStatus: statusOf(seed, record),
      ObjectAvailibility: availabilityOf(seed, record),
      ObjectCompletionDate: momentText(last?.at),
      ObjectLastAccessedDate: momentText(record.running?.since ?? last?.at),
      ObjectScore: isDeclared(seed, record) ? (last?.percent ?? '-') : '-',
      ObjectTotalAccessTime: '00:00:00',
      ObjectFeedbackStatus: '-',
      ObjectExtraDetails: record.running && record.activity ? 'Resume Available' : '-',
    },
  ];
}

/** How a learner did, for courses and paths that ask for it; undefined when there is no such assessment. */
export function resultOf({ world, tenant, learner }: Call, id: number) {
  const seed = catalogueOf(tenant).assessments.find((one) => one.id === id);
  if (!seed) return undefined;
  const record = learner ? recordOf(world, learner, id) : noRecord();
  const shown = chosenAttempt(seed, record);
  return {
    topic: seed.topic,
    name: seed.name,
    passMark: passMarkOf(seed),
    counts: seed.counts ?? 'Highest Score',
    status: statusOf(seed, record),
    availability: availabilityOf(seed, record),
    percent: isDeclared(seed, record) ? shown?.percent : undefined,
    date: shown?.at,
    attempts: record.started,
  };
}

const listed = ({ tenant }: Call) => catalogueOf(tenant).assessments.filter(({ inCourse }) => !inCourse);
const topicsOf = (call: Call) => topicRows(call.tenant, listed(call));

function quiz(call: LearnerCall): string {
  const [seed] = taken(call, call.query.number('AssestmentID'));
  return cipherQuiz(seed, call.host);
}

const answers = ({ body }: LearnerCall) => (body.all['answers'] ?? []) as readonly SentAnswer[];

function taken(call: LearnerCall, id: number): readonly [AssessmentSeed, Record] {
  const seed = catalogueOf(call.tenant).assessments.find((one) => one.id === id);
  if (!seed || !hasJoined(call, seed)) throw new Refusal(404, `The learner has no assessment ${id}.`);
  return [seed, recordOf(call.world, call.learner, id)];
}

const hasJoined = ({ world, learner }: Call, { id, offered }: AssessmentSeed) =>
  !offered || (!!learner && world.enrolled.has(`${learner.id}/Assess/${id}`));

const noRecord = (): Record => ({
  attempts: [],
  started: 0,
  activity: '',
  comment: '',
  reviewed: false,
  equivalent: false,
});

function recordOf(world: World, learner: Learner, id: number): Record {
  const place = `assessment/${learner.id}/${id}`;
  let record = world.notes.get(place) as Record | undefined;
  if (!record) {
    const seed = resultSeeds.find((one) => one.learner === learner.id && one.assessment === id);
    record = {
      ...noRecord(),
      ...(seed && {
        attempts: seed.attempts.map(([days, percent]) => ({
          at: daysFromToday(-days),
          sent: '',
          percent,
          reachesCutOffs: true,
        })),
        started: seed.attempts.length,
        comment: seed.comment ?? '',
        reviewed: !!seed.reviewed,
        equivalent: !!seed.equivalent,
      }),
    };
    world.notes.set(place, record);
  }
  return record;
}

/** The last saved answers may arrive after the submission that they belong to. */
function markLast(seed: AssessmentSeed, record: Record): void {
  const last = record.attempts.at(-1);
  if (!last?.sent) return;
  const { answers } = JSON.parse(last.sent) as { readonly answers: readonly SentAnswer[] };
  record.attempts = [
    ...record.attempts.slice(0, -1),
    { ...last, ...markQuiz(seed, answers, record.activity) },
  ];
}

function availabilityOf({ expired, attempts }: AssessmentSeed, { started, running }: Record) {
  if (expired) return 'Expired';
  return attempts && started >= attempts && !running ? 'Locked' : 'Launch';
}

/** The attempt that counts. */
function chosenAttempt({ counts }: AssessmentSeed, { attempts }: Record): Attempt | undefined {
  const last = attempts.at(-1);
  if (!last || counts === 'Latest Attempt Score') return last;
  if (counts === 'First Attempt Score') return attempts[0];
  if (counts === 'Average Score') {
    const sum = attempts.reduce((total, { percent }) => total + percent, 0);
    return { ...last, percent: Math.round(sum / attempts.length) };
  }
  return attempts.toSorted((one, other) => other.percent - one.percent)[0];
}

const isPassed = (seed: AssessmentSeed, { percent, reachesCutOffs }: Marks) =>
  reachesCutOffs && percent >= passMarkOf(seed);

const isDeclared = (seed: AssessmentSeed, record: Record) => !pendingStatus(seed, record);

/** Why a result is not told yet; empty when it is. */
function pendingStatus(seed: AssessmentSeed, { reviewed }: Record): string {
  if (hasEssay(seed) && !reviewed) return 'Under evaluation';
  const declared = declaredOn(seed);
  return seed.result === 'never' || (declared && declared > new Date()) ? 'Not Declared' : '';
}

function statusOf(seed: AssessmentSeed, record: Record): string {
  if (record.equivalent) return 'Equivalent Completed';
  const attempt = chosenAttempt(seed, record);
  if (!attempt) return 'Not Started';
  return pendingStatus(seed, record) || (isPassed(seed, attempt) ? 'Passed' : 'Failed');
}

function row(call: Call, seed: AssessmentSeed) {
  const record = call.learner ? recordOf(call.world, call.learner, seed.id) : noRecord();
  const attempt = chosenAttempt(seed, record);
  const declared = declaredOn(seed);
  const { base, duration } = timingOf(seed);
  const paths = catalogueOf(call.tenant).paths.filter(({ steps }) =>
    steps.some((step) => step.step === 'ASSESSMENT' && step.id === seed.id),
  );
  return {
    id: seed.id,
    name: seed.name,
    description: seed.text,
    Topic_ID: seed.topic,
    status: statusOf(seed, record),
    availability: availabilityOf(seed, record),
    isMandatory: !!seed.mandatory,
    IsEnrolled: hasJoined(call, seed) ? 'YES' : 'NO',
    type: 'Blended',
    startDate: localTime(daysFromToday(seed.starts ?? -30)),
    thumbnailURL: seed.picture ? `/pictures/${seed.picture}.svg` : '',
    downloadURL: '',
    reviewStatus: attempt && !(hasEssay(seed) && !record.reviewed) ? 'completed' : 'pending',
    displayResultType: resultTypeOf(seed),
    ResultDateAndtime: declared ? localMoment(declared) : '',
    TimeBaseAssessment: base,
    duration,
    LearningPathIDs: paths.map(({ id }) => id).join(','),
    Date: momentText(attempt?.at),
    percentage: attempt && isDeclared(seed, record) ? attempt.percent : 0,
    expiry_Comment: record.comment || '-',
    price: priceOf(call.tenant, seed),
    certificate: seed.certificate ? '1' : '0',
  };
}
