import { picturedAs } from '../../../learning/courses/coursestatus';
import type { LearningPathStep, LPRatingOption, LPStepDetail } from '../../../learning/path/learningpath';
import {
  comparable,
  followsPath,
  hasAttended,
  hasJoined,
  statusOf,
  stepDetails,
  stepsBehind,
} from '../../../learning/path/pathsteps';
import { kindOfStep } from '../../../learning/path/stepkind';
import { rowsOf } from '../../../model/rowsof';
import { isExpired } from './pathlist';
import { COLOURS } from './steplooks';

export interface TimelineStep {
  readonly row: LearningPathStep;
  /** As `comparable` gives it. */
  readonly type: string;
  readonly detail: LPStepDetail;
  readonly stage: 'completed' | 'in-progress' | 'not-started';
  /** For the organisation's style sheet. */
  readonly stepCSS: string;
  readonly canOpen: boolean;
  /** Why its turn is not enough, as a translation key. */
  readonly reason: string;
}

/** What the first row says of the path, with the progress that counts. */
export function pathHead([first]: readonly LearningPathStep[], now = new Date()) {
  const isEquivalent = first.EquivalentStatus?.toLowerCase() === 'equivalent completed';
  return {
    path: first,
    options: rowsOf<LPRatingOption>(first.RatingOption),
    percent: isEquivalent ? 100 : hasJoined(first) ? Number(first.Percentage) || 0 : 0,
    expiryFlag: isExpired(String(first.ExpiryDate ?? '').split('T')[0], now) === true,
  };
}

/**
 * Lays the steps out by the share of the path that is done. The detailed view leaves out trainings and steps without
 * details.
 */
export function timelineOf(rows: readonly LearningPathStep[], isDetailed: boolean, now = new Date()) {
  const { percent, expiryFlag } = pathHead(rows, now);
  const behind = stepsBehind(rows, percent);
  let bubblePosition = 0;
  const walked = rows.flatMap((row) => {
    const type = comparable(row.LP_STEP);
    if (isDetailed && (type === 'TMS' || !row.StepDetails)) return [];
    const number = Number(row.LP_STEP_NO);
    const [detail = {}] = stepDetails(row);
    const { isElsewhere } = kindOfStep(type);
    const isDone =
      percent === 100 ||
      ((followsPath(type) ? undefined : hasAttended(detail)) ?? (!isElsewhere && behind.has(row)));
    const stage = isDone ? 'completed' : bubblePosition ? 'not-started' : 'in-progress';
    if (stage === 'in-progress' && !isElsewhere) bubblePosition = number;
    return [{ row, type, number, detail, stage } as const];
  });
  let isWayOpen = true;
  const steps = walked.map((step, at): TimelineStep => {
    const side = at % 2 ? 'left' : 'right';
    const first = step.number === 1 ? ' m-timeline-1__item--first' : '';
    const stepCSS = `m-timeline-1__item m-timeline-1__item--${side} ${COLOURS[step.stage]}${first}`;
    const reason = expiryFlag ? '' : reasonOf(step.detail);
    const isDone = step.stage === 'completed';
    // What was begun elsewhere can be gone on with here, too.
    const isOpen = isWayOpen || isDone || picturedAs(statusOf(step.detail)) === 'in-progress';
    // Whether somebody has read a document, not every server counts.
    isWayOpen = isDone || (isWayOpen && !followsPath(step.type));
    return { ...step, stepCSS, reason, canOpen: isOpen && !expiryFlag && !reason };
  });
  const hasCertificate = rows.some(({ ISCERTIFICATE }) => !!Number(ISCERTIFICATE));
  const completed = String(rows.at(-1)?.CompletionDate ?? '').trim();
  return {
    steps,
    bubblePosition,
    hasCertificate,
    /** The path is done on the day of its last step. */
    completed,
    /** The certificate is there once the whole path is done and dated. */
    isCertificateAvailable:
      percent === 100 && hasCertificate && !['', 'NA'].includes(completed.toUpperCase()),
  };
}

/** A step of which the server says nothing is open. */
const reasonOf = ({ Availibility, Availability }: LPStepDetail): string =>
  ({ LOCKED: 'LOCKEDFORNOW', EXPIRED: 'STEPHASENDED' })[(Availibility || Availability || '').toUpperCase()] ??
  '';

/** The words of a condition, as translation keys. Unknown ones are left out. */
export function closureKeys(condition: string | number | undefined): string[] {
  return String(condition ?? '')
    .split(',')
    .map((word) => CONDITIONS[word.trim().toUpperCase()])
    .filter((key) => key !== undefined);
}

const CONDITIONS: Readonly<Record<string, string | undefined>> = {
  'NOT STARTED': 'NOTSTARTED',
  FAILED: 'FAILED',
  'IN PROGRESS': 'INPROGRESS',
  COMPLETED: 'COMPLETED',
  PASSED: 'PASSED',
  'INCOMPLETE FEEDBACK': 'INCOMPLETEFEEDBACK',
  'COMPLETE FEEDBACK': 'COMPLETEFEEDBACK',
  'FAILED/PASSED': 'FAILED/PASSED',
  'ABSENT/PRESENT': 'ABSENT/PRESENT',
  PRESENT: 'PRESENT',
  'FEEDBACK SUBMITTED': 'FEEDBACKSUBMITTED',
  'FEEDBACK PENDING': 'FEEDBACKPENDING',
};
