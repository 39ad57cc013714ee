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
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { filter, firstValueFrom } from 'rxjs';
import { BackButton, Platform, Windows } from '../../../../../device';
import { AppBaseComponent } from '../../../../appbase';
import { EventCodes } from '../../../../appservices/logging/eventcodes';
import { PageCodes } from '../../../../appservices/logging/pagecodes';
import { MultilingualModule } from '../../../../appservices/multilingual';
import { MultiTenancy } from '../../../../appservices/multitenancy';
import { addressOfScreen, openScreen } from '../../../../appservices/openscreen';
import { kept } from '../../../../appsessionobjects/kept';
import { Icon } from '../../../../icon';
import { type Id, rowsOf, sameId } from '../../../../learning/courses/course';
import { CourseCertificate } from '../../../../learning/extras/coursecertificate';
import { Rewards } from '../../../../learning/extras/rewards';
import { CourseLaunch } from '../../../../learning/launch/courselaunch';
import { CoursePlayer } from '../../../../learning/launch/courseplayer';
import type { LaunchHost } from '../../../../learning/launch/launchitem';
import { DownloadQueue } from '../../../../learning/offline/downloadqueue';
import { LibraryTopicService } from '../../../../learning/offline/offlinelibrary';
import { OfflinvOrodeingPathService } from '../../../../learning/offline/offlinelearningpath';
import type { PhoneStep } from '../../../../learning/offline/phonefiles';
import { PhoneUploads } from '../../../../learning/offline/phoneuploads';
import type { MasterLearningPath } from '../../../../learning/path/learningpath';
import { LearningPathService } from '../../../../learning/path/learningpathservice';
import { playQuiz } from '../../../../learning/quiz/playquiz';
import { ListState } from '../../../../shared/liststate/liststate';
import { Viewer } from '../../../../shared/viewer/viewer';
import { isExpired } from '../pathlist';
import { PathCertificate } from '../pathcertificate';
import { PathSide } from '../pathside';
import { closingReport, PathReports, type StepReport } from './pathreports';
import { allNodes, isNested, nextNode, type PathNode, pathTree, plain } from './pathtree';
import { StageMap } from './stagemap';
import { type ShownFile, StepPanel } from './steppanel';
import { documentsOf, fitsViewer, iconOf, kindOf, ratingTypeOf, splitRatings, viewOfStep } from './stepview';

const PAGE = PageCodes.PG_B2B_USER_LEARNINGPATH_MASTERLPDETAILS;
const RETRIES = 5;
const RETRY_MS = 2000;
const ENROLMENTS = 4;
const FIRST_STEPS = 20;

/** A path whose steps may be paths themselves. Every step is taken here, without leaving the screen. */
@Component({
  selector: 'app-masterlp-details',
  imports: [
    CoursePlayer,
    Icon,
    ListState,
    MultilingualModule,
    NgTemplateOutlet,
    PathSide,
    Rewards,
    StageMap,
    StepPanel,
    Viewer,
  ],
  templateUrl: './masterdetails.html',
  styleUrls: ['../steps.css', './masterdetails.css'],
})
export class MasterDetailsComponent extends AppBaseComponent implements LaunchHost {
  private readonly route = inject(ActivatedRoute);
  private readonly translate = inject(TranslateService);
  private readonly windows = inject(Windows);
  private readonly _learningPathService = inject(LearningPathService);
  private readonly pathCertificate = inject(PathCertificate);
  private readonly library = inject(LibraryTopicService);
  private readonly phone = inject(OfflinvOrodeingPathService);
  private readonly downloads = inject(DownloadQueue);
  private readonly uploads = inject(PhoneUploads);
  protected readonly launcher = inject(CourseLaunch);
  protected readonly certificate = inject(CourseCertificate);
  private readonly rewards = viewChild.required(Rewards);
  private readonly quiz = viewChild.required('quiz', { read: ViewContainerRef });
  protected readonly panel = viewChild.required(StepPanel);
  private readonly destroyRef = inject(DestroyRef);

  protected readonly mainLPId = this._base._encryptedStorage.decrypt(
    this.route.snapshot.paramMap.get('learningPathId') ?? '',
  );
  protected readonly isMobile = this._base._commonService.isMobile();
  /** Organisations may show a path as a journey over a map. */
  protected readonly isStaged = inject(MultiTenancy).currentDomainTemplate === 'template4';
  protected readonly state = signal<'loading' | 'failed' | 'denied' | 'ready'>('loading');
  protected readonly path = signal<MasterLearningPath | undefined>(undefined);
  /** Nested paths that were opened, by their ids. */
  private readonly opened = signal<ReadonlyMap<string, MasterLearningPath>>(new Map());
  protected readonly unfolded = signal<ReadonlySet<string>>(new Set());
  protected readonly isBusy = signal(false);
  protected readonly document = signal<ShownFile | undefined>(undefined);
  /** Steps of a path that are drawn; the others follow once the learner sees these. */
  protected readonly limit = signal(FIRST_STEPS);
  private retries = 0;
  private loads = 0;
  private readonly reports = new PathReports();
  /** Reports that the server has not taken yet. */
  private unsent: readonly StepReport[] = [];
  private readonly tried = new Set<Id>();

  protected readonly nodes = computed(() => {
    const path = this.path();
    return path ? pathTree(path, this.opened()) : [];
  });
  protected readonly isDone = computed(() => Number(this.path()?.Percentage) === 100);
  protected readonly next = computed(() => (this.isDone() ? undefined : nextNode(this.nodes())));
  protected readonly expiryFlag = computed(() => {
    const { IsExpired, ExpiryDate } = this.path() ?? {};
    return (
      (IsExpired ?? 'NO').toUpperCase() !== 'NO' || isExpired(String(ExpiryDate ?? '').split('T')[0]) === true
    );
  });
  protected readonly left = computed(
    () => this.nodes().filter(({ isStepCompleted, isUntouched }) => !isStepCompleted || isUntouched).length,
  );
  /** To choose from for the path. */
  protected readonly stars = computed(() => {
    const path = this.path();
    return path ? splitRatings(path).options : [];
  });
  protected readonly isNested = isNested;
  protected readonly iconOf = iconOf;
  protected readonly kindOf = kindOf;
  protected readonly documentsOf = documentsOf;
  protected readonly ratingTypeOf = ratingTypeOf;

  constructor() {
    super();
    openScreen({
      page: PAGE,
      log: ['LEARNINGPATH', 'LEARNINGPATH', 'GOTOTHISLEARNINGPATH', 'LEARNINGPATH'],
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
    this._base._commonService.eventAnnouced$
      .pipe(
        filter((text) => text === 'sync VorodeLocal Data'),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.refresh());
    this.launcher.follow(this);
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
    void this.start();
  }

  private async start(): Promise<void> {
    await this._base._commonService.isAppInitialized();
    void this.pathCertificate.getCertificate();
    await this.refresh();
  }

  /** Loads the path anew, and with it those of its nested paths that are open. */
  async refresh(): Promise<void> {
    const load = ++this.loads;
    try {
      // The server can only count what it has.
      if (this.isMobile && this.path()) await this.uploads.syncVorodeLocalData();
      const path = await this.load(this.mainLPId);
      const nested = await Promise.all(
        [...this.opened().keys()].map(
          async (id) => [id, await this.load(id).catch(() => undefined)] as const,
        ),
      );
      if (load !== this.loads || this.destroyRef.destroyed) return;
      this.path.set(path);
      this.opened.update(
        (old) => new Map([...old].map(([id, known]) => [id, new Map(nested).get(id) ?? known] as const)),
      );
      this.state.set(path ? 'ready' : 'denied');
      await this.openNext();
      await this.reportDue();
      if (this.isStaged && this.isMobile) void this.autodownloadCourseOffline();
    } catch (error) {
      if (load !== this.loads) return;
      if (!this.path()) this.state.set('failed');
      this.logError(error, 'getLearningPathDetails');
    }
  }

  /** A server that is still working out a path answers with nothing at first. */
  private async load(pathId: Id): Promise<MasterLearningPath | undefined> {
    if (this.isMobile) return this.phone.sycronizationLPDetails(pathId);
    const { domainId } = this._base;
    const reply = await firstValueFrom(this._learningPathService.getLPWithCourseDetails(domainId, pathId));
    if (reply) return rowsOf<MasterLearningPath>(reply)[0];
    if (this.retries >= RETRIES || this.destroyRef.destroyed) throw new Error('The reply is empty');
    this.retries++;
    await new Promise((resume) => setTimeout(resume, RETRY_MS));
    return this.load(pathId);
  }

  /** Unfolds the way down to the step to go on with. */
  private async openNext(): Promise<void> {
    for (let next = this.next(); next && isNested(next.step) && next.level < 2; next = this.next()) {
      const id = String(next.step.ModuleID);
      this.unfolded.update((old) => new Set([...old, id]));
      if (this.opened().has(id) || !(await this.getInternalLPData(id))) return;
    }
  }

  protected toggle({ step }: PathNode, isOpen: boolean): void {
    const id = String(step.ModuleID);
    if (isOpen === this.unfolded().has(id)) return;
    this.unfolded.update((old) => new Set(isOpen ? [...old, id] : [...old].filter((other) => other !== id)));
    if (isOpen && !this.opened().has(id)) void this.openNested(id);
  }

  /** What did not load folds up again, so that the learner can ask once more. */
  private async openNested(id: string): Promise<void> {
    if (await this.getInternalLPData(id)) return this.reportDue();
    if (this.destroyRef.destroyed) return; // went elsewhere meanwhile
    this.unfolded.update((old) => new Set([...old].filter((other) => other !== id)));
    this.say('PATHDIDNOTLOAD');
  }

  private async getInternalLPData(id: string): Promise<boolean> {
    try {
      const nested = await this.load(id);
      if (nested) this.opened.update((old) => new Map([...old, [id, nested]]));
      return !!nested;
    } catch (error) {
      this.logError(error, 'getInternalLPData');
      return false;
    }
  }

  /** The server counts anew with each report, so the path is loaded again. */
  private async reportDue(): Promise<void> {
    if (await this.send(this.reports.due(this.nodes()))) await this.refresh();
  }

  /** What the server does not take goes along with the next reports. Says whether it has taken any. */
  private async send(reports: readonly StepReport[]): Promise<boolean> {
    const all = [...this.unsent, ...reports];
    this.unsent = [];
    const refused: StepReport[] = [];
    for (const report of all) if (!(await this.updateStatus(report, 'Percentage'))) refused.push(report);
    this.unsent = [...refused, ...this.unsent];
    return refused.length < all.length;
  }

  private async updateStatus(
    { type, moduleId, pathId }: StepReport,
    action: 'Percentage' | 'LastAccessedDate',
  ): Promise<boolean> {
    const report = [this._base.domainId, pathId, action, type, moduleId] as const;
    try {
      if (!this._base._commonService.isOnLine()) await this.phone.offileStorvOrodeingpathIDStatus(...report);
      else await firstValueFrom(this._learningPathService.updateStatus(...report), { defaultValue: null });
      return true;
    } catch (error) {
      this._base._globalErrorHandler.logError(
        error,
        'Learningpath',
        'MasterDetailsComponent',
        'updateStatus',
        location.href,
      );
      return false;
    }
  }

  /** The path that holds the step. */
  protected holderOf({ pathId }: PathNode): MasterLearningPath {
    return this.opened().get(String(pathId)) ?? this.path()!;
  }

  protected view(node: PathNode) {
    return viewOfStep(node, this.expiryFlag(), this.path()?.IsEnrolled, this.isMobile);
  }

  /** A stage of the map does what its step in the list below does. One that is a path unfolds there. */
  protected async loadStep(node: PathNode): Promise<void> {
    if (isNested(node.step)) {
      this.toggle(node, true);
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
    this._base._loggingService.SendActivityData(
      PAGE,
      'Click',
      'learningpath',
      'button',
      'Button clicked',
      'Launch Learning path step',
    );
    kept.set('learningPathId', parentLPID ? `${parentLPID},${pathId}` : String(pathId));
    const copy: PhoneStep = { ...step, Ref_LearningPath_ID: pathId };
    const opened = { type: step.Step.toUpperCase(), moduleId: step.ModuleID, pathId };
    switch (opened.type) {
      case 'VORODEING':
        // A phone's copy reports that itself.
        if (copy.IsDownloadedOffline !== '1') void this.updateStatus(opened, 'LastAccessedDate');
        this.launcher.launchCourse(this.phone.launchItemOf(copy), this);
        break;
      case 'ASSESSMENT':
        void this.updateStatus(opened, 'LastAccessedDate');
        await playQuiz(this.quiz(), { assessmentID: step.ModuleID, courseID: step.ModuleID });
        await this.finish(node);
        break;
      case 'LIBRARY':
        await this.launchLibrary(node);
        break;
      default:
        this.panel().open({ kind: 'elsewhere', path: this.holderOf(node), node });
    }
  }

  private async launchLibrary(node: PathNode): Promise<void> {
    const { ModuleName, ModuleLaunchUrl } = node.step;
    const address = this._base.domainProtoCol + ModuleLaunchUrl.replaceAll('\\', '/');
    if (fitsViewer(address)) this.document.set({ name: ModuleName, address });
    else if (!this.windows.openSystemBrowser(address)) return this.say('DOCUMENTWINDOWBLOCKED');
    const isRead = node.step.ModuleStatus.toUpperCase() === 'VIEWED';
    if (!isRead)
      await firstValueFrom(this.library.incrementDocCount(node.step.ModuleID, this._base.domainId)).catch(
        (error: unknown) => this.logError(error, 'updateViewCount'),
      );
    await this.finish(node);
  }

  /** The learner is done with the step for now: the server counts anew, and the path shows it. */
  private async finish(node: PathNode): Promise<void> {
    await this.send(closingReport(node, this.mainLPId));
    await this.refresh();
  }

  showPdf(address: string, name = ''): void {
    this.document.set({ name, address });
  }

  showPointPopup(): Promise<void> {
    return this.rewards().showPointPopup();
  }

  protected panelClosed({ kind, node }: Parameters<StepPanel['open']>[0]): void {
    if (kind === 'elsewhere' && node) void this.finish(node);
    else if (kind === 'feedback' || kind === 'rating') void this.refresh();
  }

  protected loadFeedbackForm(path: MasterLearningPath, node?: PathNode): void {
    const event = [PAGE, EventCodes.EVT_LP_TO_FEEDBACK, 'Success', '', 'Learningpath', '', false] as const;
    this._base._loggingService.triggerEvent(...event, node?.step.Step ?? 'LEARNINGPATH');
    this.panel().open({ kind: 'feedback', path, node });
  }

  /** Joins the whole path, and goes on with the step that the learner wanted. */
  protected async enrollForLP(node?: PathNode): Promise<void> {
    if (this.isBusy()) return;
    this.isBusy.set(true);
    const { domainId } = this._base;
    const joining = await this._learningPathService.enrollLP(domainId, this.mainLPId, ENROLMENTS);
    if (joining === 'joined') await this.refresh();
    this.isBusy.set(false);
    if (this.destroyRef.destroyed) return; // went elsewhere meanwhile
    if (joining !== 'joined') return this.say(joining);
    const fresh = allNodes(this.nodes()).find(
      ({ pathId, step }) => pathId === node?.pathId && step.StepNo === node.step.StepNo,
    );
    if (fresh && fresh.step.Step.toUpperCase() !== 'TMS' && !isNested(fresh.step))
      await this.launchStep(fresh);
  }

  protected showCourseCertificate({ step }: PathNode): void {
    void this.certificate.showCertificate({
      ModuleType: step.Step.toUpperCase() === 'ASSESSMENT' ? 'AMS' : 'LMS',
      ModuleName: step.ModuleName.replace('&', '_?_'),
      ModuleDate: step.CompletionDate,
      ModuleScore: String(step.ModuleScore),
    });
  }

  protected showPathCertificate({ LearningPathName, CompletionDate }: MasterLearningPath): void {
    this.pathCertificate.downloadCertificate(this.mainLPId, LearningPathName, CompletionDate);
  }

  /** From 0 to 100, undefined while the step is not being downloaded. */
  protected progressOf({ step }: PathNode): number | undefined {
    const running = this.downloads
      .running()
      .find(({ area, item }) => area === 'LEARNINGPATH' && sameId(item.id, step.ModuleID));
    return running && (running.percent ?? 0);
  }

  protected async downloadCourseOffline({ step, pathId }: PathNode): Promise<void> {
    if (!this._base._commonService.isOnLine()) return this.say('Please_check_internet_connectivity');
    const copy: PhoneStep = { ...step, Ref_LearningPath_ID: pathId };
    if ((await this.phone.downloadFileQueue(copy)) === 'failed') this.say('DOWNLOADFAILED');
    await this.refresh();
  }

  /** One after the other, and each once a visit: what fails now fails again. */
  private async autodownloadCourseOffline(): Promise<void> {
    const isDue = ({ step }: PathNode) =>
      (step as PhoneStep).IsDownloadedOffline === '0' &&
      step.Step.toUpperCase() === 'VORODEING' &&
      plain(step.Availability || 'launch') === 'launch' &&
      step.ModuleDownloadUrl !== '-' &&
      !this.tried.has(step.ModuleID);
    const node = this.nodes().find(isDue);
    if (!node || !this._base._commonService.isOnLine() || this.destroyRef.destroyed) return;
    this.tried.add(node.step.ModuleID);
    await this.phone.downloadFileQueue({ ...node.step, Ref_LearningPath_ID: node.pathId });
    await this.refresh();
  }

  protected showAllPaths(): void {
    void this._base._navigation.navigate(['learningpath']);
  }

  private say(key: string): void {
    this._base._modalService.error(this.translate.instant(key));
  }

  private logError(error: unknown, operation: string): void {
    const place = ['Learning Path', 'Learning Path Details', operation, location.href] as const;
    this._base._globalErrorHandler.logError(error, ...place);
  }
}
