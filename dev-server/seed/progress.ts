import { daysFromToday } from '../times.ts';

/** What the server keeps of a learner's work on a course. */
export type Progress = {
  status: 'NOTSTARTED' | 'In Progress' | 'Completed' | 'Equivalent Completed';
  score: string;
  assessmentAttempts: number;
  /** Seconds of each session. A session is reported several times, with a growing time. */
  readonly sessions: Map<string, number>;
  lastOpened?: Date;
  completed?: Date;
  /** When the organisation last had the learner begin anew. */
  setBack?: Date;
  /** Play head of a film, as HH:MM:SS. */
  position: string;
  /** The SCORM attempt in which the learner last moved, the data-model values that it left, and when that was. */
  attempt: number;
  values: Record<string, string>;
  moved?: Date;
  /** When that attempt began, or a phone's session that came after it. */
  began?: Date;
  /** Each attempt's beginning, and the place that it named last. */
  readonly opened: Map<number, { readonly at: Date; readonly place: string }>;
  rating: number;
};

type ProgressSeed = { readonly learner: number; readonly course: number } & Partial<Progress>;

const daysAgo = (days: number) => {
  const date = daysFromToday(-days);
  date.setHours(16, 40, 0, 0);
  return date;
};
const done = (learner: number, course: number, days: number, minutes: number, score = '-'): ProgressSeed => ({
  learner,
  course,
  status: 'Completed',
  score,
  assessmentAttempts: score === '-' ? 0 : 1,
  sessions: new Map([['seed', minutes * 60]]),
  lastOpened: daysAgo(days),
  completed: daysAgo(days),
});
const begun = (learner: number, course: number, days: number, minutes: number, card = 1): ProgressSeed => ({
  learner,
  course,
  status: 'In Progress',
  sessions: new Map([['seed', minutes * 60]]),
  lastOpened: daysAgo(days),
  values: { 'cmi.core.lesson_status': 'incomplete', 'cmi.core.lesson_location': String(card) },
});

/** Where the learners stand at the start. */
export const progressSeeds: readonly ProgressSeed[] = [
  done(5101, 101, 52, 11, '100'),
  done(5101, 105, 51, 4),
  done(5101, 201, 48, 12, '100'),
  done(5101, 205, 48, 1),
  done(5101, 302, 33, 22, '90'),
  done(5101, 303, 21, 8),
  done(5101, 307, 26, 9),
  { ...done(5101, 403, 40, 0), status: 'Equivalent Completed' },
  done(5101, 602, 12, 14),
  done(5101, 703, 44, 5),
  done(5101, 801, 30, 10),
  begun(5101, 301, 1, 38, 3),
  begun(5101, 203, 6, 12, 2),
  begun(5101, 402, 9, 7, 1),
  { ...begun(5101, 502, 3, 1), position: '00:00:07', values: {} },
  begun(5101, 702, 15, 3, 1),

  done(5102, 307, 5, 10),
  begun(5102, 303, 2, 3, 1),
  begun(5102, 601, 1, 6, 1),

  done(5201, 1101, 14, 15, '100'),
  begun(5201, 1201, 2, 4, 1),
  done(5301, 2102, 8, 3),
  begun(5301, 2101, 1, 5, 1),
];
