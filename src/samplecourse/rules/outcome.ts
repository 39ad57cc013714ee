import type { Flags } from './progress.ts';

/** What the host is told about the course now; undefined leaves its status as it is. */
export function lessonStatus(course: {
  readonly courseType: string;
  readonly passingScore: string;
  readonly failedStatus: string;
  /** Result of the latest attempt of this visit, below 0 before any. */
  readonly percentage: number;
  readonly flags: Flags;
}): 'passed' | 'failed' | 'completed' | undefined {
  if (course.courseType !== 'Assessment')
    return course.flags.flat(2).join().includes('0') ? undefined : 'completed';
  if (course.percentage >= Number(course.passingScore)) return 'passed';
  return course.percentage >= 0 && course.failedStatus === 'true' ? 'failed' : undefined;
}

/** The score to write after an attempt; undefined writes none. */
export function scoreToWrite(scoreType: string, stored: string, percentage: number): number | undefined {
  if (scoreType === 'latest') return percentage;
  if (scoreType !== 'highest' || Number.isNaN(Number(stored))) return undefined;
  return Math.max(Number(stored), percentage);
}

/** Right answers in percent of the questions asked. */
export function percentRight(right: number, asked: number): number {
  return Math.round((right * 100) / asked);
}
