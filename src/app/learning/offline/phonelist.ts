import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppBase } from '../../appbase';
import { LocalBackendService } from '../../appservices/localbackend';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { kept } from '../../appsessionobjects/kept';
import { type CoursePayload, type Id, sameId, type VorodeCourse } from '../courses/course';
import { OfflinvOrodeingPathService } from './offlinelearningpath';
import { OfflineVorodeSharedDataService } from './offlinevorodeshareddata';
import { PhoneRows, type RowsPlace } from './phonerows';
import { isCatalogueAddress } from '../courses/vorodeshareddata';

export const COURSE_FILE = 'courseList.json';
export const COURSE_ROWS: RowsPlace<VorodeCourse> = {
  file: COURSE_FILE,
  member: 'courses',
  key: ['id'],
  learnersOwn: ['courseStatus', 'Score', 'lastAccessedDate', 'TotalAccessTime', 'CurrentSessionTime'],
};
const ALL_COURSES = 0;

/** The learner's assigned courses as a phone keeps them, so that they open without a connection too. */
@Service({ autoProvided: false })
export class PhoneList {
  private readonly base = inject(AppBase);
  private readonly files = inject(LocalBackendService);
  private readonly courses = new PhoneRows<VorodeCourse>(COURSE_ROWS);
  private readonly offline = inject(OfflineVorodeSharedDataService, { optional: true });
  private readonly offlinePaths = inject(OfflinvOrodeingPathService, { optional: true });

  /** Whether this page shows the phone's own list. */
  get isInUse(): boolean {
    return (
      !!this.offline &&
      this.base._commonService.isMobile() &&
      !isCatalogueAddress() &&
      kept.get('AssingedCourse') === 'true'
    );
  }

  /** Several learners may share a phone, and with it the list. */
  isOwn({ Active, Ref_UserId, Ref_Domain_ID }: VorodeCourse): boolean {
    return Active === '1' && sameId(Ref_UserId, this.accountId) && sameId(Ref_Domain_ID, this.base.domainId);
  }

  /** The whole list, brought up to date where there is a connection. Rejects when the phone has none yet. */
  async load(): Promise<CoursePayload> {
    if (this.offline && this.base._commonService.isOnLine()) {
      void this.offline.syncVorodeLocalData();
      try {
        const list = await this.offline.getfirttimeVorodeData(ALL_COURSES);
        this.files.postSyncedcall(this.base.domainId, ALL_COURSES).subscribe({ error: () => undefined });
        return list;
      } catch {
        // What the phone has kept is shown.
      }
    }
    const list = await firstValueFrom(this.files.get<CoursePayload>(COURSE_FILE));
    if (!list) throw new Error(`${COURSE_FILE} is empty`);
    return list;
  }

  /** Changes those of the learner's own rows that are meant. Rejects when the phone did not keep it. */
  async change(isMeant: (course: VorodeCourse) => boolean, changes: Partial<VorodeCourse>): Promise<void> {
    await this.courses.change((course) => course.Active === '1' && isMeant(course), changes);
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

  /** Whether results of the course, or of any, wait on the phone. */
  async hasUnsentResults(courseId: Id = ALL_COURSES): Promise<boolean> {
    const answer = this.offline?.checkNotSyncCourse(courseId, this.accountId, this.base.domainId);
    return (await answer) === 'show';
  }

  /** Sends what was done off line. */
  async synchronise(): Promise<void> {
    await this.offline?.syncVorodeLocalData();
    await this.offlinePaths?.postSyncronizingLPStepDetailswithserver().catch(() => undefined);
  }

  private get accountId(): string {
    return this.base.session(enAppSession.UserAccountID);
  }
}
