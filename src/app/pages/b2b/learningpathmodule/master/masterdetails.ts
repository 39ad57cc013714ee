import { NgTemplateOutlet } from '@angular/common';
import {
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  inject,
  signal,
  viewChild,
  ViewContainerRef,
} from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BackButton, Platform } from '../../../../../device';
import { AppBaseComponent } from '../../../../appbase';
import { EventCodes } from '../../../../appservices/logging/eventcodes';
import { PageCodes } from '../../../../appservices/logging/pagecodes';
import { MultilingualModule } from '../../../../appservices/multilingual';
import { MultiTenancy } from '../../../../appservices/multitenancy';
import { addressOfScreen, openScreen } from '../../../../appservices/openscreen';
import { kept } from '../../../../appsessionobjects/kept';
import { CourseCertificate } from '../../../../learning/coursecertificate';
import { refreshOnNews } from '../../../../learning/freshdata';
import { documentUrl } from '../../../../common/addresses';
import { Helpers } from '../../../../helpers';
import { Icon } from '../../../../icon';
import { CourseLaunch } from '../../../../learning/launch/courselaunch';
import { CoursePlayer } from '../../../../learning/launch/courseplayer';
import type { LaunchHost } from '../../../../learning/launch/launchitem';
import { LibraryTopicService } from '../../../../learning/offline/offlinelibrary';
import { latestAnswers } from '../../../../learning/offline/newest';
import { OfflinvOrodeingPathService } from '../../../../learning/offline/offlinelearningpath';
import type { PhoneStep } from '../../../../learning/offline/phonefiles';
import { OpenDocument } from '../../../../learning/opendocument';
import { LearningPathService } from '../../../../learning/path/learningpathservice';
import { kindOfStep } from '../../../../learning/path/stepkind';
import { playQuiz } from '../../../../learning/quiz/playquiz';
import { Rewards } from '../../../../learning/rewards/rewards';
import { Chip } from '../../../../shared/chip';
import { ListState } from '../../../../shared/liststate/liststate';
import { Viewer } from '../../../../shared/viewer/viewer';
import { showCurrentStep } from '../currentstep';
import { PathActivity } from '../pathactivity';
import { PathCertificate } from '../pathcertificate';
import { PathFailure } from '../pathfailure';
import { PathSide } from '../pathside';
import { StepNode, StepPictures } from '../stepnode';
import { OpenPaths } from './openpaths';
import { allNodes, isNested, isOver, nextNode, type PathNode, type ReadPath } from './pathtree';
import { StageMap } from './stagemap';
import { StepDownloads } from './stepdownloads';
import { type ShownFile, StepPanel } from './steppanel';
import { StepReports } from './stepreports';
import { documentsOf, hasStepPackage, ratingTypeOf, splitRatings, viewOfStep } from './stepview';

const PAGE = PageCodes.PG_B2B_USER_LEARNINGPATH_MASTERLPDETAILS;
const ENROLMENTS = 4;
const FIRST_STEPS = 20;

/** A path whose steps may be paths themselves. Every step is taken here, without leaving the screen. */
@Component({
  selector: 'app-masterlp-details',
  imports: [
    Chip,
    CoursePlayer,
    Icon,
    ListState,
    MultilingualModule,
    NgTemplateOutlet,
    PathFailure,
    PathSide,
    Rewards,
    StageMap,
    StepNode,
    StepPanel,
    Viewer,
  ],
  templateUrl: './masterdetails.html',
  providers: [OpenPaths, StepDownloads, StepPictures, StepReports],
  styleUrls: ['../steps.css', './masterdetails.css'],
})
export class MasterDetailsComponent extends AppBaseComponent implements LaunchHost {
  private readonly route = inject(ActivatedRoute);
  private readonly translate = inject(TranslateService);
  private readonly documents = inject(OpenDocument);
  private readonly _learningPathService = inject(LearningPathService);
  private readonly pathCertificate = inject(PathCertificate);
  private readonly library = inject(LibraryTopicService);
  private readonly phone = inject(OfflinvOrodeingPathService);
  private readonly reports = inject(StepReports);
  protected readonly activity = inject(PathActivity);
  protected readonly paths = inject(OpenPaths);
  protected readonly downloads = inject(StepDownloads);
  protected readonly launcher = inject(CourseLaunch);
  protected readonly certificate = inject(CourseCertificate);
  private readonly rewards = viewChild.required(Rewards);
  private readonly quiz = viewChild.required('quiz', { read: ViewContainerRef });
  protected readonly panel = viewChild.required(StepPanel);
  private readonly destroyRef = inject(DestroyRef);
  private readonly showLatest = latestAnswers();

  protected readonly mainLPId = this._base._encryptedStorage.decrypt(
    this.route.snapshot.paramMap.get('learningPathId') ?? '',
  );
  protected readonly isMobile = this._base._commonService.isMobile();
  /** Organisations may show a path as a journey over a map. */
  protected readonly isStaged = inject(MultiTenancy).currentDomainTemplate === 'template4';
  protected readonly state = signal<'loading' | 'failed' | 'denied' | 'ready'>('loading');
  protected readonly path = this.paths.path;
  protected readonly nodes = this.paths.nodes;
  protected readonly unfolded = signal<ReadonlySet<string>>(new Set());
  protected readonly isBusy = signal(false);
  protected readonly document = signal<ShownFile | undefined>(undefined);
  /** Steps of a path that are drawn; the others follow once the learner sees these. */
  protected readonly limit = signal(FIRST_STEPS);
  protected readonly isDone = computed(() => this.path()?.Percentage === 100);
  protected readonly next = computed(() => (this.isDone() ? undefined : nextNode(this.nodes())));
  protected readonly expiryFlag = computed(() => (this.path()?.IsExpired ?? 'NO') !== 'NO');
  protected readonly left = computed(() => this.nodes().filter((node) => !isOver(node)).length);
  /** To choose from for the path. */
  protected readonly stars = computed(() => {
    const path = this.path();
    return path ? splitRatings(path).options : [];
  });
  protected readonly isNested = isNested;
  protected readonly kindOfStep = kindOfStep;
  protected readonly documentsOf = documentsOf;
  protected readonly hasStepPackage = hasStepPackage;
  protected readonly ratingTypeOf = ratingTypeOf;

  constructor() {
    super();
    openScreen({
      page: PAGE,
      log: ['LEARNINGPATH', 'LEARNINGPATH', 'GOTOTHISLEARNINGPATH', 'LEARNINGPATH'],
      name: () => this.path()?.LearningPathName,
      trail: () => [
        {
          label: this.path()?.LearningPathName || 'LEARNINGPATH',
          title: 'LEARNINGPATH',
          module: 'learningpath',
          address: addressOfScreen(this.route),
          id: this.mainLPId,
        },
      ],
    });
    kept.set('learningPathId', this.mainLPId);
    refreshOnNews(() => this.load());
    this.destroyRef.onDestroy(() => this.launcher.release(this));
    if (this.isStaged && this.isMobile) {
      // The journey is all that the learner sees of the app.
      const platform = inject(Platform);
      const leave = () => {
        // Where a key stands in for the button, the same key closes an open dialog.
        if (document.querySelector('dialog[open]')) return;
        if (confirm(this.translate.instant('Are you sure you want to exit?'))) platform.exitApp();
      };
      this.destroyRef.onDestroy(inject(BackButton).register(9999, leave));
    }
    afterRenderEffect(() => {
      if (this.state() === 'ready') requestAnimationFrame(() => setTimeout(() => this.limit.set(Infinity)));
    });
    showCurrentStep(() => this.limit() === Infinity);
    void this.start();
  }

  private async start(): Promise<void> {
    await this._base._commonService.isAppInitialized();
    void this.pathCertificate.getCertificate();
    await this.load();
    if (this.destroyRef.destroyed) return; // went elsewhere meanwhile
    this._base._loggingService.savePageSession(PageCodes.PG_B2B_USER_LEARNINGPATH_BLOCK);
  }

  /** After a course. */
  refresh(): Promise<void> {
    this.activity.record('Reset and reload LP');
    return this.load();
  }

  /** Loads the path anew, and does what follows from it. */
  protected async load(): Promise<void> {
    if (this.destroyRef.destroyed) return; // went elsewhere while a step was reported or downloaded
    Helpers.setLoading(true);
    try {
      const isShown = await this.showLatest(this.paths.load(this.mainLPId), async () => {
        this.state.set(this.path() ? 'ready' : 'denied');
        await this.openNext();
        await this.reportDue();
        return true;
      });
      if (!isShown) return; // another load has begun, or the learner has left
      if (this.isStaged && this.isMobile) void this.autodownloadCourseOffline();
    } catch (error) {
      // What is there stays, although it may be old.
      this.state.set('failed');
      this.logError(error, 'getLearningPathDetails');
    }
    Helpers.setLoading(false);
  }

  /** Unfolds the way down to the step to go on with. */
  private async openNext(): Promise<void> {
    for (let next = this.next(); next && isNested(next.step) && next.level < 2; next = this.next()) {
      const id = String(next.step.ModuleID);
      const wasOpen = this.paths.isOpen(id);
      // Only what is there unfolds: the browser tells of it late, as if the learner had asked.
      if (!wasOpen && !(await this.paths.open(id))) return;
      this.unfold(id, true);
      if (wasOpen) return;
    }
  }

  protected async toggle({ step }: PathNode, isOpen: boolean): Promise<void> {
    const id = String(step.ModuleID);
    if (isOpen === this.unfolded().has(id)) return;
    this.unfold(id, isOpen);
    if (!isOpen || this.paths.isOpen(id)) return;
    if (await this.openNested(id)) return this.reportDue();
    if (this.destroyRef.destroyed) return; // went elsewhere meanwhile
    this.say(this.isOnLine() ? 'PATHDIDNOTLOAD' : 'Please_check_internet_connectivity');
  }

  /** What did not load folds up again, so that the learner can ask once more. */
  private async openNested(id: string): Promise<boolean> {
    const isThere = await this.paths.open(id);
    if (!isThere) this.unfold(id, false);
    return isThere;
  }

  private unfold(id: string, isOpen: boolean): void {
    this.unfolded.update((old) => new Set([...old].filter((other) => other !== id).concat(isOpen ? id : [])));
  }

  /** The server counts anew with each report, so the path is loaded again. */
  private async reportDue(): Promise<void> {
    if (await this.reports.sendDue(this.nodes())) await this.load();
  }

  protected readonly view = (node: PathNode) => {
    const view = viewOfStep(node, this.expiryFlag(), this.path()?.IsEnrolled, this.isMobile);
    // Its turn has come off line, and only the server opens it.
    const isAwaited = node.step.Availability === 'LOCKED' && node.linearActive && !this.isOnLine();
    return view.reason && isAwaited ? { ...view, reason: 'OPENSONCEONLINE' } : view;
  };

  /** A stage of the map does what its step in the list below does. One that is a path unfolds there. */
  protected async loadStep(node: PathNode): Promise<void> {
    this.activity.record('Load Step details');
    if (isNested(node.step)) {
      void this.toggle(node, true);
      const steps = document.getElementById(`steps-${node.pathId}-${node.step.StepNo}`);
      steps?.scrollIntoView({ block: 'start' });
      steps?.querySelector('summary')?.focus({ preventScroll: true });
      return;
    }
    const { canJoin, canLaunch } = this.view(node);
    if (canJoin) await this.enrollForLP(node);
    else if (canLaunch) await this.launchStep(node);
  }

  /** Takes a step in place. */
  protected async launchStep(node: PathNode): Promise<void> {
    const { step, pathId, parentLPID } = node;
    this.activity.record('Launch Learning path step');
    this.reports.stepStarted(node);
    kept.set('learningPathId', parentLPID ? `${parentLPID},${pathId}` : String(pathId));
    const copy: PhoneStep = { ...step, Ref_LearningPath_ID: pathId };
    if (['ASSESSMENT', 'LIBRARY'].includes(step.Step) && !this.isOnLine())
      return this.say('Please_check_internet_connectivity');
    switch (step.Step) {
      case 'VORODEING':
        // A phone's copy reports that itself.
        if (copy.IsDownloadedOffline !== '1') this.reports.stepOpened(node);
        this.launcher.launchCourse(this.phone.launchItemOf(copy), this);
        break;
      case 'ASSESSMENT':
        this.reports.stepOpened(node);
        await playQuiz(this.quiz(), { assessmentID: step.ModuleID, courseID: step.ModuleID });
        await this.finish(node);
        break;
      case 'LIBRARY':
        await this.launchLibrary(node);
        break;
      default:
        this.panel().open({ kind: 'elsewhere', path: this.paths.holderOf(node), node });
    }
  }

  private async launchLibrary(node: PathNode): Promise<void> {
    const { ModuleName, ModuleLaunchUrl } = node.step;
    const address = documentUrl(ModuleLaunchUrl, this._base.domainProtoCol);
    if (!this.documents.ofServer(address, () => this.document.set({ name: ModuleName, address }))) return;
    if (node.step.ModuleStatus !== 'VIEWED')
      await firstValueFrom(this.library.incrementDocCount(node.step.ModuleID, this._base.domainId)).catch(
        (error: unknown) => this.logError(error, 'updateViewCount'),
      );
    await this.finish(node);
  }

  /** The learner is done with the step for now: the server counts anew, and the path shows it. */
  private async finish(node: PathNode): Promise<void> {
    await this.reports.stepClosed(node, this.mainLPId);
    await this.load();
  }

  showPdf(address: string, name = ''): void {
    this.document.set({ name, address });
  }

  showPointPopup(): Promise<void> {
    return this.rewards().showPointPopup();
  }

  protected panelClosed({ kind, node }: Parameters<StepPanel['open']>[0]): void {
    if (kind === 'elsewhere' && node) void this.finish(node);
    else if (kind === 'feedback' || kind === 'rating') void this.load();
  }

  protected loadFeedbackForm(path: ReadPath, node?: PathNode): void {
    this.trigger(EventCodes.EVT_LP_TO_FEEDBACK, node?.step.Step ?? 'LEARNINGPATH');
    if (node)
      void this._base._loggingService.setEventslog(
        'event_learningpath_feedback',
        'Success',
        node.step.ModuleName,
      );
    this.panel().open({ kind: 'feedback', path, node });
  }

  /** Joins the whole path, and goes on with the step that the learner wanted. */
  protected async enrollForLP(node?: PathNode): Promise<void> {
    if (this.isBusy()) return;
    this.isBusy.set(true);
    this.activity.record('Enroll for Learning path');
    const { domainId } = this._base;
    const joining = await this._learningPathService.enrollLP(domainId, this.mainLPId, ENROLMENTS);
    if (joining === 'joined') await this.load();
    this.isBusy.set(false);
    if (this.destroyRef.destroyed) return; // went elsewhere meanwhile
    if (joining !== 'joined') return this.say(joining);
    const fresh = allNodes(this.nodes()).find(
      ({ pathId, step }) => pathId === node?.pathId && step.StepNo === node.step.StepNo,
    );
    if (fresh && fresh.step.Step !== 'TMS' && !isNested(fresh.step)) await this.launchStep(fresh);
  }

  protected async showCourseCertificate({ step }: PathNode): Promise<void> {
    this.activity.record('Show cerificate');
    const { CompletionDate, ModuleID, ModuleName } = step;
    if (isNested(step)) return this.pathCertificate.downloadCertificate(ModuleID, ModuleName, CompletionDate);
    const address = await this.certificate.showCertificate({
      ModuleType: { ASSESSMENT: 'AMS', VORODEING: 'LMS' }[step.Step] ?? step.Step,
      ModuleName: ModuleName.replace('&', '_?_'),
      ModuleDate: CompletionDate,
      ModuleScore: String(step.ModuleScore),
    });
    if (address) this.trigger(EventCodes.EVT_USER_VORODE_CERTIFICATE_VIEW, address);
  }

  protected showPathCertificate({ LearningPathName, CompletionDate }: ReadPath): void {
    this.pathCertificate.downloadCertificate(this.mainLPId, LearningPathName, CompletionDate);
  }

  protected async downloadCourseOffline(node: PathNode): Promise<void> {
    this.activity.record('Download course');
    await this.downloads.download(node);
    await this.load();
  }

  /** One after the other. */
  private async autodownloadCourseOffline(): Promise<void> {
    if (await this.downloads.downloadNext(this.nodes())) await this.load();
  }

  protected isOnLine(): boolean {
    return this._base._commonService.isOnLine();
  }

  protected showAllPaths(): void {
    void this._base._navigation.navigate(['learningpath']);
  }

  private trigger(event: EventCodes, response: string): void {
    const about = [PAGE, event, 'Success', '', 'Learningpath', '', false] as const;
    this._base._loggingService.triggerEvent(...about, response);
  }

  private say(key: string): void {
    this._base._modalService.error(this.translate.instant(key));
  }

  private logError(error: unknown, operation: string): void {
    const place = ['Learning Path', 'Learning Path Details', operation, location.href] as const;
    this._base._globalErrorHandler.logError(error, ...place);
  }
}
