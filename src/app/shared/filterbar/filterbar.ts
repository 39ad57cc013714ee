import { Component, computed, type ElementRef, input, output, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LogginFieldModule } from '../../appservices/logging/logginfield';
import { Icon } from '../../icon';
import { DialogHead } from '../dialoghead';

/** One thing to tick. Its id is also that of its box in the page; names are translation keys. */
export interface FilterOption {
  readonly id: string;
  readonly name: string;
}

/** Counts rows, and filters at once. */
export interface FilterCounter extends FilterOption {
  readonly count: number;
  /** Chooses the colour, as in `data-status`. */
  readonly status: string;
}

/** Choices of one kind in the panel. A group filters while some of its options are ticked, but not all. */
export interface FilterGroup {
  readonly name: string;
  readonly options: readonly FilterOption[];
}

/** What can be chosen above a list, and what is. */
export interface Filters {
  readonly groups: readonly FilterGroup[];
  /** The first one is the usual one. */
  readonly sortings: readonly FilterOption[];
  /** The ids of what "Reset" ticks. */
  readonly usual: () => readonly string[];
  /** The ids of all that is ticked, counters included. */
  readonly ticked: () => readonly string[];
  /** The id of a sorting. */
  readonly sorting: () => string;
  tick(ids: readonly string[]): void;
  sortBy(id: string): void;
}

/**
 * What stands between the heading of a list and its rows: counters, the list's name, sorting, and a panel with further
 * filters. Only what is given is there. What stands inside follows the name. The rows are filtered by the screen.
 *
 *     <app-filterbar heading="TICKETS" [total]="found().length" [counters]="counters()" [filters]="filters" />
 */
@Component({
  selector: 'app-filterbar',
  imports: [DialogHead, Icon, LogginFieldModule, TranslatePipe],
  templateUrl: './filterbar.html',
  styleUrl: './filterbar.css',
})
export class FilterBar {
  /** The name of the form in the server's activity log. */
  readonly form = input('filters');
  readonly heading = input('');
  /** Takes its place before the names of the chosen counters, where the rows are not what these count. */
  readonly chosenHeading = input('');
  readonly total = input(0);
  readonly counters = input<readonly FilterCounter[]>([]);
  readonly filters = input.required<Filters>();
  /** The element ids of the two boxes for it, by which the activity log knows them. */
  readonly sortIds = input<readonly [string, string]>(['tourSortby', 'sort']);
  /** The button that takes over the choices of the panel. */
  readonly action = input('SHOWRESULTS');

  /** The choices of the panel were taken over. */
  readonly applied = output();
  /** Everything is as usual again. */
  readonly cleared = output();

  /** What is ticked in the open panel. It counts once it is applied. */
  protected readonly draft = signal<readonly string[]>([]);
  protected readonly draftSorting = signal('');
  private readonly panel = viewChild.required<ElementRef<HTMLDialogElement>>('panel');

  protected readonly chosen = computed(() =>
    this.counters().filter(({ id }) => this.filters().ticked().includes(id)),
  );
  protected readonly sum = computed(() => this.counters().reduce((sum, { count }) => sum + count, 0));
  /** How many groups of the panel filter. */
  protected readonly inUse = computed(() => {
    const isTicked = ({ id }: FilterOption) => this.filters().ticked().includes(id);
    return this.filters().groups.filter(({ options }) => options.some(isTicked) && !options.every(isTicked))
      .length;
  });
  /** Whether there is something to reset. */
  readonly hasChoice = computed(() => {
    const { sorting, sortings, ticked, usual } = this.filters();
    const isUsual = ticked().length === usual().length && ticked().every((id) => usual().includes(id));
    return !isUsual || sorting() !== sortings[0].id;
  });

  reset(): void {
    const filters = this.filters();
    filters.tick(filters.usual());
    filters.sortBy(filters.sortings[0].id);
    this.cleared.emit();
    this.closePanel();
  }

  protected count(id: string, isTicked: boolean): void {
    this.filters().tick(withTick(this.filters().ticked(), id, isTicked));
  }

  protected choose(id: string, isTicked: boolean): void {
    this.draft.update((old) => withTick(old, id, isTicked));
  }

  protected openPanel(): void {
    this.draft.set(this.filters().ticked());
    this.draftSorting.set(this.filters().sorting());
    this.panel().nativeElement.showModal();
  }

  protected closePanel(): void {
    this.panel().nativeElement.close();
  }

  protected applyFilters(): void {
    this.filters().tick(this.draft());
    this.filters().sortBy(this.draftSorting());
    this.applied.emit();
    this.closePanel();
  }
}

function withTick(ids: readonly string[], id: string, isTicked: boolean): string[] {
  const others = ids.filter((one) => one !== id);
  return isTicked ? [...others, id] : others;
}
