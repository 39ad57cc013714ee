import { HttpErrorResponse, type HttpInterceptorFn } from '@angular/common/http';
import { timeout, TimeoutError } from 'rxjs';

/** Nobody waits for ever: without an answer a call fails, and the learner may try again. */
const PATIENCE_MS = 30_000;
/** The calls for which the server gets another time. */
const OTHERS: readonly (readonly [address: RegExp, ms: number])[] = [
  // Browsers have only a few connections to a server: six records without an answer would keep all else waiting.
  [/\/(Admin\/Logging$|v2\/Log\/)/, 10_000],
  // What courses tell. A busy server that was given up on would have to take it again.
  [/\/v1\/Scorm\/UserKeyValues$/, 60_000],
  // Somebody waits for it to be drawn, and each one that nobody fetches stays on the server.
  [/\/CertificateFile\/View$/, 120_000],
];
/** Of a slow line: 10 kB a second. */
const BYTES_PER_MS = 10;

/** Limits each call, whoever makes it. A file on its way there may take its time, and so may an answer that keeps coming. */
export const answersInTime: HttpInterceptorFn = (request, next) => {
  const patience = OTHERS.find(([address]) => address.test(request.url))?.[1] ?? PATIENCE_MS;
  const each = patience + bytesOf(request.serializeBody()) / BYTES_PER_MS;
  return next(request.clone({ reportDownloadProgress: true })).pipe(timeout({ each }));
};

function bytesOf(body: unknown): number {
  if (body instanceof FormData) return [...body.values()].reduce((sum, part) => sum + bytesOf(part), 0);
  return body instanceof Blob ? body.size : String(body ?? '').length;
}

/**
 * Whether only the answer to what was sent may be lost. Browsers repeat a call by themselves when its connection breaks:
 * then the server refuses it with 401, having taken the first one.
 */
export const mayHaveArrived = (failure: unknown): boolean =>
  failure instanceof TimeoutError ||
  (failure instanceof HttpErrorResponse &&
    (failure.status < 400 || [401, 502, 504].includes(failure.status)));
