import type { LearningPathStep } from '../../../learning/path/learningpath';
import { closureKeys, pathHead, timelineOf } from './timeline';

const now = new Date(2026, 4, 12);
const step = (LP_STEP_NO: number, LP_STEP: string, fields: Partial<LearningPathStep> = {}) =>
  ({
    LP_STEP_NO,
    LP_STEP,
    IsEnrolled: 'YES',
    ExpiryDate: 'NA',
    StepDetails: '[{"Availability":"Launch"}]',
    ...fields,
  }) as LearningPathStep;
const four = (fields: Partial<LearningPathStep>) =>
  ['VORODEING', 'ASSESSMENT', 'VORODEING', 'TMS'].map((type, at) => step(at + 1, type, fields));

it.each([
  ['half done', { Percentage: 50 }, false, '1 completed,2 completed,3 in-progress,4 not-started', '1,2,3'],
  [
    'not joined',
    { Percentage: 50, IsEnrolled: 'NO' },
    false,
    '1 in-progress,2 not-started,3 not-started,4 not-started',
    '1',
  ],
  [
    'done by another',
    { IsEnrolled: 'NO', EquivalentStatus: 'Equivalent Completed' },
    true,
    '1 completed,2 completed,3 completed',
    '1,2,3',
  ],
  ['over', { Percentage: 25, ExpiryDate: '2026-05-11' }, true, '1 completed,2 in-progress,3 not-started', ''],
])('shows a path that is %s', (_, fields, isDetailed, stages, open) => {
  const { steps } = timelineOf(four(fields), isDetailed, now);
  expect(steps.map(({ row, stage }) => `${row.LP_STEP_NO} ${stage}`).join()).toBe(stages);
  expect(
    steps
      .filter(({ canOpen }) => canOpen)
      .map(({ row }) => row.LP_STEP_NO)
      .join(),
  ).toBe(open);
});

it('asks next for a step that was added or set back behind the learner', () => {
  const rows = ['Completed', 'NOTSTARTED', 'Completed', 'In Progress'].map((status, at) => {
    const StepDetails = JSON.stringify([{ Course_Status: status }]);
    return step(at + 1, 'VORODEING', { Percentage: 50, CONDITION: 'COMPLETED', StepDetails });
  });
  const { steps, bubblePosition } = timelineOf(rows, false, now);
  expect(steps.map(({ stage }) => stage)).toEqual(['completed', 'in-progress', 'completed', 'not-started']);
  expect(steps.map(({ canOpen }) => canOpen)).toEqual([true, true, true, true]);
  expect(bubblePosition).toBe(2);
});

it('leaves a training open until its last session was attended, and bars no way behind it', () => {
  const details = [
    [{ Attended: 1 }, { Attended: 0 }],
    ...['Completed', 'Completed', 'Not Started'].map((Course_Status) => [{ Course_Status }]),
  ];
  const rows = details.map((detail, at) =>
    step(at + 1, at ? 'VORODEING' : 'TMS', {
      Percentage: 50,
      CONDITION: at ? 'COMPLETED' : 'PRESENT',
      StepDetails: JSON.stringify(detail),
    }),
  );
  const { steps } = timelineOf(rows, false, now);
  expect(steps.map(({ stage }) => stage)).toEqual(['in-progress', 'completed', 'completed', 'not-started']);
  expect(steps.at(-1)?.canOpen).toBe(true);
});

it.each<[number, string[], number]>([
  [75, ['Completed', 'NOTSTARTED', 'In Progress', 'NOTSTARTED'], 4],
  [66, ['NOTSTARTED', 'In Progress', 'Completed'], 2],
  [0, ['Completed', 'NOTSTARTED'], 2],
])('finds at %i percent of %j the step to take now', (Percentage, states, current) => {
  const rows = states.map((status, at) => {
    const StepDetails = JSON.stringify([{ Course_Status: status }]);
    return step(at + 1, 'VORODEING', { Percentage, CONDITION: 'COMPLETED', StepDetails });
  });
  expect(timelineOf(rows, false, now)).toMatchObject({
    bubblePosition: current,
    steps: rows.map(() => ({ canOpen: true })),
  });
});

it('stops at what can be taken here, and counts nothing that nobody has recorded', () => {
  const types = ['VORODEING', 'SURVEY', 'LIBRARY', 'LEARNINGPATH'];
  const steps = (Percentage: number, StepDetails = '[{}]') =>
    timelineOf(
      types.map((type, at) => step(at + 1, type, { Percentage, StepDetails })),
      false,
      now,
    ).steps;
  const stages = (...of: Parameters<typeof steps>) => steps(...of).map(({ stage }) => stage);
  expect(stages(50)).toEqual(['completed', 'in-progress', 'in-progress', 'not-started']);
  expect(steps(50).every(({ canOpen }) => canOpen)).toBe(true);
  expect(stages(75, '[{"Attended":null}]')).toEqual(stages(75));
  // Also where the whole path was recognised, and nobody has opened its documents.
  for (const told of ['[{}]', '[{"Attended":""}]'])
    expect(stages(100, told)).toEqual(['completed', 'completed', 'completed', 'completed']);
  expect(stages(75, '[{"Attended":""}]')).toEqual(['completed', 'in-progress', 'in-progress', 'not-started']);
  expect(closureKeys(80)).toEqual([]);
});

const finished = { Percentage: 100, ISCERTIFICATE: 1, CompletionDate: '10/05/2026 04:40 PM' };

it.each([
  ['that is done', {}, {}, true],
  ['whose last step tells of it', { ISCERTIFICATE: 0, CompletionDate: 'NA' }, {}, true],
  ['that is half done', { Percentage: 50 }, { Percentage: 50 }, false],
  ['that gives none', { ISCERTIFICATE: 0 }, { ISCERTIFICATE: 0 }, false],
  ['without an end', {}, { CompletionDate: 'NA' }, false],
])('has a certificate of a path %s: %o, %o, %s', (_, first, last, isThere) => {
  const rows = four({ ...finished, ...first });
  const { completed, isCertificateAvailable } = timelineOf(
    [...rows.slice(0, -1), { ...rows[3], ...finished, ...last }],
    false,
    now,
  );
  expect(isCertificateAvailable).toBe(isThere);
  if (isThere) expect(completed).toBe(finished.CompletionDate);
});

it('names sides and conditions', () => {
  const done = four(finished);
  const { steps } = timelineOf(done, false, now);
  expect(steps.map(({ stepCSS }) => /--(right|left)/.exec(stepCSS)?.[1]).join()).toBe(
    'right,left,right,left',
  );
  expect(steps.map(({ stepCSS }) => stepCSS.endsWith('--first')).join()).toBe('true,false,false,false');
  expect(closureKeys('COMPLETED, Passed,whatever')).toEqual(['COMPLETED', 'PASSED']);
  expect(pathHead(done, now)).toMatchObject({ percent: 100, expiryFlag: false });
});
