import { Service, type Type, type ViewContainerRef } from '@angular/core';
import { type Observable, Subject } from 'rxjs';
import type { TechnicalError, UiMessage } from '../model/uimessage';

/** Sends messages to the app's one dialog. Texts arrive translated. */
@Service()
export class ModalService {
  keepAfterNavigationChange = false;
  private readonly messages = new Subject<UiMessage>();
  private readonly external = new Subject<UiMessage>();

  success(text: string | TechnicalError, keepAfterNavigationChange = false): void {
    this.send({ type: 'success', text }, keepAfterNavigationChange);
  }

  error(text: string | TechnicalError, keepAfterNavigationChange = false): void {
    this.send({ type: 'danger', text }, keepAfterNavigationChange);
  }

  exception(text: TechnicalError, keepAfterNavigationChange = false): void {
    this.send({ type: 'exception', text }, keepAfterNavigationChange);
  }

  getMessage(): Observable<UiMessage> {
    return this.messages.asObservable();
  }

  /** Puts the dialog into the host's container of that name. */
  initModal(container: string, dialog: Type<unknown>, host: object): void {
    const place = (host as Record<string, ViewContainerRef | undefined>)[container];
    place?.clear();
    place?.createComponent(dialog).changeDetectorRef.detectChanges();
  }

  subscibeExternalModel(): Observable<UiMessage> {
    return this.external.asObservable();
  }

  showModel(): void {
    this.external.next({ type: 'success', text: 'message' });
  }

  private send(message: UiMessage, keepAfterNavigationChange: boolean): void {
    this.keepAfterNavigationChange = keepAfterNavigationChange;
    this.messages.next(message);
  }
}
