import {
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  viewChild,
} from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppBaseComponent } from '../../appbase';
import { MultilingualModule } from '../../appservices/multilingual';
import { Icon } from '../../icon';
import { Stars } from '../../shared/stars';
import type { Id } from '../courses/course';
import type { LPRatingOption } from '../path/learningpath';
import { RatingService, type RatingSummaryRow, starOptions } from './rating';
import { RatingComponent } from './ratingpanel';

/**
 * Stars that the learner gives once. From then on they show what colleagues gave.
 *
 *     <app-itemstars type="LEARNINGPATH" [id]="path.REF_LP_ID" [given]="path.Rating" [options]="path.RatingOption" (rated)="load()" />
 */
@Component({
  selector: 'app-itemstars',
  imports: [Icon, MultilingualModule, RatingComponent, Stars],
  template: `
    @if (given(); as given) {
      <button
        class="btn btn--quiet stars"
        type="button"
        [attr.aria-label]="'STARSOFFIVE' | translate: { stars: given }"
        (click)="showSummary(given)"
      >
        @for (option of sorted(); track option.RatingOptionID) {
          <span class="star" [attr.aria-pressed]="given >= +option.RatingOptionValue"
            ><app-icon name="star"
          /></span>
        }
      </button>
      <app-new-rating-component [review]="false" />
    } @else {
      <app-stars
        [given]="0"
        [isBusy]="isSending()"
        [most]="sorted().length"
        (chosen)="give(sorted()[$event - 1].RatingOptionID)"
      />
      <p class="small soft">{{ 'STARSONCE' | translate }}</p>
    }
  `,
  host: { style: 'display: block' },
  styles: `
    /* Where they stood before they were given. */
    .btn {
      gap: 0;
      padding: 0;
    }
  `,
})
export class ItemStars extends AppBaseComponent {
  /** What the server calls the kind of item. */
  readonly type = input.required<string>();
  readonly id = input.required<Id>();
  readonly given = input.required({ transform: (stars: unknown) => Number(stars) || 0 });
  readonly options = input.required<readonly LPRatingOption[]>();
  /** The server has taken the stars. */
  readonly rated = output();

  private readonly _ratingService = inject(RatingService);
  private readonly translate = inject(TranslateService);
  private readonly panel = viewChild(RatingComponent);
  private hasGiven = false;
  /** Until the item comes back with the stars. */
  protected readonly isSending = linkedSignal({
    source: () => [this.id(), this.given()],
    computation: () => false,
  });
  protected readonly sorted = computed(() => starOptions(this.options()));

  constructor() {
    super();
    const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterRenderEffect(() => {
      if (!this.given() || !this.hasGiven) return;
      this.hasGiven = false;
      // Other stars stand in their place now.
      page.querySelector('button')?.focus();
    });
  }

  protected async give(optionId: number): Promise<void> {
    this.hasGiven = true;
    this.isSending.set(true);
    try {
      await this.post(optionId);
      this._base.log('RATING', 'RATING', 'POSTRATING', 'POSTRATING', '', 'SUCCESSFULLYRATED');
      this.rated.emit();
    } catch (error) {
      this._base._modalService.error(this.translate.instant('RATINGNOTSAVED'));
      this._base._globalErrorHandler.logError(error, 'Rating', 'GetRarting', 'giveRating', location.href);
      this.isSending.set(false);
    }
  }

  protected async showSummary(given: number): Promise<void> {
    const rows = await this.post(0).catch(() => []);
    this.panel()?.showRating(given, rows, rows.length > 0);
  }

  /** No stars only ask for the summary. */
  private post(optionId: number): Promise<readonly RatingSummaryRow[]> {
    const rating = [this._base.domainId, this.id(), optionId, this.type()] as const;
    return firstValueFrom(this._ratingService.lpRating(...rating));
  }
}
