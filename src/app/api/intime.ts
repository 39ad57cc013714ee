import type { HttpInterceptorFn } from '@angular/common/http';
import { firstValueFrom, type Observable, timeout } from 'rxjs';

/** Nobody waits for ever: without an answer a request fails, and the learner may try again. */
const PATIENCE_MS = 30_000;

/** For all that is asked. An answer that keeps coming may take its time: lists are long, and some lines are slow. */
export const answersInTime: HttpInterceptorFn = (request, next) =>
  request.method === 'GET'
    ? next(request.clone({ reportDownloadProgress: true })).pipe(timeout({ each: PATIENCE_MS }))
    : next(request);

/** For what is sent. It may be large, so that each sender says whether this is enough. */
export const inTime = <T>(request: Observable<T>): Promise<T> =>
  firstValueFrom(request.pipe(timeout(PATIENCE_MS)));
