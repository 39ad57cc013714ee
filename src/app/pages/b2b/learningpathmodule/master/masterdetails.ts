import { NgTemplateOutlet } from '@angular/common';
import {
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  signal,
  viewChild,
  ViewContainerRef,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { filter, firstValueFrom } from 'rxjs';
import { Windows } from '../../../../../device';
import { AppBaseComponent } from '../../../../appbase';
import { EventCodes } from '../../../../appservices/logging/eventcodes';
import { PageCodes } from '../../../../appservices/logging/pagecodes';
import { MultilingualModule } from '../../../../appservices/multilingual';
import { MultiTenancy } from '../../../../appservices/multitenancy';
import { addressOfScreen, openScreen } from '../../../../appservices/openscreen';
import { enAppSession } from '../../../../appsessionobjects/enappsession';
import { kept } from '../../../../appsessionobjects/kept';
import { Icon } from '../../../../icon';
import { type Id, rowsOf } from '../../../../learning/courses/course';
import { CourseCertificate } from '../../../../learning/extras/coursecertificate';
import { RatingService } from '../../../../learning/extras/rating';
import { Rewards } from '../../../../learning/extras/rewards';
import { FeedbackFormComponent } from '../../../../learning/feedback/feedbackform';
import { CourseLaunch } from '../../../../learning/launch/courselaunch';
import { CoursePlayer } from '../../../../learning/launch/courseplayer';
import type { LaunchHost } from '../../../../learning/launch/launchitem';
import { LibraryTopicService } from '../../../../learning/offline/offlinelibrary';
import { OfflinvOrodeingPathService } from '../../../../learning/offline/offlinelearningpath';
import type { PhoneStep } from '../../../../learning/offline/phonefiles';
import type { LPReferenceDocument, MasterLearningPath } from '../../../../learning/path/learningpath';
import { LearningPathService } from '../../../../learning/path/learningpathservice';
import { playQuiz } from '../../../../learning/quiz/playquiz';
import { ShownDay } from '../../../../learning/shownday';
import { ListState } from '../../../shared/liststate/liststate';
import { Stars } from '../../../shared/stars';
import { Viewer } from '../../../shared/viewer/viewer';
import { isExpired } from '../pathlist';
import { allNodes, dueReports, isNested, nextNode, type PathNode, pathTree } from './pathtree';
import { StageMap } from './stagemap';
import { iconOf, kindOf, viewOfStep } from './stepview';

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
    FeedbackFormComponent,
    Icon,
    ListState,
    MultilingualModule,
    NgTemplateOutlet,
    Rewards,
    ShownDay,
    StageMap,
    Stars,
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
  private readonly _ratingService = inject(RatingService);
  private readonly library = inject(LibraryTopicService);
  private readonly phone = inject(OfflinvOrodeingPathService);
  protected readonly launcher = inject(CourseLaunch);
  protected readonly certificate = inject(CourseCertificate);
  private readonly rewards = viewChild.required(Rewards);
  private readonly quiz = viewChild.required('quiz', { read: ViewContainerRef });
  private readonly panel = viewChild.required<ElementRef<HTMLDialogElement>>('panel');
  private readonly destroyRef = inject(DestroyRef);

  private readonly mainLPId = this._base._encryptedStorage.decrypt(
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
  protected readonly isLpFeedack = signal(false);
  protected readonly document = signal<{ readonly name: string; readonly address: string } | undefined>(
    undefined,
  );
  /** What the panel shows about a step. */
  protected readonly shown = signal<
    { kind: 'about' | 'documents' | 'elsewhere' | 'feedback'; node?: PathNode } | undefined
  >(undefined);
  /** Steps of a path that are drawn; the others follow once the learner sees these. */
  protected readonly limit = signal(FIRST_STEPS);
  private retries = 0;
  private loads = 0;
  private readonly reported = new Set<string>();

  protected readonly nodes = computed(() => {
    const path = this.path();
    return path ? pathTree(path, this.opened()) : [];
  });
  protected readonly next = computed(() => nextNode(this.nodes()));
  protected readonly expiryFlag = computed(() => {
    const { IsExpired, ExpiryDate } = this.path() ?? {};
    return (
      (IsExpired ?? 'NO').toUpperCase() !== 'NO' || isExpired(String(ExpiryDate ?? '').split('T')[0]) === true
    );
  });
  /** Without those that nobody has to take. */
  protected readonly left = computed(
    () => this.nodes().filter(({ isStepCompleted }) => !isStepCompleted).length,
  );
  protected readonly isNested = isNested;
  protected readonly iconOf = iconOf;
  protected readonly kindOf = kindOf;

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
    // What the phone kept is sent by now, so the server's word counts again.
    this._base._commonService.eventAnnouced$
      .pipe(
        filter((text) => text === 'sync VorodeLocal Data'),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.refresh());
    this.destroyRef.onDestroy(() => this.launcher.release(this));
    afterRenderEffect(() => {
      if (this.state() === 'ready') requestAnimationFrame(() => setTimeout(() => this.limit.set(Infinity)));
    });
    void this.start();
  }

  private async start(): Promise<void> {
    await this._base._commonService.isAppInitialized();
    const feedback = await this._base._appSessionObject.getDomainSetting('chkFeedBack');
    this.isLpFeedack.set(
      feedback.some(({ SwitchValue }) => String(SwitchValue).trim().toUpperCase() === 'LEARNINGPATH'),
    );
    await this.refresh();
  }

  /** Loads the path anew, and with it those of its nested paths that are open. */
  async refresh(): Promise<void> {
    const load = ++this.loads;
    try {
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
      this.reportDue();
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
    if (await this.getInternalLPData(id)) return;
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

  /** Each report once a visit, however often the path is drawn. */
  private reportDue(): void {
    for (const { type, moduleId, pathId } of dueReports(this.nodes())) {
      const key = `${pathId}/${moduleId}`;
      if (this.reported.has(key)) continue;
      this.reported.add(key);
      void this.updateStatus(type, moduleId, pathId, 'Percentage');
    }
  }

  private async updateStatus(
    type: string,
    moduleId: Id,
    pathId: Id,
    action: 'Percentage' | 'LastAccessedDate',
  ): Promise<void> {
    const report = [this._base.domainId, pathId, action, type, moduleId] as const;
    try {
      if (!this._base._commonService.isOnLine()) await this.phone.offileStorvOrodeingpathIDStatus(...report);
      else await firstValueFrom(this._learningPathService.updateStatus(...report), { defaultValue: null });
    } catch (error) {
      this._base._globalErrorHandler.logError(
        error,
        'Learningpath',
        'MasterDetailsComponent',
        'updateStatus',
        location.href,
      );
    }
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
    switch (step.Step.toUpperCase()) {
      case 'VORODEING':
        void this.updateStatus('VORODEING', step.ModuleID, pathId, 'LastAccessedDate');
        this.launcher.launchCourse(this.phone.launchItemOf({ ...step, Ref_LearningPath_ID: pathId }), this);
        break;
      case 'ASSESSMENT':
        void this.updateStatus('ASSESSMENT', step.ModuleID, pathId, 'LastAccessedDate');
        await playQuiz(this.quiz(), { assessmentID: step.ModuleID, courseID: step.ModuleID });
        await this.finish(node);
        break;
      case 'LIBRARY':
        await this.launchLibrary(node);
        break;
      default:
        this.open('elsewhere', node);
    }
  }

  private async launchLibrary(node: PathNode): Promise<void> {
    const { ModuleName, ModuleLaunchUrl } = node.step;
    const address = this._base.domainProtoCol + ModuleLaunchUrl.replaceAll('\\', '/');
    const isShown = /\.(pdf|mp4|mp3|jpe?g|gif|png)/i.test(address);
    if (isShown) this.document.set({ name: ModuleName, address });
    else if (!this.windows.openSystemBrowser(address)) return this.say('DOCUMENTWINDOWBLOCKED');
    const isRead = node.step.ModuleStatus.toUpperCase() === 'VIEWED';
    if (!isRead)
      await firstValueFrom(this.library.incrementDocCount(node.step.ModuleID, this._base.domainId)).catch(
        (error: unknown) => this.logError(error, 'updateViewCount'),
      );
    await this.finish(node);
  }

  /** The learner is done with the step for now: the server counts anew, and the path shows it. */
  private async finish({ step, pathId }: PathNode): Promise<void> {
    await this.updateStatus(step.Step, step.ModuleID, pathId, 'Percentage');
    await this.refresh();
  }

  showPdf(address: string): void {
    this.document.set({ name: '', address });
  }

  showPointPopup(): Promise<void> {
    return this.rewards().showPointPopup();
  }

  protected open(kind: 'about' | 'documents' | 'elsewhere' | 'feedback', node?: PathNode): void {
    this.shown.set({ kind, node });
    this.panel().nativeElement.showModal();
  }

  protected closed(): void {
    const shown = this.shown();
    this.shown.set(undefined);
    if (shown?.kind === 'elsewhere' && shown.node) void this.finish(shown.node);
    else if (shown?.kind === 'feedback') void this.refresh();
  }

  protected loadFeedbackForm(node?: PathNode): void {
    const event = [PAGE, EventCodes.EVT_LP_TO_FEEDBACK, 'Success', '', 'Learningpath', '', false] as const;
    this._base._loggingService.triggerEvent(...event, node?.step.Step ?? 'LEARNINGPATH');
    this.open('feedback', node);
  }

  protected feedbackType(node?: PathNode): string {
    const type = node?.step.Step.toUpperCase() ?? 'LEARNINGPATH';
    return { VORODEING: 'VORODE', TMS: 'TRAINING' }[type] ?? type;
  }

  protected documentsOf({ step, pathId }: PathNode): readonly LPReferenceDocument[] {
    const holder = this.opened().get(String(pathId)) ?? this.path();
    return rowsOf<LPReferenceDocument>(holder?.DocumentUrl).filter(
      ({ StepNo }) => StepNo === (step.StepNo ?? 0),
    );
  }

  protected openRefDocLink(
    { DocumentUrl, DocumentID }: LPReferenceDocument,
    { step, pathId }: PathNode,
  ): void {
    const home = this._base.session(enAppSession.domainUrl);
    const address = /^[a-z]+:\/\//i.test(DocumentUrl)
      ? DocumentUrl
      : this._base._commonService.getProcessedUrl(home, DocumentUrl);
    if (/\.(pdf|mp4|mp3|jpe?g|gif|png)$/i.test(address))
      this.document.set({ name: nameIn(address), address });
    else if (!this.windows.openSystemBrowser(address)) return this.say('DOCUMENTWINDOWBLOCKED');
    if (!DocumentID) return;
    this._learningPathService
      .updateDownloadCount(this._base.domainId, pathId, step.ModuleID, DocumentID, address)
      .subscribe({ error: (error: unknown) => this.logError(error, 'openRefDoc') });
  }

  /** Joins the whole path, and goes on with the step that the learner wanted. */
  protected async enrollForLP(node?: PathNode): Promise<void> {
    if (this.isBusy()) return;
    this.isBusy.set(true);
    try {
      for (let tries = 0; tries < ENROLMENTS; tries++) {
        const request = this._learningPathService.enrollLP(this._base.domainId, this.mainLPId);
        if (String(await firstValueFrom(request)).toUpperCase() !== 'MODULEENROLLED') continue;
        await this.refresh();
        const fresh = allNodes(this.nodes()).find(
          ({ pathId, step }) => pathId === node?.pathId && step.StepNo === node.step.StepNo,
        );
        if (fresh && fresh.step.Step.toUpperCase() !== 'TMS') await this.launchStep(fresh);
        return;
      }
      this.say('ENROLLFAILED');
    } catch {
      this.say('ENROLLFAILED');
    } finally {
      this.isBusy.set(false);
    }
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
    void this.certificate.showCertificate({
      ModuleType: 'LearningPath',
      ModuleID: Number(this.mainLPId),
      ModuleName: LearningPathName.replace('&', '_?_'),
      ModuleDate: CompletionDate,
      ModuleScore: '100',
    });
  }

  protected async passGiveRating(optionId: number): Promise<void> {
    if (this.isBusy()) return;
    this.isBusy.set(true);
    const rating = [this._base.domainId, this.mainLPId, optionId, 'LearningPath'] as const;
    try {
      await firstValueFrom(this._ratingService.lpRating(...rating));
      await this.refresh();
    } catch (error) {
      this.say('RATINGNOTSAVED');
      this.logError(error, 'passGiveRating');
    } finally {
      this.isBusy.set(false);
    }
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
      step.Availability.toUpperCase() === 'LAUNCH' &&
      step.ModuleDownloadUrl !== '-' &&
      !this.reported.has(`download/${step.ModuleID}`);
    const node = this.nodes().find(isDue);
    if (!node || !this._base._commonService.isOnLine() || this.destroyRef.destroyed) return;
    this.reported.add(`download/${node.step.ModuleID}`);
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

const nameIn = (address: string) => address.split('/').pop() ?? '';
