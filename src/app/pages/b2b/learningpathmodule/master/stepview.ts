import { percentDecoded } from '../../../../../wire/escapes';
import { sameId } from '../../../../learning/courses/course';
import { type CourseState, isFeedbackGiven } from '../../../../learning/courses/coursestatus';
import type {
  LPReferenceDocument,
  MasterLearningPath,
  MasterLPStep,
} from '../../../../learning/path/learningpath';
import { comparable, isAwaited } from '../../../../learning/path/pathsteps';
import { rowsOf } from '../../../../model/rowsof';
import { COLOURS, ownMark, type OwnState } from '../steplooks';
import { isNested, type PathNode, type ReadStep } from './pathtree';
import { chkLICompleted, getLPParams, type LPStepState, secondsToHms } from './steptile';

/** As what the server counts stars for a step; empty for a type that nobody rates. */
export const ratingTypeOf = ({ Step }: ReadStep): string =>
  ({ VORODEING: 'Vorode', LIBRARY: 'DOCUMENT' })[Step] ?? '';

/** The stars to choose from, and those that the learner gave to steps, by `ModuleRatingID`. They come in one list. */
export function splitRatings({ RatingOption, StepDetails }: MasterLearningPath) {
  const own = new Set(rowsOf<MasterLPStep>(StepDetails).map(({ ModuleRatingID }) => ModuleRatingID || NaN));
  const isOwn = ({ RatingID }: { RatingID?: number }) => own.has(RatingID ?? 0);
  const rows = rowsOf<MasterLearningPath['RatingOption'][number]>(RatingOption);
  const others = new Set(rows.filter((row) => !isOwn(row)).map((row) => Number(row.RatingOptionValue)));
  return {
    // What she gave has a row of its own, or is a choice itself.
    options: rows.filter((row) => !isOwn(row) || !others.has(Number(row.RatingOptionValue))),
    given: new Map(rows.filter(isOwn).map((row) => [row.RatingID, Number(row.RatingOptionValue)])),
  };
}

export const documentsOf = ({ step }: PathNode, path: MasterLearningPath): LPReferenceDocument[] =>
  rowsOf<LPReferenceDocument>(path.DocumentUrl).filter(
    ({ DocumentUrl, StepNo }) => DocumentUrl && sameId(StepNo, step.StepNo ?? 0),
  );

/** Whether a phone can keep it: links, and steps that take place elsewhere, have no package. */
export const hasStepPackage = ({ ModuleDownloadUrl, Step }: ReadStep): boolean =>
  Step === 'VORODEING' && !!ModuleDownloadUrl && ModuleDownloadUrl !== '-';

/** The name of the file, or of the host where the address leads to a whole site. */
export const nameOf = (address: string): string =>
  percentDecoded(address.split(/[\\/]/).findLast(Boolean) ?? '');

const REASONS: Readonly<Record<string, string | undefined>> = {
  lp_timed: 'OPENSLATERBYITSELF',
  lp_temp_locked: 'LOCKEDFORNOW',
  lp_step_expired: 'STEPHASENDED',
};

function ownStateOf(node: PathNode): OwnState {
  if (chkLICompleted(node)) return 'completed';
  if (node.step.ModuleStatus === 'FAILED') return 'failed';
  return node.isBegun ? 'in-progress' : 'not-started';
}

/** Whether the step can be taken now. What was begun may be looked at again, but a locked test has no attempts left. */
function isOpenNow({ isBegun, linearActive, step }: PathNode, state: LPStepState): boolean {
  if (state !== 'lp_availablee' && state !== 'lp_done') return false;
  if (isBegun && step.Step !== 'ASSESSMENT') return true;
  return step.Availability === 'LAUNCH' && (isBegun || linearActive);
}

/** Why a step cannot be taken now, as a translation key. */
function reasonOf({ isBegun, linearActive, step }: PathNode, state: LPStepState): string {
  const hasTried = step.Step === 'ASSESSMENT' && isBegun && step.Availability === 'LOCKED';
  return (
    REASONS[state] ??
    (hasTried ? 'ASSESSMENTISLOCKED' : linearActive ? 'LOCKEDFORNOW' : 'OPENSAFTERTHESTEPBEFORE')
  );
}

/** A step as its tile shows it. */
export function viewOfStep(node: PathNode, isPathOver: boolean, isEnrolled = 'YES', isPhone = false) {
  const { isDone, isStepCompleted, linearActive, step } = node;
  const state = getLPParams(node, isPathOver);
  const status: CourseState = isDone ? 'completed' : linearActive ? 'in-progress' : 'not-started';
  const own = ownStateOf(node);
  const isOpen = isOpenNow(node, state);
  const isNoResult = status !== 'not-started' && comparable(step.ModuleType) === 'NORESULT';
  const mustJoin = !!isEnrolled && isEnrolled !== 'YES';
  const fitsPhone = !isPhone || step.Step === 'ASSESSMENT' || step.IsMobileCompatible;
  const hasFeedback =
    !!step.FeedBackID && !isFeedbackGiven(step.FeedBack) && (isDone || ['completed', 'failed'].includes(own));
  const needsFeedback = hasFeedback && !mustJoin && !isStepCompleted && step.Condition.includes('FEEDBACK');
  return {
    stepCSS: `${state} ${isNoResult ? 'noresult_box' : COLOURS[status]}`,
    status,
    mark: isAwaited(step.ModuleStatus)
      ? { state: 'in-progress', name: step.ModuleStatus }
      : ownMark(own, status),
    reason: isOpen ? '' : reasonOf(node, state),
    canLaunch: isOpen && !mustJoin && !isNested(step),
    canJoin: mustJoin && isOpen && step.Availability === 'LAUNCH' && linearActive && fitsPhone,
    /** What the learner does there where nothing is left to do, as a translation key. */
    again: isAwaited(step.ModuleStatus) ? 'TAKETESTAGAIN' : isDone || needsFeedback ? 'OPENAGAIN' : '',
    /** Still to be given. */
    hasFeedback,
    /** The next step opens with it. */
    needsFeedback,
    hasCertificate:
      !!step.IsCertificate && isDone && !['', '-', 'NA'].includes(String(step.CompletionDate ?? '').trim()),
    duration: step.ModuleTimeBase === 'fixed' && step.ModuleDuration ? secondsToHms(step.ModuleDuration) : '',
    stages: /^\d+\/\d+$/.test(step.StageCompleted ?? '') ? step.StageCompleted.split('/') : undefined,
  };
}
