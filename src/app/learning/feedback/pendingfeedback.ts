import { Component, inject, input, output, signal } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { AppBaseComponent } from '../../appbase';
import { MultilingualModule } from '../../appservices/multilingual';
import { loadPart } from '../../appservices/parts';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { kept } from '../../appsessionobjects/kept';
import { ListState } from '../../shared/liststate/liststate';
import { rowsOf } from '../courses/course';
import { FeedbackListComponent } from './feedbacklist';
import { FeedbackListService } from './feedbacklistservice';

/** Reminds learners, above a list that has just come up, of the feedback and the stars that they still owe. */
@Component({
  selector: 'app-pendingfeedback',
  imports: [FeedbackListComponent, ListState, MultilingualModule],
  template: `
    @defer (when isDue()) {
      <app-feedbacklist (closed)="closed.emit($event)" />
    } @error {
      <p class="soft" role="alert">{{ 'FEEDBACKDIDNOTLOAD' | translate }}</p>
    }
    @if (hasFailed()) {
      <app-liststate
        kind="failed"
        heading="FEEDBACKDIDNOTLOAD"
        action="TRYAGAIN"
        (acted)="getRemainingRatings()"
      />
    }
  `,
  host: { style: 'display: contents' },
})
export class PendingFeedback extends AppBaseComponent {
  /** The learner has come for it: it shows also where she has put it off. */
  readonly isAskedFor = input(false);
  readonly closed = output<'empty' | 'later'>();

  private readonly service = inject(FeedbackListService);
  protected readonly isDue = signal(false);
  protected readonly hasFailed = signal(false);

  constructor() {
    super();
    void this.getRemainingRatings();
  }

  /** The list finds its rows in the common service, also when the learner opens it later. */
  protected async getRemainingRatings(): Promise<void> {
    this.hasFailed.set(false);
    const { _appSessionObject, _commonService } = this._base;
    const call = [_appSessionObject.text(enAppSession.domainID), 'ALL', 'REMAINING'] as const;
    const [ratings, feedback] = await Promise.all([
      this.rows(this.service.getRemainingRatings(...call), 'getRemainingRatings'),
      this.rows(this.service.getFeedbackData(...call), 'pendingFeedback'),
    ]);
    if (ratings?.length) _commonService.setRatingData(ratings);
    if (feedback?.length) _commonService.setFeedbackData(feedback);
    if (!ratings?.length && !feedback?.length) {
      if (ratings && feedback) this.closed.emit('empty');
      else this.hasFailed.set(this.isAskedFor());
      return;
    }
    if (!this.isAskedFor() && kept.get('isFeedbackShown') !== null) return;
    // The list and its forms at once, so that none stays empty.
    const parts = () => Promise.all([import('./feedbacklist'), import('./feedbackform')]);
    await loadPart(parts).catch(() => undefined);
    this.isDue.set(true);
  }

  private async rows(reply: Observable<unknown>, operation: string): Promise<object[] | undefined> {
    try {
      return rowsOf(await firstValueFrom(reply));
    } catch (error) {
      this._base._globalErrorHandler.logError(error, 'home', 'HomeComponent', operation, location.href);
      return undefined;
    }
  }
}
