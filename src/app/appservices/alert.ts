import { inject, Service, type Type } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { Subject, type Observable } from 'rxjs';
import type { UiMessage } from '../model/uimessage';
import { containerOf, createIn } from './createin';

/** Messages in the page. They go with the next navigation unless sent with `keepAfterNavigationChange`. */
@Service()
export class AlertService {
  private readonly messages = new Subject<UiMessage | undefined>();
  private keepAfterNavigationChange = false;

  constructor() {
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((event) => {
        if (!(event instanceof NavigationStart)) return;
        if (!this.keepAfterNavigationChange) this.messages.next(undefined);
        this.keepAfterNavigationChange = false;
      });
  }

  success(text: string, keepAfterNavigationChange = false): void {
    this.send({ type: 'success', text }, keepAfterNavigationChange);
  }

  error(text: string, keepAfterNavigationChange = false): void {
    this.send({ type: 'danger', text }, keepAfterNavigationChange);
  }

  warning(text: string, keepAfterNavigationChange = false): void {
    this.send({ type: 'warning', text }, keepAfterNavigationChange);
  }

  /** An absent message clears the alert. */
  getMessage(): Observable<UiMessage | undefined> {
    return this.messages.asObservable();
  }

  initAlert(container: string, component: Type<unknown>, host: object): void {
    this.showAlert(container, component, host);
  }

  /** Places the component in the screen's container of that name, if it has one. */
  showAlert(container: string, component: Type<unknown>, host: object): void {
    createIn(host, container, component);
  }

  clear(container: string, _component: Type<unknown>, host: object): void {
    containerOf(host, container)?.clear();
  }

  private send(message: UiMessage, keep: boolean): void {
    this.keepAfterNavigationChange = keep;
    this.messages.next(message);
  }
}
