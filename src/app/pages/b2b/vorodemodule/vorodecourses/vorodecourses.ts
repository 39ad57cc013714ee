import { Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute, RouterLink, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppBaseComponent } from '../../../../appbase';
import { PageCodes } from '../../../../appservices/logging/pagecodes';
import { addressOfScreen, openScreen } from '../../../../appservices/openscreen';
import { MultiTenancy } from '../../../../appservices/multitenancy';
import { Icon } from '../../../../icon';
import { idle } from '../../../../idle';
import { PendingFeedback } from '../../../../learning/feedback/pendingfeedback';
import { Chip } from '../../../../shared/chip';
import { FilterBar } from '../../../../shared/filterbar/filterbar';
import { ListPage } from '../../../../shared/listpage/listpage';
import { Thumb } from '../../../../shared/thumb';
import {
  isCourseExpired,
  type ObjectCompetencyRow,
  patternOf,
  rowsOf,
  sameId,
  type VorodeCourse,
} from '../../../../learning/courses/course';
import { chipOf } from '../../../../learning/courses/coursestatus';
import { coursesOfTopic, sortedCourses } from '../model/filters';
import { NO_TOPIC } from '../../../../learning/lists/itemlists';
import { CourseFilters } from '../services/coursefilters';
import { CourseLists } from '../services/courselists';
import { VorodeSharedDataService } from '../../../../learning/courses/vorodeshareddata';

const PAGE = PageCodes.PG_B2B_USER_VORODE_VORODECOURSES;

/** The courses of one topic. */
@Component({
  selector: 'app-vorodecourses',
  imports: [Chip, FilterBar, Icon, ListPage, PendingFeedback, RouterLink, RouterOutlet, Thumb, TranslatePipe],
  templateUrl: './vorodecourses.html',
})
export class VorodeCoursesComponent extends AppBaseComponent {
  protected readonly lists = inject(CourseLists);
  protected readonly filters = inject(CourseFilters);
  protected readonly isCovered = openScreen({
    page: PAGE,
    log: ['VORODE', 'VORODECOURSE', 'VORODECOURSECLICKED', 'USERCLICKEDONVORODECOURSE'],
    enter: () => !this.isCatalogue && this.lists.open(),
    trail: () => this.lists.trail(this.topicId, addressOfScreen(this.route)),
  });
  protected readonly patternOf = patternOf;
  protected readonly isCatalogue = this.lists.isCatalogue;
  protected readonly isLXPFramework = inject(MultiTenancy).rbtInterface === 'LXP';
  private readonly _vorodeSharedDataService = inject(VorodeSharedDataService);
  private readonly route = inject(ActivatedRoute);

  private readonly topicId = this._base._encryptedStorage.decrypt(
    this.route.snapshot.paramMap.get('topicID') ?? '',
  );
  private readonly objCompetency = signal<readonly ObjectCompetencyRow[]>([]);
  /** From whom the organisation buys courses. */
  protected readonly chkContentProviders = signal<readonly string[]>([]);

  protected readonly data = this.lists.data;
  protected readonly topic = computed(() => this.lists.topic(this.topicId));
  protected readonly state = computed(() => {
    const rows = this.data()?.courses ?? [];
    const own = rows.filter(({ topicId }) => sameId(topicId, this.topicId));
    return this.lists.stateOfTopic(this.topicId, own.length);
  });
  protected readonly noTopic = NO_TOPIC;
  protected readonly view = computed(() => {
    const courses = this.data()?.courses ?? [];
    const choice = this.filters.choice();
    if (!this.isCatalogue) return coursesOfTopic(courses, this.topicId, choice);
    // Filters are for the learner's own courses.
    const rows = courses.filter(({ topicId }) => sameId(topicId, this.topicId));
    return { rows: sortedCourses(rows, choice.sortby_filter), counts: undefined };
  });
  protected readonly skills = computed(() => competenciesByCourse(this.objCompetency()));
  /** What the marks on the tiles mean. */
  protected readonly legend = computed(() => {
    const courses = this.view().rows;
    const skills = courses.flatMap(({ id }) => this.skills().get(String(id)) ?? []);
    return {
      before: courses.some(({ PreAssessmentName }) => PreAssessmentName),
      after: courses.some(({ PostAssessmentName }) => PostAssessmentName),
      skills: [...new Map(skills.map((skill) => [skill.CompetencyType, skill])).values()],
    };
  });

  constructor() {
    super();
    this.filters.restore();
    void this.loadCompetencies();
    void this.loadProviders();
    // Whoever sees the courses opens one.
    void idle()
      .then(() => import('../coursedetails/coursedetails'))
      .catch(() => undefined);
    if (this.isCatalogue) this.lists.whenIdle(() => this.load());
  }

  protected chip(course: VorodeCourse) {
    return this.isCatalogue ? catalogueChipOf(course) : chipOf(course);
  }

  /** The link does the rest. */
  protected redirectToCoursedetails(name = ''): void {
    this._base.log('VORODECOURSE', 'VORODECOURSE', 'NAVIGATEBUTTONCLICKED', 'USERCLICKEDNAVIGATE', name);
  }

  protected filtersApplied(): void {
    this._base._loggingService.SendActivityData(
      PAGE,
      'Click',
      'course',
      'loadobject',
      'Button clicked',
      'Apply filters',
    );
  }

  protected load(): void {
    if (this.isCatalogue) this.lists.openCatalogueTopic(this.topicId);
    else this.lists.open();
  }

  protected showAllTopics(): void {
    void this._base._navigation.navigate(['vorode']);
  }

  private async loadProviders(): Promise<void> {
    const settings = await this._base._appSessionObject.getDomainSetting('chkContentProviders');
    const names = settings.map(({ SwitchValue }) => SwitchValue);
    this.chkContentProviders.set(names.filter((name) => name && name !== 'NA'));
  }

  /** Colours are an extra: without them the list is as good. */
  private async loadCompetencies(): Promise<void> {
    if (!this._base._appSessionObject.hasModule('Competency-Proficiency Framework')) return;
    const domainId = this._base.domainId;
    const rows = firstValueFrom(this._vorodeSharedDataService.ObjectCompetency(domainId, 'Vorode'));
    this.objCompetency.set(rowsOf<ObjectCompetencyRow>(await rows.catch(() => [])));
  }
}

/** Each colour once, in the order of the reply. */
function competenciesByCourse(rows: readonly ObjectCompetencyRow[]): Map<string, ObjectCompetencyRow[]> {
  const byCourse = new Map<string, ObjectCompetencyRow[]>();
  for (const row of rows) {
    const known = byCourse.get(String(row.ObjectID)) ?? [];
    if (!known.some(({ Color }) => Color === row.Color)) byCourse.set(String(row.ObjectID), [...known, row]);
  }
  return byCourse;
}

function catalogueChipOf(course: VorodeCourse) {
  if (isCourseExpired(course)) return chipOf(course);
  return { state: 'not-started', name: course.IsEnrolled === 'NO' ? 'EXPLORE' : 'LAUNCH' };
}
