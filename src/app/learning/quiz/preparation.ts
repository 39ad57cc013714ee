import { percentDecoded } from '../../../wire/escapes';
import { sameId } from '../courses/course';
import type { Quiz, QuizCategory, QuizConfig, QuizQuestion } from './quiz';
import { timingOf } from './timing';

/** The quiz as a new attempt shows it: in its order, and complete. Undefined when it holds no list of questions. */
export function preparedQuiz(source: unknown, random: () => number = Math.random): Quiz | undefined {
  const quiz = source as Quiz | undefined;
  if (!Array.isArray(quiz?.questions)) return undefined;
  const { showClock, ...settings }: QuizConfig = quiz.config ?? {};
  // No time at all stands for as much as the learner likes.
  const isTimed =
    showClock && !(timingOf({ showClock, ...settings }) === 'attempt' && !Number(settings.duration));
  const config: QuizConfig = { ...settings, showClock: isTimed };
  const questions = quiz.questions
    .filter((question) => question instanceof Object)
    .map((question: QuizQuestion) => ({
      ...question,
      name: withLetters(question.name),
      options: question.options ?? [],
    }));
  const mixed = config.shuffleQuestions ? shuffled(questions, random) : questions;
  const prepared = mixed.map((question) =>
    config.shuffleOptions && question.shuffleOptions !== false
      ? { ...question, options: shuffled(question.options, random) }
      : question,
  );
  return { ...quiz, config, questions: config.categoryGrouping ? grouped(prepared, config) : prepared };
}

const LETTERS = { 'lower-alpha': 'a', 'upper-alpha': 'A', 'lower-roman': 'i', 'upper-roman': 'I' };

/** Editors give lists their letters by a style, and the page takes no styles from markup. */
const withLetters = (markup?: string): string | undefined =>
  markup?.replace(
    /<ol\b(?=[^>]*list-style-type: *((low|upp)er-(alpha|roman)))/g,
    (tag, letters: keyof typeof LETTERS) => `${tag} type="${LETTERS[letters]}"`,
  );

/** Every order is as likely as any other. */
function shuffled<T>(list: readonly T[], random: () => number): readonly T[] {
  const mixed = [...list];
  for (let last = mixed.length - 1; last > 0; last--) {
    const other = Math.floor(random() * (last + 1));
    [mixed[last], mixed[other]] = [mixed[other], mixed[last]];
  }
  return mixed;
}

/** Category after category. Questions of none of them are no part of the attempt. */
const grouped = (questions: readonly QuizQuestion[], config: QuizConfig): readonly QuizQuestion[] =>
  categoriesOf(config).flatMap(({ id }) => questions.filter(({ categoryId }) => sameId(categoryId, id)));

/** In their order, without the levels of difficulty, which stand in the same list. */
export const categoriesOf = ({ categories }: QuizConfig): readonly QuizCategory[] =>
  (categories ?? [])
    .filter(({ categoryOrComplexity }) => categoryOrComplexity !== 'Complexity')
    .toSorted((one, other) => Number(one.sequence) - Number(other.sequence));

export const nameOfCategory = (
  { categories }: QuizConfig,
  id: unknown,
  kind: 'Category' | 'Complexity',
): string => categories?.find((one) => sameId(one.id, id) && one.categoryOrComplexity === kind)?.name ?? '';

const DURATION_LINE = '<li>The total duration of the Assessment is {{assess_duration}} minutes.</li>';
const CERTIFICATE_LINE = '<li>You will be awarded with certificate on passing the Assessment.</li>';

/** What the learner reads before the start: markup. Organisations write it, and the server knows these lines too. */
export function instructionsOf({ IsCertificate, config, questions }: Quiz): string {
  const minutes = minutesOf(config, questions.length);
  const text = percentDecoded(config.instruction ?? '')
    .replace('{{assess_passing_percentage}}', () => String(config.passingScore ?? ''))
    .replace('{{assess_totalquestions}}', String(questions.length))
    .replace(minutes ? '{{assess_duration}}' : DURATION_LINE, minutes ? String(minutes) : '');
  const hasNone = ['', '0', 'false'].includes(String(IsCertificate ?? ''));
  return hasNone ? text.replace(CERTIFICATE_LINE, '') : text;
}

function minutesOf(config: QuizConfig, questions: number): number {
  const { TimeBaseAssessment: base, duration, assessmentQuestiontime } = config;
  if (!base || base === 'no') return Number(duration) || 0;
  if (base !== 'fixed') return 0;
  const seconds = (Number(assessmentQuestiontime) || 0) * questions;
  return Math.round(seconds / 6) / 10;
}
