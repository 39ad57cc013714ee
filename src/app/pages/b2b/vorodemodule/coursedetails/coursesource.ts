import { inject, Service } from '@angular/core';
import {
  catchError,
  combineLatest,
  defer,
  firstValueFrom,
  from,
  map,
  type Observable,
  of,
  retry,
} from 'rxjs';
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
import { newest } from '../../../../learning/offline/newest';
import { PhoneList } from '../../../../learning/offline/phonelist';
import { VorodeSharedDataService } from '../../../../learning/courses/vorodeshareddata';
import { afterAction } from './courseview';

export interface FoundCourse {
  /** The course; none when the learner may not see it. */
  readonly rows: readonly VorodeCourse[];
  /** Undefined when the phone could not ask. */
  readonly competency?: readonly CourseCompetencyRow[];
}

interface Answer extends Pick<FoundCourse, 'competency'> {
  readonly courses: readonly VorodeCourse[];
}

/** After a launch only the server knows how it went: one call that fails must not keep that from her. */
const AGAIN = { count: 2, delay: 1000 };

/** Finds one course: on the server, or in the list of a phone that keeps the learner's assigned courses. */
@Service({ autoProvided: false })
export class CourseSource {
  private readonly base = inject(AppBase);
  private readonly _vorodeSharedDataService = inject(VorodeSharedDataService);
  private readonly phoneList = inject(PhoneList);

  /** Fails when neither the server nor the phone has an answer. A phone asks the server once it has `sent` what waits. */
  find(topicId: Id, courseId: Id, sent?: Promise<unknown>): Observable<FoundCourse> {
    // The address was damaged on its way.
    if (!courseId) return of({ rows: [] });
    const answers = this.phoneList.isInUse ? this.onPhone(courseId, sent) : from(this.onServer(courseId));
    return answers.pipe(map((answer) => foundIn(answer, topicId, courseId)));
  }

  /** As the phone has it. Fails when it has none. */
  kept(topicId: Id, courseId: Id): Observable<FoundCourse> {
    return from(this.stored(courseId)).pipe(map((answer) => foundIn(answer, topicId, courseId)));
  }

  /** The same once the learner has left the course: what she did last, and what that has opened. */
  afterLaunch(topicId: Id, courseId: Id): Observable<FoundCourse> {
    const request = this._vorodeSharedDataService.objectLastActionDetails(this.base.domainId, courseId);
    const asked = request.pipe(catchError(() => of([])));
    const course = defer(() => this.find(topicId, courseId)).pipe(retry(AGAIN));
    return combineLatest([course, asked]).pipe(
      map(([found, reply]) => {
        const [action] = rowsOf<ObjectLastActionRow>(reply);
        const rows = found.rows.map((course) => (action ? afterAction(course, action) : course));
        this._vorodeSharedDataService.refreshCourses(rows);
        return { ...found, rows };
      }),
    );
  }

  private async onServer(courseId: Id): Promise<Answer> {
    const reply = await firstValueFrom(
      this._vorodeSharedDataService.getCourseData(this.base.domainId, courseId),
    );
    if (reply?.courses === undefined) throw new Error('The reply holds no courses');
    const courses = preparedCourses(reply.courses, this.base.domainProtoCol);
    this._vorodeSharedDataService.refreshCourses(courses);
    return { courses, competency: rowsOf<CourseCompetencyRow>(reply.competency) };
  }

  private async stored(courseId: Id): Promise<Answer> {
    const { courses } = (this._vorodeSharedDataService.data = await this.phoneList.stored());
    // A course of the catalogue is not in the phone's list.
    if (!courses.some(({ id }) => sameId(id, courseId)))
      throw new Error('The phone does not have this course');
    return { courses };
  }

  private onPhone(courseId: Id, sent?: Promise<unknown>): Observable<Answer> {
    const update = async () => {
      if (!this.base._commonService.isOnLine()) throw new Error('There is no connection');
      await sent;
      const asked = defer(() => this.phoneList.update(courseId));
      const { courses = [], competency } = await firstValueFrom(sent ? asked.pipe(retry(AGAIN)) : asked);
      this.phoneList.synchronise().catch(() => undefined);
      const own = await this.stored(courseId).catch(() => ({ courses }));
      return { ...own, competency: rowsOf<CourseCompetencyRow>(competency) };
    };
    return newest(update(), () => this.stored(courseId));
  }
}

function foundIn({ courses, competency }: Answer, topicId: Id, courseId: Id): FoundCourse {
  const all = courses.filter(({ id }) => sameId(id, courseId));
  // An older link names the topic in which the course lay then.
  const row = all.find((course) => sameId(course.topicId, topicId)) ?? all[0];
  return { rows: row ? [row] : [], competency };
}
