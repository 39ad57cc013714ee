import type { AssessmentRow, AssessmentTopicRow } from '../../../../learning/quiz/assessments';
import { type AssessmentFilterState, assessmentsOf, noChoice, refreshed, topicsBelow } from './filters';

const topic = (Topic_ID: number, Topic_Name: string, ParentID = 0, courseCreateDate = '') => ({
  Topic_ID,
  Topic_Name,
  ParentID,
  courseCreateDate,
});
// Quay holds an assessment of its own beside its subtopics, of which one leads nowhere.
const topics: AssessmentTopicRow[] = [
  topic(1, 'kitchen', 0, '2026-05-02'),
  topic(2, 'Quay', 0, '2026-05-01'),
  topic(21, 'Ropes', 2),
  topic(22, 'Weather', 2),
];
const row = (
  id: number,
  Topic_ID: number,
  name: string,
  status: string,
  more: Partial<AssessmentRow> = {},
) => ({
  id,
  Topic_ID,
  name,
  status,
  availability: 'Launch',
  isMandatory: true,
  ...more,
});
const assessments: AssessmentRow[] = [
  row(1, 1, 'knives', 'Not Started', { startDate: '2026-05-01' }),
  row(2, 1, 'Allergens', 'Passed', { startDate: '2026-05-03' }),
  row(3, 1, 'Bread', 'passed', { startDate: '2026-05-02', isMandatory: false }),
  row(4, 1, 'Zest', 'EquivalentCompleted', { startDate: '2026-05-04', availability: 'Expired' }),
  row(5, 1, 'Fridge', '', { startDate: '2026-05-05' }),
  row(6, 2, 'Bollards', 'Under evaluation'),
  row(7, 21, 'Knots', 'Failed'),
];
const only = (choice: Partial<AssessmentFilterState>): AssessmentFilterState => ({ ...noChoice, ...choice });
const passed = only({ passed: 'Passed', equivalent: 'Equivalent Completed' });
const all = { notstartedcheck: 1, passed: 2 };

// A status without text stands under every filter. Counters say what the panel leaves.
it.each<[string, AssessmentFilterState, object, string[]]>([
  ['everything', noChoice, all, ['Allergens', 'Bread', 'Fridge', 'knives', 'Zest']],
  [
    'by date',
    only({ sortby_filter: 'LATESTADDEDCOURSE' }),
    all,
    ['Fridge', 'Zest', 'Allergens', 'Bread', 'knives'],
  ],
  ['what is passed', passed, all, ['Allergens', 'Fridge', 'Zest']],
  ['what is open and voluntary', only({ expired_filter: false, mandatory_filter: false }), {}, ['Bread']],
  [
    'both kinds when neither is ticked',
    only({ availability_filter: false, expired_filter: false }),
    all,
    ['Allergens', 'Bread', 'Fridge', 'knives', 'Zest'],
  ],
])('lists of a topic %s', (_, choice, counts, names) => {
  const view = assessmentsOf(assessments, '1', choice);
  expect([view.counts, view.rows.map(({ name }) => name)]).toEqual([counts, names]);
});

it.each<[string, number, AssessmentFilterState, object, string[]]>([
  [
    'at the top',
    0,
    noChoice,
    { notstartedcheck: 1, passed: 3, undereval: 1, failed: 1 },
    ['kitchen', 'Quay'],
  ],
  ['by date', 0, only({ sortby_filter: 'LATESTADDEDCOURSE' }), expect.anything(), ['kitchen', 'Quay']],
  ['with something failed', 0, only({ failed: 'Failed' }), expect.anything(), ['kitchen', 'Quay']],
  ['below the quay', 2, noChoice, { undereval: 1, failed: 1 }, ['Quay', 'Ropes']],
])('shows the topics %s', (_, topicId, choice, counts, names) => {
  const view = topicsBelow(topics, assessments, topicId, choice);
  expect([view.counts, view.rows.map(({ Topic_Name }) => Topic_Name)]).toEqual([counts, names]);
});

it('brings an assessment up to date in each of its topics', () => {
  const now = row(6, 2, 'Bollards', 'Passed');
  const listed = refreshed([...assessments.slice(5), { ...assessments[5], Topic_ID: 22 }], [now]);
  expect(listed.map(({ Topic_ID, status }) => [Topic_ID, status])).toEqual([
    [2, 'Passed'],
    [21, 'Failed'],
    [22, 'Passed'],
  ]);
});
