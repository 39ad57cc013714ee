import { Component, computed, inject, signal, viewChild, ViewContainerRef } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { map, type Observable, of } from 'rxjs';
import { AppBaseComponent } from '../../../../appbase';
import { PageCodes } from '../../../../appservices/logging/pagecodes';
import { MultilingualModule } from '../../../../appservices/multilingual';
import { addressOfScreen, type Crumb, openScreen, stillShown } from '../../../../appservices/openscreen';
import { kept } from '../../../../appsessionobjects/kept';
import { CourseCart } from '../../../../learning/cart/coursecart';
import { offerOf } from '../../../../learning/cart/offer';
import { CourseCertificate } from '../../../../learning/coursecertificate';
import { refreshOnNews } from '../../../../learning/freshdata';
import { Helpers } from '../../../../helpers';
import { Icon } from '../../../../icon';
import { Rewards } from '../../../../learning/rewards/rewards';
import { addressHolds } from '../../../../pagekind';
import { withoutNulls } from '../../../../model/rowsof';
import { type Id, rowsOf, sameId } from '../../../../learning/courses/course';
import { EnrollCourseService } from '../../../../learning/courses/enrollcourse';
import { latestAnswers } from '../../../../learning/offline/newest';
import { CoursePath } from '../../../../learning/path/coursepath';
import { CourseWay } from '../../../../learning/path/courseway';
import { LearningPathService } from '../../../../learning/path/learningpathservice';
import type { AssessmentRow } from '../../../../learning/quiz/assessments';
import { AssessmentSharedDataService } from '../../../../learning/quiz/assessmentshareddata';
import { DialogService } from '../../../../learning/quiz/dialogservice';
import { playQuiz } from '../../../../learning/quiz/playquiz';
import { ItemHead } from '../../../../learning/itemhead';
import { ItemPage } from '../../../../learning/itempage';
import { ItemState } from '../../../../learning/itemstate';
import { Viewer } from '../../../../shared/viewer/viewer';
import { certificateFields, viewOf } from '../model/assessview';
import { AssessLists } from '../services/assesslists';
import { AttemptHistory } from './attempthistory';
import { ExpiryComment } from './expirycomment';

const PAGE = PageCodes.PG_B2B_USER_ASSESS_ASSESSDETAILS;

/** One assessment: the learner's result, and the way to a new one. */
@Component({
  selector: 'app-assessdetails',
  imports: [
    AttemptHistory,
    CourseCart,
    ExpiryComment,
    Icon,
    ItemHead,
    ItemPage,
    ItemState,
    MultilingualModule,
    Rewards,
    Viewer,
  ],
  templateUrl: './assessdetails.html',
  providers: [CourseCertificate, CoursePath, CourseWay, DialogService, LearningPathService],
  host: { style: 'display: contents' },
})
export class AssessDetailsComponent extends AppBaseComponent {
  private readonly route = inject(ActivatedRoute);
  private readonly translate = inject(TranslateService);
  private readonly lists = inject(AssessLists);
  private readonly service = inject(AssessmentSharedDataService);
  private readonly _enrollassessService = inject(EnrollCourseService);
  protected readonly _dialogService = inject(DialogService);
  protected readonly certificate = inject(CourseCertificate);
  protected readonly path = inject(CoursePath);
  protected readonly launchedFromLP = inject(CourseWay).launchedFromLP();
  private readonly place = viewChild.required('player', { read: ViewContainerRef });
  private readonly rewards = viewChild.required(Rewards);

  private readonly topicId = this.idInAddress('topicID');
  private readonly assementId = this.idInAddress('assessID');
  private readonly row = signal<AssessmentRow | undefined>(undefined);
  protected readonly state = signal<'loading' | 'ready' | 'denied' | 'failed'>('loading');
  /** A launch is under way, or the quiz is open. */
  protected readonly assessRunning = signal(false);
  private isJoining = false;
  private readonly isStillShown = stillShown();
  private readonly showLatest = latestAnswers();

  protected readonly language = toSignal(this.translate.onLangChange.pipe(map(({ lang }) => lang)), {
    initialValue: this.translate.getCurrentLang() ?? 'en',
  });
  protected readonly view = computed(() => {
    const row = this.row();
    return row && viewOf(this.lists.asLeft(row), this.language());
  });
  protected readonly offer = offerOf('Assessment', () => {
    const view = this.view();
    return view && { item: view.row, wayIn: view.wayIn };
  });

  constructor() {
    super();
    openScreen({
      page: PAGE,
      log: ['ASSESS', 'ASSESSMENTDETAILS', 'ASSESSDETAILCLICKED', 'USERCLICKEDONASSESSDETAILS'],
      name: () => this.row()?.name,
      trail: () => this.trail(),
    });
    refreshOnNews(() => this.assessRunning() || this.getAssessmentDetails());
    void this.start();
  }

  /** Keeps the learner on the screen while a quiz runs. */
  canDeactivate(): boolean {
    return !this.assessRunning();
  }

  /** Brings the screen up to date, and the lists with it. Gives nothing when that did not work. */
  protected async getAssessmentDetails(): Promise<AssessmentRow | undefined> {
    const [topicId, id] = [this.topicId, this.assementId];
    try {
      return await this.showLatest(this.find(id), (rows) => {
        const found = rows.filter((one) => sameId(one.id, id));
        // An older link names the topic in which the assessment lay then.
        const row = found.find((one) => sameId(one.Topic_ID, topicId)) ?? found[0];
        this.lists.refresh(rows);
        // Only now it belongs to her own lists.
        if (this.row()?.IsEnrolled === 'NO' && row?.IsEnrolled !== 'NO') this.lists.renew();
        this.row.set(row);
        this.state.set(row ? 'ready' : 'denied');
        if (!row) return undefined;
        this.createCertificate(row);
        void this.path.getLearningPathDetails(row, this.launchedFromLP, 'ASSESSMENT');
        return row;
      });
    } catch (error) {
      const { _globalErrorHandler } = this._base;
      _globalErrorHandler.logError(
        error,
        'Assessment',
        'assessdetails',
        'getAssessmentDetails',
        location.href,
      );
      // She may have handed it in.
      this.row.update((row) => row && { ...row });
      this.lists.refresh([]);
      // What is there stays, although it may be old. Where it says why, or a phone knows, it is asked for again by itself.
      const isAwaited = this.view()?.row.isWaiting || !this._base._commonService.isOnLine();
      if (!this.row() || !isAwaited) this.state.set('failed');
      return undefined;
    }
  }

  protected async launchAssessment(): Promise<void> {
    if (this.assessRunning()) return;
    this.assessRunning.set(true);
    const isPlayed = await this.play().catch(() => this.say('error', 'SOMETHING_WENT_WRONG'));
    this.assessRunning.set(false);
    if (!isPlayed) return;
    await this.getAssessmentDetails();
    void this.rewards().showPointPopup();
  }

  /** Resolves with true once the learner has closed the quiz. */
  private async play(): Promise<true | void> {
    if (this.path.enrollForLearningPath() && !(await this.path.enroll(this.launchedFromLP ?? ''))) return;
    const row = await this.getAssessmentDetails();
    const isOnLine = this._base._commonService.isOnLine();
    if (!row)
      return this.say('error', isOnLine ? 'SOMETHING_WENT_WRONG' : 'Please_check_internet_connectivity');
    const { availability } = row;
    if (availability !== 'Launch') return this.say('error', 'SORRYASSESSMENTIS', { availability });
    if (!this.isStillShown()) return;
    this.certificate.waitFrom(row.status);
    await playQuiz(this.place(), { assessmentID: row.id, type: row.type });
    return true;
  }

  /** Joins an assessment of the catalogue. */
  protected async enrollassess(id: Id): Promise<void> {
    if (this.path.enrollForLearningPath()) return this.launchAssessment();
    if (this.isJoining) return;
    this.isJoining = true;
    Helpers.setLoading(true);
    const joining = await this._enrollassessService.enrollassess(this._base.domainId, id);
    if (joining === 'joined') {
      this.say('success', 'ASSESSMENTENROLLSUCCESS');
      await this.getAssessmentDetails();
    } else {
      this.say('error', joining);
    }
    this.isJoining = false;
    Helpers.setLoading(false);
  }

  protected showCertificate(row: AssessmentRow): void {
    void this.certificate.showCertificate(certificateFields(row));
  }

  protected readonly isCommentThere = async (): Promise<boolean> => {
    await this.getAssessmentDetails();
    return !!this.view()?.comment;
  };

  protected reportCart(): void {
    this._base._loggingService.SendActivityData(
      PAGE,
      'Click',
      'assessment',
      'loadobject',
      'Button clicked',
      'Add to cart',
    );
  }

  protected homePage(): void {
    void this._base._navigation.navigate(['/index']);
  }

  private async start(): Promise<void> {
    await this._base._commonService.isAppInitialized();
    await this.getAssessmentDetails();
  }

  private find(id: Id): Observable<readonly AssessmentRow[]> {
    // The address was damaged on its way.
    if (!id) return of([]);
    const reply = this.service.getAssessmentDetails(this._base.domainId, id);
    return reply.pipe(
      map((found) =>
        rowsOf<AssessmentRow>(found && 'assessmentList' in found ? found.assessmentList : found),
      ),
      map((rows) => rows.map(withoutNulls)),
    );
  }

  private createCertificate(row: AssessmentRow): void {
    const { status = '', certificate, id } = row;
    if (String(certificate) !== '1' || !/pass/i.test(status)) return;
    void this.certificate.createCertificate(id, status, certificateFields(row));
  }

  private trail(): Crumb[] {
    const place = this.lists.isCatalogue
      ? { title: 'CATALOGUE', module: 'catalogue/assess' }
      : addressHolds('prerequisite')
        ? { title: 'CLASSROOMTRAINING', module: kept.get('rootmodule') ?? '' }
        : { title: 'ASSESS', module: 'assess' };
    // Without its assessment the page is a stop all the same: the way back leads to the list.
    const { name = 'ASSESSMENTDETAILS' } = this.row() ?? {};
    return [{ ...place, label: name, address: addressOfScreen(this.route), id: this.assementId }];
  }

  private say(kind: 'success' | 'error', key: string, values?: object): void {
    if (this.isStillShown()) this._base._modalService[kind](this.translate.instant(key, values));
  }

  private idInAddress(name: string): string {
    return this._base._encryptedStorage.decrypt(this.route.snapshot.paramMap.get(name) ?? '');
  }
}
