import { Service } from '@angular/core';
import { STATE_NAMES } from '../../../../learning/courses/coursestatus';
import { ListFilters } from '../../../../learning/lists/listfilters';
import type { FilterCounter } from '../../../../shared/filterbar/filterbar';
import { type FilterChoice, noChoice, type StateCounts } from '../model/filters';

const GROUPS = [
  {
    name: 'LEARNINGLEVEL',
    options: [
      { id: 'begin', flag: 'beginner_level_filter', name: 'BEGINEER' },
      { id: 'inter', flag: 'intermediate_level_filter', name: 'INTERMEDIATE' },
      { id: 'advance', flag: 'advanced_level_filter', name: 'ADVANCED' },
    ],
  },
  {
    name: 'AVAILABILITY',
    options: [
      { id: 'avail', flag: 'availability_filter', name: 'AVAILABLE' },
      { id: 'expire', flag: 'expired_filter', name: 'EXPIRED' },
    ],
  },
  {
    name: 'MANDATORY_NONMANDATORY',
    options: [
      { id: 'mandatory', flag: 'mandatory_filter', name: 'MANDATORY' },
      { id: 'nonmandatory', flag: 'nonmandatory_filter', name: 'NONMANDATORY' },
    ],
  },
] as const;
const COUNTERS = [
  { id: 'notstart', flag: 'isNotStarted', status: 'not-started' },
  { id: 'inprog', flag: 'isfailed', status: 'in-progress' },
  { id: 'complete', flag: 'isCompleted', status: 'completed' },
] as const;

/** The learner's filters. They hold for all lists of courses, and until the learner signs out. */
@Service({ autoProvided: false })
export class CourseFilters extends ListFilters<FilterChoice> {
  protected readonly storedAs = 'vorode_save_filter_obj';
  protected readonly noChoice = noChoice;
  protected readonly counterFlags = COUNTERS;
  readonly groups = GROUPS;

  setFilterNS(status: string): void {
    this.change({ notAttempt: status, isNotStarted: !!status });
  }

  setFilterFailed(status: string): void {
    this.change({ failed: status, isfailed: !!status });
  }

  setFilterPassed(status: string, equivalent: string): void {
    this.change({ passed: status, equivalent, isCompleted: !!status });
  }

  counters(counts: StateCounts): FilterCounter[] {
    return COUNTERS.map(({ id, status }) => ({
      id,
      status,
      name: STATE_NAMES[status],
      count: counts[status],
    }));
  }

  tick(ids: readonly string[]): void {
    this.change(this.flagsOf(ids));
    this.setFilterNS(ids.includes('notstart') ? 'NOTSTARTED' : '');
    this.setFilterFailed(ids.includes('inprog') ? 'In Progress' : '');
    const isCompleted = ids.includes('complete');
    this.setFilterPassed(isCompleted ? 'Completed' : '', isCompleted ? 'Equivalent Completed' : '');
  }
}
