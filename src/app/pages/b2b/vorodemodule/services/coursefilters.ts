import { inject, Service, signal } from '@angular/core';
import { EncryptedStorage } from '../../../../encryptedstorage/encryptedstorage';
import { type FilterChoice, noChoice } from '../model/filters';

const STORED_AS = 'vorode_save_filter_obj';

/** The learner's filters. They hold for all lists of courses, and until the learner signs out. */
@Service({ autoProvided: false })
export class CourseFilters {
  private readonly store = inject(EncryptedStorage);
  private readonly current = signal(noChoice);
  readonly choice = this.current.asReadonly();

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

  resetFilters(): void {
    this.change(noChoice);
  }
}

function keptChoice(text: string): Partial<FilterChoice> {
  try {
    return JSON.parse(text) as Partial<FilterChoice>;
  } catch {
    return {};
  }
}
