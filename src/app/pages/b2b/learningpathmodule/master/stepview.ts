import { percentDecoded } from '../../../../../wire/escapes';
import { moduleOfStep } from '../../../../learning/modules';
import type {
  LPReferenceDocument,
  MasterLearningPath,
  MasterLPStep,
} from '../../../../learning/path/learningpath';
import { rowsOf } from '../../../../model/rowsof';
import { isNested, type PathNode, plain } from './pathtree';
import { chkLICompleted, chkStepCompleted, getLPParams, secondsToHms } from './steptile';

const KINDS: Readonly<Record<string, readonly [name: string, icon: string] | undefined>> = {
  VORODEING: ['STEPCOURSE', 'book'],
  ASSESSMENT: ['STEPASSESSMENT', 'test'],
  TMS: ['STEPTRAINING', 'people'],
  LIBRARY: ['STEPDOCUMENT', 'shelf'],
  SURVEY: ['STEPSURVEY', 'talk'],
  ASSIGNMENT: ['STEPASSIGNMENT', 'file'],
  LEARNINGPATH: ['STEPPATH', 'route'],
};

const typeOf = ({ Step }: MasterLPStep) =>
  String(Step ?? '')
    .trim()
    .toUpperCase();
export const kindOf = (step: MasterLPStep): string => KINDS[typeOf(step)]?.[0] ?? '';
export const iconOf = (step: MasterLPStep): string =>
  KINDS[typeOf(step)]?.[1] ?? moduleOfStep(typeOf(step))?.icon ?? 'flag';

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

/** Why a step cannot be taken now, as translation keys. */
const REASONS: Readonly<Record<string, string | undefined>> = {
  lp_locked: 'OPENSAFTERTHESTEPBEFORE',
  lp_timed: 'OPENSLATERBYITSELF',
  lp_temp_locked: 'LOCKEDFORNOW',
  lp_step_expired: 'STEPHASENDED',
};

/** A step as its tile shows it. */
export function viewOfStep(node: PathNode, isPathOver: boolean, isEnrolled = 'YES', isPhone = false) {
  const { step, isStepCompleted, linearActive } = node;
  const state = getLPParams(node, isPathOver);
  const isDone =
    isStepCompleted && (chkLICompleted(step) || chkStepCompleted(step.ModuleStatus, step.Condition));
  const isNew = step.ModuleStatus.toUpperCase().startsWith('NOT');
  const isOpen = state === 'lp_availablee' || state === 'lp_done';
  const isNoResult = String(step.ModuleType).toUpperCase() === 'NORESULT';
  const colour = isDone ? 'blue_box' : linearActive ? 'purple_box' : 'grey_box';
  const mustJoin = !!isEnrolled && isEnrolled.toUpperCase() !== 'YES';
  const fitsPhone = !isPhone || typeOf(step) === 'ASSESSMENT' || step.IsMobileCompatible;
  return {
    stepCSS: `${state} ${isNoResult && colour !== 'grey_box' ? 'noresult_box' : colour}`,
    // A step that nobody has to take is no step taken.
    status: isDone && !isNew ? 'completed' : linearActive ? 'in-progress' : 'not-started',
    reason: REASONS[state] ?? '',
    canLaunch: isOpen && !mustJoin && !isNested(step),
    canJoin:
      mustJoin && isOpen && plain(step.Availability || 'launch') === 'launch' && linearActive && fitsPhone,
    hasCertificate:
      !!step.IsCertificate && isDone && !['', '-', 'NA'].includes(String(step.CompletionDate ?? '').trim()),
    duration: step.ModuleTimeBase === 'fixed' ? secondsToHms(Number(step.ModuleDuration)) : '',
    stages: /^\d+\/\d+$/.test(step.StageCompleted ?? '') ? step.StageCompleted.split('/') : undefined,
  };
}
