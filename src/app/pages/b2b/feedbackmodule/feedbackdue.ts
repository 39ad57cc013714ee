import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { AppBaseComponent } from '../../../appbase';
import { MultilingualModule } from '../../../appservices/multilingual';
import { addressOfScreen, openScreen } from '../../../appservices/openscreen';
import { PendingFeedback } from '../../../learning/feedback/pendingfeedback';

/** The feedback that is due, for who comes to give it. */
@Component({
  selector: 'app-feedbackdue',
  imports: [MultilingualModule, PendingFeedback],
  template: `
    <h1>{{ 'FEEDBACK' | translate }}</h1>
    @if (isNothingDue()) {
      <p class="soft">{{ 'NOTHINGTOASK' | translate }}</p>
    }
    <app-pendingfeedback [isAskedFor]="true" (closed)="leave($event)" />
  `,
  host: { style: 'display: contents' },
})
export class FeedbackDue extends AppBaseComponent {
  protected readonly isNothingDue = signal(false);

  constructor() {
    super();
    const address = addressOfScreen(inject(ActivatedRoute));
    openScreen({
      trail: () => [{ label: 'FEEDBACK', title: 'FEEDBACK', module: 'feedback', address, isRoot: true }],
    });
  }

  protected leave(reason: 'empty' | 'later'): void {
    if (reason === 'empty') this.isNothingDue.set(true);
    else void this._base._navigation.navigate(['/index']);
  }
}
