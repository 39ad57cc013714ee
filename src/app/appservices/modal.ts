import { Service, type Type } from '@angular/core';
import { firstValueFrom, type Observable, Subject } from 'rxjs';
import type { TechnicalError, UiMessage } from '../model/uimessage';
import { createIn } from './createin';

type ModalMessage = UiMessage<string | TechnicalError>;

/** Sends messages to the app's one dialog. Texts arrive translated. */
@Service()
export class ModalService {
  keepAfterNavigationChange = false;
  private readonly messages = new Subject<ModalMessage>();
  private readonly withdrawn = new Subject<string>();
  private readonly closings = new Subject<void>();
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

  /** To be called when the message is no longer true: it closes if it is still open. */
  withdraw(text: string): void {
    this.withdrawn.next(text);
  }

  getMessage(): Observable<ModalMessage> {
    return this.messages.asObservable();
  }

  getWithdrawn(): Observable<string> {
    return this.withdrawn.asObservable();
  }

  /** Settles when the learner has closed the dialog. */
  closed(): Promise<void> {
    return firstValueFrom(this.closings);
  }

  /** To be called by the dialog. */
  reportClosing(): void {
    this.closings.next();
  }

  /** Puts the dialog into the host's container of that name. */
  initModal(container: string, dialog: Type<unknown>, host: object): void {
    createIn(host, container, dialog);
  }

  subscibeExternalModel(): Observable<UiMessage> {
    return this.external.asObservable();
  }

  showModel(): void {
    this.external.next({ type: 'success', text: 'message' });
  }

  private send(message: ModalMessage, keepAfterNavigationChange: boolean): void {
    this.keepAfterNavigationChange = keepAfterNavigationChange;
    this.messages.next(message);
  }
}
