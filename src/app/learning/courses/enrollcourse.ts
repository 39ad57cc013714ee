import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import * as ApiConstant from '../../api/apiconstant';
import { AppBaseService } from '../../appbase';
import type { Id } from './course';

/** Lets a learner join what the catalogue offers. The reply says nothing that callers need. */
@Service({ autoProvided: false })
export class EnrollCourseService extends AppBaseService {
  enrollcourse(domainId: Id, courseId: Id): Observable<unknown> {
    return this.enroll(domainId, courseId, 'Vorode');
  }

  enrollassess(domainId: Id, assessmentId: Id): Observable<unknown> {
    return this.enroll(domainId, assessmentId, 'Assess');
  }

  enrollLearningPath(domainId: Id, pathId: Id): Observable<unknown> {
    return this.enroll(domainId, pathId, 'LearningPath');
  }

  private enroll(
    DomainID: Id,
    Module_ID: Id,
    ModuleType: 'Vorode' | 'Assess' | 'LearningPath',
  ): Observable<unknown> {
    return this._baseServiceHelper._apiService.post(ApiConstant.generic.catalogue_enroll, {
      DomainID,
      Module_ID,
      ModuleType,
    });
  }
}
