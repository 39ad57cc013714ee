import { inject, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { filter, map } from 'rxjs';

/**
 * Whether a child route has taken the place of the screen that asks. The screen lives on below it and hears here when
 * it is the visible one again.
 */
export function isCoveredByChild(): Signal<boolean> {
  const route = inject(ActivatedRoute);
  const changes = inject(Router).events.pipe(
    filter((event) => event instanceof NavigationEnd),
    map(() => !!route.firstChild),
  );
  return toSignal(changes, { initialValue: !!route.firstChild });
}
