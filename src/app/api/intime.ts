import { firstValueFrom, type Observable, timeout } from 'rxjs';

const PATIENCE_MS = 30_000;

/** Nobody waits for ever: without an answer it rejects, and the learner may try again. */
export const inTime = <T>(request: Observable<T>): Promise<T> =>
  firstValueFrom(request.pipe(timeout(PATIENCE_MS)));
