import type { QuizConfig, QuizQuestion } from './quiz';

/** What a clock runs for. */
export function timingOf(config: QuizConfig): 'attempt' | 'question' | undefined {
  const { showClock, displayResultType, TimeBaseAssessment: base } = config;
  if (!showClock) return undefined;
  if (displayResultType && (base === 'fixed' || base === 'question level')) return 'question';
  return !displayResultType || base === 'no' ? 'attempt' : undefined;
}

/** Shorter times of a question's own stand for none. */
const SHORTEST = 5;

/** The time that a question has; 0 for any. */
export function secondsOf(
  { TimeBaseAssessment: base, ...config }: QuizConfig,
  question: QuizQuestion,
): number {
  const own = base === 'question level' ? Number(question.Question_time) || 0 : 0;
  return own >= SHORTEST ? own : Number(config.assessmentQuestiontime) || 0;
}

/** Counts whole seconds by a clock that nobody can set. The first second is for looking at the question. */
export class Stopwatch {
  private readonly start = performance.now();

  get seconds(): number {
    return Math.max(0, Math.floor((performance.now() - this.start) / 1000) - 1);
  }
}
