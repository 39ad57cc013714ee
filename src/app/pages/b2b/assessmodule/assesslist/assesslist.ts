import { Component, computed, inject } from '@angular/core';
import { ActivatedRoute, RouterLink, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppBaseComponent } from '../../../../appbase';
import { PageCodes } from '../../../../appservices/logging/pagecodes';
import { addressOfScreen, openScreen } from '../../../../appservices/openscreen';
import { Icon } from '../../../../icon';
import { idle } from '../../../../idle';
import { sameId } from '../../../../learning/courses/course';
import { NO_TOPIC } from '../../../../learning/lists/itemlists';
import type { AssessmentRow } from '../../../../learning/quiz/assessments';
import { Chip } from '../../../../shared/chip';
import { FilterBar } from '../../../../shared/filterbar/filterbar';
import { ListPage } from '../../../../shared/listpage/listpage';
import { Thumb } from '../../../../shared/thumb';
import { tileOf } from '../model/assessview';
import { assessmentsOf } from '../model/filters';
import { AssessFilters, PassingAssessFilters } from '../services/assessfilters';
import { AssessLists } from '../services/assesslists';

/** The assessments of one topic. */
@Component({
  selector: 'app-assesslist',
  imports: [Chip, FilterBar, Icon, ListPage, RouterLink, RouterOutlet, Thumb, TranslatePipe],
  templateUrl: './assesslist.html',
  providers: [{ provide: AssessFilters, useClass: PassingAssessFilters }],
})
export class AssessListComponent extends AppBaseComponent {
  protected readonly lists = inject(AssessLists);
  protected readonly filters = inject(AssessFilters);
  protected readonly isCovered = openScreen({
    page: PageCodes.PG_B2B_USER_ASSESS_ASSESSLIST,
    log: ['ASSESS', 'ASSESSLIST', 'ASSESSLISTCLICKED', 'USERCLICKEDONASSESSLIST'],
    enter: () => !this.isCatalogue && this.lists.open(),
    trail: () => this.lists.trail(this.topicId, addressOfScreen(this.route)),
  });
  private readonly route = inject(ActivatedRoute);
  protected readonly isCatalogue = this.lists.isCatalogue;

  private readonly topicId = this._base._encryptedStorage.decrypt(
    this.route.snapshot.paramMap.get('topicID') ?? '',
  );
  private readonly data = this.lists.data;
  protected readonly topic = computed(() => this.lists.topic(this.topicId));
  protected readonly state = computed(() => {
    const rows = this.data()?.assessmentList ?? [];
    const own = rows.filter(({ Topic_ID }) => sameId(Topic_ID, this.topicId));
    return this.lists.stateOfTopic(this.topicId, own.length);
  });
  protected readonly noTopic = NO_TOPIC;
  protected readonly view = computed(() => {
    const rows = this.data()?.assessmentList ?? [];
    const found = assessmentsOf(rows, this.topicId, this.filters.choice(), this.isCatalogue);
    return { counts: found.counts, rows: found.rows.map((row) => tileOf(row, this.isCatalogue)) };
  });
  /** What the marks on the tiles mean. */
  protected readonly marks = computed(() => [...new Set(this.view().rows.flatMap(({ mark }) => mark ?? []))]);

  constructor() {
    super();
    this.filters.restore();
    // Whoever sees the assessments opens one.
    void idle()
      .then(() => import('../assessdetails/assessdetails'))
      .catch(() => undefined);
    if (this.isCatalogue) this.lists.whenIdle(() => this.load());
  }

  protected load(): void {
    if (this.isCatalogue) this.lists.openCatalogueTopic(this.topicId);
    else this.lists.open();
  }

  /** The link does the rest. */
  protected redirectToAssessdetails({ name = '' }: AssessmentRow): void {
    this._base.log('ASSESS', 'ASSESSLIST', 'NAVIGATEBUTTONCLICKED', 'USERCLICKEDNAVIGATE', name);
    this._base._loggingService.SendActivityData(
      PageCodes.PG_B2B_USER_ASSESS_ASSESSTOPIC,
      'Click',
      'B2B_Assessment',
      'filters',
      'Assessment List page',
      'RAssessment Details page',
    );
  }

  protected showAllTopics(): void {
    void this._base._navigation.navigate(['assess']);
  }
}
