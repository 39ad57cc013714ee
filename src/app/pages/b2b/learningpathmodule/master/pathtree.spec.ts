import type { MasterLearningPath, MasterLPStep } from '../../../../learning/path/learningpath';
import { PathReports } from './pathreports';
import { allNodes, nextNode, pathTree, readablePath } from './pathtree';
import { documentsOf, nameOf, splitRatings, viewOfStep } from './stepview';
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
const path = (
  Ref_LearningPath_ID: number,
  StepDetails: MasterLPStep[],
  Percentage = 0,
  dateFormat = '1',
  today = new Date(),
) => {
  const row = { Ref_LearningPath_ID, StepDetails, Percentage } as Partial<MasterLearningPath>;
  return readablePath(row as MasterLearningPath, dateFormat, today);
};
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
  const [node] = pathTree(path(1, [step(1, status, { Condition, ...fields })]), new Map());
  expect(node.isStepCompleted).toBe(isMet);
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
  const main = path(1, [step(11, 'Not Started', free), step(12, now), nested(2, 80), nested(3, 0)], 33);
  const inner = path(2, [step(21, 'Completed'), step(22, now)], 50);
  const tree = pathTree(main, new Map(['2', '3'].map((id) => [id, inner])));
  expect(nextNode(tree)?.step.ModuleID).toBe(11);
  expect(tree[2].children?.map(({ linearActive }) => linearActive)).toEqual([true, true]);
  expect(tree[3].children?.map(({ linearActive }) => linearActive)).toEqual([false, false]);

  const nextAfter = (begun: number) => {
    const rows = [21, 22, 23].map((id, at) => step(id, at < begun ? now : 'Not Started', free));
    const open = new Map([['2', path(2, [...rows, step(24, 'Not Started')])]]);
    return nextNode(pathTree(path(1, [nested(2, 0)]), open))?.step.ModuleID;
  };
  expect([0, 1, 2, 3].map(nextAfter)).toEqual([21, 22, 23, 24]);
});

it.each([
  ['an open path', {}, 21],
  ['a path that asks for nothing', { Condition: '' }, 21],
  ['a path that opens by itself', { Availability: 'Locked', IsTimedStep: true }, 2],
  ['a path that is locked for a while', { IsTemporaryLock: true }, 2],
  ['a path that has ended, and may be left out', { Availability: 'Expired', skip_If_Expire: true }, 3],
])('leads into a nested path only where that is open: %s', (_, fields, next) => {
  const main = path(1, [{ ...nested(2, 0), ...fields }, step(3, 'Not Started')]);
  const tree = pathTree(main, new Map([['2', path(2, [step(21, 'Not Started')])]]));
  expect(nextNode(tree)?.step.ModuleID).toBe(next);
  expect(viewOfStep(tree[0].children![0], false).canLaunch).toBe(next === 21);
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
  ['1900-01-01', '1', false],
])('ends a step at the end of its last day: %s in format %s is over: %s', (ModuleExpiry, format, isOver) => {
  const ended = path(1, [step(1, now, { ModuleExpiry })], 0, format, new Date(2026, 4, 12, 15));
  expect(ended.StepDetails[0].Availability === 'EXPIRED').toBe(isOver);
});

it.each([
  ['04/06/2026', '1'],
  ['2026/06/04', '2'],
  ['06/04/2026', '3'],
  ['2026-06-04T00:00:00', '3'],
])('reads %s in format %s', (ExpiryDate, format) => {
  expect(readablePath({ ExpiryDate } as MasterLearningPath, format).ExpiryDate).toBe('04/06/2026');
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
  [
    'a test that was taken before its turn',
    { Step: 'ASSESSMENT', Condition: 'PASSED' },
    'Failed',
    2,
    'OPENSAFTERTHESTEPBEFORE',
  ],
  ['a course that was done before it was locked', { Availability: 'Locked' }, 'Completed', 2, ''],
])('opens %s, or says why not', (_, fields, status, at, reason) => {
  const rows = at === 1 ? [step(1, status, fields)] : [step(9, now), step(1, status, fields)];
  const view = viewOfStep(pathTree(path(1, rows), new Map())[at - 1], false);
  expect([view.canLaunch, view.reason]).toEqual([!reason, reason]);
});

const feedback = { Condition: 'FEEDBACK SUBMITTED', FeedBack: 'Pending', FeedBackID: 1 };

it.each([
  ['done', { Step: 'vorodeing' }, 'completed', 'completed', undefined, 'OPENAGAIN', false],
  [
    'begun, which is enough',
    { Condition: 'Not Started' },
    now,
    'completed',
    'INPROGRESS',
    'OPENAGAIN',
    false,
  ],
  ['a course that lacks feedback', feedback, 'Completed', 'in-progress', 'COMPLETED', 'OPENAGAIN', true],
  [
    'a course that nobody asks about',
    { ...feedback, FeedBackID: '0' as never },
    'Completed',
    'in-progress',
    'COMPLETED',
    '',
    false,
  ],
  ['a course that will need feedback', feedback, now, 'in-progress', undefined, '', false],
  [
    'a test that is being marked',
    { Step: 'Assessment', Condition: 'PASSED' },
    'Under evaluation',
    'in-progress',
    'UNDEREVALUATION',
    'TAKETESTAGAIN',
    false,
  ],
])('says of a step what is true: %s', (_, fields, written, status, mark, again, needsFeedback) => {
  const [node] = pathTree(path(1, [step(1, written, fields)]), new Map());
  const view = viewOfStep(node, false);
  expect({ ...view, mark: view.mark?.name }).toMatchObject({ status, mark, again, needsFeedback });
});

it('lists the documents of a step, as far as they have an address', () => {
  const DocumentUrl = [
    { StepNo: '2', DocumentUrl: '/a.pdf' },
    { StepNo: 2 },
    { StepNo: 1, DocumentUrl: '/b.pdf' },
  ];
  const read = {
    ...path(1, [step(1, now, { StepNo: 1 }), step(2, now, { StepNo: 2 })]),
    DocumentUrl,
  } as never;
  expect(documentsOf(pathTree(read, new Map())[1], read)).toEqual([DocumentUrl[0]]);
});

it.each([
  ['/docs/House%20rules.pdf', 'House rules.pdf'],
  ['\\Docs\\House rules.pdf', 'House rules.pdf'],
  ['https://www.example.com/', 'www.example.com'],
])('calls %s %s', (address, name) => expect(nameOf(address)).toBe(name));

const option = (stars: number, RatingID: number) => ({
  RatingID,
  RatingOptionID: stars,
  RatingOptionValue: `${stars}`,
  RatingOptionSequence: stars,
});

it.each([
  ['is one of the choices', 82, []],
  ['has a row of its own', 7, [option(2, 7)]],
])('offers each number of stars once, where what a step got %s', (_, ModuleRatingID, more) => {
  const choices = [1, 2, 3].map((stars) => option(stars, 80 + stars));
  const rated = path(1, [step(1, 'Completed', { ModuleRatingID })]);
  const { given, options } = splitRatings({ ...rated, RatingOption: [...more, ...choices] });
  expect([given.get(ModuleRatingID), options]).toEqual([2, choices]);
});

it('reads seconds', () => {
  expect([3725, 600, 59, 0].map(secondsToHms)).toEqual(['01:02:05', '10:00', '00:59', '00:00']);
});
