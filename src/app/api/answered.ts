import { from, type Observable, of, switchMap } from 'rxjs';

/** What the page has asked already while the application was loading, see `startAhead`; each answer serves once. */
export function answered<T>(address: string, ask: () => Observable<T>): Observable<T> {
  const ahead = window.headStart?.get(address) as Promise<T | undefined> | undefined;
  window.headStart?.delete(address);
  if (!ahead) return ask();
  return from(ahead).pipe(switchMap((answer) => (answer === undefined ? ask() : of(answer))));
}
