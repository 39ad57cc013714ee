import { AssessmentStatusFilterPipe, SortAssessmentByPipe } from './pipes';

const rows = [
  { name: 'knives', Status: 'Passed', assessmentCompletionTime: '2026-05-01' },
  { name: 'Bread', Status: 'Failed', assessmentCompletionTime: '2026-05-03' },
  { name: 'Allergens', Status: 'passed', assessmentCompletionTime: '2026-05-02' },
];

it.each([
  [
    ['Passed', 'Failed'],
    ['knives', 'Bread'],
  ],
  [[], []],
  [undefined, []],
])('filters by the statuses %o', (statuses, names) => {
  expect(new AssessmentStatusFilterPipe().transform(rows, statuses).map(({ name }) => name)).toEqual(names);
});

it.each([
  ['assessmentname', ['Allergens', 'Bread', 'knives']],
  ['assessmentcompletion', ['knives', 'Allergens', 'Bread']],
  ['', ['knives', 'Bread', 'Allergens']],
  ['score', undefined],
])('sorts by "%s"', (key, names) => {
  expect(new SortAssessmentByPipe().transform(rows, key)?.map(({ name }) => name)).toEqual(names);
});
