import { computed, inject, signal } from '@angular/core';
import type { StoreKey } from '../../appsessionobjects/kept';
import { EncryptedStorage } from '../../encryptedstorage/encryptedstorage';
import type { Filters } from '../../shared/filterbar/filterbar';

export type SortKey = 'ALHABETIC' | 'LATESTADDEDCOURSE';

/** What can be ticked: the id of its box in the page, the field that holds the tick, a translation key. */
export interface FlagOption<Flag> {
  readonly id: string;
  readonly flag: Flag;
  readonly name: string;
}

/** The learner's choice above a feature's lists, as the filter bar and the store know it. */
export abstract class ListFilters<Choice extends { readonly sortby_filter: SortKey }> implements Filters {
  protected abstract readonly storedAs: StoreKey;
  protected abstract readonly noChoice: Choice;
  protected abstract readonly counterFlags: readonly Pick<FlagOption<keyof Choice>, 'id' | 'flag'>[];
  abstract readonly groups: readonly {
    readonly name: string;
    readonly options: readonly FlagOption<keyof Choice>[];
  }[];
  readonly sortings: readonly { readonly id: SortKey; readonly name: string }[] = [
    { id: 'ALHABETIC', name: 'ALPHABETICORDER' },
    { id: 'LATESTADDEDCOURSE', name: 'RECENTLYADDED' },
  ];

  private readonly store = inject(EncryptedStorage);
  private readonly changed = signal<Partial<Choice>>({});
  readonly choice = computed<Choice>(() => ({ ...this.noChoice, ...this.changed() }));
  readonly usual = computed(() => this.options.map(({ id }) => id));
  readonly ticked = computed(() => this.flags.filter(({ flag }) => this.choice()[flag]).map(({ id }) => id));
  readonly sorting = computed(() => this.choice().sortby_filter);

  private get options() {
    return this.groups.flatMap(({ options }) => options);
  }

  private get flags() {
    return [...this.counterFlags, ...this.options];
  }

  /** Takes up what was kept. Another learner may have signed in since. */
  restore(): void {
    this.changed.set(keptChoice(String(this.store.read(this.storedAs) ?? '')));
  }

  change(choice: Partial<Choice>): void {
    this.changed.update((old) => ({ ...old, ...choice }));
    this.keep();
  }

  /** Remembers the choice until the sign-out. */
  protected keep(): void {
    this.store.set(this.storedAs, JSON.stringify(this.choice()));
  }

  /** Takes the ids of all that is ticked in the filter bar. */
  abstract tick(ids: readonly string[]): void;

  sortBy(key: string): void {
    this.change({ sortby_filter: key } as Partial<Choice>);
  }

  /** All flags, as the ids of what is ticked say. */
  protected flagsOf(ids: readonly string[]): Partial<Choice> {
    return Object.fromEntries(this.flags.map(({ id, flag }) => [flag, ids.includes(id)])) as Partial<Choice>;
  }
}

function keptChoice<Choice>(text: string): Partial<Choice> {
  try {
    return JSON.parse(text) as Partial<Choice>;
  } catch {
    return {};
  }
}
