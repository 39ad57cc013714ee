import { inject, injectAsync, Service } from '@angular/core';
import { AppBase } from '../../appbase';
import { kept } from '../../appsessionobjects/kept';
import { type CoursePayload, type Id, preparedCourses, sameId, type VorodeCourse } from '../courses/course';
import { isCatalogueAddress } from '../courses/vorodeshareddata';

/** After that the learner sees what the phone has; the server's answer still arrives there. */
const PATIENCE_MS = 3000;

/**
 * The learner's assigned courses as a phone keeps them, so that they open without a connection too. What does the work is
 * loaded on phones only.
 */
@Service()
export class PhoneList {
  private readonly base = inject(AppBase);
  private readonly courses = injectAsync(() =>
    import('./offlinevorodeshareddata').then((file) => file.OfflineVorodeSharedDataService),
  );
  private readonly uploads = injectAsync(() => import('./phoneuploads').then((file) => file.PhoneUploads));

  /** Whether this page shows the phone's own list. */
  get isInUse(): boolean {
    const isPhone = this.base._commonService.isMobile();
    return isPhone && !isCatalogueAddress() && kept.get('AssingedCourse') !== 'false';
  }

  /** Topics and courses, brought up to date where there is a connection. Rejects when the phone has none yet. */
  async load(): Promise<CoursePayload> {
    const courses = await this.courses();
    if (!this.base._commonService.isOnLine()) return this.prepared(await courses.list());
    const update = courses.getfirttimeVorodeData().catch(() => courses.list());
    const enough = new Promise<undefined>((goOn) => setTimeout(goOn, PATIENCE_MS));
    const updated = await Promise.race([update, enough]);
    return this.prepared(updated ?? (await courses.list().catch(() => update)));
  }

  /** Takes over what the server says of single courses, and gives the whole list. */
  async update(reply: CoursePayload): Promise<CoursePayload> {
    return this.prepared(await (await this.courses()).updateCourseListForDetails(reply));
  }

  /** A test was handed in: the courses that it belongs to learn the result, so that it shows off line too. */
  async updateCoursedata(assessmentId: Id, courseId?: Id): Promise<void> {
    if (!this.base._commonService.isMobile()) return;
    // The next update of the list brings what fails here.
    await this.courses()
      .then((courses) => courses.updateCoursedata(assessmentId, courseId))
      .catch(() => undefined);
  }

  /** As the phone has it now. Rejects when it has none yet. */
  async stored(): Promise<CoursePayload> {
    return this.prepared(await (await this.courses()).list());
  }

  /** Changes those of the learner's own rows that are meant. Rejects when the phone did not keep it. */
  async change(isMeant: (course: VorodeCourse) => boolean, changes: Partial<VorodeCourse>): Promise<void> {
    await (await this.courses()).change(isMeant, changes);
  }

  /** Off line: has the course's learning paths told later that it was opened. */
  async markForPercentage(topicId: Id, courseId: Id): Promise<void> {
    if (!this.isInUse) return;
    const isMeant = (course: VorodeCourse) => sameId(course.id, courseId) && sameId(course.topicId, topicId);
    await this.change(isMeant, { updatedPersentage: true }).catch((error: unknown) =>
      this.base._globalErrorHandler.logError(
        error,
        'Vorode',
        'PhoneList',
        'markForPercentage',
        location.href,
      ),
    );
  }

  /** Whether results of the course, or any, wait on the phone. */
  async hasUnsentResults(courseId?: Id): Promise<boolean> {
    return (await (await this.uploads()).waiting(courseId)) > 0;
  }

  /** Sends what was done off line, and says how much of it still waits. */
  async synchronise(): Promise<number> {
    return this.base._commonService.isMobile() ? (await this.uploads()).syncVorodeLocalData() : 0;
  }

  /** Courses whose results the server did not take, although it has read them. */
  async refused(): Promise<readonly string[]> {
    return (await this.uploads()).refusedCourses;
  }

  private prepared({ courses, topics }: CoursePayload): CoursePayload {
    return { topics, courses: preparedCourses(courses, this.base.domainProtoCol) };
  }
}
