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

  get isSignedIn(): boolean {
    return !['', '0', 'false'].includes(this.base._appSessionObject.text(enAppSession.hasLoggedIn));
  }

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

  /** The learning path from which the course was opened. */
  launchedFromLP(): string | null {
    // The way to the course decides: who comes by the lists has left the path.
    const previous = this.base._navigation.getPreviousUrl() ?? '';
    if (/\/vorode(\/(subtopic|courses)\/[^/?]+)*(\?.*)?$/.test(previous))
      localStorage.removeItem('launchedFromLP');
    return localStorage.getItem('launchedFromLP');
  }

  /** The screen of the learning path that the learner left. */
  get pathScreen(): string {
    return localStorage.getItem('LPType') || 'details';
  }

  get rootModule(): string {
    return localStorage.getItem('rootmodule') ?? '';
  }

  /** Tells downloads and launch pages which course is open. */
  rememberCourse(courseId: Id, name?: string): void {
    localStorage.setItem('coursedetailsID', String(courseId));
    localStorage.setItem('courseId', String(courseId));
    if (name) localStorage.setItem('courseName', this.base._encryptedStorage.encrypt(name));
  }

  /** The course belongs to a training and not to the learner's own list. */
  rememberPrerequisite(courseId: Id): void {
    localStorage.setItem('AssingedCourse', 'false');
    localStorage.setItem('unassingedCourse', String(courseId));
    this._vorodeSharedDataService.chkbreadCrumbServiceCourseDetails = true;
  }

  rememberEnrolment(): void {
    localStorage.setItem('AssingedCourse', 'true');
  }

  /** The next course is opened for itself, whatever led to this one. */
  forgetWay(isEnrolled: boolean): void {
    for (const key of ['launchedFromLP', 'AssingedCourse', 'unassingedCourse']) localStorage.removeItem(key);
    if (isEnrolled && this.base._commonService.isMobile()) this.rememberEnrolment();
    this._vorodeSharedDataService.data = undefined;
    this._vorodeSharedDataService.chkbreadCrumbServiceCourseDetails = false;
  }

  /** A visitor signs in first and is then led on to the item. */
  rememberForSignIn(topicId: Id, itemId: Id, type: string, name: string): void {
    const item = { lxptopic: topicId, lxpitemid: itemId, lxpitemtype: type, lxpitemname: name };
    for (const [key, value] of Object.entries(item)) localStorage.setItem(key, String(value));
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
