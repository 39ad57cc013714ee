import { firstValueFrom, from, type Observable, of, switchMap, timeout } from 'rxjs';

/** An answer that nobody has taken by then is too old. */
const FRESH_MS = 10_000;
/** One that has not come by then may never come. */
const PATIENCE_MS = 10_000;

/** What has been asked already, see `startAhead` and `askAhead`; each answer serves once. */
export function answered<T>(address: string, ask: () => Observable<T>): Observable<T> {
  const ahead = window.headStart?.get(address) as Promise<T | undefined> | undefined;
  window.headStart?.delete(address);
  if (!ahead) return ask();
  return from(ahead).pipe(
    timeout({ first: PATIENCE_MS, with: () => of(undefined) }),
    switchMap((answer) => (answer === undefined ? ask() : of(answer))),
  );
}

/** Asks now for what the next page needs, while that page is still on its way. */
export function askAhead(address: string, request: Observable<unknown>): void {
  const answers = (window.headStart ??= new Map());
  const answer = firstValueFrom(request).catch(() => undefined);
  answers.set(address, answer);
  setTimeout(() => answers.get(address) === answer && answers.delete(address), FRESH_MS);
}
