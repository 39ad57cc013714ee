import { percentDecoded } from '../../../../../wire/escapes';
import type { CourseState } from '../../../../learning/courses/coursestatus';
import type {
  LPReferenceDocument,
  MasterLearningPath,
  MasterLPStep,
} from '../../../../learning/path/learningpath';
import { rowsOf } from '../../../../model/rowsof';
import { kindOfStep, ownMark, type OwnState } from '../steplooks';
import { isNested, type PathNode, plain } from './pathtree';
import { chkLICompleted, chkStepCompleted, getLPParams, type LPStepState, secondsToHms } from './steptile';

const typeOf = ({ Step }: MasterLPStep) =>
  String(Step ?? '')
    .trim()
    .toUpperCase();
export const kindOf = (step: MasterLPStep) => kindOfStep(typeOf(step));

/** As what the server counts stars for a step; empty for a type that nobody rates. */
export const ratingTypeOf = (step: MasterLPStep): string =>
  ({ VORODEING: 'Vorode', LIBRARY: 'DOCUMENT' })[typeOf(step)] ?? '';

/** The stars to choose from, and those that the learner gave to steps, by `ModuleRatingID`. They come in one list. */
export function splitRatings({ RatingOption, StepDetails }: MasterLearningPath) {
  const own = new Set(rowsOf<MasterLPStep>(StepDetails).map(({ ModuleRatingID }) => ModuleRatingID || NaN));
  const isOwn = ({ RatingID }: { RatingID?: number }) => own.has(RatingID ?? 0);
  const rows = rowsOf<MasterLearningPath['RatingOption'][number]>(RatingOption);
  return {
    options: rows.filter((row) => !isOwn(row)),
    given: new Map(rows.filter(isOwn).map((row) => [row.RatingID, Number(row.RatingOptionValue)])),
  };
}

export const documentsOf = ({ step }: PathNode, { DocumentUrl }: MasterLearningPath): LPReferenceDocument[] =>
  rowsOf<LPReferenceDocument>(DocumentUrl).filter(({ StepNo }) => StepNo === (step.StepNo ?? 0));

/** Whether a phone can keep it: links, and steps that take place elsewhere, have no package. */
export const hasStepPackage = (step: MasterLPStep): boolean =>
  typeOf(step) === 'VORODEING' && !!step.ModuleDownloadUrl && step.ModuleDownloadUrl !== '-';

export const nameOf = (address: string): string => percentDecoded(address.split('/').pop() ?? '');

const REASONS: Readonly<Record<string, string | undefined>> = {
  lp_timed: 'OPENSLATERBYITSELF',
  lp_temp_locked: 'LOCKEDFORNOW',
  lp_step_expired: 'STEPHASENDED',
};

function ownStateOf(step: MasterLPStep): OwnState {
  if (chkLICompleted(step)) return 'completed';
  const status = plain(step.ModuleStatus);
  return status === 'failed' ? 'failed' : status.startsWith('not') ? 'not-started' : 'in-progress';
}

/** Whether the step can be taken now. What was begun may be looked at again, but a locked test has no attempts left. */
function isOpenNow(node: PathNode, state: LPStepState): boolean {
  if (state !== 'lp_availablee' && state !== 'lp_done') return false;
  const isNew = plain(node.step.ModuleStatus).startsWith('not');
  if (!isNew && typeOf(node.step) !== 'ASSESSMENT') return true;
  return plain(node.step.Availability || 'launch') === 'launch' && (!isNew || node.linearActive);
}

/** Why a step cannot be taken now, as a translation key. */
function reasonOf({ linearActive, step }: PathNode, state: LPStepState): string {
  const isTried = typeOf(step) === 'ASSESSMENT' && !plain(step.ModuleStatus).startsWith('not');
  const locked = isTried ? 'ASSESSMENTISLOCKED' : 'LOCKEDFORNOW';
  return REASONS[state] ?? (linearActive || isTried ? locked : 'OPENSAFTERTHESTEPBEFORE');
}

/** A step as its tile shows it. */
export function viewOfStep(node: PathNode, isPathOver: boolean, isEnrolled = 'YES', isPhone = false) {
  const { step, isStepCompleted, linearActive } = node;
  const state = getLPParams(node, isPathOver);
  const isDone =
    isStepCompleted && (chkLICompleted(step) || chkStepCompleted(step.ModuleStatus, step.Condition));
  const isNew = step.ModuleStatus.toUpperCase().startsWith('NOT');
  const isOpen = isOpenNow(node, state);
  const isNoResult = String(step.ModuleType).toUpperCase() === 'NORESULT';
  const colour = isDone ? 'blue_box' : linearActive ? 'purple_box' : 'grey_box';
  const mustJoin = !!isEnrolled && isEnrolled.toUpperCase() !== 'YES';
  const fitsPhone = !isPhone || typeOf(step) === 'ASSESSMENT' || step.IsMobileCompatible;
  // A step that nobody has to take is no step taken.
  const status: CourseState = isDone && !isNew ? 'completed' : linearActive ? 'in-progress' : 'not-started';
  return {
    stepCSS: `${state} ${isNoResult && colour !== 'grey_box' ? 'noresult_box' : colour}`,
    status,
    isNew,
    mark: ownMark(ownStateOf(step), status),
    reason: isOpen ? '' : reasonOf(node, state),
    canLaunch: isOpen && !mustJoin && !isNested(step),
    canJoin:
      mustJoin && isOpen && plain(step.Availability || 'launch') === 'launch' && linearActive && fitsPhone,
    /** Still to be given. */
    hasFeedback: !!step.FeedBackID && status === 'completed' && plain(step.FeedBack) !== 'submitted',
    hasCertificate:
      !!step.IsCertificate && isDone && !['', '-', 'NA'].includes(String(step.CompletionDate ?? '').trim()),
    duration: step.ModuleTimeBase === 'fixed' ? secondsToHms(Number(step.ModuleDuration)) : '',
    stages: /^\d+\/\d+$/.test(step.StageCompleted ?? '') ? step.StageCompleted.split('/') : undefined,
  };
}
