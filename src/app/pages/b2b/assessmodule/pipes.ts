import { Pipe, type PipeTransform } from '@angular/core';
import { lowerCase } from '../../../learning/courses/course';
import { sortedBy } from '../../../learning/lists/choices';

/** The rows with one of the statuses; none while no status is chosen. */
@Pipe({ name: 'AssessmentStatusFilter' })
export class AssessmentStatusFilterPipe implements PipeTransform {
  transform<T extends { readonly Status?: string }>(
    rows: readonly T[] | null | undefined,
    statuses: readonly string[] | null | undefined,
  ): T[] {
    return (rows ?? []).filter(({ Status = '' }) => statuses?.includes(Status));
  }
}

/** Ascending by name or by time of completion; all as they are without a key, no list for an unknown one. */
@Pipe({ name: 'sortAssessmentBy' })
export class SortAssessmentByPipe implements PipeTransform {
  transform<T extends { readonly name?: string; readonly assessmentCompletionTime?: string }>(
    rows: readonly T[],
    key: string,
  ): readonly T[] | undefined {
    switch (key) {
      case '':
        return rows;
      case 'assessmentname':
        return sortedBy(rows, ({ name }) => lowerCase(name));
      case 'assessmentcompletion':
        return sortedBy(rows, ({ assessmentCompletionTime }) => assessmentCompletionTime ?? '');
      default:
        return undefined;
    }
  }
}
