import type { VorodeCourse, VorodeTopic } from '../../../../learning/courses/course';
import { ancestorsOf } from '../../../../learning/lists/topictree';
import { coursesOfTopic, type FilterChoice, noChoice, topicsBelow } from './filters';

// Kitchen holds courses. Quay leads over Deck to Ropes, which holds courses, and to Weather, which holds none.
const topic = (Topic_ID: number, Topic_Name: string, ParentID: number, IsContentAvailable: number) => ({
  Topic_ID,
  Topic_Name,
  ParentID,
  IsContentAvailable,
});
const topics: VorodeTopic[] = [
  topic(2, 'Quay', 0, 0),
  topic(1, 'kitchen', 0, 1),
  topic(21, 'Deck', 2, 0),
  topic(211, 'Ropes', 21, 1),
  topic(22, 'Weather', 2, 1),
  // Two topics that name each other as parent: no reason to hang.
  topic(31, 'Loop', 32, 0),
  topic(32, 'Pool', 31, 0),
];

const course = (
  id: number,
  topicId: number | string,
  courseStatus: string,
  more: Partial<VorodeCourse> = {},
) => ({
  id,
  topicId,
  name: `Course ${id}`,
  courseStatus,
  courseLevel: 'Beginner',
  courseMandatory: 1,
  ...more,
});
const courses: VorodeCourse[] = [
  course(5, 211, 'In Progress'),
  course(1, 1, 'NOTSTARTED', { name: 'knives', AssignmentOrder: 1 }),
  course(2, '1', 'Completed', { name: 'Allergens', AssignmentOrder: 3 }),
  course(3, 1, 'NotStarted', { name: 'Bread', AssignmentOrder: 2, courseLevel: 'Advanced' }),
  course(4, 1, 'equivalent completed', { name: 'Zest', courseMandatory: '0', IsCourseExpired: 'Yes' }),
  course(6, 211, 'Failed', { courseLevel: '' }),
];

const only = (choice: Partial<FilterChoice>): FilterChoice => ({ ...noChoice, ...choice });
const notStarted = only({ notAttempt: 'NOTSTARTED' });
const completed = only({ passed: 'Completed', equivalent: 'Equivalent Completed' });
const noLevel = {
  beginner_level_filter: false,
  intermediate_level_filter: false,
  advanced_level_filter: false,
};

// Counters say what the panel leaves, in the order not started, in progress, completed; ticked states do not change them.
it.each<[string, FilterChoice, number[], string[]]>([
  ['everything', noChoice, [2, 0, 2], ['Allergens', 'Bread', 'knives', 'Zest']],
  [
    'the newest first',
    only({ sortby_filter: 'LATESTADDEDCOURSE' }),
    [2, 0, 2],
    ['knives', 'Bread', 'Allergens', 'Zest'],
  ],
  ['what is not started', notStarted, [2, 0, 2], ['knives']],
  ['what is completed', completed, [2, 0, 2], ['Allergens', 'Zest']],
  ['what has not expired', only({ expired_filter: false }), [2, 0, 1], ['Allergens', 'Bread', 'knives']],
  ['what is voluntary', only({ mandatory_filter: false }), [0, 0, 1], ['Zest']],
  ['for the advanced', only({ ...noLevel, advanced_level_filter: true }), [1, 0, 0], ['Bread']],
])('lists of a topic %s', (_, choice, counts, names) => {
  const view = coursesOfTopic(courses, '1', choice);
  expect(Object.values(view.counts)).toEqual(counts);
  expect(view.rows.map(({ name }) => name)).toEqual(names);
});

it('hides courses of an unknown level as long as any level is ticked', () => {
  const shown = (choice: FilterChoice) => coursesOfTopic(courses, 211, choice).rows.map(({ id }) => id);
  expect([shown(noChoice), shown(only(noLevel))]).toEqual([[5], [5, 6]]);
});

it.each<[string, number, FilterChoice, number[], string[]]>([
  ['at the top', 0, noChoice, [2, 1, 2], ['kitchen', 'Quay']],
  [
    'in the order of their courses',
    0,
    only({ sortby_filter: 'LATESTADDEDCOURSE' }),
    [2, 1, 2],
    ['Quay', 'kitchen'],
  ],
  ['with something completed', 0, completed, [2, 1, 2], ['kitchen']],
  ['below the quay', 2, noChoice, [0, 1, 0], ['Deck']],
  ['below the quay with something completed', 2, completed, [0, 1, 0], []],
  ['below a damaged branch', 31, noChoice, [0, 0, 0], []],
])('shows the topics %s', (_, topicId, choice, counts, names) => {
  const view = topicsBelow(topics, courses, topicId, choice);
  expect(Object.values(view.counts)).toEqual(counts);
  expect(view.rows.map(({ Topic_Name }) => Topic_Name)).toEqual(names);
});

it.each([
  ['211', ['Quay', 'Deck']],
  [1, []],
  [31, ['Loop', 'Pool']],
  [999, []],
])('finds the way down to topic %s', (id, names) => {
  expect(ancestorsOf(topics, id).map(({ Topic_Name }) => Topic_Name)).toEqual(names);
});
