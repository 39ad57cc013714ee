import { inject, Service } from '@angular/core';
import { catchError, EMPTY, forkJoin, map, type Observable, of } from 'rxjs';
import { keyAuthorization } from '../../../wire/signature';
import * as ApiConstant from '../../api/apiconstant';
import { queryOf } from '../../api/queryof';
import { AppBaseService } from '../../appbase';
import { rowsOf } from '../../model/rowsof';
import { addressHolds } from '../../pagekind';
import { EnrollCourseService, type Joining } from '../courses/enrollcourse';
import type {
  GameDataRecord,
  LearningPathListItem,
  LearningPathStep,
  LPCertificateRow,
  MasterLearningPath,
  MasterLPStep,
} from './learningpath';

type Id = string | number;
type PathList = readonly LearningPathListItem[];

/**
 * The server's learning paths. Every feature that uses them provides an instance of its own, whose fields its screens
 * share. Failures reach the caller.
 */
@Service({ autoProvided: false })
export class LearningPathService extends AppBaseService {
  private readonly _enrollcourseService = inject(EnrollCourseService);
  /** The list screen has its data. */
  isTopicLoaded = false;
  isDetailsLoaded = false;
  learningPathListData?: Observable<PathList> | PathList;

  private get api() {
    return this._baseServiceHelper._apiService;
  }

  /** The learner's paths. On the pages of the catalogue its paths, as a record with `LearningPath`. */
  getLearningPathList(
    domainId: Id,
    userCode: string,
  ): Observable<PathList | { readonly LearningPath: PathList }> {
    if (addressHolds('catalogue/learningpath')) {
      const { url, apiId, apiSecretKey } = this.api;
      const query = queryOf({ domainID: domainId, CatalogueType: 'LearningPath' });
      return this.api.getExternal(`${url}/${ApiConstant.assessModule.catalogueListWithTopic}${query}`, {
        headers: { Authorization: keyAuthorization(apiId, apiSecretKey, userCode) },
      });
    }
    const reply = this.get<PathList | null>(ApiConstant.learningpath.assigned, { Ref_Domain_ID: domainId });
    const list = reply.pipe(map((paths) => paths ?? []));
    this.learningPathListData = list;
    return list;
  }

  /**
   * The server's rows name no steps, and know by their ids only courses and tests: the rest stands in the path's other form.
   * Without that a step has no name.
   */
  getLearningPathDetails(domainId: Id, pathId: Id): Observable<readonly LearningPathStep[] | null> {
    const rows = this.get<readonly LearningPathStep[] | null>(
      `${ApiConstant.learningpath.getDetails}${pathId}`,
      { Domain_ID: domainId, LearningPath_ID: pathId },
    );
    const named = this.getLPWithCourseDetails(domainId, pathId).pipe(catchError(() => of(null)));
    return forkJoin([rows, named]).pipe(
      map(([steps, paths]) => {
        const others = rowsOf<MasterLPStep>(paths?.[0]?.StepDetails);
        const known = new Map(others.map((step) => [String(step.StepNo), step]));
        return (
          steps?.map((step) => {
            const { ModuleID, ModuleName } = known.get(String(step.LP_STEP_NO)) ?? {};
            return {
              ...step,
              StepName: ModuleName,
              LP_COURSEID: Number(step.LP_COURSEID) || (ModuleID ?? 0),
            };
          }) ?? null
        );
      }),
    );
  }

  getLPWithCourseDetails(domainId: Id, pathId: Id): Observable<readonly MasterLearningPath[] | null> {
    return this.get(ApiConstant.learningpath.getLPWithCourseDetails, {
      Domain_ID: domainId,
      LearningPathID: pathId,
    });
  }

  getMasterLPDetails(domainId: Id, pathId: Id): Observable<unknown> {
    return this.get(ApiConstant.learningpath.getMasterLPDetails, {
      Domain_ID: domainId,
      LearningPathID: pathId,
    });
  }

  getLearningPathCertificate(domainId: Id, accountId: Id): Observable<readonly LPCertificateRow[]> {
    return this.get(ApiConstant.learningpath.getCertificate, {
      DomainID: domainId,
      RefUserId: accountId,
      Flag: 'LERNINGPATH',
    });
  }

  enrollLP(domainId: Id, pathId: Id, tries?: number): Promise<Joining> {
    return this._enrollcourseService.enrollLearningPath(domainId, pathId, tries);
  }

  /**
   * Reports a step: "Percentage" when it was completed, "LastAccessedDate" when it was opened. Without a path there is
   * nothing to report.
   */
  updateStatus(
    domainId: Id,
    pathId: Id | null | undefined,
    action: 'Percentage' | 'LastAccessedDate',
    moduleName: string,
    moduleId: Id,
  ): Observable<unknown> {
    if (!pathId) return EMPTY;
    return this.post(ApiConstant.learningpath.lpStatus, {
      Ref_Domain_ID: domainId,
      Ref_LP_ID: pathId,
      Action: action,
      ModuleName: moduleName,
      Module_ID: moduleId,
    });
  }

  updateDownloadCount(
    domainId: Id,
    pathId: Id,
    stepId: Id,
    documentId: Id,
    address: string,
  ): Observable<unknown> {
    return this.post(ApiConstant.learningpath.DocumentViewCount, {
      Ref_Domain_ID: domainId,
      Ref_LP_ID: pathId,
      Ref_Step_ID: stepId,
      Ref_Document_ID: documentId,
      ReferenceUrl: address,
    });
  }

  getinitGameData(domainId: Id, gameId: Id): Observable<readonly GameDataRecord[]> {
    return this.get(ApiConstant.learningpath.GameData, { DomainID: domainId, GameID: gameId });
  }

  setGameData(record: GameDataRecord): Observable<unknown> {
    return this.api.post(ApiConstant.learningpath.GameData, record);
  }

  getStepStatus(domainId: Id, userCode: string, pathId: Id): Observable<unknown> {
    return this.get(ApiConstant.learningpath.getStepStatus, {
      DomainID: domainId,
      PathID: pathId,
      UserCode: userCode,
    });
  }

  AddTriggerEmail(record: unknown): Observable<unknown> {
    return this.api.post(ApiConstant.learningpath.AddTriggerEvent, record);
  }

  sendUserKeyValues(record: unknown): Observable<unknown> {
    return this.api.post(ApiConstant.vorode.UserKeyValues, record);
  }

  nonSCORMLaunchStatus(request: unknown): Observable<readonly { readonly AccessedTime: string }[]> {
    return this.api.post(ApiConstant.vorode.Launch, request);
  }

  private get<T>(path: string, query: Readonly<Record<string, Id>>): Observable<T> {
    return this.api.get(path + queryOf(query));
  }

  private post(path: string, query: Readonly<Record<string, Id>>): Observable<unknown> {
    return this.api.post(path + queryOf(query), '');
  }
}
