/* The ten statements of page 010101-101-a. Answer 1 is "personal data", 2 is "not personal data". */

interface Statement {
  /**
   * Place in the list, counted from 1. It is shown to the learner and becomes part of the name of
   * the feedback sound, so moving a row also changes which sound belongs to it.
   */
  questionId: number;
  /**
   * Inserted as markup, which is why apostrophes and quotes are written as entities. The reason
   * goes through setText and uses plain characters.
   */
  questionText: string;
  questionAnswer: 1 | 2;
  /** What the feedback sound says after its verdict. */
  reason: string;
}

/**
 * "as const" keeps each answer as the literal 1 or 2; widened to number, it would not fit the type
 * of questionAnswer.
 */
const STATEMENTS: readonly Statement[] = (
  [
    [1, 'A customer&#39;s mobile number', 'It reaches one person.'],
    [1, 'The number plate of a visitor&#39;s car', 'The plate leads to its owner.'],
    [
      1,
      '&ldquo;Sam is off sick again&rdquo; in the team chat',
      'Health is personal data, and needs special care. Keep it out of the chat.',
    ],
    [1, 'A photo of the summer party', 'A face is as good as a name.'],
    [1, 'The list of who opened which door, and when', 'It shows where a person was.'],
    [2, 'How many people ate in the canteen on Monday', 'A total points to nobody.'],
    [2, 'The opening hours of your office', 'They are about the office, not about a person.'],
    [2, 'The address info@ of your company', 'Nobody in particular is behind it.'],
    [2, 'Next year&#39;s price list', 'It is confidential, but it is not about a person.'],
    [
      2,
      'The average age of two thousand employees',
      'An average over so many people points to none of them.',
    ],
  ] as const
).map(([questionAnswer, questionText, reason], n) => ({
  questionId: n + 1,
  questionText,
  questionAnswer,
  reason,
}));
