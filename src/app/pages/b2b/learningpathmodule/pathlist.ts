import type { CourseState } from '../../../learning/courses/coursestatus';
import { readDate } from '../../../learning/dates';
import { withoutNulls } from '../../../model/rowsof';
import { fitsOneOf, sortedBy } from '../../../learning/lists/choices';
import type { LearningPathListItem } from '../../../learning/path/learningpath';

export type PathSorting = 'ALHABETIC' | 'LATESTADDEDCOURSE';

/** A path as the list shows it. `state` is undefined for a status that is counted nowhere. */
export interface ListedPath extends LearningPathListItem {
  readonly state?: CourseState;
  readonly percentage: number;
}

const STATES: Readonly<Record<string, CourseState | undefined>> = {
  'not started': 'not-started',
  'in progress': 'in-progress',
  completed: 'completed',
};

/** Another course or path may stand for this one: then it is done, whatever its own status. */
export function listedPath(path: LearningPathListItem): ListedPath {
  const isEquivalent = path.EquivalentStatus?.toLowerCase() === 'equivalent completed';
  const state = isEquivalent ? 'completed' : STATES[(path.Status ?? 'not started').toLowerCase()];
  return {
    ...withoutNulls(path),
    state,
    ExpiryDate: String(path.ExpiryDate ?? '').split('T')[0],
    percentage: state === 'completed' ? 100 : Number(path.percentage) || 0,
  };
}

const staysOpen = (expires: string) => /^(na)?$|\b1900\b/i.test(expires);

/** Undefined for a text that is no date. */
export function isExpired(expires: string, now = new Date()): boolean | undefined {
  if (staysOpen(expires)) return false;
  const day = readDate(expires);
  return day && day < new Date(now.getFullYear(), now.getMonth(), now.getDate());
}

/** `ticked` holds states, "available" and "expired". A group without a tick filters nothing. */
export function shownPaths(
  paths: readonly ListedPath[],
  ticked: readonly string[],
  sorting: PathSorting,
  now = new Date(),
): ListedPath[] {
  const has = (id: string) => ticked.includes(id);
  const found = paths.filter(
    ({ state, ExpiryDate }) =>
      fitsOneOf(Object.values(STATES).map((one) => [has(one ?? ''), state === one])) &&
      fitsOneOf([
        [has('available'), isExpired(ExpiryDate, now) === false],
        [has('expired'), isExpired(ExpiryDate, now) === true],
      ]),
  );
  return sorting === 'ALHABETIC'
    ? sortedBy(found, ({ LearningPath_Name }) => String(LearningPath_Name ?? '').toLowerCase())
    : sortedBy(found, ({ ExpiryDate }) => (staysOpen(ExpiryDate) ? '9999' : ExpiryDate));
}
