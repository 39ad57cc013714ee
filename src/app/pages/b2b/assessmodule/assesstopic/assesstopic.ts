import { Component, computed, DestroyRef, effect, inject, untracked } from '@angular/core';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppBaseComponent } from '../../../../appbase';
import { PageCodes } from '../../../../appservices/logging/pagecodes';
import { addressOfScreen, openScreen } from '../../../../appservices/openscreen';
import { sameId } from '../../../../learning/courses/course';
import { isTop } from '../../../../learning/lists/topictree';
import { TopicTiles } from '../../../../learning/lists/topictiles';
import type { AssessmentTopicRow } from '../../../../learning/quiz/assessments';
import { DialogService } from '../../../../learning/quiz/dialogservice';
import { FilterBar } from '../../../../shared/filterbar/filterbar';
import { type ListMessage, ListPage } from '../../../../shared/listpage/listpage';
import { sortedTopics, topicsBelow } from '../model/filters';
import { AssessFilters } from '../services/assessfilters';
import { AssessLists } from '../services/assesslists';

/** The topics of the learner's assessments: those of the top level, or those below one topic. */
@Component({
  selector: 'app-assesstopic',
  imports: [FilterBar, ListPage, RouterOutlet, TopicTiles, TranslatePipe],
  templateUrl: './assesstopic.html',
  providers: [AssessFilters, DialogService],
})
export class AssessTopicComponent extends AppBaseComponent {
  protected readonly lists = inject(AssessLists);
  protected readonly filters = inject(AssessFilters);
  protected readonly isCovered = openScreen({
    page: PageCodes.PG_B2B_USER_ASSESS_ASSESSTOPIC,
    log: ['ASSESS', 'ASSESSTOPIC', 'ASSESSTOPICCLICKED', 'USERCLICKEDONASSESSTOPIC'],
    trail: () => this.lists.trail(this.topicId, addressOfScreen(this.route)),
  });
  private readonly route = inject(ActivatedRoute);

  /** Empty or "0" at the top level. */
  private readonly topicId = this._base._encryptedStorage.decrypt(
    this.route.snapshot.paramMap.get('topicID') ?? '',
  );
  /** The catalogue is read page by page, its topics without assessments. */
  protected readonly isCatalogue = this.lists.isCatalogue;
  private readonly subtopics = this.route.snapshot.url.length ? '../../subtopic' : 'subtopic';

  private readonly data = this.lists.data;
  protected readonly topic = computed(() => this.lists.topic(this.topicId));
  protected readonly state = computed(() => {
    const { topics = [], assessmentList = [] } = this.data() ?? {};
    return this.lists.stateWith((this.isCatalogue ? topics : assessmentList).length);
  });
  protected readonly noAssessments: ListMessage = {
    heading: 'NOASSESSMENTSYET',
    text: 'NEWASSESSMENTSAPPEARHERE',
  };
  protected readonly view = computed(() => {
    const { topics = [], assessmentList = [] } = this.data() ?? {};
    const choice = this.filters.choice();
    const { rows, counts } = topicsBelow(topics, assessmentList, this.topicId, choice);
    const shown = this.isCatalogue
      ? sortedTopics(topics, choice.sortby_filter).filter(
          ({ ParentID }) => isTop(this.topicId) || sameId(ParentID, this.topicId),
        )
      : rows;
    return { rows: shown.filter(({ Topic_Name }) => Topic_Name !== 'undefined'), counts };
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
  }

  protected load(): void {
    if (!this.isCatalogue) this.lists.open();
    else if (!this.data()) this.lists.openCatalogue();
  }

  protected readonly wayTo = (topic: AssessmentTopicRow): string[] => {
    const isOpen = sameId(topic.Topic_ID, this.topicId);
    const isEnd = isOpen || !Number(topic.IsParent);
    return [isEnd ? 'assesslist' : this.subtopics, this.lists.token('topic', topic.Topic_ID)];
  };

  /** The link does the rest. */
  protected redirectToAssessList({ Topic_Name = '' }: AssessmentTopicRow): void {
    this._base.log('ASSESS', 'ASSESSTOPIC', 'ASSESSTOPICCLICKED', 'USERCLICKEDONASSESSTOPIC', Topic_Name);
  }
}
