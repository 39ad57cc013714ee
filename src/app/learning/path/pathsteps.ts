import { type Id, sameId } from '../courses/course';
import { type CourseState, picturedAs } from '../courses/coursestatus';
import { withoutNulls } from '../../model/rowsof';
import type { LearningPathStep, LPStepDetail } from './learningpath';

/** The kinds of step that have a page of their own here. */
export type OpenStep = 'VORODEING' | 'ASSESSMENT';

/** Completed, the one to take now, or still to come. */
export type StepClass = 'completed_stages' | 'LPactive_stage' | '';

export interface PathStep extends Omit<LearningPathStep, 'StepDetails'> {
  /** Both as `comparable` gives them. */
  readonly LP_STEP: string;
  readonly CONDITION: string;
  readonly StepDetails: readonly LPStepDetail[];
  readonly stepCSS: StepClass;
  /** Undefined where nobody knows. */
  readonly state?: CourseState;
}

export interface WalkedPath {
  readonly steps: readonly PathStep[];
  /** Number of the step to take now; 0 when there is none. */
  readonly bubblePosition: number;
  /** Of the last step that has a date; empty when none has. */
  readonly learningPathCompleteDate: string;
}

/**
 * Gives every step its stage from the share of the path that is done. The panel opens courses, tests and trainings
 * only: a step of another type stands with the one before it, so that it never bars the way.
 */
export function walkPath(rows: readonly LearningPathStep[], percent: number): WalkedPath {
  let stepCSS: StepClass = '';
  let bubblePosition = 0;
  let learningPathCompleteDate = '';
  const behind = stepsBehind(rows, percent);
  const steps = rows.map((row) => {
    const StepDetails = stepDetails(row);
    const LP_STEP = comparable(row.LP_STEP);
    const date = completionDate(LP_STEP, StepDetails);
    if (date !== undefined) {
      learningPathCompleteDate = date;
      stepCSS = behind.has(row) ? 'completed_stages' : bubblePosition ? '' : 'LPactive_stage';
      if (stepCSS === 'LPactive_stage') bubblePosition = row.LP_STEP_NO;
    }
    const step = { ...row, LP_STEP, CONDITION: comparable(row.CONDITION), StepDetails, stepCSS };
    return { ...step, state: percent < 100 ? stateOf(step) : 'completed' };
  });
  return { steps, bubblePosition, learningPathCompleteDate };
}

/** Whose turn has come is in progress once the learner has begun it. */
function stateOf({ LP_STEP, stepCSS, StepDetails: [detail] }: PathStep): CourseState | undefined {
  if (followsPath(LP_STEP)) {
    if (stepCSS === 'completed_stages') return 'completed';
    return stepCSS && picturedAs(statusOf(detail)) !== 'not-started' ? 'in-progress' : 'not-started';
  }
  const isDone = hasAttended(detail);
  return isDone === undefined ? undefined : isDone ? 'completed' : 'not-started';
}

/**
 * A course's description is cut out before the text is read: authors paste anything into it, and the server does not
 * escape it, no more than line breaks elsewhere. What still cannot be read counts as one detail without fields.
 */
export function stepDetails({ StepDetails }: Pick<LearningPathStep, 'StepDetails'>): readonly LPStepDetail[] {
  const text = (StepDetails ?? '')
    .replace(/("Description"\s*:\s*")[^]*?("\s*,\s*"Course_Keyword"\s*:)/g, '$1$2')
    .replace(/\s+/g, ' ');
  try {
    const details: unknown = JSON.parse(text);
    if (!Array.isArray(details)) return [{}];
    return details.filter((detail) => detail && typeof detail === 'object').map(withoutNulls);
  } catch {
    return [{}];
  }
}

/** The parts of the address under which a step is taken. `pathScreen` is where this organisation shows a path. */
export function placeOfStep(
  type: string,
  step: Pick<LearningPathStep, 'LP_BATCHID' | 'LP_CATEGORYID' | 'LP_COURSEID'>,
  pathScreen: string,
  token: (id: Id) => string,
): string[] {
  const item = token(step.LP_COURSEID);
  switch (type) {
    case 'VORODEING':
      return ['/vorode', 'courses', token(step.LP_CATEGORYID), 'details', item];
    case 'ASSESSMENT':
      return ['/assess', 'assesslist', token(step.LP_CATEGORYID), 'assessdetails', item];
    case 'LIBRARY':
      return ['/library', 'doc', item];
    case 'LEARNINGPATH':
      return ['/learningpath', pathScreen, item];
    default:
      return ['/classroomtraining', 'agenda', token(step.LP_BATCHID), token('User')];
  }
}

/**
 * The steps that the learner has done: as many as the path's percentage counts. Steps are added, moved and set back while
 * she is under way. So those that the server calls done come first, then those of which it says nothing, and only then the
 * others: one that has ended was let pass, or a finished course was opened again.
 */
export function stepsBehind(
  rows: readonly LearningPathStep[],
  percent: number,
): ReadonlySet<LearningPathStep> {
  const counted = rows.filter((_, at) => Math.floor(((at + 1) * 100) / rows.length) <= percent).length;
  const told = (isDone?: boolean) => rows.filter((row) => isToldDone(row) === isDone);
  // The server may count a moment later. Whoever is not in the path has done nothing in it.
  const done = percent > 0 || hasJoined(rows[0]) ? told(true) : [];
  const others = [...told(undefined), ...told(false)];
  return new Set([...done, ...others.slice(0, Math.max(0, counted - done.length))]);
}

/** The steps, though the server has counted them before the learner finished these courses. */
export function withDoneCourses(
  rows: readonly LearningPathStep[],
  courses: readonly { readonly id: Id }[],
): readonly LearningPathStep[] {
  const steps = rows.map((row) => {
    const [detail] = stepDetails(row);
    if (!courses.some(({ id }) => sameId(id, detail?.CourseID))) return row;
    return { ...row, StepDetails: JSON.stringify([{ ...detail, Course_Status: 'Completed' }]) };
  });
  const added = steps.filter((row, at) => isToldDone(row) && !isToldDone(rows[at])).length;
  if (!added) return steps;
  const counted = Math.round(((Number(rows[0]?.Percentage) || 0) * rows.length) / 100) + added;
  // A step that was let pass counts as done already.
  const Percentage = Math.min(100, Math.floor((counted * 100) / rows.length));
  return steps.map((row) => ({ ...row, Percentage }));
}

/** Undefined where the server says nothing, or not what is asked for. */
function isToldDone(row: LearningPathStep): boolean | undefined {
  const { CONDITION } = row;
  const details = stepDetails(row);
  const [detail] = details;
  // A training may have several sessions, and may count for those who were absent.
  if (detail && details.every(hasAttended)) return true;
  const status = comparable(statusOf(detail));
  if (!status || !CONDITION) return undefined;
  const isMet = checkIfStepAlreadyCompleted(comparable(CONDITION), status, comparable(detail?.FeedBack));
  return isMet && status !== 'NOTSTARTED';
}

/**
 * Whether a step's condition is met, and the next one opens. A condition about feedback looks at that, and not at the
 * status. All texts as `comparable` gives them; one that is not told bars no way.
 */
export function checkIfStepAlreadyCompleted(condition: string, status: string, feedback = ''): boolean {
  const now = condition.includes('FEEDBACK') ? feedback : status;
  if (!condition || condition.includes('NOTSTARTED') || condition.includes(now)) return true;
  return (
    ['COMPLETED', 'EQUIVALENTCOMPLETED', 'PASSED'].includes(now) && !condition.includes('FEEDBACKSUBMITTED')
  );
}

/** Whether the learner is in the path, as each of its rows says. */
export const hasJoined = (row?: Pick<LearningPathStep, 'IsEnrolled' | 'IsManagerApprove'>): boolean =>
  row?.IsEnrolled === 'YES' || row?.IsManagerApprove === 'YES';

/** Courses, tests and trainings are done as far as the path is. */
export const followsPath = (type: string): boolean => ['VORODEING', 'ASSESSMENT', 'TMS'].includes(type);

/** Whether the learner has been at a step of another kind. Not every server says so. */
export const hasAttended = ({ Attended }: LPStepDetail = {}): boolean | undefined =>
  Attended === undefined ? undefined : !!Number(Attended);

/** How the learner stands in the step's own course or assessment. Of other kinds nothing is told. */
export const statusOf = (detail: LPStepDetail = {}): string =>
  detail.Course_Status ?? detail.Assessment_Status ?? '';

/** A test that was handed in, and whose result is not told yet. These words are translation keys too. */
export const isAwaited = (status: string): boolean => ['UNDEREVALUATION', 'NOTDECLARED'].includes(status);

/** Servers write one word in several ways. */
export const comparable = (text: unknown): string =>
  String(text ?? '')
    .toUpperCase()
    .replace(/\s/g, '');

/** Undefined when the step is of no type that has a stage, or has no details. */
function completionDate(type: string, details: readonly LPStepDetail[]): string | undefined {
  const [first] = details;
  if (!first) return undefined;
  switch (type) {
    case 'VORODEING':
      return first.CourseCompletion_Date ?? '';
    case 'ASSESSMENT':
      return first.Assesment_Date ?? '';
    case 'TMS':
      return details.at(-1)?.TrainingClosureDate ?? '';
    default:
      return undefined;
  }
}
