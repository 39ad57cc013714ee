import { Service, signal } from '@angular/core';
import type { Observable } from 'rxjs';
import { environment } from '../../../environments/environment';
import { assessmentKey } from '../../../wire/ciphers';
import { keyAuthorization } from '../../../wire/signature';
import * as ApiConstant from '../../api/apiconstant';
import { queryOf } from '../../api/queryof';
import { addressHolds } from '../../pagekind';
import type { Id } from '../courses/course';
import type { ErrorMailRequest } from '../courses/requests';
import { SharedCalls } from '../courses/sharedcalls';
import type { AssessmentData, AssessmentRow } from './assessments';
import type { AssessmentStatusRequest, Quiz } from './quiz';

/** What the learner did last in an assessment. */
export interface LastAction {
  /** "Resume Available" when an attempt can be continued. */
  readonly ObjectExtraDetails?: string;
  /** As `status` of an `AssessmentRow`. */
  readonly ObjectStatus?: string;
}

/** Ciphers quizzes and attempts on their way. */
export const ASSESSMENT_KEY = assessmentKey(environment.fieldKeyPart);

/**
 * The server's calls about assessments, and the assessments that the screens of one area share. Each feature provides
 * its own instance; the quiz player has one too. Failures reach the caller.
 */
@Service({ autoProvided: false })
export class AssessmentSharedDataService extends SharedCalls {
  private readonly lists = signal<AssessmentData | undefined>(undefined);

  /** Topics and assessments of the lists. Templates and effects that read it follow its changes. */
  get data(): AssessmentData | undefined {
    return this.lists();
  }
  set data(data: AssessmentData | null | undefined) {
    this.lists.set(data ?? undefined);
  }

  /** The learner's assessments, or the catalogue's. */
  getAssessmentData(domainId: Id, userCode: string, isLXPItemEnrolled = false): Observable<AssessmentData> {
    if (!addressHolds('catalogue/assess') && isLXPItemEnrolled)
      return this.get(ApiConstant.assessModule.assessmentlistwithtopic, { domainID: domainId });
    const { url, apiId, apiSecretKey } = this.api;
    const query = queryOf({ domainID: domainId, CatalogueType: 'ASSESS' });
    const headers = { Authorization: keyAuthorization(apiId, apiSecretKey, userCode) };
    return this.api.getExternal(`${url}/${ApiConstant.assessModule.catalogueListWithTopic}${query}`, {
      headers,
    });
  }

  /** One assessment; on the pages of the catalogue as `assessmentList`. */
  getAssessmentDetails(
    domainId: Id,
    assessmentId: Id,
  ): Observable<readonly AssessmentRow[] | Pick<AssessmentData, 'assessmentList'>> {
    return this.get(`${ApiConstant.assessModule.assessment}${assessmentId}/`, { domainID: domainId });
  }

  /** The quiz, or its JSON text ciphered under `ASSESSMENT_KEY`. */
  getAssessmentQuestionList(assessmentId: Id, domainId: Id, type: string): Observable<Quiz | string> {
    const { AssessmentQuestionOption, learningPathAssessmentDetails } = ApiConstant.assessModule;
    const path = type === 'blended' ? AssessmentQuestionOption : learningPathAssessmentDetails;
    return this.get(path, { domainId, AssestmentID: assessmentId });
  }

  /** The final submission. */
  setAssessmentStatus(request: AssessmentStatusRequest): Observable<unknown> {
    return this.api.post(ApiConstant.assessModule.status, request);
  }

  /** Where the attempt stands. */
  setAssessmentStatusOnNext(request: AssessmentStatusRequest): Observable<unknown> {
    return this.api.post(ApiConstant.assessModule.statusOnNext, request);
  }

  /** Counts an attempt. Only the message "Success" says that it was counted. */
  setAssessmentAttemptCount(
    domainId: Id,
    assessmentId: Id,
  ): Observable<{ readonly message?: string } | null> {
    const query = queryOf({ domainId, AssestmentID: assessmentId });
    return this.api.post(ApiConstant.assessModule.attempts + query, {});
  }

  getAssessmentAttemptHistory(
    domainId: Id,
    assessmentId: Id,
  ): Observable<readonly { readonly attemptDatetime: string | null }[]> {
    const query = { domainId, AssestmentID: assessmentId };
    return this.get(ApiConstant.assessModule.assessmentAttemptHistory, query);
  }

  /** Why the learner let an assessment expire. */
  setAssessmentExpiryComments(domainId: Id, assessmentId: Id, expiryComment: string): Observable<unknown> {
    return this.api.post(ApiConstant.assessModule.expiryComment, { domainId, assessmentId, expiryComment });
  }

  /** The first row counts. */
  getResumeStatus(domainId: Id, assessmentId: Id): Observable<readonly LastAction[]> {
    return this.get(ApiConstant.assessModule.objectLastActionDetails, {
      DomianID: domainId,
      LIObjectID: assessmentId,
      LIObjectType: 'ASSESSMENT',
      ObjectParameterName: 'null',
    });
  }

  /** An `AssessmentUserActivity`, ciphered under `ASSESSMENT_KEY`. */
  getUserActivity(domainId: Id, assessmentId: Id): Observable<{ readonly activityjson?: string } | null> {
    return this.get(ApiConstant.assessModule.getUserActivity, { domainId, assestmentID: assessmentId });
  }

  setUserActivity(domainId: Id, assessmentId: Id, activityjson: string): Observable<unknown> {
    return this.api.post(ApiConstant.assessModule.setUserActivity, { domainId, assessmentId, activityjson });
  }

  sendException(request: ErrorMailRequest): Observable<unknown> {
    return this.api.post(ApiConstant.assessModule.sendException, request);
  }

  private get<T>(path: string, query: Readonly<Record<string, Id>>): Observable<T> {
    return this.api.get(path + queryOf(query));
  }
}
