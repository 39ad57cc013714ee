import { Component, effect, type ElementRef, inject, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '../icon';
import { Notifications } from './notifications';

/** Shows what was pushed to the phone while the learner was in the app. */
@Component({
  selector: 'app-notification-dialog',
  imports: [Icon, TranslatePipe],
  templateUrl: './notificationdialog.html',
})
export class NotificationDialog {
  protected readonly service = inject(Notifications);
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
