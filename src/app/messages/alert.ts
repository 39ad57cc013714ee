import { afterRenderEffect, Component, ElementRef, inject, linkedSignal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertService } from '../appservices/alert';
import { Icon } from '../icon';

/** The latest message of the alert service, above the screen that it concerns. */
@Component({
  selector: 'app-alert',
  imports: [Icon, TranslatePipe],
  templateUrl: './alert.html',
  // Without a message it leaves no gap.
  host: { style: 'display: contents' },
})
export class AlertComponent {
  protected readonly message = linkedSignal(toSignal(inject(AlertService).getMessage()));
  protected readonly looks = {
    success: { tone: 'success', icon: 'completed' },
    warning: { tone: 'warning', icon: 'warn' },
    danger: { tone: 'error', icon: 'failed' },
    exception: { tone: 'error', icon: 'failed' },
  };

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    // What it answers may have been pressed at the end of a long form.
    afterRenderEffect(() => {
      if (this.message()) nativeElement.firstElementChild?.scrollIntoView?.({ block: 'nearest' });
    });
  }
}
