import { inject, Service, type Type, type ViewContainerRef } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { Subject, type Observable } from 'rxjs';
import type { UiMessage } from '../model/uimessage';

export type Containers = Readonly<Record<string, ViewContainerRef | undefined>>;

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

  initAlert(name: string, component: Type<unknown>, containers: Containers): void {
    this.showAlert(name, component, containers);
  }

  /** Places the component in the screen's container of that name, if it has one. */
  showAlert(name: string, component: Type<unknown>, containers: Containers): void {
    const container = containers[name];
    container?.clear();
    container?.createComponent(component).changeDetectorRef.detectChanges();
  }

  clear(name: string, _component: Type<unknown>, containers: Containers): void {
    containers[name]?.clear();
  }

  private send(message: UiMessage, keep: boolean): void {
    this.keepAfterNavigationChange = keep;
    this.messages.next(message);
  }
}
