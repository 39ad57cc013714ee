import {
  answerIn,
  isCorrect,
  kindOf,
  letterOf,
  matchesOf,
  withChoice,
  withMatch,
  withoutMatch,
  withText,
  withTick,
} from './answers';
import type { QuizQuestion } from './quiz';

const question = (questionTypeId: number, ...options: object[]) =>
  ({
    id: 1,
    questionTypeId,
    options: options.map((option, index) => ({ id: index + 1, ...option })),
  }) as QuizQuestion;

it('keeps a choice, ticks and texts as the server reads them', () => {
  const one = withChoice(withChoice(question(1, { isAnswer: false }, { isAnswer: true }), 1), 2);
  expect(one.options.map(({ selected, otherValue }) => [selected, otherValue])).toEqual([
    [false, ''],
    [true, 2],
  ]);
  expect([one.answered, isCorrect(one)]).toEqual([true, true]);

  const right = { isAnswer: true };
  const several = withTick(withTick(question(2, right, right, { isAnswer: false }), 1, true), 2, true);
  expect(isCorrect(several)).toBe(true);
  expect(isCorrect(withTick(several, 3, true))).toBe(false);
  expect(withTick(withTick(several, 1, false), 2, false).answered).toBe(false);

  const text = withText(question(3, right, right), 2, 'door closed', 10);
  expect(text.options.map(({ selected }) => selected)).toEqual([false, true]);
  expect([text.answered, withText(text, 2, '  ', 0).answered]).toEqual([true, false]);
});

it.each([
  ['25 Minutes.', ['25', '25 minutes'], true],
  ['15', ['25', '25 minutes'], false],
  ['15', [4711], true],
  ['O’Brien “and sons”', [`O'Brien "and sons"`], true],
])('marks a typed text, where the quiz says what is right: %s of %j', (text, answerList, isRight) => {
  const asked = question(3, { isAnswer: true, answerList });
  expect(isCorrect(withText(asked, 1, text, text.length))).toBe(isRight);
});

it.each([true, null])(
  'marks what was matched by what belongs together, with a place marked %s',
  (isAnswer) => {
    const asked = question(
      4,
      { isLeft: true, isAnswer, answerList: [2] },
      { isLeft: false, isAnswer: false },
      { isLeft: false, isAnswer: null },
      // Nothing belongs there.
      { isLeft: true, isAnswer: false },
    );
    expect(isCorrect(withMatch(asked, 1, 2))).toBe(true);
    expect([isCorrect(withMatch(asked, 1, 3)), isCorrect(withMatch(withMatch(asked, 1, 2), 1, 3))]).toEqual([
      false,
      false,
    ]);
  },
);

it('reads nothing into a list that holds something else', () => {
  const list = { answerList: [{ answer: 'A' }] };
  const chosen = question(1, { isAnswer: false, ...list }, { isAnswer: true, ...list });
  expect(isCorrect(withChoice(chosen, 2))).toBe(true);
  const left = { isLeft: true, isAnswer: true, ...list };
  // The counterparts are no answers: nobody selects them.
  expect(isCorrect(withMatch(question(4, left, { isLeft: false }), 1, 2))).toBe(true);
});

it.each([
  ['moves', [{ isLeft: false }, { isLeft: false }], [[], [3]]],
  ['repeats, where there are too few', [{ isLeft: false }], [[3], [3]]],
])('matches: a counterpart %s', (_, counterparts, places) => {
  const left = { isLeft: true };
  const matched = withMatch(withMatch(question(4, left, left, ...counterparts), 1, 3), 2, 3);
  const lying = (question: QuizQuestion) =>
    question.options.slice(0, 2).map((option) => matchesOf(option).map(({ selectedId }) => selectedId));
  expect(lying(matched)).toEqual(places);
  expect(lying(withMatch(matched, 2, 3))).toEqual(places);
  const empty = withoutMatch(withoutMatch(withoutMatch(matched, 2, 3), 1, 3), 1, 3);
  expect([lying(empty), empty.answered]).toEqual([[[], []], false]);
});

it.each([
  [question(1), 'unknown'],
  [question(6, {}), 'essay'],
  [question(4, { isLeft: true }, { isLeft: false }), 'matching'],
  [question(9, {}), 'unknown'],
])('knows how to answer', (asked, kind) => {
  expect(kindOf(asked)).toBe(kind);
});

it('tells the answers in words', () => {
  const chosen = question(2, { name: '<b>Lid</b>', isAnswer: true, selected: true }, { isAnswer: true });
  const typed = question(3, { otherValue: '4 °C', selected: true, answerList: ['5', 'five'] });
  const left = { name: 'Red', isLeft: true, answerList: [3], otherValue: [{ selectedId: 2 }] };
  const matched = question(4, left, { name: 'Way out', isLeft: false }, { name: 'Fire', isLeft: false });
  const told = [chosen, typed, matched].map((one) => [answerIn(one, 'own'), answerIn(one, 'right')]);
  expect(told.map((both) => both.map((text) => text.replace(/[\u2068\u2069]/g, '|')))).toEqual([
    ['|A (Lid)|', '|A (Lid)|, |B|'],
    ['|4 °C|', '|5|'],
    ['|Red|: |Way out|', '|Red|: |Fire|'],
  ]);
});

it('names options beyond Z', () => {
  expect([0, 25, 26, 52].map(letterOf)).toEqual(['A', 'Z', 'AA', 'BA']);
});
