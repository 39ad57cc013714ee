import type { QuizQuestion } from './quiz';

/** Blanks don't count. */
export const charactersOf = (text: string): number => text.replace(/[\s\u200b]/g, '').length;

/** How long a typed answer is, against what it should be. */
export function lengthOf({ Question_minLength, Question_maxLength }: QuizQuestion, count = 0) {
  const least = Number(Question_minLength) || 0;
  const most = Number(Question_maxLength) || 0;
  const key = count < least ? 'LENGTHATLEAST' : most ? 'LENGTHATMOST' : '';
  return { count, least, most, key, isTooLong: !!most && count > most };
}
