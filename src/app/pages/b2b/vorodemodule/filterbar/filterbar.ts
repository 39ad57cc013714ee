import {
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LogginFieldModule } from '../../../../appservices/logging/logginfield';
import { Icon } from '../../../../icon';
import { STATE_NAMES } from '../../../../learning/courses/coursestatus';
import { type FilterChoice, noChoice, type SortKey, type StateCounts } from '../model/filters';
import { CourseFilters } from '../services/coursefilters';

/** Each group narrows the list only while one of its boxes is ticked. */
const GROUPS = [
  {
    name: 'LEARNINGLEVEL',
    boxes: [
      { id: 'begin', flag: 'beginner_level_filter', name: 'BEGINEER' },
      { id: 'inter', flag: 'intermediate_level_filter', name: 'INTERMEDIATE' },
      { id: 'advance', flag: 'advanced_level_filter', name: 'ADVANCED' },
    ],
  },
  {
    name: 'AVAILABILITY',
    boxes: [
      { id: 'avail', flag: 'availability_filter', name: 'AVAILABLE' },
      { id: 'expire', flag: 'expired_filter', name: 'EXPIRED' },
    ],
  },
  {
    name: 'MANDATORY_NONMANDATORY',
    boxes: [
      { id: 'mandatory', flag: 'mandatory_filter', name: 'MANDATORY' },
      { id: 'nonmandatory', flag: 'nonmandatory_filter', name: 'NONMANDATORY' },
    ],
  },
] as const;

const SORTINGS = [
  { key: 'ALHABETIC', name: 'ALPHABETICORDER' },
  { key: 'LATESTADDEDCOURSE', name: 'RECENTLYADDED' },
] as const;

/** The counters, which filter at once, and the line above a list with sorting and further filters. */
@Component({
  selector: 'app-coursefilters',
  imports: [Icon, LogginFieldModule, TranslatePipe],
  templateUrl: './filterbar.html',
  styles: ':host, form { display: contents }',
})
export class FilterBar {
  /** The name of the form in the server's activity log. */
  readonly form = input.required<string>();
  readonly heading = input.required<string>();
  readonly counts = input.required<StateCounts>();
  readonly total = input.required<number>();
  /** A phone can send what waits there and get what is new. */
  readonly canRefresh = input(false);
  readonly refresh = output();
  /** The choices of the panel were taken over. */
  readonly applied = output();

  protected readonly filters = inject(CourseFilters);
  protected readonly groups = GROUPS;
  protected readonly sortings = SORTINGS;
  /** What is ticked in the open panel. It counts once it is applied. */
  protected readonly draft = signal<FilterChoice>(noChoice);
  private readonly panel = viewChild.required<ElementRef<HTMLDialogElement>>('panel');

  protected readonly counters = computed(() => {
    const { isNotStarted, isfailed, isCompleted } = this.filters.choice();
    const counts = this.counts();
    const sum = counts['not-started'] + counts['in-progress'] + counts.completed;
    const boxes = [
      { id: 'notstart', state: 'not-started', isTicked: isNotStarted },
      { id: 'inprog', state: 'in-progress', isTicked: isfailed },
      { id: 'complete', state: 'completed', isTicked: isCompleted },
    ] as const;
    return boxes.map((box) => ({
      ...box,
      name: STATE_NAMES[box.state],
      count: counts[box.state],
      share: sum ? (counts[box.state] * 100) / sum : 0,
    }));
  });

  protected count(id: string, isTicked: boolean): void {
    if (id === 'notstart') this.filters.setFilterNS(isTicked ? 'NOTSTARTED' : '');
    else if (id === 'inprog') this.filters.setFilterFailed(isTicked ? 'In Progress' : '');
    else this.filters.setFilterPassed(isTicked ? 'Completed' : '', isTicked ? 'Equivalent Completed' : '');
  }

  protected onSortBySelected(key: string): void {
    this.filters.change({ sortby_filter: key as SortKey });
  }

  protected choose(name: keyof FilterChoice, value: boolean | string): void {
    this.draft.update((old) => ({ ...old, [name]: value }));
  }

  protected openPanel(): void {
    this.draft.set(this.filters.choice());
    this.panel().nativeElement.showModal();
  }

  protected closePanel(): void {
    this.panel().nativeElement.close();
  }

  protected applyFilters(): void {
    this.filters.change(this.draft());
    this.applied.emit();
    this.closePanel();
  }

  protected resetFilters(): void {
    this.filters.resetFilters();
    this.closePanel();
  }
}
