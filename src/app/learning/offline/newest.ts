import {
  catchError,
  concat,
  concatMap,
  defer,
  EMPTY,
  from,
  type Observable,
  of,
  Subject,
  switchMap,
  takeUntil,
} from 'rxjs';

/** Longer than that nobody waits for a network that may not work. */
const PATIENCE_MS = 3000;

/** What the work brings; undefined when it fails or takes longer than a moment. It goes on all the same. */
export const soon = <T>(work: Promise<T>): Promise<T | undefined> => {
  const enough = new Promise<undefined>((goOn) => setTimeout(goOn, PATIENCE_MS));
  return Promise.race([work.catch(() => undefined), enough]);
};

/**
 * What a phone shows: the server's answer. Where that does not come soon, what the phone has comes first, in which what the
 * learner has just done is missing. `own` rejects when it has nothing: then there is only the answer to wait for.
 */
export const newest = <T>(answer: Promise<T>, own: () => Promise<T>): Observable<T> => {
  const late = from(answer).pipe(catchError(() => EMPTY));
  const both = concat(defer(own), late).pipe(catchError(() => answer));
  return from(soon(answer)).pipe(switchMap((soonest) => (soonest ? of(soonest) : both)));
};

/** Has each of them shown, and settles with the first: nobody waits for an answer that comes late. */
export const showEach = <T, Outcome>(
  found: Observable<T>,
  show: (one: T) => Outcome | Promise<Outcome>,
): Promise<Outcome | undefined> =>
  new Promise((settle, fail) => {
    const shown = found.pipe(concatMap(async (one) => show(one)));
    shown.subscribe({ next: settle, error: fail, complete: () => settle(undefined) });
  });

/**
 * The same for a screen that asks again and again: answers to the question before come no more. Then undefined.
 *
 *     private readonly showLatest = latestAnswers();
 *     await this.showLatest(this.source.find(id), (row) => this.row.set(row));
 */
export const latestAnswers = () => {
  const asked = new Subject<void>();
  return <T, Outcome>(found: Observable<T>, show: (one: T) => Outcome | Promise<Outcome>) => {
    asked.next();
    return showEach(found.pipe(takeUntil(asked)), show);
  };
};
