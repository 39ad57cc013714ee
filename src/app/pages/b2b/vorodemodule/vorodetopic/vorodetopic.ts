import { Component, computed, DestroyRef, effect, inject, untracked } from '@angular/core';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppBaseComponent } from '../../../../appbase';
import { EventCodes } from '../../../../appservices/logging/eventcodes';
import { PageCodes } from '../../../../appservices/logging/pagecodes';
import { addressOfScreen, openScreen } from '../../../../appservices/openscreen';
import { MultiTenancy } from '../../../../appservices/multitenancy';
import { Icon } from '../../../../icon';
import { PendingFeedback } from '../../../../learning/feedback/pendingfeedback';
import { FilterBar } from '../../../../shared/filterbar/filterbar';
import { type ListMessage, ListPage } from '../../../../shared/listpage/listpage';
import type { VorodeCourse, VorodeTopic } from '../../../../learning/courses/course';
import { TopicTiles } from '../../../../learning/lists/topictiles';
import { sortedTopics, topicsBelow } from '../model/filters';
import { CourseFilters } from '../services/coursefilters';
import { CourseLists } from '../services/courselists';
import { TopicWalkthrough } from '../services/topicwalkthrough';
import { isCatalogueAddress } from '../../../../learning/courses/vorodeshareddata';

const PAGE = PageCodes.PG_B2B_USER_VORODE_VORODETOPIC;

/** The learner's topics: those of the top level, or those below one topic. */
@Component({
  selector: 'app-vorodetopic',
  imports: [FilterBar, Icon, ListPage, PendingFeedback, RouterOutlet, TopicTiles, TranslatePipe],
  templateUrl: './vorodetopic.html',
  providers: [TopicWalkthrough],
})
export class VorodeTopicComponent extends AppBaseComponent {
  protected readonly lists = inject(CourseLists);
  protected readonly filters = inject(CourseFilters);
  protected readonly isCovered = openScreen({
    page: PAGE,
    log: ['VORODE', 'VORODETOPIC', 'NAVIGATEBUTTONCLICKED', 'USERCLICKEDNAVIGATE'],
    trail: () => this.lists.trail(this.topicId, addressOfScreen(this.route)),
  });
  /** For whoever shows learners around. */
  readonly tour = inject(TopicWalkthrough);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly route = inject(ActivatedRoute);

  /** Empty or "0" at the top level. */
  private readonly topicId = this._base._encryptedStorage.decrypt(
    this.route.snapshot.paramMap.get('topicID') ?? '',
  );
  /** The catalogue's top level is read page by page and knows no courses. */
  protected readonly isCatalogue = isCatalogueAddress() && !Number(this.topicId);
  private readonly subtopics = this.route.snapshot.url.length ? '../../subtopic' : 'subtopic';

  protected readonly data = this.lists.data;
  protected readonly topic = computed(() => this.lists.topic(this.topicId));
  protected readonly state = computed(() => {
    const { topics = [], courses = [] } = this.data() ?? {};
    return this.lists.stateWith((this.isCatalogue ? topics : courses).length);
  });
  protected readonly noCourses: ListMessage = { heading: 'NOCOURSESYET', text: 'NEWCOURSESAPPEARHERE' };
  protected readonly view = computed(() => {
    const { topics = [], courses = [] } = this.data() ?? {};
    const choice = this.filters.choice();
    const { rows, counts } = topicsBelow(topics, courses, this.topicId, choice);
    const shown = this.isCatalogue ? sortedTopics(topics, choice.sortby_filter) : rows;
    return { rows: shown, counts };
  });
  constructor() {
    super();
    this.filters.restore();
    inject(DestroyRef).onDestroy(() => this.lists.leave());
    // Screens above this one need the lists too.
    effect(() => {
      this.isCovered();
      untracked(() => this.load());
    });
    effect(() => {
      const data = this.data();
      if (data && !this.isCovered()) untracked(() => this.redirectToVorodeModuleWithNoMenu(data.courses));
    });
  }

  protected load(): void {
    if (!this.isCatalogue) this.lists.open();
    else if (!this.data()) this.lists.openCatalogue();
  }

  /** The link does the rest. */
  protected redirectToCourseDetails({ Topic_Name = '' }: VorodeTopic): void {
    const log = this._base._loggingService;
    log.SendActivityData(
      PAGE,
      'Click',
      'course',
      'loadobject',
      'Button clicked',
      'Navigate to the Elearcourses',
    );
    log.triggerEvent(
      PAGE,
      EventCodes.EVT_NAVIGATE_COURSEDETAILS,
      'Success',
      '',
      'Vorode',
      '',
      false,
      'courses page',
    );
    this._base.log('VORODE', 'VORODETOPIC', 'VORODETOPICCLICKED', 'USERCLICKEDONVORODETOPIC', Topic_Name);
  }

  protected readonly wayTo = (topic: VorodeTopic): string[] => {
    const holdsCourses = this.isCatalogue ? !Number(topic.IsParent) : Number(topic.IsContentAvailable) === 1;
    return [holdsCourses ? 'courses' : this.subtopics, this.lists.token('topic', topic.Topic_ID)];
  };

  /** Organisations without a menu have one topic, or even one course: the learner lands there. */
  private redirectToVorodeModuleWithNoMenu([course]: readonly VorodeCourse[]): void {
    const { isCompleteVersion, topicStructure } = this.multiTenancy;
    if (isCompleteVersion !== 'no' || !course) return;
    const topic = ['vorode', 'courses', this.lists.token('topic', course.topicId)];
    const path = {
      'Single Topic Single LI': [...topic, 'details', this.lists.token('item', course.id)],
      'Single Topic Multiple LI': topic,
    }[topicStructure];
    // This list is no place to come back to.
    if (path) void this._base._navigation.navigate(path, null, { replaceUrl: true });
  }
}
