import { moduleOfStep } from '../../../../learning/modules';
import type { MasterLPStep } from '../../../../learning/path/learningpath';
import { isNested, type PathNode } from './pathtree';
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
    canJoin: mustJoin && state === 'lp_availablee' && linearActive && fitsPhone,
    hasCertificate:
      !!step.IsCertificate && isDone && !['', '-', 'NA'].includes(String(step.CompletionDate ?? '').trim()),
    duration: step.ModuleTimeBase === 'fixed' ? secondsToHms(Number(step.ModuleDuration)) : '',
    stages: /^\d+\/\d+$/.test(step.StageCompleted ?? '') ? step.StageCompleted.split('/') : undefined,
  };
}
