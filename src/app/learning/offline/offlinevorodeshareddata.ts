import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { Platform } from '../../../device';
import { utcMoment } from '../../../wire/times';
import * as ApiConstant from '../../api/apiconstant';
import { ApiService } from '../../api/apiservice';
import { queryOf } from '../../api/queryof';
import { LocalBackendService } from '../../appservices/localbackend';
import { AppSessionObject } from '../../appsessionobjects/appsessionobject';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { type CoursePayload, type Id, rowsOf, sameId, type VorodeCourse } from '../courses/course';
import { isPackage } from '../launch/courseaddress';
import { type DownloadArea, DownloadQueue } from './downloadqueue';
import { newerRows } from './newerrows';
import { packagePlace } from './packageplace';
import { PhoneAttempts } from './phoneattempts';
import {
  ATTEMPTS,
  COURSE_FILE,
  COURSES,
  MERGE_TIMES,
  type MergeTime,
  type ScormTableRow,
  TOPICS,
} from './phonefiles';
import { type Owner, PhoneRows } from './phonerows';

/** Courses that changed, or all. */
interface CourseChanges extends Partial<CoursePayload> {
  /** Every course that the learner still has. */
  readonly activeIds?: readonly { readonly courseID: Id }[];
}

const MINUTE = 60_000;
const DAY = 86_400_000;

/** The phone's own copy of the learners' courses: the list, and the packages. */
@Service()
export class OfflineVorodeSharedDataService {
  private readonly api = inject(ApiService);
  private readonly downloads = inject(DownloadQueue);
  private readonly files = inject(LocalBackendService);
  private readonly platform = inject(Platform);
  private readonly session = inject(AppSessionObject);
  private readonly sessions = inject(PhoneAttempts);
  private readonly topics = new PhoneRows(TOPICS);
  private readonly courses = new PhoneRows(COURSES);
  private readonly mergeTimes = new PhoneRows(MERGE_TIMES);
  private readonly attempts = new PhoneRows(ATTEMPTS);

  private updated?: { readonly owner: Owner; readonly at: number };

  private readonly area: DownloadArea<VorodeCourse> = {
    rows: this.courses,
    isMeant: (course, { id }) => sameId(course.id, id),
    state: 'IsDownloaded',
    module: 'Vorode',
    log: ['VORODE', 'DOWNLOADCOURSEFOROFFLINE', 'DOWNLOADOFFLINECOURSE'],
  };

  /** The phone's list, brought up to date. Rejects when the server does not answer; what the phone has stays. */
  async getfirttimeVorodeData(): Promise<CoursePayload> {
    const owner = this.courses.owner();
    this.updated = { owner, at: performance.now() };
    try {
      await this.update(owner);
    } catch (failure) {
      this.updated = undefined;
      throw failure;
    }
    void this.getScormData().catch(() => undefined);
    return this.list();
  }

  /** Whether the signed-in learner's list has just come from the server, or is on its way. */
  isNew(): boolean {
    const { at = 0, owner } = this.updated ?? {};
    return !!owner && this.courses.isSignedIn(owner) && performance.now() - at < MINUTE;
  }

  /**
   * What the server says of one course, which may be of the catalogue. The phone's list takes over what is the learner's.
   */
  async updateCourseListForDetails(courseId: Id): Promise<CoursePayload> {
    const owner = this.courses.owner();
    const query = queryOf({ DomainID: owner.domain, CourseID: courseId });
    const details = this.api.get<CoursePayload>(ApiConstant.vorode.courseDetailsUAT + query);
    const reply = await this.courses.ask(details, owner);
    const places = (await this.courses.own(owner)).filter(isActive(courseId)).length;
    const courses = rowsOf<VorodeCourse>(reply?.courses).filter(
      ({ IsEnrolled }) => places || IsEnrolled !== 'NO',
    );
    // It may have moved to another topic. Of a course that stands in several, the reply may name one.
    await this.takeCourses({ courses }, owner, places === 1);
    void this.getScormData().catch(() => undefined);
    return reply;
  }

  /** Asks anew for the course, and for those that the assessment is a test of. */
  async updateCoursedata(assessmentId: Id, courseId?: Id): Promise<void> {
    const tested = (await this.courses.own()).filter(
      ({ id, Pre_Assestment_ID, Post_Assestment_ID }) =>
        sameId(id, courseId) ||
        sameId(Pre_Assestment_ID, assessmentId) ||
        sameId(Post_Assestment_ID, assessmentId),
    );
    for (const id of new Set(tested.map((course) => course.id))) await this.updateCourseListForDetails(id);
  }

  /** Learns where the learner stands in the SCORM courses. What still waits on the phone stays as it is. */
  async getScormData(): Promise<void> {
    const owner = this.attempts.owner();
    const query = queryOf({ Domain_ID: owner.domain });
    const path = ApiConstant.SynchronizationModule.getScormData + query;
    const reply = await this.attempts.ask(this.api.get<readonly ScormTableRow[] | null>(path), owner);
    if (reply && !Array.isArray(reply)) throw new Error('The reply is no list');
    await this.sessions.takeRows(reply, owner);
  }

  /** Brings the course to the phone. The progress is in `DownloadQueue.running`. */
  async downloadFileQueue(course: VorodeCourse): Promise<'done' | 'failed' | 'running'> {
    const { downloadURL = '', id, name = '' } = course;
    const protocol = this.session.text(enAppSession.domainProtoCol);
    const place = packagePlace(downloadURL, protocol, id, this.platform.system);
    const owner = this.courses.owner();
    // Joined this moment, with its learning path.
    if (!(await this.courses.own(owner)).some(isActive(id)))
      await this.takeCourses({ courses: [{ ...course, IsEnrolled: 'YES' }] }, owner);
    const outcome = await this.downloads.enqueue(this.area, {
      ...place,
      id,
      name,
      isPackage: isPackage(course),
    });
    // It may be new to the learner.
    if (outcome === 'done' && isPackage(course)) void this.getScormData().catch(() => undefined);
    return outcome;
  }

  /** Changes those of the learner's own rows that are meant. Rejects when the phone did not keep it. */
  change(isMeant: (course: VorodeCourse) => boolean, changes: Partial<VorodeCourse>): Promise<void> {
    return this.courses.change((course) => course.Active === '1' && isMeant(course), changes);
  }

  /** Hides the learner's courses until the server has given all of them again. */
  async forget(owner: Owner): Promise<void> {
    await this.courses.change(() => true, { Active: '0' }, owner);
    await this.mergeTimes.change(() => true, { LastSyncData: '' }, owner);
  }

  /** The learner's own, as the phone has it. Rejects when there is none yet. */
  async list(): Promise<CoursePayload> {
    await this.sessions.recover().catch(console.error);
    const content = await this.content();
    const [last] = this.mergeTimes.ownIn(content);
    // Results that wait keep their courses when the rest is cleared: that is no list yet.
    if (!last && !this.isFilled(content)) throw new Error('The phone has no courses of this learner');
    const courses = this.courses.ownIn(content).filter(({ Active }) => Active === '1');
    return { topics: this.topics.ownIn(content), courses };
  }

  private isFilled(content: object | null, owner = this.courses.owner()): boolean {
    return [this.courses, this.topics].every((rows) => rows.ownIn(content, owner).length > 0);
  }

  /** Of hundreds of courses it takes its time: read once for all that is asked of it. */
  private content(): Promise<object | null> {
    return firstValueFrom(this.files.get<object>(COURSE_FILE));
  }

  private async update(owner: Owner): Promise<void> {
    const now = Date.now();
    const content = await this.content().catch(() => null);
    const [last] = this.mergeTimes.ownIn(content, owner);
    const day = this.isFilled(content, owner) && dayBefore(last);
    const reply = day ? await this.changes(owner, day) : await this.everything(owner);
    await this.takeTopics(reply, owner);
    await this.takeCourses(reply, owner);
    // The phone's clock may be wrong, and changes are told by the day: better ask twice than miss one. The package that is
    // being played keeps its old row, and has to be told of again.
    if (!this.downloads.openPlace)
      await this.mergeTimes.save({ LastSyncData: utcMoment(new Date(now)) }, owner);
    if (rowsOf(reply.courses).length)
      this.files.postSyncedcall(owner.domain, 0).subscribe({ error: () => undefined });
  }

  private async changes(owner: Owner, day: string): Promise<CourseChanges> {
    const reply = this.files.getLatestVorodeData(owner.domain, 0, day);
    return checked((await this.courses.ask(reply, owner)) as CourseChanges | null);
  }

  private async everything(owner: Owner): Promise<CourseChanges> {
    const path = ApiConstant.vorode.getCourseList + queryOf({ DomainID: owner.domain });
    const reply = checked(await this.courses.ask(this.api.get<CoursePayload | null>(path), owner));
    return { ...reply, activeIds: rowsOf<VorodeCourse>(reply.courses).map(({ id }) => ({ courseID: id })) };
  }

  private async takeTopics({ topics }: CourseChanges, owner: Owner): Promise<void> {
    if (!rowsOf(topics).length) return;
    const now = rowsOf<CoursePayload['topics'][number]>(topics).map((topic) => ({ ...topic, Active: '1' }));
    await this.topics.merge(now, { gone: () => undefined }, owner);
  }

  /** `areAllPlaces` says whether the courses stand in no other topics than those of the reply. */
  private async takeCourses(
    { courses, activeIds }: CourseChanges,
    owner: Owner,
    areAllPlaces = !!activeIds,
  ): Promise<void> {
    const changed = rowsOf<VorodeCourse>(courses);
    if (!changed.length) return;
    const active =
      activeIds && new Set(rowsOf<{ courseID: Id }>(activeIds).map(({ courseID }) => String(courseID)));
    const rows = changed
      .filter(({ id }) => !active || active.has(String(id)))
      // Servers need not say it of a course that the learner has: what the phone knew before would stay.
      .map((course) => ({ IsEnrolled: 'YES', ...course }));
    const unsent = await this.attempts.waiting(owner);
    const { join, outdated } = newerRows<VorodeCourse>({
      idOf: ({ id }) => id,
      updated: ({ courseUpdatedDate }) => courseUpdatedDate,
      state: 'IsDownloaded',
      openPlace: this.downloads.openPlace,
      isPlayed: ({ id }) => unsent.some(({ courseID }) => sameId(courseID, id)),
      played: PLAYED,
    });
    const moved = new Set(areAllPlaces ? rows.map(({ id }) => String(id)) : []);
    const isGone = (id: string) => (active && !active.has(id)) || moved.has(id);
    const gone = (old: VorodeCourse) => (isGone(String(old.id)) ? { ...old, Active: '0' } : old);
    await this.courses.merge(rows, { join, gone }, owner);
    for (const place of outdated) await this.downloads.discard(place);
  }
}

/**
 * MM-DD-YYYY, early enough for phones whose clock is wrong by hours. Undefined when nobody knows what has changed since: the
 * list was hidden, or the clock was ahead.
 */
function dayBefore(last?: MergeTime): string | undefined {
  const time = Date.parse(`${last?.LastSyncData} UTC`);
  if (!(time <= Date.now())) return undefined;
  return utcMoment(new Date(time - 2 * DAY))
    .split(' ')[0]
    .replaceAll('/', '-');
}

/** Some servers report their own failure like a success: the phone would believe that it is up to date. */
function checked(reply: CourseChanges | null): CourseChanges {
  if (reply && !('courses' in reply)) throw new Error('The reply holds no courses');
  return reply ?? {};
}

const isActive =
  (courseId: Id) =>
  ({ Active, id }: VorodeCourse): boolean =>
    Active === '1' && sameId(id, courseId);

/** What the end of a session changes in its course. */
const PLAYED = [
  'courseStatus',
  'CourseCompletionDate',
  'Score',
  'assessmentStatus',
  'assessmentAttempts',
  'lastAccessedDate',
  'TotalAccessTime',
  'Total_AccessTime',
] as const satisfies readonly (keyof VorodeCourse)[];
