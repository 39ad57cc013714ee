import type { LearningPathStep, LPRatingOption, LPStepDetail } from '../../../learning/path/learningpath';
import { stepDetails } from '../../../learning/path/pathsteps';
import { rowsOf } from '../../../model/rowsof';
import { isExpired } from './pathlist';

export interface TimelineStep {
  readonly row: LearningPathStep;
  /** In capital letters. */
  readonly type: string;
  readonly detail: LPStepDetail;
  readonly stage: 'completed' | 'in-progress' | 'not-started';
  /** For the organisation's style sheet. */
  readonly stepCSS: string;
  readonly canOpen: boolean;
}

/** Steps of these types have a place of their own on the line. */
const PLACED = ['VORODEING', 'ASSESSMENT', 'TMS'];
const COLOURS = { completed: 'blue_box', 'in-progress': 'purple_box', 'not-started': 'grey_box' } as const;

/** What the first row says of the path, with the progress that counts. */
export function pathHead([first]: readonly LearningPathStep[], now = new Date()) {
  const isIn = first.IsEnrolled === 'YES' || first.IsManagerApprove === 'YES';
  const isEquivalent = first.EquivalentStatus?.toLowerCase() === 'equivalent completed';
  return {
    path: first,
    options: rowsOf<LPRatingOption>(first.RatingOption),
    percent: isEquivalent ? 100 : isIn ? Number(first.Percentage) || 0 : 0,
    expiryFlag: isExpired(String(first.ExpiryDate ?? '').split('T')[0], now) === true,
  };
}

/**
 * Lays the steps out by the share of the path that is done. The detailed view leaves out trainings and steps without
 * details.
 */
export function timelineOf(rows: readonly LearningPathStep[], isDetailed: boolean, now = new Date()) {
  const { percent, expiryFlag } = pathHead(rows, now);
  let bubblePosition = 0;
  let place: Pick<TimelineStep, 'stage' | 'stepCSS'> = { stage: 'not-started', stepCSS: '' };
  let placed = 0;
  const walked = rows.flatMap((row) => {
    const type = String(row.LP_STEP ?? '').toUpperCase();
    if (isDetailed && (type === 'TMS' || !row.StepDetails)) return [];
    const details = stepDetails(row);
    const number = Number(row.LP_STEP_NO);
    if (PLACED.includes(type) && details.length) {
      const isReached = !bubblePosition && Math.floor((number * 100) / rows.length) <= percent;
      const stage = isReached ? 'completed' : bubblePosition ? 'not-started' : 'in-progress';
      if (stage === 'in-progress') bubblePosition = number;
      const side = placed++ % 2 ? 'left' : 'right';
      const first = side === 'right' && number === 1 ? ' m-timeline-1__item--first' : '';
      const base = `m-timeline-1__item m-timeline-1__item--${side} ${COLOURS[stage]}`;
      place = { stage, stepCSS: base + first };
    }
    return [{ row, type, number, detail: details[0] ?? {}, ...place }];
  });
  const steps = walked.map((step): TimelineStep => {
    const isReached = !bubblePosition || step.number <= bubblePosition;
    return { ...step, canOpen: isReached && !expiryFlag && availabilityOf(step.detail) === 'LAUNCH' };
  });
  const completed = rows.at(-1)?.CompletionDate;
  return {
    steps,
    bubblePosition,
    /** The certificate is there once the whole path is done and dated. */
    isCertificateAvailable:
      !bubblePosition &&
      !expiryFlag &&
      rows.some(({ ISCERTIFICATE }) => !!ISCERTIFICATE) &&
      !['', 'NA'].includes(
        String(completed ?? '')
          .trim()
          .toUpperCase(),
      ),
  };
}

const availabilityOf = ({ Availibility, Availability }: LPStepDetail): string =>
  (Availibility || Availability || '').toUpperCase();

/** The words of a condition, as translation keys. Unknown ones are left out. */
export function closureKeys(condition: string | undefined): string[] {
  return (condition ?? '')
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
