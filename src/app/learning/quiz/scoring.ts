import { secTOhhmmss } from '../../../wire/times';
import { type Id, sameId } from '../courses/course';
import { fromMonthFirst, readDate } from '../dates';
import { isCorrect, isEssay } from './answers';
import type { AssessmentStatusRequest, Quiz, QuizConfig, QuizQuestion } from './quiz';

export interface CategoryScore {
  readonly categoryId: Id;
  readonly score: number;
  readonly categoryWisePercentage: number;
  readonly categoryTotalMarks: number;
  readonly assessmentStatus: 'Completed' | 'Inprogress';
}

export interface Score {
  readonly correct: number;
  readonly wrong: number;
  readonly marks: number;
  readonly totalMarks: number;
  readonly percentage: number;
  /** Those that need a share of their own. */
  readonly categories: readonly CategoryScore[];
  /** What the learner is told. The server decides what counts. */
  readonly outcome: 'passed' | 'failed' | 'review' | 'withheld';
}

const DISPLAY_TYPES = ['First Attempt Score', 'Highest Score', 'Latest Attempt Score', 'Average Score'];

export function scoreOf({ config, questions }: Quiz, now = new Date()): Score {
  const answered = questions.filter((question) => question.answered && !isEssay(question));
  const correct = answered.filter(isCorrect);
  const marks = sumOf(correct);
  const totalMarks = sumOf(questions);
  const percentage = percentageOf(marks, totalMarks);
  const categories = (config.categories ?? []).flatMap((category): CategoryScore[] => {
    const { id, categoryOrComplexity, cutOff } = category;
    const isOf = ({ categoryId }: QuizQuestion) => sameId(categoryId, id);
    const total = sumOf(questions.filter(isOf));
    if (categoryOrComplexity !== 'Category' || !(Number(cutOff) > 0) || !total) return [];
    const score = sumOf(correct.filter(isOf));
    const percentage = percentageOf(score, total);
    return [
      {
        categoryId: id,
        score,
        categoryWisePercentage: percentage,
        categoryTotalMarks: total,
        assessmentStatus: percentage >= Number(cutOff) ? 'Completed' : 'Inprogress',
      },
    ];
  });
  const isPassed =
    (!config.scoreDisplayType || DISPLAY_TYPES.includes(config.scoreDisplayType)) &&
    percentage >= Number(config.passingScore ?? 0) &&
    categories.every(({ assessmentStatus }) => assessmentStatus === 'Completed');
  return {
    correct: correct.length,
    wrong: answered.length - correct.length,
    marks,
    totalMarks,
    percentage,
    categories,
    outcome: pendingOf(config, questions.some(isEssay), now) ?? (isPassed ? 'passed' : 'failed'),
  };
}

/** Why the learner is not told yet how it went. */
function pendingOf(config: QuizConfig, hasEssay: boolean, now: Date): 'review' | 'withheld' | undefined {
  const { displayResultType, resultDateAndTime } = config;
  if (displayResultType === 'NORESULT') return 'withheld';
  const declared = readDate(fromMonthFirst(resultDateAndTime));
  const isDue = displayResultType !== 'Delayed' || (!!declared && declared <= now);
  return hasEssay || !isDue ? 'review' : undefined;
}

/** Whether the learner may see which answers were right. */
export const hasReport = ({ config }: Quiz, { outcome }: Score): boolean =>
  ['passed', 'failed'].includes(outcome) &&
  /^(true|yes|1)$/i.test(String(config.displayResultType ? config.displayShowReport : config.isShowReport));

/**
 * What the server is told of the attempt. What was typed or matched it reads in the saved attempt, unless a person has to
 * mark it or `isSaved` says that the server does not have it.
 */
export function statusRequest(
  quiz: Quiz,
  domainID: string,
  seconds: number,
  isSaved = true,
): AssessmentStatusRequest {
  const { marks, totalMarks, categories } = scoreOf(quiz);
  const hasEssay = quiz.questions.some(isEssay);
  return {
    answers: quiz.questions
      .filter(({ answered }) => answered)
      .map(({ id, options }) => ({
        questionId: id,
        answered: true,
        selectedOptionID: options.flatMap(({ id, selected }) => (selected ? id : [])).join(','),
        option: hasEssay || !isSaved ? options : [],
      })),
    assessmentId: Number(quiz.id),
    status: hasEssay ? 'Under evaluation' : 'Completed',
    score: marks,
    domainID,
    totalDuration: secTOhhmmss(seconds),
    outOfMark: totalMarks,
    assessmenttype: hasEssay ? 'subjective' : 'objective',
    categoryCutOff: categories
      .map(({ categoryId, score, categoryTotalMarks }) => `${categoryId}|${score}#${categoryTotalMarks},`)
      .join(''),
  };
}

/** Adds what the quiz is worth now to its history, which is kept with it. */
export function withHistory(quiz: Quiz): Quiz {
  const entry = { attemptId: 0, score: scoreOf(quiz).marks, Lock: false, attempt: 2, status: '' };
  const attemptHistory = [...(quiz.config.attemptHistory ?? []), entry];
  return { ...quiz, config: { ...quiz.config, attemptHistory } };
}

/** The quiz as it is submitted: texts that a person marks count as answered, also empty ones. */
export const submittedQuiz = (quiz: Quiz): Quiz => ({
  ...quiz,
  questions: quiz.questions.map((question) =>
    isEssay(question)
      ? {
          ...question,
          answered: true,
          options: question.options.map((option) =>
            option.selected ? option : { ...option, selected: true, otherValue: ' ' },
          ),
        }
      : question,
  ),
});

const sumOf = (questions: readonly QuizQuestion[]): number =>
  questions.reduce((sum, { score }) => sum + (Number(score) || 0), 0);

const percentageOf = (marks: number, total: number): number =>
  total ? Math.round((marks * 100) / total) : 0;
