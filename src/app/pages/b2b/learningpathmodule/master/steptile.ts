import type { MasterLPStep } from '../../../../learning/path/learningpath';
import { type PathNode, plain } from './pathtree';

export type LPStepState =
  'lp_locked' | 'lp_availablee' | 'lp_done' | 'lp_timed' | 'lp_temp_locked' | 'lp_step_expired' | '';

/** Whether a tile shows its step as done. Feedback and steps that may be left out play no part. */
export function chkStepCompleted(status: string, condition: string | number): boolean {
  const [now, wanted] = [plain(status), plain(condition)];
  return (
    ['equivalentcompleted', 'completed', 'passed'].includes(now) ||
    wanted.includes(now) ||
    (now === 'inprogress' && wanted.includes('notstarted'))
  );
}

/** The class by which the organisation's style sheet knows the state. The last rule that applies counts. */
export function getLPParams({ step, stepActive, linearActive }: PathNode, isPathOver: boolean): LPStepState {
  const availability = plain(step.Availability || 'launch');
  let state: LPStepState = '';
  if (availability === 'locked' || !(stepActive || linearActive)) state = 'lp_locked';
  else if (availability === 'launch') state = 'lp_availablee';
  if (chkStepCompleted(step.ModuleStatus, step.Condition)) state = 'lp_done';
  if (step.IsTimedStep && availability !== 'launch') state = 'lp_timed';
  if (step.IsTemporaryLock) state = 'lp_temp_locked';
  if (isPathOver || availability === 'expired') state = 'lp_step_expired';
  return state;
}

const DONE: Readonly<Record<string, (status: string, step: MasterLPStep) => boolean>> = {
  ASSESSMENT: (status) => status === 'PASSED',
  VORODEING: (status) => status === 'PASSED' || status.includes('COMPLETED'),
  TMS: (status) => status === 'PRESENT',
  LIBRARY: (status) => status === 'VIEWED',
  ASSIGNMENT: (status) => status === 'PASSED',
  LEARNINGPATH: (_, { ModuleScore }) => Number(ModuleScore) === 100,
  SURVEY: (_, { ModuleStatus, Condition }) => chkStepCompleted(ModuleStatus, Condition),
};

/** Completed by what its type calls so. */
export function chkLICompleted(step: MasterLPStep): boolean {
  const status = String(step.ModuleStatus ?? '').toUpperCase();
  return status === 'EQUIVALENTCOMPLETED' || !!DONE[step.Step]?.(status, step);
}

/** "1:02:05" from one hour on, else "02:05". */
export function secondsToHms(seconds: number): string {
  const two = (value: number) => String(value).padStart(2, '0');
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60];
  return [...(hours ? [two(hours)] : []), two(minutes), two(Math.floor(seconds % 60))].join(':');
}
