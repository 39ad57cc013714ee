import { HttpErrorResponse, type HttpInterceptorFn } from '@angular/common/http';
import { catchError, switchMap, throwError, timer } from 'rxjs';

/** Firefox ends a page's requests when it is left, and shows the page until the next one is there. */
const GONE_AFTER_MS = 5000;
let leftAt = -Infinity;
addEventListener('beforeunload', () => (leftAt = performance.now()));

/** Holds such failures back: nobody should read that the connection was lost. A learner who stays hears of them. */
export const whileLeaving: HttpInterceptorFn = (request, next) =>
  next(request).pipe(
    catchError((error: unknown) => {
      const failure = throwError(() => error);
      const isEnded = error instanceof HttpErrorResponse && !error.status;
      const isLeaving = performance.now() < leftAt + GONE_AFTER_MS;
      return isEnded && isLeaving ? timer(GONE_AFTER_MS).pipe(switchMap(() => failure)) : failure;
    }),
  );
