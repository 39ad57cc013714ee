import { kindOfStep } from '../../../../learning/path/stepkind';
import type { PathNode } from './pathtree';

export type LPStepState =
  'lp_locked' | 'lp_availablee' | 'lp_done' | 'lp_timed' | 'lp_temp_locked' | 'lp_step_expired' | '';

/** The class by which the organisation's style sheet knows the state. The last rule that applies counts. */
export function getLPParams(node: PathNode, isPathOver: boolean): LPStepState {
  const { isDone, linearActive, step, stepActive } = node;
  let state: LPStepState = '';
  if (step.Availability === 'LOCKED' || !(stepActive || linearActive)) state = 'lp_locked';
  else if (step.Availability === 'LAUNCH') state = 'lp_availablee';
  if (isDone || chkLICompleted(node)) state = 'lp_done';
  if (step.IsTimedStep && step.Availability !== 'LAUNCH') state = 'lp_timed';
  if (step.IsTemporaryLock) state = 'lp_temp_locked';
  if (isPathOver || step.Availability === 'EXPIRED') state = 'lp_step_expired';
  return state;
}

/** Whether the learner is through with the step itself, whatever the path asks for. */
export function chkLICompleted({ isDone, step }: Pick<PathNode, 'isDone' | 'step'>): boolean {
  const { ModuleScore, ModuleStatus, Step } = step;
  if (ModuleStatus === 'EQUIVALENTCOMPLETED') return true;
  if (Step === 'LEARNINGPATH') return Number(ModuleScore) === 100;
  if (Step === 'VORODEING') return ModuleStatus === 'PASSED' || ModuleStatus.includes('COMPLETED');
  return Step === 'SURVEY' ? isDone : ModuleStatus === kindOfStep(Step).done;
}

/** "1:02:05" from one hour on, else "02:05". */
export function secondsToHms(seconds: number): string {
  const two = (value: number) => String(value).padStart(2, '0');
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60];
  return [...(hours ? [two(hours)] : []), two(minutes), two(Math.floor(seconds % 60))].join(':');
}
