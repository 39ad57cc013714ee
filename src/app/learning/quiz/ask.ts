import { Component, type ElementRef, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** Translation keys of a question and of its two answers. */
export interface Question {
  readonly heading: string;
  readonly text: string;
  readonly no: string;
  readonly yes: string;
  /** The answer that harms nothing: what the Escape key stands for. */
  readonly safe: 'yes' | 'no';
}

/** Asks the learner something before it happens. */
@Component({
  selector: 'app-ask',
  imports: [TranslatePipe],
  template: `
    <dialog #dialog class="scrim" aria-labelledby="ask" (close)="answer?.(dialog.returnValue === 'yes')">
      @if (question(); as asked) {
        <div class="dialog">
          <h2 id="ask">{{ asked.heading | translate }}</h2>
          <p>{{ asked.text | translate }}</p>
          <div class="dialog__foot">
            <button class="btn" type="button" (click)="dialog.close('no')">{{ asked.no | translate }}</button>
            <button class="btn btn--main" type="button" (click)="dialog.close('yes')">
              {{ asked.yes | translate }}
            </button>
          </div>
        </div>
      }
    </dialog>
  `,
})
export class Ask {
  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');
  protected readonly question = signal<Question | undefined>(undefined);
  protected answer?: (isYes: boolean) => void;

  /** Takes the question back, as if the learner had harmed nothing. */
  withdraw(): void {
    this.dialog().nativeElement.close();
  }

  ask(question: Question): Promise<boolean> {
    this.question.set(question);
    const dialog = this.dialog().nativeElement;
    dialog.returnValue = question.safe;
    dialog.showModal();
    return new Promise((answer) => (this.answer = answer));
  }
}
