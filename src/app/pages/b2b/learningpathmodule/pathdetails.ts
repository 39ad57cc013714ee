import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { AppBaseComponent } from '../../../appbase';
import { PageCodes } from '../../../appservices/logging/pagecodes';
import { addressOfScreen, openScreen, stillShown } from '../../../appservices/openscreen';
import { kept } from '../../../appsessionobjects/kept';
import { Helpers } from '../../../helpers';
import { Icon } from '../../../icon';
import { CourseCertificate } from '../../../learning/coursecertificate';
import type { Id } from '../../../learning/courses/course';
import { picturedAs, STATE_NAMES } from '../../../learning/courses/coursestatus';
import { stepScreens } from '../../../learning/modules';
import { latestAnswers } from '../../../learning/offline/newest';
import type { LearningPathStep } from '../../../learning/path/learningpath';
import { comparable, isAwaited, placeOfStep, statusOf } from '../../../learning/path/pathsteps';
import { kindOfStep } from '../../../learning/path/stepkind';
import { LearningPathService } from '../../../learning/path/learningpathservice';
import { stepsOfPath } from '../../../learning/path/stepsofpath';
import { Rewards } from '../../../learning/rewards/rewards';
import { addressHolds } from '../../../pagekind';
import { Chip } from '../../../shared/chip';
import { ListState } from '../../../shared/liststate/liststate';
import { Viewer } from '../../../shared/viewer/viewer';
import { MultilingualModule } from '../../../appservices/multilingual';
import { refreshOnNews } from '../../../learning/freshdata';
import { showCurrentStep } from './currentstep';
import { PathCertificate } from './pathcertificate';
import { PathFailure } from './pathfailure';
import { PathSide } from './pathside';
import { ownMark } from './steplooks';
import { StepNode, StepPictures } from './stepnode';
import { closureKeys, pathHead, type TimelineStep, timelineOf } from './timeline';

/** One learning path: its steps on a line, and everything that belongs to the path as a whole. */
@Component({
  selector: 'app-learningpathdetails',
  imports: [Chip, Icon, ListState, MultilingualModule, PathFailure, PathSide, Rewards, StepNode, Viewer],
  templateUrl: './pathdetails.html',
  providers: [StepPictures],
  styleUrl: './steps.css',
})
export class LearningPathDetailsComponent extends AppBaseComponent {
  private readonly route = inject(ActivatedRoute);
  private readonly translate = inject(TranslateService);
  private readonly _learningPathService = inject(LearningPathService);
  private readonly pathCertificate = inject(PathCertificate);
  protected readonly certificate = inject(CourseCertificate);
  private readonly rewards = viewChild.required(Rewards);
  private readonly hasScreen = stepScreens();

  /** The gamified form shows what the steps are about, and no trainings. */
  protected readonly isDetailed = !!this.route.snapshot.data['isDetailed'];
  private readonly screen = this.isDetailed ? 'withcoursedetails' : 'details';
  protected readonly learningPathId = this._base._encryptedStorage.decrypt(
    this.route.snapshot.paramMap.get('learningPathId') ?? '',
  );
  protected readonly isCatalogue = addressHolds('catalogue/learningpath');
  protected readonly state = signal<'loading' | 'failed' | 'denied' | 'ready'>('loading');
  protected readonly learningPathDetails = signal<readonly LearningPathStep[]>([]);
  protected readonly isBusy = signal(false);
  private hasCelebrated = false;
  private readonly isStillShown = stillShown();
  private readonly showLatest = latestAnswers();
  private readonly stepsOf = stepsOfPath();

  protected readonly view = computed(() => {
    const rows = this.learningPathDetails();
    if (!rows.length) return undefined;
    const timeline = timelineOf(rows, this.isDetailed);
    const steps = timeline.steps.map((step) => {
      const isCurrent = Number(step.row.LP_STEP_NO) === timeline.bubblePosition;
      return {
        ...step,
        hasScreen: this.hasScreen(step.type),
        kind: kindOfStep(step.type),
        name: step.row.StepName ?? '',
        mark: this.markOf(step),
        closure: closureKeys(step.row.CONDITION),
        isCurrent,
        /** The learner has something to do there, and not only to wait for a result. */
        isDue: isCurrent && !isAwaited(comparable(statusOf(step.detail))),
        canOpen: step.canOpen && this.hasScreen(step.type),
      };
    });
    const head = pathHead(rows);
    return {
      ...head,
      ...timeline,
      steps,
      isBegun:
        !!head.percent ||
        steps.some((step) => step.isCurrent && picturedAs(statusOf(step.detail)) !== 'not-started'),
      done: steps.filter(({ stage }) => stage === 'completed').length,
    };
  });

  constructor() {
    super();
    openScreen({
      page: this.isDetailed
        ? PageCodes.PG_B2B_USER_LEARNINGPATH_LEARNINGPATHWITHCOURSEDETAILS
        : PageCodes.PG_B2B_USER_LEARNINGPATH_LEARNINGPATHDETAILS,
      log: ['LEARNINGPATH', 'LEARNINGPATH', 'GOTOTHISLEARNINGPATH', 'LEARNINGPATH'],
      name: () => this.view()?.path.LearningPath_Name,
      trail: () => [
        {
          label: this.view()?.path.LearningPath_Name || 'LEARNINGPATH',
          title: 'LEARNINGPATH',
          module: 'learningpath',
          address: addressOfScreen(this.route),
          id: this.learningPathId,
        },
      ],
    });
    kept.set('learningPathId', this.learningPathId);
    refreshOnNews(() => this.resetAndReloadPage());
    showCurrentStep(() => this.state() === 'ready');
    void this.start();
  }

  private async start(): Promise<void> {
    await this._base._commonService.isAppInitialized();
    void this.pathCertificate.getCertificate();
    await this.resetAndReloadPage();
  }

  protected async resetAndReloadPage(): Promise<void> {
    Helpers.setLoading(true);
    try {
      const isShown = await this.showLatest(this.stepsOf(this.learningPathId), (rows) => {
        this.learningPathDetails.set(rows);
        this.state.set(rows.length ? 'ready' : 'denied');
        if (this.view()?.percent === 100) this.celebrate();
        return true;
      });
      if (!isShown) return; // another load has begun
    } catch (error) {
      // What is there stays, although it may be old.
      this.state.set('failed');
      this.logError(error, 'getLearrningPathDetails');
    }
    Helpers.setLoading(false);
  }

  /** Once a visit: points that are shown are gone. */
  private celebrate(): void {
    if (this.hasCelebrated || this.isDetailed) return;
    this.hasCelebrated = true;
    setTimeout(() => void this.rewards().showPointPopup(), 1000);
  }

  /** The gamified form always says how the learner stands in a step. */
  private markOf({ detail, stage }: TimelineStep) {
    const status = statusOf(detail);
    const word = comparable(status);
    if (isAwaited(word)) return { state: 'in-progress', name: word };
    // Of some kinds of step nothing is told.
    const own = !status ? undefined : word === 'FAILED' ? 'failed' : picturedAs(status);
    return this.isDetailed && own === stage ? { state: own, name: STATE_NAMES[own] } : ownMark(own, stage);
  }

  protected launch({ type, row }: Pick<TimelineStep, 'type' | 'row'>): void {
    const { _commonService, _encryptedStorage, _navigation } = this._base;
    this.rememberWay();
    if (_commonService.isMobile()) kept.set('AssingedCourse', 'true');
    this.updateStatus(type, type === 'TMS' ? row.LP_BATCHID : row.LP_COURSEID);
    _commonService.isContinueLoading = true;
    const place = placeOfStep(type, row, this.screen, (id) => _encryptedStorage.encrypt(id));
    // The details of the gamified form open as from outside: without a trail.
    void _navigation.navigate(place, null, null, !this.isDetailed);
  }

  private updateStatus(moduleName: string, moduleId: Id): void {
    this._learningPathService
      .updateStatus(this._base.domainId, this.learningPathId, 'LastAccessedDate', moduleName, moduleId)
      .subscribe({ error: (error: unknown) => this.logError(error, 'loadNextLPItem') });
  }

  /** Whatever opens next leads back here. */
  private rememberWay(): void {
    kept.set('launchedFromLP', this.learningPathId);
    kept.set('LPType', this.screen);
  }

  protected goToFeedback(formId: Id): void {
    const { _encryptedStorage, _navigation } = this._base;
    this.rememberWay();
    const ids = [this.learningPathId, formId, 0].map((id) => _encryptedStorage.encrypt(id));
    void _navigation.navigate(['feedback', 'feedbackform', ...ids]);
  }

  protected async enrolllearningpath(): Promise<void> {
    if (this.isBusy()) return;
    this.isBusy.set(true);
    const { _modalService, domainId } = this._base;
    const joining = await this._learningPathService.enrollLP(domainId, this.learningPathId);
    this.isBusy.set(false);
    if (!this.isStillShown()) return;
    if (joining === 'joined') _modalService.success(this.translate.instant('MODULEENROLLED'));
    else _modalService.error(this.translate.instant(joining));
    await this.resetAndReloadPage();
  }

  protected downloadCertificate({ LearningPath_Name }: LearningPathStep, completed: string): void {
    this.pathCertificate.downloadCertificate(this.learningPathId, LearningPath_Name, completed);
  }

  protected showAllPaths(): void {
    Helpers.setLoading(false);
    void this._base._navigation.navigate(['learningpath']);
  }

  private logError(error: unknown, operation: string): void {
    const place = ['Learning Path', 'Learning Path Details', operation, location.href] as const;
    this._base._globalErrorHandler.logError(error, ...place);
  }
}
