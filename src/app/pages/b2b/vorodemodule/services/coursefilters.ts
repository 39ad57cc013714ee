import { computed, inject, Service, signal } from '@angular/core';
import { EncryptedStorage } from '../../../../encryptedstorage/encryptedstorage';
import { STATE_NAMES } from '../../../../learning/courses/coursestatus';
import type { FilterCounter } from '../../../shared/filterbar/filterbar';
import { type FilterChoice, noChoice, type SortKey, type StateCounts } from '../model/filters';

const STORED_AS = 'vorode_save_filter_obj';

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
const OPTIONS = GROUPS.flatMap(({ options }) => [...options]);

const COUNTERS = [
  { id: 'notstart', flag: 'isNotStarted', status: 'not-started' },
  { id: 'inprog', flag: 'isfailed', status: 'in-progress' },
  { id: 'complete', flag: 'isCompleted', status: 'completed' },
] as const;

/** The learner's filters. They hold for all lists of courses, and until the learner signs out. */
@Service({ autoProvided: false })
export class CourseFilters {
  private readonly store = inject(EncryptedStorage);
  private readonly current = signal(noChoice);
  readonly choice = this.current.asReadonly();

  // What the filter bar shows.
  readonly groups = GROUPS;
  readonly sortings: readonly { readonly id: SortKey; readonly name: string }[] = [
    { id: 'ALHABETIC', name: 'ALPHABETICORDER' },
    { id: 'LATESTADDEDCOURSE', name: 'RECENTLYADDED' },
  ];
  readonly usual = OPTIONS.map(({ id }) => id);
  readonly ticked = computed(() =>
    [...COUNTERS, ...OPTIONS].filter(({ flag }) => this.current()[flag]).map(({ id }) => id),
  );

  /** Takes up what was kept. Another learner may have signed in since. */
  restore(): void {
    this.current.set({ ...noChoice, ...keptChoice(String(this.store.read(STORED_AS) ?? '')) });
  }

  setFilterNS(status: string): void {
    this.change({ notAttempt: status, isNotStarted: !!status });
  }

  setFilterFailed(status: string): void {
    this.change({ failed: status, isfailed: !!status });
  }

  setFilterPassed(status: string, equivalent: string): void {
    this.change({ passed: status, equivalent, isCompleted: !!status });
  }

  change(choice: Partial<FilterChoice>): void {
    this.current.update((old) => ({ ...old, ...choice }));
    this.store.set(STORED_AS, JSON.stringify(this.current()));
  }

  counters(counts: StateCounts): FilterCounter[] {
    return COUNTERS.map(({ id, status }) => ({
      id,
      status,
      name: STATE_NAMES[status],
      count: counts[status],
    }));
  }

  /** Takes the ids of all that is ticked in the filter bar. */
  tick(ids: readonly string[]): void {
    this.change(Object.fromEntries(OPTIONS.map(({ id, flag }) => [flag, ids.includes(id)])));
    this.setFilterNS(ids.includes('notstart') ? 'NOTSTARTED' : '');
    this.setFilterFailed(ids.includes('inprog') ? 'In Progress' : '');
    const isCompleted = ids.includes('complete');
    this.setFilterPassed(isCompleted ? 'Completed' : '', isCompleted ? 'Equivalent Completed' : '');
  }

  sortBy(key: string): void {
    this.change({ sortby_filter: key as SortKey });
  }
}

function keptChoice(text: string): Partial<FilterChoice> {
  try {
    return JSON.parse(text) as Partial<FilterChoice>;
  } catch {
    return {};
  }
}
