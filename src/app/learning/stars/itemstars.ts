/*
 * Offers stars to choose while the learner has given none, and afterwards a button that opens the
 * summary of all ratings. A choice goes to the server, and `rated` asks the parent to load the
 * item again; only the new `given` switches the template. Without rating options nothing shows.
 */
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
import { MultilingualModule } from '../../appservices/multilingual';
import { Icon } from '../../icon';
import { Stars } from '../../shared/stars';
import type { Id } from '../courses/course';
import type { LPRatingOption } from '../path/learningpath';
import { RatingService, starOptions } from './rating';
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
    @if (!sorted().length) {
      <!-- Nobody rates it. -->
    } @else if (given(); as given) {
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
export class ItemStars {
  /** What the server calls the kind of item. */
  readonly type = input.required<string>();
  readonly id = input.required<Id>();
  /**
   * Null, an empty text or anything that is no number becomes 0, which means not rated yet.
   */
  readonly given = input.required({ transform: (stars: unknown) => Number(stars) || 0 });
  readonly options = input.required<readonly LPRatingOption[]>();
  /** The server has taken the stars. */
  readonly rated = output();

  private readonly _ratingService = inject(RatingService);
  /**
   * Exists only in the branch for given stars, hence not required.
   */
  private readonly panel = viewChild(RatingComponent);
  /**
   * Tells stars given here from an item that arrives already rated, which must not pull the focus
   * to itself.
   */
  private hasGiven = false;
  /** Until the item comes back with the stars. */
  protected readonly isSending = linkedSignal({
    // A change of either value frees the stars again, also when another item takes this one's
    // place.
    source: () => [this.id(), this.given()],
    computation: () => false,
  });
  /**
   * The order counts: choosing the third star sends the id of the option at index 2.
   */
  protected readonly sorted = computed(() => starOptions(this.options()));

  constructor() {
    const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterRenderEffect(() => {
      // `given` has to be read first. hasGiven is no signal, so if it ended the first run before
      // that, the effect would depend on nothing and never run again.
      if (!this.given() || !this.hasGiven) return;
      this.hasGiven = false;
      // Other stars stand in their place now.
      page.querySelector('button')?.focus();
    });
  }

  protected async give(optionId: number): Promise<void> {
    this.hasGiven = true;
    this.isSending.set(true);
    // After success isSending stays set, so that no second choice is made before the item comes
    // back. After a failure the learner can choose again.
    if (await this._ratingService.giveStars(this.type(), this.id(), optionId)) this.rated.emit();
    else this.isSending.set(false);
  }

  protected async showSummary(given: number): Promise<void> {
    // The same request with 0 in place of an option's id; its rows fill the summary. With no rows
    // the panel stays shut.
    const rows = await this._ratingService.giveStars(this.type(), this.id(), 0);
    if (rows?.length) this.panel()?.showRating(given, rows, true);
  }
}
