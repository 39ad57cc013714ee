import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppBase } from '../../../../appbase';
import { LocalBackendService } from '../../../../appservices/localbackend';
import { enAppSession } from '../../../../appsessionobjects/enappsession';
import {
  type CourseCompetencyRow,
  type CoursePayload,
  type Id,
  preparedCourses,
  rowsOf,
  sameId,
  type VorodeCourse,
} from '../model/course';
import { OfflineVorodeSharedDataService } from '../services/offlinevorodeshareddata';
import { isCatalogueAddress, VorodeSharedDataService } from '../services/vorodeshareddata';

const COURSE_FILE = 'courseList.json';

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
  private readonly files = inject(LocalBackendService);
  private readonly _vorodeSharedDataService = inject(VorodeSharedDataService);
  private readonly offline = inject(OfflineVorodeSharedDataService, { optional: true });

  /** Whether the phone's own list is shown. */
  get isPhoneList(): boolean {
    return (
      !!this.offline &&
      this.base._commonService.isMobile() &&
      !isCatalogueAddress() &&
      localStorage.getItem('AssingedCourse') === 'true'
    );
  }

  /** The address of an uploaded picture; empty when there is none. */
  pictureOf(path: string | undefined): string {
    return path && !['-', 'null'].includes(path) ? this.base._commonService.getThumbnailUrl(path) : '';
  }

  /** Rejects when neither the server nor the phone has an answer. */
  async find(topicId: Id, courseId: Id): Promise<FoundCourse> {
    const { payload, competency } = await (this.isPhoneList
      ? this.onPhone(courseId)
      : this.onServer(courseId));
    const rows = payload.courses.filter(
      (course) => sameId(course.id, courseId) && sameId(course.topicId, topicId) && this.isOwn(course),
    );
    return { rows, competency };
  }

  /** Whether results of the course wait on the phone. */
  async hasUnsentResults(courseId: Id): Promise<boolean> {
    const accountId = this.base._appSessionObject.text(enAppSession.UserAccountID);
    return (await this.offline?.checkNotSyncCourse(courseId, accountId, this.domainId)) === 'show';
  }

  /** Off line: has the course's learning paths told later that it was opened. */
  async markForPercentage(topicId: Id, courseId: Id): Promise<void> {
    if (!this.isPhoneList) return;
    await this.files.update<CoursePayload>(COURSE_FILE, (file) => ({
      topics: [],
      ...file,
      courses: rowsOf<VorodeCourse>(file?.courses).map((course) =>
        sameId(course.id, courseId) && sameId(course.topicId, topicId) && this.isOwn(course)
          ? { ...course, updatedPersentage: true }
          : course,
      ),
    }));
  }

  /** Sends what was done off line, then brings the phone up to date. */
  async synchronise(): Promise<void> {
    await this.offline?.syncVorodeLocalData();
    await this.offline?.getScormData().catch(() => undefined);
  }

  private async onServer(courseId: Id) {
    const reply = await firstValueFrom(this._vorodeSharedDataService.getCourseData(this.domainId, courseId));
    const courses = preparedCourses(reply?.courses, this.base.domainProtoCol);
    this._vorodeSharedDataService.refreshCourses(courses);
    return { payload: { courses }, competency: rowsOf<CourseCompetencyRow>(reply?.competency) };
  }

  private async onPhone(courseId: Id) {
    const file = await firstValueFrom(this.files.get<CoursePayload>(COURSE_FILE)).catch(() => null);
    if (!file) return this.onServer(courseId);
    let payload = file;
    let competency: readonly CourseCompetencyRow[] | undefined;
    if (this.base._commonService.isOnLine()) {
      try {
        const reply = await firstValueFrom(
          this._vorodeSharedDataService.getCourseData(this.domainId, courseId),
        );
        competency = rowsOf<CourseCompetencyRow>(reply?.competency);
        if (rowsOf(reply?.courses).length && this.offline) {
          payload = await this.offline.updateCourseListForDetails(reply);
          void this.synchronise();
        }
      } catch {
        // What the phone has kept is shown.
      }
    }
    this._vorodeSharedDataService.data = payload;
    return { payload, competency };
  }

  /** Several learners may share a phone, and with it the list. */
  private isOwn({ Active, Ref_UserId, Ref_Domain_ID }: VorodeCourse): boolean {
    const accountId = this.base._appSessionObject.text(enAppSession.UserAccountID);
    return (
      !this.isPhoneList ||
      (Active === '1' && sameId(Ref_UserId, accountId) && sameId(Ref_Domain_ID, this.domainId))
    );
  }

  private get domainId(): string {
    return this.base._appSessionObject.text(enAppSession.domainID);
  }
}
