import { CalculateTotalTime, outcomeOf, type Standing } from './attemptrules';

const row = { courseID: 7, TotalTime: '00:10:50', SuspendData: 'half' };
const outcome = (before: Partial<Standing>, values: Record<string, string>) =>
  outcomeOf({
    owner: { user: '41', domain: '12' },
    courseID: 7,
    session: 1,
    before: { row, status: 'In Progress', score: '-', attempts: '', completed: '', ...before },
    values,
    at: Date.UTC(2024, 2, 7, 9, 5),
  });
const ends = (lesson_status: string) => ({ 'cmi.core.lesson_status': lesson_status });

it.each([
  ['In Progress', 'passed', 'Completed', 'Passed', '03/07/2024 09:05'],
  ['In Progress', 'completed', 'Completed', 'Completed', '03/07/2024 09:05'],
  ['In Progress', 'failed', 'In Progress', 'Failed', ''],
  ['In Progress', 'incomplete', 'In Progress', 'In Progress', ''],
  ['Completed', 'failed', 'Completed', 'Passed', 'before'],
  ['Equivalent Completed', 'incomplete', 'Completed', 'Completed', 'before'],
])('a course that was "%s" and ends "%s" is "%s"', (before, lesson, shown, reached, completed) => {
  const { course, status } = outcome({ status: before, completed: 'before' }, ends(lesson));
  expect([course.courseStatus, status.Course_Status, status.CourseCompletion_Date]).toEqual([
    shown,
    reached,
    completed,
  ]);
});

it.each([
  ['-', undefined, '-', '-', ''],
  ['-', '40', '40', '40', '1'],
  ['90', '100', '100', '100', '1'],
  ['90', '80', '90', '80', '1'],
  ['90', 'abc', '90', 'abc', '1'],
])('after %s points and a session with %s the best are %s', (before, raw, best, ofSession, attempts) => {
  const { session, status } = outcome({ score: before }, raw ? { 'cmi.core.score.raw': raw } : {});
  expect([status.RawScore, session.RawScore, status.AssessmentAttempts]).toEqual([best, ofSession, attempts]);
});

it('keeps what the course did not set, and the answers apart', () => {
  const answer = { 'cmi.interactions.0.id': 'q1' };
  const values = { 'cmi.core.session_time': '0000:05:30.25', 'cmi.core.score.min': '0', ...answer };
  const { answers, row: now } = outcome({}, values);
  expect(now).toMatchObject({
    SuspendData: 'half',
    SessionTime: '00:05:30',
    TotalTime: '00:16:20',
    IsSyn: '0',
  });
  expect(answers).toEqual(answer);
});

it.each([
  ['0000:59:30.00', '00:00:45.50', '01:00:15'],
  ['', 'null', '00:00:00'],
  ['5', '00:00:10', '05:00:10'],
  ['99:59:59', '00:00:01', '100:00:00'],
  ['NaN:NaN:NaN', '00:00:10', '00:00:10'],
])('%s and %s make %s', (total, session, sum) => expect(CalculateTotalTime(total, session)).toBe(sum));
