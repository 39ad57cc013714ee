import { Service } from '@angular/core';
import { type Observable, of } from 'rxjs';

/** Asks with the browser's own dialog, which halts the page until it is answered. */
@Service({ autoProvided: false })
export class DialogService {
  /** Yields the answer once. */
  confirm(text?: string): Observable<boolean> {
    return of(window.confirm(text || 'Are you sure?'));
  }
}
