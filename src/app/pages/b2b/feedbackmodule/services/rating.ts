import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { AppBaseService } from '../../../../appbase';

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
