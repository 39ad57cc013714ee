import { Service } from '@angular/core';
import { ListFilters } from '../../../../learning/lists/listfilters';
import type { FilterCounter } from '../../../../shared/filterbar/filterbar';
import { type AssessmentFilterState, noChoice, type StateCounts } from '../model/filters';
import { type AssessState, STATES } from '../model/states';

const GROUPS = [
  {
    name: 'AVAILABILITY',
    options: [
      { id: 'avail', flag: 'availability_filter', name: 'AVAILABLE' },
      { id: 'expired', flag: 'expired_filter', name: 'EXPIRED' },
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
  { id: 'notstartedcheck', flag: 'isNotStarted' },
  { id: 'undereval', flag: 'isUnderEvaluation' },
  { id: 'failed', flag: 'isfailed' },
  { id: 'passed', flag: 'isCompleted' },
  { id: 'notdeclared', flag: 'isNotDeclared' },
] as const;

/** The learner's filters. Those of the topics are kept until the learner signs out. */
@Service({ autoProvided: false })
export class AssessFilters extends ListFilters<AssessmentFilterState> {
  protected readonly storedAs = 'assessment_save_filter_obj';
  protected readonly noChoice = noChoice;
  protected readonly counterFlags = COUNTERS;
  readonly groups = GROUPS;

  counters(counts: StateCounts): FilterCounter[] {
    const isShown = ({ id, isRare }: AssessState) => !isRare || !!counts[id] || this.ticked().includes(id);
    return STATES.filter(isShown).map(({ id, name, state }) => ({
      id,
      name,
      status: state,
      count: counts[id] ?? 0,
    }));
  }

  tick(ids: readonly string[]): void {
    const text = (id: string, status: string) => (ids.includes(id) ? status : '');
    this.change({
      ...this.flagsOf(ids),
      notAttempt: text('notstartedcheck', 'Not Started'),
      underEvaluation: text('undereval', 'Under evaluation'),
      failed: text('failed', 'Failed'),
      passed: text('passed', 'Passed'),
      equivalent: text('passed', 'Equivalent Completed'),
      notdeclared: text('notdeclared', 'not declared'),
    });
  }
}

/** Those of one list start as the topics left them, and go with the page. */
@Service({ autoProvided: false })
export class PassingAssessFilters extends AssessFilters {
  protected override keep(): void {
    // Nothing outlasts the page.
  }
}
