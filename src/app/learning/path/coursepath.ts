import { DestroyRef, inject, injectAsync, Service, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { catchError, combineLatest, firstValueFrom, type Observable, of, tap } from 'rxjs';
import { AppBase } from '../../appbase';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { Helpers } from '../../helpers';
import type { LearningPathListItem, LearningPathStep } from './learningpath';
import { LearningPathService } from './learningpathservice';
import { type Id, idsIn, sameId } from '../courses/course';
import { showEach } from '../offline/newest';
import { PhoneReplies } from '../offline/phonereplies';
import {
  checkIfStepAlreadyCompleted,
  comparable,
  hasJoined,
  type OpenStep,
  walkPath,
  type WalkedPath,
} from './pathsteps';
import { stepsOfPath } from './stepsofpath';

/** The course or assessment whose page is open. */
export interface OpenItem {
  readonly id: Id;
  readonly courseStatus?: string;
  /** Ids with commas between them. */
  readonly LearningPathIDs?: Id | null;
}

/** A learning path as the panel beside the open item shows it. */
export interface CoursePathPanel extends WalkedPath {
  readonly pathId: Id;
  readonly learningPathName: string;
  readonly expiryDate: string;
  readonly dueDate: string;
  readonly percent: number;
  /** Otherwise the learner only looks at it. */
  readonly isJoined: boolean;
  /** The step of the open item, counted from 0; -1 when the path does not hold it. */
  readonly currentStepNo: number;
  /** Of the open item, as `comparable` gives it. */
  readonly LP_STEP_CONDITION_CRITERIA: string;
  /** The step to open next; 0 while the open item has not met its condition. */
  readonly nextLPNo: number;
}

const LIST_FILE = 'learningpathList.json';

/** The learning path that the open item belongs to. On a phone it also reports the step that a course is. */
@Service({ autoProvided: false })
export class CoursePath {
  private readonly base = inject(AppBase);
  private readonly life = inject(DestroyRef);
  private readonly translate = inject(TranslateService);
  private readonly replies = inject(PhoneReplies);
  private readonly _learningPathService = inject(LearningPathService);
  private readonly stepsOf = stepsOfPath();
  private readonly offline = injectAsync(() =>
    import('../offline/offlinelearningpath').then((file) => file.OfflinvOrodeingPathService),
  );
  private readonly shown = signal<CoursePathPanel | undefined>(undefined);
  private readonly mustEnroll = signal(false);
  private turns = 0;

  readonly panel = this.shown.asReadonly();
  /** The panel is on its way. */
  readonly isAwaited = signal(false);
  /** The item was opened from a path that the learner has not joined. */
  readonly enrollForLearningPath = this.mustEnroll.asReadonly();

  /**
   * Fills the panel with the path from which the item was opened; else, of all that hold it, with the last one that the
   * learner is in. A path that does not hold it has nothing to do with it, whatever led here.
   */
  async getLearningPathDetails(
    item: OpenItem,
    launchedFromLP: Id | null,
    kind: OpenStep = 'VORODEING',
  ): Promise<void> {
    const turn = ++this.turns;
    const pathIds = idsIn(launchedFromLP || item.LearningPathIDs);
    this.isAwaited.set(!!pathIds.length);
    if (!pathIds.length) return this.shown.set(undefined);

    // The item itself may have come late, when she was elsewhere already.
    if (!this.life.destroyed) Helpers.setLoading(true);
    const unreported = new Set(pathIds);
    try {
      const answers = combineLatest([this.getList(), ...pathIds.map((id) => this.getSteps(id))]);
      await showEach(answers, ([list, ...steps]) => {
        const panels = pathIds.map((id, index) => this.panelOf(id, list, steps[index], item, kind));
        // Each path hears of it once, also when she has gone on to another item meanwhile.
        for (const { nextLPNo, pathId } of panels)
          if (nextLPNo && kind === 'VORODEING' && unreported.delete(String(pathId)))
            this.reportStep(pathId, item.id);
        if (turn !== this.turns) return;
        const around = panels.filter(({ currentStepNo, steps }) => currentStepNo >= 0 || !steps.length);
        this.mustEnroll.set(!!launchedFromLP && !!around.length && !around.some(({ isJoined }) => isJoined));
        this.shown.set(around.findLast(({ isJoined }) => isJoined || launchedFromLP));
      });
    } catch (error) {
      this.missed(error);
    } finally {
      if (turn === this.turns) {
        this.isAwaited.set(false);
        Helpers.setLoading(false);
      }
    }
  }

  /** Joins the path. Only then may the learner go on; she is told why not. */
  async enroll(pathId: Id): Promise<boolean> {
    const joining = await this._learningPathService.enrollLP(this.base.domainId, pathId);
    if (this.life.destroyed) return false;
    if (joining === 'joined') this.mustEnroll.set(false);
    else this.base._modalService.error(this.translate.instant(joining));
    return joining === 'joined';
  }

  private getList(): Observable<readonly LearningPathListItem[]> {
    const userCode = this.base.session(enAppSession.UserCode);
    return this.replies
      .rows<LearningPathListItem>(LIST_FILE, () =>
        this._learningPathService.getLearningPathList(this.base.domainId, userCode),
      )
      .pipe(tap((list) => (this._learningPathService.learningPathListData = list)));
  }

  /** Without its steps a path still says how far it is. */
  private getSteps(pathId: Id): Observable<readonly LearningPathStep[]> {
    return this.stepsOf(pathId).pipe(
      catchError((error: unknown) => {
        this.missed(error);
        return of([]);
      }),
    );
  }

  private panelOf(
    id: Id,
    list: readonly LearningPathListItem[],
    rows: readonly LearningPathStep[],
    item: OpenItem,
    kind: OpenStep,
  ): CoursePathPanel {
    const path = list.find(({ REF_LP_ID }) => sameId(REF_LP_ID, id));
    const pathId = path?.REF_LP_ID ?? id;
    const isJoined = (!!path && path.IsEnrolled !== 'NO') || hasJoined(rows[0]);
    // Off line the steps know more than the list.
    const counted = [path?.percentage, rows[0]?.Percentage].map((percent) => Number(percent) || 0);
    const percent = isJoined ? Math.max(...counted) : 0;
    const walked = walkPath(rows, percent);
    const currentStepNo = walked.steps.findIndex(
      ({ LP_STEP, LP_COURSEID }) => LP_STEP === kind && sameId(LP_COURSEID, item.id),
    );
    const step = walked.steps.at(currentStepNo);
    const [detail] = step?.StepDetails ?? [];
    const [stepItem, reached] =
      kind === 'ASSESSMENT'
        ? [detail?.Ref_Assestment_ID, detail?.Assessment_Status]
        : [detail?.CourseID, detail?.Course_Status];
    const isMet =
      currentStepNo >= 0 &&
      sameId(stepItem, item.id) &&
      checkIfStepAlreadyCompleted(step!.CONDITION, comparable(reached), comparable(detail?.FeedBack));
    return {
      ...walked,
      pathId,
      percent,
      isJoined,
      learningPathName: (path ?? rows[0])?.LearningPath_Name ?? '',
      expiryDate: (path ?? rows[0])?.ExpiryDate ?? '',
      dueDate: (path ?? rows[0])?.DueDateTime ?? '',
      currentStepNo,
      LP_STEP_CONDITION_CRITERIA: (currentStepNo >= 0 && step?.CONDITION) || '',
      nextLPNo: isMet ? currentStepNo + 1 : 0,
    };
  }

  /** A browser's server counts the step itself. */
  private reportStep(pathId: Id, courseId: Id): void {
    if (!this.base._commonService.isMobile()) return;
    const report = [this.base.domainId, pathId, 'Percentage', 'Vorodeing', courseId] as const;
    const sent = this.isOffline
      ? this.offline().then((paths) => paths.offileStorvOrodeingpathIDStatus(...report))
      : firstValueFrom(this._learningPathService.updateStatus(...report), { defaultValue: null });
    sent.catch((error: unknown) => this.report(error, 'CourseDetailsModule', 'CourseDetailsComponent'));
  }

  private missed(error: unknown): void {
    if (this.isOffline) {
      this.base._modalService.error(this.translate.instant('Please_check_internet_connectivity'));
    } else {
      this.report(error, 'Vorode', 'Course Details');
    }
  }

  private report(error: unknown, module: string, component: string): void {
    const place = ['getLearningPathDetails', location.href] as const;
    this.base._globalErrorHandler.logError(error, module, component, ...place);
  }

  private get isOffline(): boolean {
    return !this.base._commonService.isOnLine();
  }
}
