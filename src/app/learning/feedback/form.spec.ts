import { askedQuestions, encodedAnswers } from './form';

const ask = (Ref_CQM_ID: number, QuestionType: string, Feedback_CategoryName: string) => ({
  Ref_CQM_ID,
  QuestionType,
  Feedback_Question: 'How was it?',
  Feedback_CategoryName,
  CategoryViewOnFeedback: true,
});

it('asks and answers every question of every row, in their order', () => {
  const FeedbackRating = [{ Ref_FRT_ID: 3, FRating_DisplayValue: 'Good' }];
  const questions = askedQuestions([
    {
      FeedbackForm: [ask(11, 'Objective', 'Course'), { ...ask(13, 'Text', 'Course'), IsMandatory: true }],
      FeedbackRating,
    },
    {
      FeedbackForm: [
        { ...ask(12, 'Objective', 'Trainer'), CategoryViewOnFeedback: false },
        ask(14, 'Text', 'Room'),
      ],
      FeedbackRating,
    },
  ]);
  expect(questions.map(({ category, isNeeded }) => [category, isNeeded])).toEqual([
    ['Course', true],
    [undefined, true],
    [undefined, true],
    ['Room', false],
  ]);
  const answers = [
    { text: '3', isTouched: true },
    { text: '', isTouched: true },
    { text: '5', isTouched: true },
    { text: '', isTouched: false },
  ];
  expect(encodedAnswers(questions, answers)).toEqual({
    ratingValue: '11#3#|12#5#|',
    answerText: '13##|14#0#|',
  });
  expect(askedQuestions([{ FeedbackForm: null }])).toEqual([]);
});
