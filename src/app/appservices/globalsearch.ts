import { Service } from '@angular/core';
import { type Observable, ReplaySubject } from 'rxjs';

export interface SearchMessage {
  readonly type: 'global';
  readonly text: string;
}

/** Carries the text of the header's search box to the search page. A page that opens later, or again, gets the latest. */
@Service()
export class GlobalSearchWrapper {
  private readonly messages = new ReplaySubject<SearchMessage>(1);

  search(text: string): void {
    this.messages.next({ type: 'global', text });
  }

  watchSearchString(): Observable<SearchMessage> {
    return this.messages.asObservable();
  }
}
