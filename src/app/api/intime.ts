import { HttpErrorResponse, type HttpInterceptorFn } from '@angular/common/http';
import { firstValueFrom, type Observable, timeout, TimeoutError } from 'rxjs';

/** Nobody waits for ever: without an answer a request fails, and the learner may try again. */
const PATIENCE_MS = 30_000;
/** Of a slow line: 10 kB a second. */
const BYTES_PER_MS = 10;

/** For all that is asked. An answer that keeps coming may take its time: lists are long, and some lines are slow. */
export const answersInTime: HttpInterceptorFn = (request, next) =>
  request.method === 'GET'
    ? next(request.clone({ reportDownloadProgress: true })).pipe(timeout({ each: PATIENCE_MS }))
    : next(request);

/** For what is sent. Whoever sends a file says how large it is. */
export const inTime = <T>(request: Observable<T>, bytes = 0): Promise<T> =>
  firstValueFrom(request.pipe(timeout(PATIENCE_MS + bytes / BYTES_PER_MS)));

/**
 * Whether only the answer to what was sent may be lost. Browsers repeat a call by themselves when its connection breaks:
 * then the server refuses it with 401, having taken the first one.
 */
export const mayHaveArrived = (failure: unknown): boolean =>
  failure instanceof TimeoutError ||
  (failure instanceof HttpErrorResponse &&
    (failure.status < 400 || [401, 502, 504].includes(failure.status)));
