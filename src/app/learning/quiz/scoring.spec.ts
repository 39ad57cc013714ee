import type { Quiz, QuizConfig } from './quiz';
import { hasReport, scoreOf, statusRequest, submittedQuiz } from './scoring';

const question = (id: number, isRight: boolean | undefined, score: number | string, fields: object = {}) => ({
  id,
  questionTypeId: 1,
  score,
  answered: isRight !== undefined,
  options: [
    { id: id * 10, isAnswer: true, selected: !!isRight },
    { id: id * 10 + 1, isAnswer: false, selected: isRight === false },
  ],
  ...fields,
});
const essay = (id: number, answered: boolean) => ({
  id,
  questionTypeId: 5,
  score: 5,
  answered,
  options: [{ id: id * 10, isAnswer: true, selected: answered, otherValue: answered ? 'Dear guest' : '' }],
});
const quizOf = (config: QuizConfig, ...questions: object[]) =>
  ({
    id: '7',
    config: {
      scoreDisplayType: 'Highest Score',
      passingScore: 60,
      displayResultType: 'Immediate',
      ...config,
    },
    questions,
  }) as unknown as Quiz;
const now = new Date(2026, 4, 12);

it.each<[string, QuizConfig, object[], string]>([
  ['enough', {}, [question(1, true, 3), question(2, false, '2')], 'passed 60'],
  ['too little', {}, [question(1, true, 2), question(2, undefined, 2)], 'failed 50'],
  ['no marks at all', {}, [question(1, true, 0)], 'failed 0'],
  ['a way of counting that nobody knows', { scoreDisplayType: 'Best' }, [question(1, true, 1)], 'failed 100'],
  ['no way of counting', { scoreDisplayType: '' }, [question(1, true, 1)], 'passed 100'],
  ['a text', {}, [question(1, true, 5), essay(2, true)], 'review 50'],
  ['a text, in an old quiz', { displayResultType: '' }, [essay(2, true)], 'review 0'],
  [
    'a later day',
    { displayResultType: 'Delayed', resultDateAndTime: '5/13/2026 3:00:00 PM' },
    [question(1, true, 1)],
    'review 100',
  ],
  [
    'a day that has come',
    { displayResultType: 'Delayed', resultDateAndTime: '5/11/2026 10:00:00 AM' },
    [question(1, true, 1)],
    'passed 100',
  ],
  ['no result', { displayResultType: 'NORESULT' }, [essay(1, true)], 'withheld 0'],
])('tells the learner how it went: %s', (_, config, questions, told) => {
  const { outcome, percentage } = scoreOf(quizOf(config, ...questions), now);
  expect(`${outcome} ${percentage}`).toBe(told);
});

it('asks each category for its own share', () => {
  const categories = [
    { id: 7, categoryOrComplexity: 'Category', cutOff: 50 },
    { id: 9, categoryOrComplexity: 'Category', cutOff: '100' },
    { id: 10, categoryOrComplexity: 'Category', cutOff: 50 },
    { id: 11, categoryOrComplexity: 'Category', cutOff: 0 },
  ];
  const of = (categoryId: number) => ({ categoryId });
  const quiz = quizOf(
    { categories, displayShowReport: true },
    question(1, true, 8, of(7)),
    question(2, true, 1, of(9)),
    question(3, false, 1, of(9)),
    question(4, true, 0, of(10)),
    question(5, true, 1, of(11)),
  );
  const score = scoreOf(quiz);
  expect([score.percentage, score.outcome]).toEqual([91, 'failed']);
  expect(statusRequest(quiz, '41', 65)).toMatchObject({
    score: 10,
    outOfMark: 11,
    status: 'Completed',
    totalDuration: '00:01:05',
    categoryCutOff: '7|8#8,9|1#2,',
  });
  expect([hasReport(quiz, score), hasReport(quiz, { ...score, outcome: 'review' })]).toEqual([true, false]);
});

it('hands in every text that a person marks, with all options', () => {
  const quiz = submittedQuiz(quizOf({}, question(1, undefined, 1), essay(2, true), essay(3, false)));
  const { answers, ...request } = statusRequest(quiz, '41', 0);
  expect(request).toEqual({
    assessmentId: 7,
    status: 'Under evaluation',
    score: 0,
    domainID: '41',
    totalDuration: '00:00:00',
    outOfMark: 11,
    assessmenttype: 'subjective',
    categoryCutOff: '',
  });
  expect(
    answers.map(({ questionId, selectedOptionID, option }) => [
      questionId,
      selectedOptionID,
      option[0].otherValue,
    ]),
  ).toEqual([
    [2, '20', 'Dear guest'],
    [3, '30', ' '],
  ]);
});
