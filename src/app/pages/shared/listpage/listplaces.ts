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

  /** Follows the learner through the list that is open, until the returned function is called. */
  follow(drawn: () => number): () => void {
    const address = location.pathname;
    const note = () => {
      // Pages are hidden while they are left, which scrolls them too.
      if (this.router.currentNavigation() || location.pathname !== address) return;
      this.places.set(address, { top: scrollY, drawn: drawn() });
    };
    addEventListener('scroll', note, { passive: true });
    return () => removeEventListener('scroll', note);
  }
}
