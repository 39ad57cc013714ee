import { inject, Service } from '@angular/core';
import { inTime } from '../../api/intime';
import { AppBase } from '../../appbase';
import { type Id, rowsOf, sameId, type VorodeCourse } from '../courses/course';
import { VorodeSharedDataService } from '../courses/vorodeshareddata';
import { COURSE_ROWS } from '../offline/phonelist';
import { PhoneRows } from '../offline/phonerows';

const RESULT_FIELDS = [
  'PostAssess_Availibility',
  'PostAssessmentNoOfAttempts',
  'PostAssessmentStatus',
  'PostAssessmentYourHighScore',
  'Post_ScoreDisplay_Text',
  'PreAssess_Availibility',
  'PreAssessmentNoOfAttempts',
  'PreAssessmentstatus',
  'PreAssessmentyourhighscore',
  'Pre_ScoreDisplay_Text',
  'assessmentStatus',
] as const satisfies readonly (keyof VorodeCourse)[];

/** Takes the results of a course's tests over into the list that a phone keeps. */
@Service({ autoProvided: false })
export class CourseResult {
  private readonly base = inject(AppBase);
  private readonly courses = new PhoneRows<VorodeCourse>(COURSE_ROWS);
  private readonly _vorodeSharedDataService = inject(VorodeSharedDataService);

  /** What fails comes with the next synchronisation. */
  async updateCoursedata(courseID: Id | undefined): Promise<void> {
    if (!courseID || !this.base._commonService.isMobile()) return;
    const reply = await inTime(this._vorodeSharedDataService.getCourseData(this.base.domainId, courseID));
    const [course] = rowsOf<VorodeCourse>(reply?.courses);
    if (!course || !sameId(course.id, courseID)) return;
    const results = Object.fromEntries(RESULT_FIELDS.map((name) => [name, course[name]]));
    await this.courses.change(({ id }) => sameId(id, courseID), results);
  }
}
