import { inject, Service, type Type } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { defer, type Observable, startWith, Subject } from 'rxjs';
import { rowsOf } from '../model/rowsof';
import type { UiMessage } from '../model/uimessage';
import { leaveMessage, WAITING, type WaitingMessage } from '../pagescripts/waitingmessage';
import { containerOf, createIn } from './createin';

/**
 * Messages in the page. They go with the next navigation. One that is sent with `keepAfterNavigationChange` tells why
 * another page comes: it also waits for the next page that shows messages.
 */
@Service()
export class AlertService {
  private readonly router = inject(Router);
  private readonly messages = new Subject<UiMessage | undefined>();
  private keepAfterNavigationChange = false;
  private isWaitingShown = false;

  constructor() {
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (!(event instanceof NavigationStart)) return;
      if (!this.keepAfterNavigationChange) this.messages.next(undefined);
      if (this.isWaitingShown) sessionStorage.removeItem(WAITING);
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

  /** Takes the message away: what it was about has changed. */
  dismiss(): void {
    sessionStorage.removeItem(WAITING);
    this.messages.next(undefined);
  }

  /** An absent message clears the alert. */
  getMessage(): Observable<UiMessage | undefined> {
    return defer(() => this.messages.pipe(startWith(this.takeWaiting())));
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
    this.isWaitingShown = false;
    if (keep) leaveMessage(message, this.router.url);
    else sessionStorage.removeItem(WAITING);
    this.messages.next(message);
  }

  /** Where it was sent the learner has read it. A reload shows it again. */
  private takeWaiting(): UiMessage | undefined {
    const [waiting] = rowsOf<WaitingMessage>(sessionStorage.getItem(WAITING));
    if (!waiting || this.isWaitingShown || waiting.sentAt === this.router.url) return undefined;
    this.isWaitingShown = true;
    return waiting;
  }
}
