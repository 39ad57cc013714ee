import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { AppBaseService } from '../../appbase';
import type { VorodeCourse } from '../courses/course';

/** How many learners gave so many stars. Every row repeats the average. */
export interface RatingSummaryRow {
  readonly Rating: number;
  readonly Counts: number;
  readonly AVGRating: number | string;
}

@Service()
export class RatingService extends AppBaseService {
  /** Gives stars to an item of that type. 0 stars only ask for the summary. */
  lpRating(
    domainId: string | number,
    moduleId: string | number,
    optionId: number,
    moduleType: string,
  ): Observable<readonly RatingSummaryRow[]> {
    return this._baseServiceHelper._apiService.post('v1/FeedBack/Rating', {
      DomainID: domainId,
      ModuleID: moduleId,
      OptionID: optionId,
      ModuleType: moduleType,
    });
  }
}

/** From five stars down to one. */
export function ratingPopover({ allRatings, avgRating = 0 }: VorodeCourse): RatingSummaryRow[] {
  return ([5, 4, 3, 2, 1] as const).map((Rating) => ({
    Rating,
    Counts: Number(allRatings?.[`rating_${Rating}`]) || 0,
    AVGRating: avgRating,
  }));
}
