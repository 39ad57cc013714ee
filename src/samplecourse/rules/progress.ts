import type { Course, Position } from './course.ts';

/** One "0" or "1" for each screen, by module, topic and screen. */
export type Flags = string[][][];

const FLAG = /^[01]$/;
const TOPIC_FLAGS = /^[01]?(,[01]?)*$/;

/** What the host keeps of a visit, read back at the next launch. */
export interface StoredProgress {
  position: Omit<Position, 'assessment'>;
  completedModule: string[];
  completedTopic: string[];
  attempts: number;
  highScore: number;
  pagesPercent: number;
}

/** Nothing done yet. The assessment of an assessment course counts as one screen. */
export function freshFlags(structure: Course): Flags {
  const modules = structure.course.module;
  const flags = modules.map(({ topic }) => topic.map(({ screen }) => screen.map(() => '0')));
  if (structure.courseType === 'Assessment') flags[flags.length - 1][0] = ['0'];
  return flags;
}

/** Screens that count for the progress ring. */
export function countPages(structure: Course): number {
  return structure.course.module
    .filter(({ moduleBreadCrum }) => moduleBreadCrum[0].title !== 'Assessment')
    .flatMap(({ topic }) => topic)
    .reduce((sum, { screen }) => sum + screen.length, 0);
}

export function flagsText(flags: Flags): string {
  return flags.map((topics) => topics.map((screens) => screens.join(',')).join('^')).join('|');
}

/** The stored flags when they have the shape of the course, else undefined. */
export function matchingFlags(stored: string, course: Flags): Flags | undefined {
  const modules = stored.split('~')[0].split('|');
  if (modules.length !== course.length) return undefined;
  const flags = course.map((topics, m) => {
    if (modules[m] === '' && topics.length === 1) return topics;
    const parts = modules[m].split('^');
    if (parts.length !== topics.length) return undefined;
    const found = topics.map((screens, t) => {
      if (parts[t] === '' && screens.length === 1) return screens;
      const entries = parts[t].split(',');
      const fits = entries.length === screens.length && entries.every((flag) => FLAG.test(flag));
      return fits ? entries : undefined;
    });
    return found.every((screens) => screens !== undefined) ? found : undefined;
  });
  return flags.every((topics) => topics !== undefined) ? flags : undefined;
}

/**
 * Stored flags laid over a course that has changed since. A screen added to a topic that the learner knows
 * counts as done; a topic or module that is new, or whose flags are unreadable, counts as not done.
 */
export function mergedFlags(stored: string, course: Flags): Flags {
  const text = stored.split('~')[0];
  if (!text) return course;
  const modules = text.split('|').map((module) => module.split('^'));
  return course.map((topics, m) =>
    topics.map((screens, t) => {
      const topic = modules[m]?.[t];
      if (!topic || !TOPIC_FLAGS.test(topic)) return screens;
      const entries = topic.split(',');
      return screens.map((_, s) => entries[s] || '1');
    }),
  );
}

/** Flags as they are stored: the assessment of an assessment course is one flag, "1" when no question is open. */
export function storedFlags(text: string, courseType: string): string {
  const modules = text.split('|');
  const last = modules[modules.length - 1];
  if (courseType === 'Assessment' && last.length !== 1) {
    modules[modules.length - 1] = last.includes('0') ? '0' : '1';
  }
  return modules.join('|');
}

/** Reads a stored text. What is missing, or names no screen of this course, counts as the start. */
export function storedProgress(text: string, structure: Course): StoredProgress {
  const fields = text.split('~');
  const [module, topic, screen] = (fields[1] ?? '').split(',').map(wholeNumber);
  const known = structure.course.module[module]?.topic[topic]?.screen[screen] !== undefined;
  const [modules, topics] = (fields[2] ?? '').split('|');
  const [, highScore, pagesPercent] = (fields[6] ?? '').split('|');
  return {
    position: known ? { module, topic, screen } : { module: 0, topic: 0, screen: 0 },
    completedModule: modules ? modules.split(',') : [],
    completedTopic: topics ? topics.split(',') : [],
    attempts: Number(fields[5]) || 0,
    highScore: Number(highScore) || 0,
    pagesPercent: Number(pagesPercent) || 0,
  };
}

function wholeNumber(text: string): number {
  return /^\s*\d+\s*$/.test(text) ? Number(text) : NaN;
}
