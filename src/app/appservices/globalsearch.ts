import { Service } from '@angular/core';
import { type Observable, Subject } from 'rxjs';

export interface SearchMessage {
  readonly type: 'global';
  readonly text: string;
}

/** Carries the text of the header's search box to the search page that is open. */
@Service()
export class GlobalSearchWrapper {
  private messages = new Subject<SearchMessage>();

  search(text: string): void {
    this.messages.next({ type: 'global', text });
  }

  watchSearchString(): Observable<SearchMessage> {
    this.messages = new Subject();
    return this.messages.asObservable();
  }

  unSubscribe(): void {
    this.messages.complete();
  }
}
