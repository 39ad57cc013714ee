import { instructionsOf, preparedQuiz } from './preparation';
import type { Quiz, QuizConfig } from './quiz';

const question = (id: number, fields: object = {}) => ({
  id,
  options: [{ id: 1 }, { id: 2 }, { id: 3 }],
  ...fields,
});
const quizOf = (config: object, questions: unknown = [question(1), question(2), question(3)]) =>
  ({ id: 7, config, questions }) as Quiz;
const idsOf = (list: readonly { readonly id: unknown }[] = []) => list.map(({ id }) => id).join('');

it.each([undefined, 'text', {}, { questions: null }])('takes %o for no quiz', (source) => {
  expect(preparedQuiz(source)).toBeUndefined();
});

it('mixes questions and options where it may, each order as likely as any other', () => {
  const config = { shuffleQuestions: true, shuffleOptions: true };
  const questions = [question(1), question(2, { shuffleOptions: false }), question(3)];
  const counts = new Map<string, number>();
  for (let n = 0; n < 1200; n++) {
    const quiz = preparedQuiz(quizOf(config, questions));
    const order = idsOf(quiz?.questions);
    counts.set(order, (counts.get(order) ?? 0) + 1);
    expect(idsOf(quiz?.questions.find(({ id }) => id === 2)?.options)).toBe('123');
  }
  expect(counts.size).toBe(6);
  expect(Math.min(...counts.values())).toBeGreaterThan(120);
  expect(idsOf(questions)).toBe('123');
});

it('keeps the letters of lists, which questions speak of', () => {
  const name = '<ol><li>Vest</li></ol><ol start="2" style="color: red; list-style-type:upper-roman;">';
  const [asked] = preparedQuiz(quizOf({}, [question(1, { name })]))!.questions;
  expect(asked.name).toBe(name.replace('<ol start', '<ol type="I" start'));
});

it('groups by category in the order of its numbers, and leaves out what belongs to none', () => {
  const categories = [
    { id: 5, sequence: '10' },
    { id: 6, sequence: '9' },
    { id: 8, sequence: '1', categoryOrComplexity: 'Complexity' },
  ];
  const questions = [5, 6, 8, 5, 99].map((categoryId, index) => question(index + 1, { categoryId }));
  const quiz = preparedQuiz(quizOf({ categoryGrouping: true, categories }, questions));
  expect(idsOf(quiz?.questions)).toBe('214');
});

const duration = '<li>The total duration of the Assessment is {{assess_duration}} minutes.</li>';
const certificate = '<li>You will be awarded with certificate on passing the Assessment.</li>';
it.each<[string, QuizConfig, unknown, string]>([
  ['whole', { TimeBaseAssessment: 'no', duration: 20 }, 1, 'is 20 minutes.</li>' + certificate],
  ['fixed', { TimeBaseAssessment: 'fixed', assessmentQuestiontime: '50' }, 0, 'is 2.5 minutes.</li>'],
  ['question level', { TimeBaseAssessment: 'question level', duration: 20 }, '', '3 of 80%'],
  ['untimed', { duration: 0 }, false, '3 of 80%'],
])('fills in the instructions: %s', (_, config, IsCertificate, end) => {
  const text = `{{assess_totalquestions}} of {{assess_passing_percentage}}%${duration}${certificate}`;
  const quiz = quizOf({ ...config, passingScore: 80, instruction: encodeURIComponent(text) });
  const instructions = instructionsOf({ ...quiz, IsCertificate } as Quiz);
  expect(instructions.startsWith('3 of 80%')).toBe(true);
  expect(instructions.endsWith(end)).toBe(true);
});
