import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import * as ApiConstant from '../../api/apiconstant';
import { queryOf } from '../../api/queryof';
import { AppBaseService } from '../../appbase';
import type { FeedbackSubmission } from './form';

type Id = string | number;

@Service()
export class FeedbackFormService extends AppBaseService {
  getFormDetails(domainId: Id, moduleId: Id, formId: Id, managerFormId: Id): Observable<unknown> {
    const query = queryOf({
      DomainID: domainId,
      ModuleID: moduleId,
      FeedbackID: formId,
      ManagerFeedBackID: managerFormId,
    });
    return this._baseServiceHelper._apiService.get(ApiConstant.feedbackModuleKeys.feedbackFormGet + query);
  }

  postFormDetails(submission: FeedbackSubmission): Observable<unknown> {
    return this._baseServiceHelper._apiService.post(
      ApiConstant.feedbackModuleKeys.feedbackFormPost,
      submission,
    );
  }
}
