import { Component, computed, inject, input, signal } from '@angular/core';
import { AppBaseComponent } from '../../appbase';
import { MultilingualModule } from '../../appservices/multilingual';
import { Helpers } from '../../helpers';
import { Icon } from '../../icon';
import { type RatingSummaryRow, RatingService, ratingSummary } from './rating';

/**
 * What colleagues gave an item, and the learner's own stars. The screen around it says when to ask or to give, and loads
 * its own data again afterwards:
 *
 *     <app-new-rating-component #rating />
 *     rating.getRating('DOCUMENT', documentId, optionId, false)  // gives stars
 *     rating.getRating('DOCUMENT', documentId, stars, true)      // only shows what was given
 *     rating.showRating(stars, ratingRows(counts, average), true) // shows what the screen knows already
 */
@Component({
  selector: 'app-new-rating-component',
  imports: [Icon, MultilingualModule],
  host: { id: 'Rating_Panel' },
  template: `
    @if (ratingShow()) {
      @let all = summary();
      <h3>{{ 'RATINGSUMMARY' | translate: all }}</h3>
      <ul>
        @for (row of table().rows; track row.Rating) {
          <li>
            <span>{{ row.Rating }} {{ 'STAR' | translate }} ({{ row.Counts }})</span>
            <span class="bar" [style.--value]="row.share"></span>
            <span class="soft small">{{ row.share }}%</span>
          </li>
        }
      </ul>
      @if (review()) {
        <p class="between">
          {{ 'YOURREVIEW' | translate }}
          <span class="stars" role="img" [attr.aria-label]="'STARSOFFIVE' | translate: { stars: myRating() }">
            @for (row of all.rows; track row.Rating; let at = $index) {
              <span class="star" [attr.aria-pressed]="myRating() > at"><app-icon name="star" /></span>
            }
          </span>
        </p>
      }
    }
  `,
  styles: `
    ul {
      display: grid;
      gap: var(--space-1);
      margin-block: var(--space-3);
    }
    li {
      display: grid;
      grid-template-columns: auto minmax(64px, 1fr) 3rem;
      align-items: center;
      gap: var(--space-2);
    }
  `,
})
export class RatingComponent extends AppBaseComponent {
  /** Shows the learner's own stars below the table. */
  readonly review = input(true);
  /** The table lists `allRatings` in place of the panel's own rows. */
  readonly ratingFlag = input(false);
  readonly allRatings = input<readonly RatingSummaryRow[]>([]);

  protected readonly ratingShow = signal(false);
  protected readonly myRating = signal(0);
  private readonly ratingData = signal<readonly RatingSummaryRow[]>([]);
  protected readonly summary = computed(() => ratingSummary(this.ratingData()));
  protected readonly table = computed(() =>
    this.ratingFlag() ? ratingSummary(this.allRatings()) : this.summary(),
  );
  private readonly _ratingService = inject(RatingService);
  private moduleType = '';
  private itemId: string | number = 0;

  /** Gives the value, or only asks for the summary where the learner has given stars already. */
  getRating(moduleType: string, itemId: string | number, value: number, isRated: boolean): Promise<void> {
    this.moduleType = moduleType;
    this.itemId = itemId;
    this.myRating.set(value);
    return this.postRating(isRated ? 0 : value);
  }

  async postRating(value: number): Promise<void> {
    this.ratingShow.set(false);
    const rows = await this._ratingService.giveStars(this.moduleType, this.itemId, value);
    Helpers.setLoading(false);
    if (rows) this.build(rows);
  }

  /** Shows rows that the screen holds already. */
  showRating(value: number, rows: readonly RatingSummaryRow[], isMeant: boolean): void {
    if (!isMeant) return;
    this.myRating.set(value);
    this.build(rows);
  }

  private build(rows: readonly RatingSummaryRow[]): void {
    this.ratingData.set(Array.isArray(rows) ? rows : []);
    this.ratingShow.set(true);
  }
}
