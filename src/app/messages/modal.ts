import { Component, type ElementRef, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { ModalService } from '../appservices/modal';
import type { TechnicalError } from '../model/uimessage';
import { DialogHead } from '../shared/dialoghead';

/** The app's one message dialog. It stays until the learner closes it; a later message changes its text. */
@Component({
  selector: 'app-modal',
  imports: [DialogHead, TranslatePipe],
  templateUrl: './modal.html',
  styleUrl: './modal.css',
})
export class ModalComponent {
  protected readonly message = signal<ShownMessage | undefined>(undefined);
  protected readonly isOpen = signal(false);
  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');

  private readonly messages = inject(ModalService);

  constructor() {
    const { messages } = this;
    let shown: unknown;
    messages
      .getWithdrawn()
      .pipe(takeUntilDestroyed())
      .subscribe((text) => text === shown && this.dialog().nativeElement.close());
    messages
      .getMessage()
      .pipe(takeUntilDestroyed())
      .subscribe(({ type, text }) => {
        shown = text;
        this.message.set(text instanceof Object ? { type, lines: linesOf(text) } : { type, ...headed(text) });
        setTimeout(() => this.open(), 100);
      });
  }

  protected close(): void {
    this.isOpen.set(false);
    this.messages.reportClosing();
  }

  protected open(): void {
    if (this.isOpen()) return;
    this.isOpen.set(true);
    this.dialog().nativeElement.showModal();
  }
}

interface ShownMessage {
  readonly type: string;
  /** Says what happened. */
  readonly heading?: string;
  readonly text?: string;
  /** Of a technical error: translation key and value of each detail. */
  readonly lines?: readonly (readonly [label: string, value: unknown])[];
}

/** The first sentence of a message says what happened, the others what to do now. */
function headed(message: string) {
  const [, heading = message, text] = /^(.+?[.!?。؟।])\s+(\S.*)$/s.exec(message) ?? [];
  return { heading, text };
}

function linesOf(failure: TechnicalError): ShownMessage['lines'] {
  return [
    ['CODE', failure.platform],
    ['MODULE', failure.module],
    ['PAGEURL', failure.url],
    ['FUNCTION', failure.functionName],
    ['DEVICEDETAILS', '-'],
    ['BROWSER', failure.browser],
    ['BROWSERVERSION', failure.browserVersion],
    ['OS', failure.os],
    ['COOKIES', failure.cookies],
    ['OSVERSION', failure.osVersion],
    ['SCREENSIZE', failure.screen],
    ['ERRORMESSAGE', failure.error?.message],
    ['ERRORSTACK', failure.error?.stack],
  ];
}
