import { Component, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '../icon';

/**
 * The head of a dialog: its heading and further buttons stand inside, the button that closes it comes last. Give the
 * heading `tabindex="-1" autofocus` where nothing else is to have the focus: Safari would show a ring around that button.
 */
@Component({
  selector: 'app-dialoghead',
  imports: [Icon, TranslatePipe],
  template: `
    <ng-content />
    <button
      class="btn btn--icon"
      type="button"
      [attr.aria-label]="'CLOSE' | translate"
      (click)="closed.emit()"
    >
      <app-icon name="close" />
    </button>
  `,
  host: { class: 'dialog__head' },
})
export class DialogHead {
  readonly closed = output();
}
