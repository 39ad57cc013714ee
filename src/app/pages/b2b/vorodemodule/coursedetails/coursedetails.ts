import { Component, computed, DestroyRef, inject, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { map, type Observable } from 'rxjs';
import { AppBaseComponent } from '../../../../appbase';
import { addressOfScreen, type Crumb, openScreen, stillShown } from '../../../../appservices/openscreen';
import { PageCodes } from '../../../../appservices/logging/pagecodes';
import { MultilingualModule } from '../../../../appservices/multilingual';
import { CourseCart } from '../../../../learning/cart/coursecart';
import { offerOf } from '../../../../learning/cart/offer';
import { CourseCertificate } from '../../../../learning/coursecertificate';
import { refreshOnNews } from '../../../../learning/freshdata';
import { NetworkWatch } from '../../../../common/networkwatch';
import { Helpers } from '../../../../helpers';
import { Icon } from '../../../../icon';
import { Rewards } from '../../../../learning/rewards/rewards';
import { CourseRating } from '../../../../learning/stars/courserating';
import { addressHolds } from '../../../../pagekind';
import { ItemHead } from '../../../../learning/itemhead';
import { ItemPage } from '../../../../learning/itempage';
import { ItemState } from '../../../../learning/itemstate';
import { Viewer } from '../../../../shared/viewer/viewer';
import { LearningPathService } from '../../../../learning/path/learningpathservice';
import { type CourseCompetencyRow, type Id, type VorodeCourse } from '../../../../learning/courses/course';
import { CourseLaunch } from '../../../../learning/launch/courselaunch';
import type { LaunchHost } from '../../../../learning/launch/launchitem';
import { EnrollCourseService } from '../../../../learning/courses/enrollcourse';
import { latestAnswers } from '../../../../learning/offline/newest';
import { PhoneList } from '../../../../learning/offline/phonelist';
import { isCatalogueAddress } from '../../../../learning/courses/vorodeshareddata';
import { AboutCourse } from './aboutcourse';
import { CourseDownloadControl } from './coursedownload';
import { CoursePath } from '../../../../learning/path/coursepath';
import { CoursePlayer } from '../../../../learning/launch/courseplayer';
import { CourseFeedback } from './coursefeedback';
import { CourseSource, type FoundCourse } from './coursesource';
import { CourseLists } from '../services/courselists';
import { CourseWay } from '../../../../learning/path/courseway';
import { CourseTests } from './coursetests';
import { certificateFields, hasPackage, viewOf } from './courseview';
import { today } from '../../../../learning/today';
import { RelatedItems } from './relateditems';
import { UnsentResults } from './unsentresults';

const PAGE = PageCodes.PG_B2B_USER_VORODE_COURSEDETAILS;

/** One course: where the learner stands in it, and everything that can be done with it. */
@Component({
  selector: 'app-coursedetails',
  imports: [
    AboutCourse,
    CourseCart,
    CourseDownloadControl,
    CourseFeedback,
    CoursePlayer,
    CourseRating,
    CourseTests,
    Icon,
    ItemHead,
    ItemPage,
    ItemState,
    MultilingualModule,
    RelatedItems,
    Rewards,
    UnsentResults,
    Viewer,
  ],
  templateUrl: './coursedetails.html',
  providers: [CourseCertificate, CoursePath, CourseSource, CourseWay, LearningPathService],
  host: { style: 'display: contents' },
})
export class CourseDetailsComponent extends AppBaseComponent implements LaunchHost {
  private readonly route = inject(ActivatedRoute);
  private readonly translate = inject(TranslateService);
  private readonly source = inject(CourseSource);
  private readonly lists = inject(CourseLists);
  private readonly way = inject(CourseWay);
  private readonly _enrollcourseService = inject(EnrollCourseService);
  protected readonly phoneList = inject(PhoneList);
  protected readonly hasPackage = hasPackage;
  protected readonly isMobile = this._base._commonService.isMobile();
  protected readonly network = inject(NetworkWatch);
  protected readonly launch = inject(CourseLaunch);
  protected readonly certificate = inject(CourseCertificate);
  protected readonly path = inject(CoursePath);
  private readonly rewards = viewChild.required(Rewards);
  private readonly tests = viewChild(CourseTests);

  private readonly topicId = this.idInAddress('topicID');
  protected readonly courseId = this.idInAddress('courseID');
  readonly data = signal<readonly VorodeCourse[]>([]);
  readonly pdfURL = signal('');

  protected readonly state = signal<'loading' | 'ready' | 'denied' | 'failed'>('loading');
  protected readonly competencies = signal<readonly CourseCompetencyRow[]>([]);
  protected readonly isDownloadOpen = signal(false);
  /** A pop-up keeps the learner here. */
  protected readonly modalRunning = computed(
    () =>
      !!this.certificate.certificateURL() ||
      !!this.pdfURL() ||
      this.isDownloadOpen() ||
      !!this.tests()?.isPlaying(),
  );
  protected readonly launchedFromLP = this.way.launchedFromLP();
  protected readonly language = toSignal(this.translate.onLangChange.pipe(map(({ lang }) => lang)), {
    initialValue: this.translate.getCurrentLang() ?? 'en',
  });
  private isJoining = false;
  private hasJoinedPath = false;
  private readonly isStillShown = stillShown();
  private readonly showLatest = latestAnswers();

  private readonly today = today();
  protected readonly view = computed(() => {
    this.today(); // a course may open while the learner waits for it
    const [course] = this.data();
    return course && viewOf(course, this.language(), this.launch.asLeft(course));
  });
  protected readonly offer = offerOf('Vorode', () => {
    const view = this.view();
    return view && { item: view.course, wayIn: view.wayIn };
  });

  constructor() {
    super();
    inject(DestroyRef).onDestroy(() => {
      this._base._breadCrumbService.isGoback = true;
      this.launch.release(this);
    });
    refreshOnNews(() => this.refresh());
    openScreen({
      page: PAGE,
      log: ['VORODE', 'VORODEDETAILS', 'VORODEDETAILSCLICKED', 'USERCLICKEDONVORODEDETAILS'],
      trail: () => this.trail(),
    });
    void this.start();
  }

  /** Keeps the learner on the screen while one of its pop-ups is open. */
  canDeactivate(): boolean {
    return !this.modalRunning();
  }

  getCourseDetails(): Promise<void> {
    return this.load(this.source.find(this.topicId, this.courseId));
  }

  /** Nothing changed on the server, and the learner may be off line in a moment. */
  protected showDownloaded(): Promise<void> {
    return this.load(this.source.kept(this.topicId, this.courseId));
  }

  private async load(course: Observable<FoundCourse>): Promise<void> {
    try {
      await this.showLatest(course, ({ rows, competency }) => {
        if (competency) this.competencies.set(competency);
        this.filterData(rows);
      });
    } catch (error) {
      this._base._globalErrorHandler.logError(
        error,
        'Vorode',
        'coursedetails',
        'getCourseDetails',
        location.href,
      );
      // A refresh that fails takes nothing away.
      if (!this.data().length) this.state.set('failed');
    }
  }

  /** Shows where the learner stands after a launch. */
  async refresh(): Promise<void> {
    const { _commonService } = this._base;
    if (!_commonService.isMobile()) await this.getObjectLastActionDetails();
    else if (_commonService.isOnLine()) await this.updateCourseDetails();
    else await this.getCourseDetails();
  }

  showPdf(address: string): void {
    this.pdfURL.set(address);
  }

  getObjectLastActionDetails(): Promise<void> {
    return this.load(this.source.afterLaunch(this.topicId, this.courseId));
  }

  async updateCourseDetails(): Promise<'success'> {
    const isOnLine = this._base._commonService.isOnLine();
    // The server can only tell what it has. Until then the phone's own row shows what she has just done.
    const sent = this.phoneList.isInUse && isOnLine ? this.phoneList.synchronise() : undefined;
    await this.load(this.source.find(this.topicId, this.courseId, sent));
    if (!isOnLine && !isCatalogueAddress()) {
      this.say('error', 'Latest_data_will_be_reflected_once_you_are_connected_to_Internet');
    }
    return 'success';
  }

  showPointPopup(): Promise<void> {
    return this.rewards().showPointPopup();
  }

  /** A test brings points and badges too. */
  protected async testTaken(): Promise<void> {
    await this.getCourseDetails();
    void this.showPointPopup();
  }

  protected async launchCourse(): Promise<void> {
    if (this.path.enrollForLearningPath() && !(await this.enrollLearningPath())) return;
    const [course] = this.data();
    this.certificate.waitFrom(course.courseStatus);
    this.launch.launchCourse(course, this);
  }

  /** Joins a course of the catalogue. */
  protected async enrollcourse(courseId: Id): Promise<void> {
    if (this.path.enrollForLearningPath()) return this.launchCourse();
    if (this.isJoining) return;
    this.isJoining = true;
    Helpers.setLoading(true);
    const joining = await this._enrollcourseService.enrollcourse(this._base.domainId, courseId);
    if (joining === 'joined') {
      this.say('success', 'ENROLLSUCCESS');
      this.way.rememberEnrolment();
      await this.getCourseDetails();
    } else {
      this.say('error', joining);
    }
    this.isJoining = false;
    Helpers.setLoading(false);
  }

  /** Joins the learning path from which the course was opened. Only then may the learner go on. */
  protected readonly enrollLearningPath = async (): Promise<boolean> => {
    // A phone's copy of the path may not know yet that she has. Off line nobody can join, and some servers let nobody in twice.
    if (this.hasJoinedPath || !this._base._commonService.isOnLine()) return true;
    this.hasJoinedPath = await this.path.enroll(this.launchedFromLP ?? '');
    if (this.hasJoinedPath) {
      // The course may be hers only now.
      void this.getCourseDetails();
      this.lists.renew();
    }
    return this.hasJoinedPath;
  };

  protected showCertificate(course: VorodeCourse): void {
    void this.certificate.showCertificate(certificateFields(course, this.phoneList.isInUse));
  }

  /** To the courses of a topic. */
  goback(topicId: Id): void {
    const { _commonService, _navigation } = this._base;
    _commonService.isContinueLoading = true;
    this.logNavigation(window.name);
    void _navigation.navigate(['/vorode', 'courses', this.token(topicId)]);
  }

  protected homePage(): void {
    const { _loggingService, _navigation } = this._base;
    _loggingService.SendActivityData(
      PAGE,
      'Click',
      'course',
      'loadobject',
      'Button clicked',
      'Navigate to the Home',
    );
    this.logNavigation('Homepage');
    void _navigation.navigate(this.way.isSignedIn ? ['/index'] : ['approot', 'listcatalogue']);
  }

  private async start(): Promise<void> {
    const { _commonService } = this._base;
    await _commonService.isAppInitialized();
    _commonService.closeModalBackDrop();
    Helpers.block('.bg_global', false);
    if (this.courseId) this.way.rememberCourse(this.courseId);
    if (addressHolds('prerequisite')) this.way.rememberPrerequisite(this.courseId);
    await this.getCourseDetails();
  }

  /** Rebuilds the screen from the rows of its course. */
  private filterData(rows: readonly VorodeCourse[]): void {
    const [course] = rows;
    // Whoever is in a test of a course that is withdrawn meanwhile can hand it in.
    if (!course && this.tests()?.isPlaying()) return;
    const isNew = this.data()[0]?.IsEnrolled === 'NO' && course?.IsEnrolled !== 'NO';
    this.data.set(rows);
    this.state.set(course ? 'ready' : 'denied');
    if (!course) return;
    if (isNew) this.lists.renew();
    this.way.rememberCourse(course.id, course.name);
    this.createCertificate(course);
    this.showPath();
  }

  private createCertificate(course: VorodeCourse): void {
    const { courseStatus = '', IsCertificate } = course;
    if (!IsCertificate || !/complete/i.test(courseStatus)) return;
    const fields = certificateFields(course, this.phoneList.isInUse);
    void this.certificate.createCertificate(course.id, courseStatus, fields);
  }

  private showPath(): void {
    void this.path.getLearningPathDetails(this.data()[0], this.launchedFromLP);
  }

  private trail(): Crumb[] {
    const place = isCatalogueAddress()
      ? { title: 'CATALOGUE', module: 'catalogue/vorode' }
      : addressHolds('prerequisite')
        ? { title: 'CLASSROOMTRAINING', module: this.way.rootModule }
        : { title: 'VORODE', module: 'vorode' };
    // Without its course the page is a stop all the same: the way back leads to the list.
    const { name = 'COURSEDETAILS' } = this.data()[0] ?? {};
    return [{ ...place, label: name, address: addressOfScreen(this.route), id: this.courseId }];
  }

  private logNavigation(page: string): void {
    this._base.log('COURSEDETAILS', 'COURSEDETAILS', 'NAVIGATEBUTTONCLICKED', 'USERCLICKEDNAVIGATE', page);
  }

  private say(kind: 'success' | 'error', key: string): void {
    if (this.isStillShown()) this._base._modalService[kind](this.translate.instant(key));
  }

  private token(id: Id): string {
    return this._base._encryptedStorage.encrypt(id);
  }

  private idInAddress(name: string): string {
    return this._base._encryptedStorage.decrypt(this.route.snapshot.paramMap.get(name) ?? '');
  }
}
