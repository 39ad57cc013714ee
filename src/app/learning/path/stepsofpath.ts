import { inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { AppBase } from '../../appbase';
import { type Id, sameId } from '../courses/course';
import { isCourseDone } from '../courses/coursestatus';
import { PhoneList } from '../offline/phonelist';
import { PhoneReplies } from '../offline/phonereplies';
import type { LearningPathStep } from './learningpath';
import { LearningPathService } from './learningpathservice';
import { withDoneCourses } from './pathsteps';

const FILE = 'learningpathDetails.json';

/**
 * Asks for the steps of a path; there are none where it is not for this learner. To be called in a constructor. Where a phone
 * answers itself, it knows from her courses what she has done since.
 */
export function stepsOfPath(): (pathId: Id) => Observable<readonly LearningPathStep[]> {
  const base = inject(AppBase);
  const replies = inject(PhoneReplies);
  const phoneList = inject(PhoneList);
  const service = inject(LearningPathService);
  return (pathId) =>
    replies.rows<LearningPathStep>(
      FILE,
      () => service.getLearningPathDetails(base.domainId, pathId),
      ({ REF_LP_ID }) => sameId(REF_LP_ID, pathId),
      async (rows) => {
        const list = await phoneList.stored().catch(() => undefined);
        return withDoneCourses(rows, list?.courses.filter(isCourseDone) ?? []);
      },
    );
}
