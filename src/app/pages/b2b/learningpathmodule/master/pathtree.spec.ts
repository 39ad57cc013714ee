import type { MasterLearningPath, MasterLPStep } from '../../../../learning/path/learningpath';
import { PathReports } from './pathreports';
import { allNodes, chkStepCompleted, nextNode, pathTree, readablePath } from './pathtree';
import { viewOfStep } from './stepview';
import { getLPParams, secondsToHms } from './steptile';

const step = (ModuleID: number, ModuleStatus: string, fields: Partial<MasterLPStep> = {}) =>
  ({
    ModuleID,
    ModuleStatus,
    Step: 'VORODEING',
    Condition: 'COMPLETED',
    Availability: 'Launch',
    ...fields,
  }) as MasterLPStep;
const nested = (ModuleID: number, ModuleScore: number) =>
  step(ModuleID, '', { Step: 'LearningPath', Condition: 80, ModuleScore });
const path = (Ref_LearningPath_ID: number, StepDetails: MasterLPStep[], Percentage = 0) =>
  ({ Ref_LearningPath_ID, StepDetails, Percentage }) as Partial<MasterLearningPath> as MasterLearningPath;
const now = 'In Progress';

it.each([
  ['NOT STARTED', 'Failed', {}, true],
  ['FAILED/PASSED', 'Failed', {}, true],
  ['COMPLETED', now, {}, false],
  ['COMPLETED', '', {}, true],
  ['', now, {}, true],
  ['FEEDBACK SUBMITTED', 'Completed', { FeedBack: 'Pending' }, false],
  ['FEEDBACK SUBMITTED', now, { FeedBack: 'Submitted' }, true],
  ['COMPLETED', now, { skip_If_Expire: true, Availability: 'Launch' }, false],
  ['COMPLETED', now, { skip_If_Expire: true, Availability: 'Expired' }, true],
  ['COMPLETED', now, { skip_If_Locked: true, Availability: 'LOCKED' }, true],
])('meets "%s" with "%s" and %o: %s', (Condition, status, fields, isMet) => {
  expect(chkStepCompleted(step(1, status, { Condition, ...fields }))).toBe(isMet);
});

it('opens the steps of nested paths in their order, and ends where a path holds itself', () => {
  const main = path(1, [step(11, 'Completed'), nested(2, 50), step(13, now)], 33);
  const inner = path(2, [step(21, 'Completed'), step(22, now), nested(2, 0)]);
  const shut = pathTree(main, new Map());
  expect(shut.map(({ linearActive }) => linearActive)).toEqual([true, true, false]);
  expect(nextNode(shut)?.step.ModuleID).toBe(2);

  const tree = pathTree(main, new Map([['2', inner]]));
  expect(
    allNodes(tree)
      .map(({ level, step }) => `${level}:${step.ModuleID}`)
      .join(' '),
  ).toBe('0:11 0:2 1:21 1:22 1:2 2:21 2:22 2:2 0:13');
  expect(nextNode(tree)).toMatchObject({ level: 1, pathId: 2, parentLPID: 2, step: { ModuleID: 22 } });
  expect(pathTree(path(1, undefined as never), new Map())).toEqual([]);
});

it('goes on with a step that asks for nothing, and with what is left of a path that is done', () => {
  const free = { Condition: 'NOT STARTED' };
  const main = path(1, [step(11, 'Not Started', free), step(12, 'Completed', free), nested(2, 80)], 33);
  const inner = path(2, [step(21, 'Completed'), step(22, now)], 50);
  const tree = pathTree(main, new Map([['2', inner]]));
  expect(nextNode(tree)?.step.ModuleID).toBe(11);
  expect(tree[2].children?.map(({ linearActive }) => linearActive)).toEqual([true, true]);
});

it('reports each change once, inner paths first', () => {
  const reports = new PathReports();
  const left = step(12, now, { StepNo: 2, skip_If_Locked: true, Availability: 'Locked' });
  const due = (status: string, score: number) => {
    const inner = path(2, [step(21, status, { StepNo: 1 })]);
    const main = path(1, [{ ...nested(2, score), StepNo: 1 }, left], score && 100);
    return reports.due(pathTree(main, new Map([['2', inner]]))).map(({ moduleId }) => moduleId);
  };
  // The percentage leaves it out: the server cannot know that nobody has to take it.
  expect(due(now, 0)).toEqual([12]);
  expect(due(now, 0)).toEqual([]);
  expect(due('Completed', 80)).toEqual([21, 2]);
  expect(due('Completed', 80)).toEqual([]);
});

it.each([
  [{ Availability: 'Locked' }, now, 'lp_locked'],
  [{}, now, 'lp_availablee'],
  [{ Availability: 'Locked' }, 'Completed', 'lp_done'],
  [{ Availability: 'Locked', IsTimedStep: true }, now, 'lp_timed'],
  [{ IsTemporaryLock: true }, 'Completed', 'lp_temp_locked'],
  [{ Availability: 'EXPIRED' }, 'Completed', 'lp_step_expired'],
])('shows a step with %o that is "%s" as %s', (fields, status, state) => {
  const [node] = pathTree(path(1, [step(1, status, fields)]), new Map());
  expect(getLPParams(node, false)).toBe(state);
});

it.each([
  ['11/05/2026', '1', true],
  ['12/05/2026', '1', false],
  ['04/06/2026', '1', false],
  ['04/06/2026', '3', true],
  ['2026/05/11', '2', true],
  ['NA', '1', false],
])('ends a step at the end of its last day: %s in format %s is over: %s', (ModuleExpiry, format, isOver) => {
  const ended = readablePath(path(1, [step(1, now, { ModuleExpiry })]), format, new Date(2026, 4, 12, 15));
  expect(ended.StepDetails[0].Availability === 'EXPIRED').toBe(isOver);
});

it.each([
  ['a free step before its turn', { Condition: 'NOT STARTED' }, 'Not Started', 2, 'OPENSAFTERTHESTEPBEFORE'],
  ['a free step in its turn', { Condition: 'NOT STARTED' }, 'Not Started', 1, ''],
  [
    'a free step that the server keeps locked',
    { Condition: 'NOT STARTED', Availability: 'Locked' },
    'Not Started',
    1,
    'LOCKEDFORNOW',
  ],
  [
    'a test without attempts left',
    { Step: 'ASSESSMENT', Condition: 'FAILED/PASSED', Availability: 'Locked' },
    'Failed',
    1,
    'ASSESSMENTISLOCKED',
  ],
  ['a course that was done before it was locked', { Availability: 'Locked' }, 'Completed', 2, ''],
])('opens %s, or says why not', (_, fields, status, at, reason) => {
  const rows = at === 1 ? [step(1, status, fields)] : [step(9, now), step(1, status, fields)];
  const view = viewOfStep(pathTree(path(1, rows), new Map())[at - 1], false);
  expect([view.canLaunch, view.reason]).toEqual([!reason, reason]);
});

it('reads seconds', () => {
  expect([3725, 600, 59, 0].map(secondsToHms)).toEqual(['01:02:05', '10:00', '00:59', '00:00']);
});
