import { Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute, RouterLink, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { map, type Observable } from 'rxjs';
import { AppBaseComponent } from '../../../appbase';
import { EventCodes } from '../../../appservices/logging/eventcodes';
import { PageCodes } from '../../../appservices/logging/pagecodes';
import { MultiTenancy } from '../../../appservices/multitenancy';
import { openScreen, stillShown } from '../../../appservices/openscreen';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { kept } from '../../../appsessionobjects/kept';
import { CourseCertificate } from '../../../learning/coursecertificate';
import { refreshOnNews } from '../../../learning/freshdata';
import { Icon } from '../../../icon';
import { type CourseState, STATE_NAMES } from '../../../learning/courses/coursestatus';
import { latestAnswers } from '../../../learning/offline/newest';
import { PhoneReplies } from '../../../learning/offline/phonereplies';
import type { LearningPathListItem } from '../../../learning/path/learningpath';
import { LearningPathService } from '../../../learning/path/learningpathservice';
import { ShownDay } from '../../../learning/shownday';
import { ItemStars } from '../../../learning/stars/itemstars';
import { rowsOf } from '../../../model/rowsof';
import { addressHolds } from '../../../pagekind';
import { Chip } from '../../../shared/chip';
import { FilterBar, type Filters } from '../../../shared/filterbar/filterbar';
import { ListPage } from '../../../shared/listpage/listpage';
import { Thumb } from '../../../shared/thumb';
import { Viewer } from '../../../shared/viewer/viewer';
import { PathActivity } from './pathactivity';
import { isExpired, listedPath, type ListedPath, type PathSorting, shownPaths } from './pathlist';

const PAGE = PageCodes.PG_B2B_USER_LEARNINGPATH_INDEX;
const FILE = 'learningpathList.json';
/** What a path consists of: icon and word for each label of the server. */
const EXTRAS: Readonly<Record<string, readonly [icon: string, word: string] | undefined>> = {
  CHAPTER: ['book', 'CHAPTERS'],
  QUESTIONS: ['help', 'QUESTIONSCOUNTED'],
  VIDEO: ['play', 'VIDEOS'],
};
const STATES = ['not-started', 'in-progress', 'completed'] as const;

/** The learner's paths, or those of the catalogue. */
@Component({
  selector: 'app-index',
  imports: [
    Chip,
    FilterBar,
    Icon,
    ItemStars,
    ListPage,
    RouterLink,
    RouterOutlet,
    ShownDay,
    Thumb,
    TranslatePipe,
    Viewer,
  ],
  templateUrl: './learningpaths.html',
  styles: `
    /* The link covers the whole tile. */
    .over-link {
      position: relative;
      margin-block: calc(-1 * var(--space-2));
    }
  `,
})
export class LearningPathIndexComponent extends AppBaseComponent {
  protected readonly isMobile = this._base._commonService.isMobile();
  protected readonly isCatalogue = addressHolds('catalogue/learningpath');
  protected readonly isCovered = openScreen({
    page: PAGE,
    log: ['LEARNINGPATH', 'LEARNINGPATH', 'LEARNINGPATHCLICK', 'LEARNINGPATHCLICK'],
    trail: () => {
      const [title, module, icon] = this.isCatalogue
        ? ['CATALOGUE', 'catalogue/learningpath', 'breadCrumb_catalogue']
        : ['LEARNINGPATH', 'learningpath', 'breadCrumb_learningpath'];
      return [{ label: title, title, module, icon, address: `/${module}`, isRoot: true }];
    },
    enter: () => void this.getLearningPathList(),
  });
  private readonly _learningPathService = inject(LearningPathService);
  private readonly replies = inject(PhoneReplies);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly route = inject(ActivatedRoute);
  protected readonly certificate = inject(CourseCertificate);
  protected readonly activity = inject(PathActivity);

  protected readonly extraOf = (label: string) => EXTRAS[label.toUpperCase()];
  protected readonly isExpired = isExpired;
  protected readonly state = signal<'loading' | 'failed' | 'empty' | 'ready'>('loading');
  private readonly learningPathIndexData = signal<readonly ListedPath[]>([]);
  private readonly ticked = signal<readonly string[]>([]);
  private readonly sorting = signal<PathSorting>('ALHABETIC');
  protected readonly rows = computed(() =>
    shownPaths(this.learningPathIndexData(), this.ticked(), this.sorting()),
  );
  protected readonly counters = computed(() =>
    STATES.map((state) => ({
      id: state,
      status: state,
      name: STATE_NAMES[state],
      count: this.learningPathIndexData().filter((path) => path.state === state).length,
    })),
  );
  protected readonly filters: Filters = {
    groups: [
      {
        name: 'AVAILABILITY',
        options: [
          { id: 'available', name: 'AVAILABLE' },
          { id: 'expired', name: 'EXPIRED' },
        ],
      },
    ],
    sortings: [
      { id: 'ALHABETIC', name: 'ALPHABETICORDER' },
      { id: 'LATESTADDEDCOURSE', name: 'UPCOMINGEXPIRE' },
    ],
    usual: () => [],
    ticked: this.ticked,
    sorting: this.sorting,
    tick: (ids) => this.ticked.set(ids),
    sortBy: (id) => this.sorting.set(id as PathSorting),
  };
  /** The screen in which this organisation shows a path. */
  private screen = 'details';
  private readonly showLatest = latestAnswers();
  private readonly isStillShown = stillShown();

  constructor() {
    super();
    refreshOnNews(() => this.isCovered() || this.getLearningPathList());
  }

  protected async getLearningPathList(): Promise<void> {
    const { _appSessionObject, _commonService, _globalErrorHandler } = this._base;
    await _commonService.isAppInitialized();
    this._learningPathService.isTopicLoaded = false;
    const behaviour = (await _appSessionObject.settingValue('rbtBehaviourofLP')).toLowerCase();
    if (addressHolds('gamification')) this.screen = 'withcoursedetails';
    else if (behaviour.includes('100% view')) this.screen = 'masterdetails';
    try {
      await this.showLatest(this.load(), (reply) => {
        this.learningPathIndexData.set(rowsOf<LearningPathListItem>(reply).map(listedPath));
        this.state.set(this.learningPathIndexData().length ? 'ready' : 'empty');
        if (this.isStillShown()) this.redirectToModuleWithNoMenu();
      });
    } catch (error) {
      // A list that is there stays.
      if (!this.learningPathIndexData().length) this.state.set('failed');
      _globalErrorHandler.logError(error, 'LearningPath', 'Index', 'getLearningPathList', location.href);
    }
    this._learningPathService.isTopicLoaded = true;
  }

  /** The learner starts afresh with what the server has now. */
  protected updateCourseDetails(): void {
    this.state.set('loading');
    this.ticked.set([]);
    this.sorting.set('ALHABETIC');
    void this.getLearningPathList();
  }

  /** A phone keeps the learner's own list for the time without a connection. */
  private load(): Observable<unknown> {
    const userCode = this._base.session(enAppSession.UserCode);
    const ask = () => this._learningPathService.getLearningPathList(this._base.domainId, userCode);
    if (!this.isCatalogue) return this.replies.rows(FILE, ask);
    return ask().pipe(map((reply) => ('LearningPath' in reply ? reply.LearningPath : reply)));
  }

  /** An organisation with one path and no menu shows that. */
  private redirectToModuleWithNoMenu(): void {
    const { isCompleteVersion, topicStructure } = this.multiTenancy;
    const [first] = this.rows();
    if (isCompleteVersion !== 'no' || topicStructure !== 'Single Topic Single LI' || !first) return;
    this.redirectToLearningPathDeatils(first);
    this._base._navigation.route = this.route;
    void this._base._navigation.navigateChild(this.linkTo(first));
  }

  protected linkTo({ REF_LP_ID }: ListedPath): string[] {
    return [this.screen, this._base._encryptedStorage.encrypt(REF_LP_ID)];
  }

  /** The link does the rest. */
  protected redirectToLearningPathDeatils(path: ListedPath): void {
    this.activity.record('Learning path details');
    const event = [PAGE, EventCodes.EVT_NAVIGATE_LP, 'Success', '', 'forum', '', false] as const;
    this._base._loggingService.triggerEvent(...event, JSON.stringify(path));
    kept.set('learningPathId', String(path.REF_LP_ID));
  }

  protected chipOf({
    state,
    IsEnrolled,
  }: ListedPath): { readonly state: CourseState; readonly name: string } | undefined {
    if (IsEnrolled === 'NO') return { state: 'not-started', name: 'EXPLORE' };
    return state && { state, name: STATE_NAMES[state] };
  }

  protected hasCertificate({ isCertificate, CompletionDate, percentage }: ListedPath): boolean {
    return isCertificate && !['', 'NA', undefined].includes(CompletionDate) && percentage === 100;
  }

  protected showCourseCertificate(path: ListedPath): void {
    void this.certificate.showCertificate({
      ModuleType: 'LearningPath',
      ModuleID: path.REF_LP_ID,
      ModuleName: path.LearningPath_Name.replace('&', '_?_'),
      ModuleDate: path.CompletionDate,
      ModuleScore: String(path.percentage),
    });
  }
}
