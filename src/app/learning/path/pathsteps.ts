import { type Id, lowerCase } from '../courses/course';
import { withoutNulls } from '../../model/rowsof';
import type { LearningPathStep, LPStepDetail } from './learningpath';

/** The kinds of step that have a page of their own here. */
export type OpenStep = 'VORODEING' | 'ASSESSMENT';

/** Completed, the one to take now, or still to come. */
export type StepClass = 'completed_stages' | 'LPactive_stage' | '';

export interface PathStep extends Omit<LearningPathStep, 'StepDetails'> {
  /** In capital letters. */
  readonly LP_STEP: string;
  readonly StepDetails: readonly LPStepDetail[];
  readonly stepCSS: StepClass;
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
  const steps = rows.map((row) => {
    const StepDetails = stepDetails(row);
    const LP_STEP = String(row.LP_STEP ?? '').toUpperCase();
    const date = completionDate(LP_STEP, StepDetails);
    if (date !== undefined) {
      learningPathCompleteDate = date;
      const isDone = Math.floor((row.LP_STEP_NO * 100) / rows.length) <= percent;
      stepCSS = isDone ? 'completed_stages' : bubblePosition ? '' : 'LPactive_stage';
      if (stepCSS === 'LPactive_stage') bubblePosition = row.LP_STEP_NO;
    }
    return { ...row, LP_STEP, StepDetails, stepCSS };
  });
  return { steps, bubblePosition, learningPathCompleteDate };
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

/** Whether a status opens the next step. Both texts in lower case and without blanks. */
export function checkIfStepAlreadyCompleted(condition: string, status: string): boolean {
  return (
    condition.includes(status) ||
    status === 'completed' ||
    (status === 'inprogress' && condition === 'notstarted')
  );
}

/** How the learner stands in the step's own course or assessment. Of other kinds nothing is told. */
export const statusOf = (detail: LPStepDetail = {}): string =>
  detail.Course_Status ?? detail.Assessment_Status ?? '';

export const comparable = (text: string | number | undefined): string => lowerCase(text).replace(/\s/g, '');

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
