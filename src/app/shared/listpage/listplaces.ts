import { inject, Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router, Scroll } from '@angular/router';
import { filter, map } from 'rxjs';

export interface ListPlace {
  readonly top: number;
  /** How many rows were drawn. */
  readonly drawn: number;
}

/** Where the learner left each list, by its address. */
@Service()
export class ListPlaces {
  private readonly router = inject(Router);
  private readonly places = new Map<string, ListPlace>();
  private readonly atTop = toSignal(
    this.router.events.pipe(
      filter((event) => event instanceof Scroll),
      map(({ routerEvent }) => routerEvent.id),
    ),
  );

  private get navigation() {
    return this.router.currentNavigation() ?? this.router.lastSuccessfulNavigation();
  }

  /** The place in the list that has just opened, when the trail has led back to it. Every other way leads to its top. */
  open(): ListPlace | undefined {
    if (this.navigation?.extras.info !== 'back') this.places.delete(location.pathname);
    return this.places.get(location.pathname);
  }

  /** Whether the router has brought the page to its top, which it does a moment after opening it. */
  isPageAtTop(): boolean {
    return this.atTop() === this.navigation?.id;
  }

  /** Remembers the place in the list that is open with each click, which may lead away. Gives what ends that. */
  follow(drawn: () => number): () => void {
    const address = location.pathname;
    const note = () => this.places.set(address, { top: scrollY, drawn: drawn() });
    // Before the router hears of the click: it hides the page, which scrolls it.
    addEventListener('click', note, true);
    return () => removeEventListener('click', note, true);
  }
}
