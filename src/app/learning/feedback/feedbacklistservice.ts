import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import * as ApiConstant from '../../api/apiconstant';
import { queryOf } from '../../api/queryof';
import { AppBaseService } from '../../appbase';

type Id = string | number;

/** What the learner has still to answer or to give stars to. */
@Service()
export class FeedbackListService extends AppBaseService {
  getFeedbackData(domainId: Id, moduleType: string, status: string): Observable<unknown> {
    const query = queryOf({ DomainID: domainId, ModuleType: moduleType, FeedbackStatus: status });
    return this._baseServiceHelper._apiService.get(ApiConstant.feedbackModuleKeys.remainingFeedback + query);
  }

  getRemainingRatings(domainId: Id, moduleType: string, status: string): Observable<unknown> {
    const query = queryOf({ DomainID: domainId, ModuleType: moduleType, RatingStatus: status });
    return this._baseServiceHelper._apiService.get(ApiConstant.feedbackModuleKeys.remainingRatings + query);
  }
}
