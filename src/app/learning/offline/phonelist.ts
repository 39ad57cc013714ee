import { inject, injectAsync, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { from, type Observable } from 'rxjs';
import { AppBase } from '../../appbase';
import { kept } from '../../appsessionobjects/kept';
import { Helpers } from '../../helpers';
import { type CoursePayload, type Id, preparedCourses, sameId, type VorodeCourse } from '../courses/course';
import { isCatalogueAddress } from '../courses/vorodeshareddata';
import { newest } from './newest';

/**
 * The learner's assigned courses as a phone keeps them, so that they open without a connection too. What does the work is
 * loaded on phones only.
 */
@Service()
export class PhoneList {
  private readonly base = inject(AppBase);
  private readonly translate = inject(TranslateService);
  private readonly courses = injectAsync(() =>
    import('./offlinevorodeshareddata').then((file) => file.OfflineVorodeSharedDataService),
  );
  private readonly uploads = injectAsync(() => import('./phoneuploads').then((file) => file.PhoneUploads));

  /** Whether this page shows the phone's own list. */
  get isInUse(): boolean {
    const isPhone = this.base._commonService.isMobile();
    return isPhone && !isCatalogueAddress() && kept.get('AssingedCourse') !== 'false';
  }

  /**
   * Topics and courses, brought up to date where there is a connection: on a slow one that comes after what the phone has.
   * Fails when the phone has none yet.
   */
  load(): Observable<CoursePayload> {
    if (!this.base._commonService.isOnLine()) return from(this.stored());
    const update = async () => this.prepared(await (await this.courses()).getfirttimeVorodeData());
    return newest(update(), () => this.stored());
  }

  /** What the server says of one course, whose it may be. The phone's list learns it too. */
  async update(courseId: Id): Promise<CoursePayload> {
    const reply = await (await this.courses()).updateCourseListForDetails(courseId);
    return { ...reply, ...this.prepared(reply) };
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

  /** The learner has asked for it, and hears how it went. Gives how much still waits, undefined without a connection. */
  async sendNow(): Promise<number | undefined> {
    const { _commonService, _modalService } = this.base;
    const say = (kind: 'success' | 'error', key: string, values = {}) =>
      _modalService[kind](this.translate.instant(key, values), true);
    if (!_commonService.isOnLine()) return void say('error', 'NOINTERNETCONNETION');
    Helpers.setLoading(true);
    const left = await this.synchronise();
    Helpers.setLoading(false);
    const { refusedCourses } = await this.uploads();
    if (refusedCourses.length) say('error', 'RESULTSREFUSED', { names: refusedCourses.join(', ') });
    else if (left) say('error', 'RESULTSSTILLWAIT');
    else say('success', 'RESULTSARESENT');
    return left;
  }

  private prepared({ courses, topics }: CoursePayload): CoursePayload {
    return { topics, courses: preparedCourses(courses, this.base.domainProtoCol) };
  }
}
