import { Service, signal } from '@angular/core';
import { EMPTY, type Observable } from 'rxjs';
import type { ScormInitializeReply } from '../../../scorm/attempt';
import { keyAuthorization } from '../../../wire/signature';
import { answered } from '../../api/answered';
import * as ApiConstant from '../../api/apiconstant';
import { queryOf } from '../../api/queryof';
import { addressHolds } from '../../pagekind';
import { type CoursePayload, type Id, type ObjectCompetencyRow, sameId, type VorodeCourse } from './course';
import {
  ownCourses,
  type CourseLaunchStatusRequest,
  type CourseStatusRequest,
  type ErrorMailRequest,
  type ObjectLastActionRow,
  type RelatedItem,
  type ScormInitializeRequest,
  type ScormParameterRequest,
} from './requests';
import { SharedCalls } from './sharedcalls';

/** Whether the page shows the public catalogue instead of the learner's own courses. */
export const isCatalogueAddress = (): boolean => addressHolds('catalogue/vorode', 'catalogue%2Fvorode');

/**
 * The server's calls about courses, and the courses that the screens of one area share. Each feature provides its own
 * instance. Failures reach the caller.
 */
@Service({ autoProvided: false })
export class VorodeSharedDataService extends SharedCalls {
  private readonly payload = signal<CoursePayload | undefined>(undefined);

  /** Topics and courses of the lists. Templates and effects that read it follow its changes. */
  get data(): CoursePayload | undefined {
    return this.payload();
  }
  set data(payload: CoursePayload | null | undefined) {
    this.payload.set(payload ?? undefined);
  }

  /** Puts newer rows of single courses into the lists. Unknown courses are left out. */
  refreshCourses(courses: readonly VorodeCourse[]): void {
    this.payload.update(
      (old) =>
        old && {
          ...old,
          courses: old.courses.map((course) => {
            // A course may stand in several topics.
            const now = courses.find(({ id }) => sameId(id, course.id));
            return now ? { ...now, topicId: course.topicId } : course;
          }),
        },
    );
  }

  /** The learner's courses, or the catalogue's. */
  getVorodeData(domainId: Id, userCode: string, isLXPItemEnrolled = false): Observable<CoursePayload> {
    if (isCatalogueAddress() || !isLXPItemEnrolled) {
      const query = queryOf({ domainID: domainId, CatalogueType: 'vorode' });
      return this.getWithKey(ApiConstant.assessModule.catalogueListWithTopic + query, userCode);
    }
    const path = ownCourses(domainId);
    return answered(path, () => this.api.get<CoursePayload>(path));
  }

  /** One course with its topics and competencies. */
  getCourseData(domainId: Id, courseId: Id): Observable<CoursePayload> {
    const query = queryOf({ DomainID: domainId, CourseID: courseId });
    return this.api.get(ApiConstant.vorode.courseDetailsUAT + query);
  }

  getAllCourseData(domainId: Id): Observable<CoursePayload> {
    return this.api.get(ApiConstant.vorode.getCourseList + queryOf({ DomainID: domainId }));
  }

  CourseWithTopic(domainId: Id, courseId: Id, topicId: Id | null = null): Observable<CoursePayload> {
    const query = queryOf({ DomainID: domainId, CourseID: courseId, TopicID: String(topicId) });
    return this.api.get(ApiConstant.vorode.CourseWithTopic + query);
  }

  relatedCourseData(
    domainId: Id,
    topicId: Id,
    module: string,
    startIndex: number,
    count: number,
    userCode = '',
  ): Observable<RelatedItem[]> {
    const query = queryOf({
      DomainID: domainId,
      TopicID: topicId,
      Module: module,
      StartIndex: startIndex,
      Count: count,
    });
    return this.getWithKey(ApiConstant.b2cIndex.Related + query, userCode);
  }

  ObjectCompetency(domainId: Id, objectType: string): Observable<ObjectCompetencyRow[]> {
    const query = queryOf({ DomianID: domainId, ObjectType: objectType });
    return this.api.get(ApiConstant.vorode.ObjectCompetency + query);
  }

  objectLastActionDetails(domainId: Id, courseId: Id): Observable<ObjectLastActionRow[]> {
    const query = queryOf({
      DomianID: domainId,
      LIObjectID: courseId,
      LIObjectType: 'VORODE',
      ObjectParameterName: 'ALL',
    });
    return this.api.get(ApiConstant.common.ObjectLastActionDetails + query);
  }

  getCommunicationId(request: ScormInitializeRequest): Observable<ScormInitializeReply[]> {
    return this.api.post(ApiConstant.vorode.getCommunicationID, request);
  }

  /** The first row holds the SCORM error code of the value. */
  LMSSetPendingValue(request: ScormParameterRequest): Observable<{ readonly ErrorCode: Id }[]> {
    return this.api.post(ApiConstant.vorode.setSCORMParam, request);
  }

  /** Sends what a course's window left behind. */
  sendUserKeyValues(record: object): Observable<unknown> {
    return this.api.post(ApiConstant.vorode.UserKeyValues, record);
  }

  setStatus(request: CourseStatusRequest): Observable<unknown> {
    return this.api.post(ApiConstant.vorode.postStatus, request);
  }

  /** The first row says where a film or sound goes on. */
  nonSCORMLaunchStatus(request: CourseLaunchStatusRequest): Observable<{ readonly AccessedTime?: string }[]> {
    return this.api.post(ApiConstant.vorode.Launch, request);
  }

  /** Reports a step of a learning path. Without a path nothing is sent. */
  updateStatus(
    domainId: Id,
    learningPathId: Id | null | undefined,
    action: 'Percentage' | 'LastAccessedDate',
    moduleName: string,
    moduleId: Id,
  ): Observable<unknown> {
    if (!learningPathId) return EMPTY;
    const query = queryOf({
      Ref_Domain_ID: domainId,
      Ref_LP_ID: learningPathId,
      Action: action,
      ModuleName: moduleName,
      Module_ID: moduleId,
    });
    return this.api.post(ApiConstant.learningpath.lpStatus + query, '');
  }

  sendErrorLogAsEmail(request: ErrorMailRequest): Observable<unknown> {
    return this.api.post(ApiConstant.generic.sendExceptionAsEmail, request);
  }

  getDeviceDetails(): string {
    return this.api.getDeviceDetails();
  }

  /** Calls that visitors may make too. */
  private getWithKey<T>(path: string, userCode: string): Observable<T> {
    const { url, apiId, apiSecretKey } = this.api;
    const headers = { Authorization: keyAuthorization(apiId, apiSecretKey, userCode) };
    return this.api.getExternal(`${url}/${path}`, { headers });
  }
}
