import type { LearningPathStep } from './learningpath';
import { checkIfStepAlreadyCompleted, comparable, stepDetails, walkPath, withDoneCourses } from './pathsteps';

const step = (LP_STEP_NO: number, LP_STEP: string, StepDetails = '[{"CourseID":1}]') =>
  ({ LP_STEP_NO, LP_STEP, StepDetails }) as LearningPathStep;
const courses = (count: number) => Array.from({ length: count }, (_, at) => step(at + 1, 'Vorodeing'));

it.each([
  [courses(4), 50, ['completed_stages', 'completed_stages', 'LPactive_stage', ''], 3],
  // A third is 33 percent: the server rounds down too.
  [courses(3), 33, ['completed_stages', 'LPactive_stage', ''], 2],
  [courses(2), 100, ['completed_stages', 'completed_stages'], 0],
  // The library step does not bar the way to the test behind it.
  [
    [step(1, 'VORODEING'), step(2, 'LIBRARY'), step(3, 'ASSESSMENT')],
    33,
    ['completed_stages', 'completed_stages', 'LPactive_stage'],
    3,
  ],
  [
    [step(1, 'VORODEING', '[{"CourseID":'), step(2, 'VORODEING')],
    50,
    ['completed_stages', 'LPactive_stage'],
    2,
  ],
] as const)('shows how far a path is (case %#)', (rows, percent, classes, current) => {
  const { steps, bubblePosition } = walkPath(rows, percent);
  expect(steps.map(({ stepCSS }) => stepCSS)).toEqual(classes);
  expect(bubblePosition).toBe(current);
});

it('says of each step what is known', () => {
  const rows = [
    step(1, 'Vorodeing'),
    step(2, 'LIBRARY'),
    step(3, 'LIBRARY', '[{"Attended":""}]'),
    step(4, 'SURVEY', '[{"Attended":1}]'),
    step(5, 'ASSESSMENT', '[{"Assessment_Status":"Not Started"}]'),
  ];
  const states = (percent: number) => walkPath(rows, percent).steps.map(({ state }) => state);
  expect(states(40)).toEqual(['completed', undefined, 'not-started', 'completed', 'not-started']);
  expect(new Set(states(100))).toEqual(new Set(['completed']));
});

it.each([
  [33, ['Completed', '', ''], 66],
  // The server may weigh steps. What it said stands while nothing was done.
  [50, ['Completed', 'Completed', ''], 50],
  // The second was let pass, and counted before it was done.
  [100, ['Completed', '', 'Completed'], 100],
])('counts what was done off line: %s percent, %j', (Percentage, states, now) => {
  const rows = states.map((Course_Status, at) => ({
    ...step(at + 1, 'VORODEING', JSON.stringify([{ CourseID: at + 1, Course_Status }])),
    CONDITION: 'COMPLETED',
    Percentage,
  }));
  const [first] = withDoneCourses(rows, [{ id: 2 }]);
  expect(first.Percentage).toBe(now);
});

it('reads a course whose description breaks the text around it', () => {
  const StepDetails = `[{"CourseID":7,"Description":"Say "hello",
    then {wait}","Course_Keyword":"knots,
    ropes","Course_Status":"Completed"}]`;
  expect(stepDetails({ StepDetails })).toMatchObject([{ CourseID: 7, Course_Status: 'Completed' }]);
  expect(stepDetails({ StepDetails: '{"Message":"none"}' })).toEqual([{}]);
});

it.each([
  ['COMPLETED', 'Completed', true],
  ['Not Started', 'In Progress', true],
  ['In Progress', 'Not Started', false],
  ['COMPLETED', 'In Progress', false],
  ['COMPLETED', undefined, true],
  ['COMPLETED', 'Equivalent Completed', true],
])('a step that asks for "%s" is met by "%s": %s', (condition, status, isMet) => {
  expect(checkIfStepAlreadyCompleted(comparable(condition), comparable(status))).toBe(isMet);
});
