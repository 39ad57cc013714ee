import type { LearningPathListItem } from '../../../learning/path/learningpath';
import { isExpired, listedPath, shownPaths } from './pathlist';

const now = new Date(2026, 4, 12, 15);
const path = (LearningPath_Name: string, fields: Partial<LearningPathListItem>) =>
  listedPath({ LearningPath_Name, percentage: 40, ...fields } as LearningPathListItem);

const paths = [
  path('quay', { Status: 'In Progress', ExpiryDate: '2026-05-11T00:00:00' }),
  path('Kitchen', { ExpiryDate: '2026-08-01T00:00:00' }),
  path('Front desk', { Status: 'failed', EquivalentStatus: 'Equivalent Completed', ExpiryDate: 'NA' }),
  path('Arrivals', { Status: 'failed', ExpiryDate: '2026-05-12T09:00:00' }),
  path('Boats', { Status: 'Not Started', ExpiryDate: 'soon' }),
];

it.each([
  [[], 'ALHABETIC', 'Arrivals,Boats,Front desk,Kitchen,quay'],
  [['not-started', 'completed'], 'ALHABETIC', 'Boats,Front desk,Kitchen'],
  [['expired'], 'ALHABETIC', 'quay'],
  [['available'], 'LATESTADDEDCOURSE', 'Arrivals,Kitchen,Front desk'],
  [['available', 'expired'], 'LATESTADDEDCOURSE', 'quay,Arrivals,Kitchen,Front desk'],
] as const)('shows for %o by %s: %s', (ticked, sorting, names) => {
  const shown = shownPaths(paths, ticked, sorting, now);
  expect(shown.map(({ LearningPath_Name }) => LearningPath_Name).join()).toBe(names);
});

it('knows when a path is over, and which one is done by another', () => {
  expect(
    ['NA', '', '1900-01-01', '2026-05-12', '2026-05-11', 'soon'].map((day) => isExpired(day, now)),
  ).toEqual([false, false, false, false, true, undefined]);
  expect(paths.map(({ percentage }) => percentage)).toEqual([40, 40, 100, 40, 40]);
});
