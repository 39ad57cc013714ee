import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { MultilingualModule } from '../../appservices/multilingual';
import { Stars } from '../../shared/stars';
import { optionFor, ratingRows, RatingService, ratingSummary } from './rating';
import type { VorodeCourse } from '../courses/course';
import { isAllDone } from '../courses/coursestatus';

/** The stars of a course: what colleagues gave, and the learner's own. */
@Component({
  selector: 'app-courserating',
  imports: [MultilingualModule, Stars],
  templateUrl: './courserating.html',
  host: { class: 'sheet between rate' },
  styles: `
    summary {
      position: relative;
      cursor: pointer;
    }
    /* Room for a thumb. */
    summary::after {
      content: '';
      position: absolute;
      inset-block: -12px;
      inset-inline: 0;
    }
    ul {
      display: grid;
      gap: var(--space-1);
      padding-block-start: var(--space-2);
    }
    li {
      display: grid;
      grid-template-columns: 1.5rem minmax(96px, 200px) auto;
      align-items: center;
      gap: var(--space-2);
    }
  `,
})
export class CourseRating {
  readonly course = input.required<VorodeCourse>();
  /** The server has taken the learner's stars. */
  readonly rated = output();

  private readonly _ratingService = inject(RatingService);

  /** Until the course comes back with the stars. */
  protected readonly isSending = linkedSignal({ source: this.course, computation: () => false });
  protected readonly isAllDone = computed(() => isAllDone(this.course()));
  protected readonly own = computed(() => Number(this.course().rating) || 0);
  protected readonly summary = computed(() => {
    const { allRatings, avgRating } = this.course();
    return ratingSummary(ratingRows(allRatings, avgRating));
  });

  /** Only a course with nothing left to do can be rated, and only once. */
  protected async passGiveRating(stars: number): Promise<void> {
    if (this.isSending()) return;
    this.isSending.set(true);
    const { id, RatingOption } = this.course();
    if (await this._ratingService.giveStars('Vorode', id, optionFor(stars, RatingOption))) this.rated.emit();
    else this.isSending.set(false);
  }
}
