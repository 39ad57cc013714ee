import {
  Component,
  computed,
  contentChild,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { FilterBar } from '../filterbar/filterbar';
import { ListState } from '../liststate/liststate';
import { type ListPlace, ListPlaces } from './listplaces';

/** Rows that are drawn at a time: more than any screen shows. */
const SLICE = 60;

/** What stands in the place of a list without rows, as translation keys. */
export interface ListMessage {
  readonly heading: string;
  readonly text?: string;
  /** The label of a button for the one way on. */
  readonly action?: string;
}

/**
 * A page that is a list: heading, filters, rows, and a sentence for every state. It draws long lists while the learner
 * scrolls, and brings back the place on the way back.
 *
 *     <app-listpage #list [heading]="'SUPPORT' | translate" [state]="state()" [rows]="tickets()" (retry)="load()">
 *       <ul class="tiles">@for (ticket of list.drawn(); track ticket.id) { <li class="tile">…</li> }</ul>
 *     </app-listpage>
 *
 * An `app-filterbar` inside stands above the rows. Elements marked `listhead` show in every state (tabs, a search
 * field), those marked `listfoot` below the rows.
 */
@Component({
  selector: 'app-listpage',
  imports: [ListState, TranslatePipe],
  templateUrl: './listpage.html',
  host: { style: 'display: contents' },
})
export class ListPage<T> {
  /** As it is shown: names of the server's own are not translated. Without one the list is a part of a page. */
  readonly heading = input('');
  /** The line below the heading. It may hold markup. */
  readonly about = input<string>();
  /** "empty": there is nothing to list. Filters that leave nothing are told by `rows`. */
  readonly state = input.required<'loading' | 'failed' | 'empty' | 'ready'>();
  /** All rows that pass the filters. */
  readonly rows = input.required<readonly T[]>();
  /** What a list says that did not load. */
  readonly failure = input('LISTDIDNOTLOAD');
  readonly emptiness = input<ListMessage>({ heading: 'NORECORDFOUND' });
  /** Whether the server holds further rows. */
  readonly hasMore = input(false);

  readonly retry = output();
  /** The button of an empty list was pressed. */
  readonly wayOn = output();
  readonly more = output();

  protected readonly filters = contentChild(FilterBar);
  private readonly end = viewChild<ElementRef<Element>>('end');
  private readonly places = inject(ListPlaces);
  private readonly destroyRef = inject(DestroyRef);

  private readonly count = linkedSignal<readonly T[], number>({
    source: this.rows,
    // A filter that is taken away again brings back one slice, not all that was drawn before.
    computation: (rows, last) => Math.max(SLICE, Math.min(last?.value ?? 0, rows.length)),
  });
  /** The rows to draw for now. */
  readonly drawn = computed(() => this.rows().slice(0, this.count()));

  constructor() {
    const place = this.places.open();
    if (place) this.goTo(place);
    this.destroyRef.onDestroy(this.places.follow(this.count));
    effect((onCleanup) => {
      const end = this.end()?.nativeElement;
      // The observer speaks once at the start, so each slice needs a new one.
      const count = this.count();
      if (!end) return;
      const observer = new IntersectionObserver(
        ([{ isIntersecting }]) => isIntersecting && this.count.set(count + SLICE),
        { rootMargin: '100%' },
      );
      observer.observe(end);
      onCleanup(() => observer.disconnect());
    });
  }

  private goTo({ top, drawn }: ListPlace): void {
    const waiting = effect(() => {
      if (this.state() !== 'ready' || !this.places.isPageAtTop()) return;
      waiting.destroy();
      this.count.set(drawn);
      // The page may still be hidden, or its rows not drawn. A learner who scrolls meanwhile is left alone.
      const page = new ResizeObserver(() => {
        const isLongEnough = document.documentElement.scrollHeight >= top + innerHeight;
        if (!scrollY && !isLongEnough) return;
        page.disconnect();
        if (!scrollY) scrollTo({ top, behavior: 'instant' });
      });
      page.observe(document.body);
      this.destroyRef.onDestroy(() => page.disconnect());
    });
  }
}
