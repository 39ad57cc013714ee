/*
 * Checks how stored progress is read back after a course has changed, and what is then reported to
 * the host. The flag tables compare stored texts with one shared course, whose fresh flags read
 * "0,0,0|0,0^0|0". Flags are compared as text, with "|" between modules, "^" between topics and
 * commas between screens. The outcome tables need no course, since they lay single fields over
 * common settings.
 */
import { describe, expect, it } from 'vitest';
import { lessonStatus, scoreToWrite } from './outcome.ts';
import { type Course, type CourseModule, normalizeCourse } from './course.ts';
import {
  countPages,
  flagsText,
  freshFlags,
  matchingFlags,
  mergedFlags,
  storedFlags,
  storedProgress,
} from './progress.ts';

/** Three screens; two topics with two screens and one; four questions of which three are asked. */
const course = {
  courseType: 'Assessment',
  course: { module: [module('Start', 3), module('Middle', 2, 1), module('Assessment', 4)] },
} as Course;

/**
 * Each number after the title is the screen count of one topic, so `module('Middle', 2, 1)` has
 * two topics. The title matters too, because `countPages` leaves out a module titled "Assessment".
 */
function module(title: string, ...topics: number[]): CourseModule {
  return {
    moduleBreadCrum: [{ title, visible: 'true' }],
    topic: topics.map((screens) => ({
      topicBreadCrum: [{ title: '', visible: 'true' }],
      screen: Array.from({ length: screens }, () => ({ templateID: '', xmlName: '' })),
    })),
  };
}

it('leaves out hidden topics and screens, but only where the module has a mark of its own', () => {
  const screen = [{ visible: 'true' }, { visible: 'false' }, {}];
  const topic = [
    { visible: 'true', screen },
    { visible: 'false', screen },
  ];
  const marked = { visible: 'true', topic };
  // Topic and screen are single objects here, not lists, and must be wrapped before they can be
  // filtered.
  const alone = { visible: 'true', topic: { visible: 'true', screen: screen[0] } };
  const exported = { course: { module: [marked, alone, { topic: [{ screen }] }] } } as unknown as Course;
  normalizeCourse(exported);
  // The first two modules keep one screen each. The third has no mark, so its hidden and unmarked
  // screens stay and give three flags.
  expect(flagsText(freshFlags(exported))).toBe('0|0|0,0,0');
});

describe('stored progress', () => {
  it('starts with nothing done, the assessment as one screen that is no page', () => {
    expect(flagsText(freshFlags(course))).toBe('0,0,0|0,0^0|0');
    // 3 + 2 + 1 screens; the four questions are left out by their module's title.
    expect(countPages(course)).toBe(6);
    expect(flagsText(freshFlags({ ...course, courseType: 'Lesson' }))).toBe('0,0,0|0,0^0|0,0,0,0');
  });

  // An added screen or an empty entry becomes "1" when the rest of its topic is readable, while an
  // added topic or module stays "0". Flags beyond the course's last module are dropped.
  it.each([
    ['1,0,1|1,1^0|1', 'fits', '1,0,1|1,1^0|1'],
    ['1,0,1|1,1^0', 'a module is new', '1,0,1|1,1^0|0'],
    ['1,0|1,1^0|0', 'a screen is new', '1,0,1|1,1^0|0'],
    ['1,,0|0,0^0|0', 'an entry is missing', '1,1,0|0,0^0|0'],
    ['1,0,0|1,1|0', 'a topic is new', '1,0,0|1,1^0|0'],
    ['1,0,0|0,0^0|1|1,1', 'a module has gone', '1,0,0|0,0^0|1'],
    ['another course', 'it is foreign', '0,0,0|0,0^0|0'],
  ])('takes over "%s" when %s', (stored, change, expected) => {
    // The fields after the first "~" must not disturb the flags, as both functions cut the text
    // there.
    const fitting = matchingFlags(`${stored}~0,0,0~|`, freshFlags(course));
    expect(fitting !== undefined).toBe(change === 'fits');
    // Merging is only the second choice, for a text whose shape does not match the course exactly.
    expect(flagsText(fitting ?? mergedFlags(`${stored}~0,0,0~|`, freshFlags(course)))).toBe(expected);
  });

  // One "0" among the questions keeps the whole assessment open, whereas empty entries do not
  // count as open. A Lesson keeps its flags one by one.
  it.each([
    ['0|0,0,0,1', 'Assessment', '0|0'],
    ['0|0,,,1', 'Assessment', '0|0'],
    ['0|1,1,1', 'Assessment', '0|1'],
    ['0|1', 'Assessment', '0|1'],
    ['0|0,1', 'Lesson', '0|0,1'],
  ])('stores the flags %s of a course of type %s as %s', (flags, type, stored) => {
    expect(storedFlags(flags, type)).toBe(stored);
  });

  // A bad part rejects the whole position, so "1,2,0" goes back to the first screen instead of
  // staying in module 1. "-1" and "1.5" fail because only digits are read as an index.
  it.each([
    ['1,0,1', { module: 1, topic: 0, screen: 1 }],
    ['1,2,0', { module: 0, topic: 0, screen: 0 }],
    ['1,0,-1', { module: 0, topic: 0, screen: 0 }],
    ['1.5,0,0', { module: 0, topic: 0, screen: 0 }],
    ['', { module: 0, topic: 0, screen: 0 }],
  ])('resumes the position "%s" only where the course has a screen', (position, expected) => {
    expect(storedProgress(`0|0~${position}~|`, course).position).toEqual(expected);
  });

  it('reads lists, attempts and scores, and takes what is missing or damaged as none', () => {
    // Between the "~" signs, field 2 holds the two lists, field 5 the attempts and field 6 the
    // scores, of which the second and third are read.
    expect(storedProgress('0~0,0,0~0,1|0_0,1_0~eng~1,0~2~50|80|33.3', course)).toMatchObject({
      completedModule: ['0', '1'],
      completedTopic: ['0_0', '1_0'],
      attempts: 2,
      highScore: 80,
      pagesPercent: 33.3,
    });
    const nothing = { completedModule: [], completedTopic: [], attempts: 0, highScore: 0, pagesPercent: 0 };
    expect(storedProgress('0~0,0,0~|~eng~~many~x|y', course)).toMatchObject(nothing);
    expect(storedProgress('nonsense', course)).toMatchObject(nothing);
  });
});

describe('outcome', () => {
  const settings = { courseType: 'Assessment', passingScore: '100', failedStatus: 'true', flags: [[['0']]] };

  // A percentage of -1 means no attempt yet and reports nothing, while 0 is an attempt that
  // failed. A Lesson ignores the percentage and is completed once no flag is "0".
  it.each([
    [{ percentage: 100 }, 'passed'],
    [{ percentage: 90 }, 'failed'],
    [{ percentage: 0 }, 'failed'],
    [{ percentage: 90, failedStatus: 'false' }, undefined],
    [{ percentage: -1, flags: [[['1']]] }, undefined],
    [{ percentage: -1, courseType: 'Lesson' }, undefined],
    [{ percentage: 100, courseType: 'Lesson', flags: [[['1', '1']]] }, 'completed'],
  ])('reports %j as %s', (state, status) => {
    expect(lessonStatus({ ...settings, ...state })).toBe(status);
  });

  // An empty stored score counts as 0, so a first result of 0 is still written. A stored text that
  // is no number blocks writing under "highest".
  it.each([
    ['highest', '', 0, 0],
    ['highest', '80', 40, 80],
    ['highest', '40', 80, 80],
    ['highest', 'none', 80, undefined],
    ['latest', '80', 40, 40],
    ['other', '', 40, undefined],
  ])('with the %s score, "%s" stored and %i reached writes %s', (type, stored, reached, written) => {
    expect(scoreToWrite(type, stored, reached)).toBe(written);
  });
});
