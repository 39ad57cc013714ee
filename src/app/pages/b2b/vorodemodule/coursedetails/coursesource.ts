import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppBase } from '../../../../appbase';
import {
  type CourseCompetencyRow,
  type Id,
  preparedCourses,
  rowsOf,
  sameId,
  type VorodeCourse,
} from '../../../../learning/courses/course';
import type { ObjectLastActionRow } from '../../../../learning/courses/requests';
import { soon } from '../../../../learning/offline/newest';
import { PhoneList } from '../../../../learning/offline/phonelist';
import { VorodeSharedDataService } from '../../../../learning/courses/vorodeshareddata';
import { afterAction } from './courseview';

export interface FoundCourse {
  /** The course; none when the learner may not see it. */
  readonly rows: readonly VorodeCourse[];
  /** Undefined when the phone could not ask. */
  readonly competency?: readonly CourseCompetencyRow[];
}

/** Finds one course: on the server, or in the list of a phone that keeps the learner's assigned courses. */
@Service({ autoProvided: false })
export class CourseSource {
  private readonly base = inject(AppBase);
  private readonly _vorodeSharedDataService = inject(VorodeSharedDataService);
  private readonly phoneList = inject(PhoneList);

  /** Rejects when neither the server nor the phone has an answer. */
  async find(topicId: Id, courseId: Id): Promise<FoundCourse> {
    // The address was damaged on its way.
    if (!courseId) return { rows: [] };
    const { courses, competency } = await (this.phoneList.isInUse
      ? this.onPhone(courseId)
      : this.onServer(courseId));
    const found = courses.filter(({ id }) => sameId(id, courseId));
    // An older link names the topic in which the course lay then.
    const row = found.find((course) => sameId(course.topicId, topicId)) ?? found[0];
    return { rows: row ? [row] : [], competency };
  }

  /** The course as the learner has left it. Undefined when the server does not tell. */
  async afterLaunch(rows: readonly VorodeCourse[]): Promise<readonly VorodeCourse[] | undefined> {
    const { domainId } = this.base;
    const request = this._vorodeSharedDataService.objectLastActionDetails(domainId, rows[0].id);
    const [action] = rowsOf<ObjectLastActionRow>(await firstValueFrom(request).catch(() => []));
    if (!action) return undefined;
    const courses = rows.map((course) => afterAction(course, action));
    this._vorodeSharedDataService.refreshCourses(courses);
    return courses;
  }

  private async onServer(courseId: Id) {
    const reply = await firstValueFrom(
      this._vorodeSharedDataService.getCourseData(this.base.domainId, courseId),
    );
    if (reply?.courses === undefined) throw new Error('The reply holds no courses');
    const courses = preparedCourses(reply.courses, this.base.domainProtoCol);
    this._vorodeSharedDataService.refreshCourses(courses);
    return { courses, competency: rowsOf<CourseCompetencyRow>(reply.competency) };
  }

  private async onPhone(courseId: Id) {
    const { _commonService } = this.base;
    const asked = _commonService.isOnLine()
      ? this.phoneList.update(courseId)
      : Promise.reject(new Error('There is no connection'));
    const reply = await soon(asked);
    if (reply) this.phoneList.synchronise().catch(() => undefined);
    const list = await this.phoneList.stored().catch(() => undefined);
    if (list) this._vorodeSharedDataService.data = list;
    const own = list?.courses.some(({ id }) => sameId(id, courseId)) ? list.courses : undefined;
    // A course of the catalogue is not in the phone's list.
    const answer = own ? reply : await asked;
    return {
      courses: own ?? answer?.courses ?? [],
      competency: answer && rowsOf<CourseCompetencyRow>(answer.competency),
    };
  }
}
