import { Component, effect, type ElementRef, inject, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHead } from '../shared/dialoghead';
import { PushedMessages } from './pushedmessages';

/** Shows what was pushed to the phone while the learner was in the app. */
@Component({
  selector: 'app-notification-dialog',
  imports: [DialogHead, TranslatePipe],
  templateUrl: './pushedmessagedialog.html',
})
export class PushedMessageDialog {
  protected readonly service = inject(PushedMessages);
  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');

  constructor() {
    void this.service.listen();
    effect(() => {
      const dialog = this.dialog().nativeElement;
      if (this.service.isOpen()) dialog.showModal();
      else dialog.close();
    });
  }
}
