import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, fromEvent, type Observable, pairwise, timestamp } from 'rxjs';

const AWAY_MS = 10 * 60_000;

/**
 * Emits when the learner comes back to the page after a while: she may have gone on at another device. To be called in a
 * constructor.
 */
export const takenUpAgain = (): Observable<unknown> =>
  fromEvent(document, 'visibilitychange').pipe(
    timestamp(),
    pairwise(),
    filter(([left, back]) => !document.hidden && back.timestamp - left.timestamp > AWAY_MS),
    takeUntilDestroyed(),
  );
