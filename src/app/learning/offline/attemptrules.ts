import { momentText, secTOhhmmss, utcMoment } from '../../../wire/times';
import type { Id, VorodeCourse } from '../courses/course';
import type { UserCourseStatusRow, PhoneStep, ScormTableRow } from './phonefiles';
import type { Owner } from './phonerows';

/** A session at a course that plays from the phone's own files: all that its end needs to know. */
export interface PhoneAttempt {
  readonly owner: Owner;
  readonly courseID: Id;
  /** The number of its row in the list of sessions. */
  readonly session: number;
  /** Where the learner stood before. */
  readonly before: Standing;
  /** What the course has set. */
  readonly values: Readonly<Record<string, string>>;
  /** When the course last set something, in milliseconds since 1970. */
  readonly at: number;
  /** When the learner last moved; absent as long as she only looks. */
  readonly movedAt?: number;
}

export interface Standing extends Reached {
  readonly row: ScormTableRow;
}

/** What one of the phone's lists says of a course. */
export interface Reached {
  readonly status: string;
  readonly score: string;
  readonly attempts: string;
  readonly completed: string;
}

/**
 * A course may stand in a list of its own, in several learning paths and among the results that wait. Until the server has
 * counted a session, only the place of that session knows of it.
 */
export function bestOf(places: readonly Reached[]): Reached {
  const done = places.filter(({ status }) => isComplete(status));
  return {
    status: done[0]?.status ?? '',
    score: places.reduce((best, { score }) => higher(best, score), '-'),
    attempts: places.reduce((most, { attempts }) => higher(most, attempts), ''),
    completed: done.map(({ completed }) => completed).find(known) ?? '',
  };
}

/** Written to the phone's lists when the session is over. The same attempt always gives the same. */
export interface Outcome {
  readonly row: Partial<ScormTableRow>;
  readonly course: Partial<VorodeCourse>;
  readonly step: Partial<PhoneStep>;
  readonly status: Omit<UserCourseStatusRow, 'CourseID'>;
  readonly session: Omit<UserCourseStatusRow, 'CourseID'>;
  readonly answers: Readonly<Record<string, string>>;
}

const STATUS = 'cmi.core.lesson_status';
const LOCATION = 'cmi.core.lesson_location';
const DATA = 'cmi.suspend_data';
const SCORE = 'cmi.core.score.raw';
const TIME = 'cmi.core.session_time';
const EXIT = 'cmi.core.exit';
const WAITS = { IsSyn: '0' } as const;

/** What a course finds when it starts. */
export function firstValues(row: ScormTableRow, studentId: string, name: string): Record<string, string> {
  return {
    [STATUS]: filled(row.LessonStatus) || 'InProgress',
    [LOCATION]: filled(row.LessonLocation),
    [DATA]: filled(row.SuspendData),
    [SCORE]: filled(row.RawScore),
    [TIME]: '00:00:00.00',
    'cmi.core.student_id': studentId,
    'cmi.core.student_name': name,
    'cmi.core.credit': 'credit',
  };
}

/** Whoever has completed the course in this session may try again, but loses nothing by it. Only a pass is better. */
export function isWorse({ values }: PhoneAttempt, name: string, value: string): boolean {
  if (!isComplete(values[STATUS] ?? '')) return false;
  return name === STATUS ? !isLike('passed', value) : name === SCORE && Number(value) < Number(values[SCORE]);
}

export function outcomeOf({ before, values, at, movedAt }: PhoneAttempt): Outcome {
  const { row } = before;
  const lesson = values[STATUS] || filled(row.LessonStatus) || 'InProgress';
  const data = values[DATA] ?? filled(row.SuspendData);
  const sessionTime = cappedTime(values[TIME] ?? '') ?? '00:00:00';
  const total = CalculateTotalTime(filled(row.TotalTime), sessionTime);
  const now = utcMoment(new Date(at));

  const isPassed = isLike('passed', lesson);
  const wasDone = isComplete(before.status);
  const isDone = wasDone || isPassed || isLike('completed', lesson);
  const isGraded = isPassed || (wasDone && isLike('failed', lesson));
  const status = isGraded
    ? 'Passed'
    : isDone
      ? 'Completed'
      : isLike('failed', lesson)
        ? 'Failed'
        : 'In Progress';
  const completed = wasDone ? before.completed : isDone ? now : '';

  const score = values[SCORE];
  const best = score === undefined ? before.score : higher(before.score, score);
  const attempts = score === undefined ? before.attempts : String((Number(known(before.attempts)) || 0) + 1);
  const grade = score === undefined ? '-' : isPassed ? 'Passed' : 'Failed';

  const common = {
    Assessment_Status: grade,
    AssessmentAttempts: attempts,
    Suspend_Data: data,
    CourseCompletion_Date: completed,
    LastAccessed_Date: now,
    ...WAITS,
  };
  const shown = momentText(new Date(at));
  const shownStatus = isDone ? 'Completed' : 'In Progress';
  const times = { lastAccessedDate: shown, TotalAccessTime: total, Total_AccessTime: total };
  const isNew = isDone && !wasDone;
  return {
    row: {
      LessonStatus: lesson,
      LessonLocation: values[LOCATION] ?? filled(row.LessonLocation),
      SuspendData: data,
      RawScore: score ?? filled(row.RawScore),
      SessionTime: sessionTime,
      TotalTime: total,
      ExitType: values[EXIT] ?? filled(row.ExitType),
      // By this the server tells whether she has gone on elsewhere since.
      LastAccessed_Date: movedAt ? utcMoment(new Date(movedAt)) : filled(row.LastAccessed_Date) || now,
      ...WAITS,
    },
    course: {
      ...times,
      courseStatus: shownStatus,
      Score: best,
      assessmentStatus: grade,
      assessmentAttempts: Number(known(attempts)) || 0,
      ...(isNew && { CourseCompletionDate: shown }),
    },
    step: {
      ...times,
      ModuleStatus: shownStatus,
      ModuleScore: best,
      LastAccessedDate: shown,
      ...(isNew && { CompletionDate: shown }),
    },
    status: { ...common, Course_Status: status, RawScore: best, TotalTime: total },
    session: { ...common, Course_Status: lesson, RawScore: score ?? '-', TotalTime: sessionTime },
    answers: Object.fromEntries(Object.entries(values).filter(([name]) => ANSWERS.test(name))),
  };
}

/** What the phone's lists have no columns for, and a learner would miss. */
const ANSWERS = /^cmi\.(interactions|objectives|comments)/;

/** The learner's time in a course after one more session, as HH:MM:SS; its hours may be more than 99. */
export function CalculateTotalTime(total: string, session: string): string {
  return secTOhhmmss(secondsOf(total) + secondsOf(session));
}

/** Courses write their times in many ways. A bare number is hours, what is no number counts as nothing. */
function secondsOf(text: string): number {
  const [hours = 0, minutes = 0, seconds = 0] = text.split(':').map((part) => Number(part) || 0);
  return hours * 3600 + minutes * 60 + seconds;
}

/** HH:MM:SS within one day, as the server takes it; undefined for what is no time. */
export function cappedTime(text: string): string | undefined {
  const parts = text.split('.')[0].split(':').slice(0, 3);
  if (parts.length < 3) return undefined;
  return parts
    .map((part, at) => Math.min(Number(part.slice(-2)) || 0, at ? 59 : 23))
    .map((part) => String(part).padStart(2, '0'))
    .join(':');
}

const isComplete = (status: string) => /^((equivalent )?completed|passed)$/i.test(status);

const isLike = (word: string, status: string) => status.toLowerCase() === word;

/** Servers and older apps write missing values as texts. */
export const filled = (value: unknown) => (value === null || value === 'null' ? '' : String(value ?? ''));

const known = (value: string) => (['-', 'null', 'NA', ''].includes(value) ? undefined : value);

const higher = (old: string, now: string) =>
  known(now) && (!known(old) || Number(old) < Number(now)) ? now : old;
