import { computed, inject, Service } from '@angular/core';
import { enAppSession } from '../../../../appsessionobjects/enappsession';
import { NetworkWatch } from '../../../../common/networkwatch';
import { rowsOf } from '../../../../learning/courses/course';
import { ItemLists } from '../../../../learning/lists/itemlists';
import type { AssessmentData, AssessmentRow } from '../../../../learning/quiz/assessments';
import { AssessmentSharedDataService } from '../../../../learning/quiz/assessmentshareddata';
import { LateSubmissions } from '../../../../learning/quiz/latesubmissions';
import { refreshed } from '../model/filters';
import { stateOf } from '../model/states';

/** The topics and assessments that the lists show. */
@Service({ autoProvided: false })
export class AssessLists extends ItemLists<AssessmentData> {
  protected readonly source = inject(AssessmentSharedDataService);
  protected readonly module = {
    path: 'assess',
    title: 'ASSESS',
    catalogueType: 'Assess',
    reportedAs: ['Assessment', 'assesslist', 'getAssessmentList'],
  } as const;
  private readonly network = inject(NetworkWatch);
  private readonly submissions = inject(LateSubmissions);

  /** The assessments as the learner has left them, also where the server does not know it yet. */
  override readonly data = computed(() => {
    const { data } = this.source;
    return data && { ...data, assessmentList: data.assessmentList.map((row) => this.asLeft(row)) };
  });

  /** What she has handed in waits for the network, and so does her next attempt. */
  asLeft(row: AssessmentRow): AssessmentRow {
    if (!this.submissions.isWaiting(row.id)) return row;
    const status = stateOf(row.status)?.id === 'passed' ? row.status : 'Not Declared';
    const availability = this.network.isOffline() ? undefined : row.availability;
    return { ...row, status, availability, isWaiting: true };
  }

  /** Loads the learner's topics and assessments, unless another list has left them here. */
  open(): void {
    const isOwnList = this.chooseList();
    if (this.isReady(!!this.source.data)) return;
    const userCode = this.base.session(enAppSession.UserCode);
    this.fetch(
      (domainId) => this.source.getAssessmentData(domainId, userCode, isOwnList),
      (reply) => {
        if (reply?.topics === undefined) throw new Error('The reply holds no topics');
        return {
          topics: rowsOf(reply.topics),
          assessmentList: rowsOf(reply.assessmentList),
        };
      },
    );
  }

  /** The next topics of the catalogue, without assessments. */
  openCatalogue(): void {
    this.fetchCatalogue((topics) => ({
      topics: [...(this.source.data?.topics ?? []), ...topics],
      assessmentList: this.source.data?.assessmentList ?? [],
    }));
  }

  /** The assessments that the catalogue holds for a topic, added to those that are here. */
  openCatalogueTopic(topicId: string): void {
    this.fetch(
      (domainId) =>
        this.source.catalougeCourseList<Partial<AssessmentData> | null>(
          domainId,
          this.module.catalogueType,
          topicId,
        ),
      (reply) => {
        const { topics = [], assessmentList = [] } = this.source.data ?? {};
        return { topics, assessmentList: this.joined(assessmentList, rowsOf(reply?.assessmentList)) };
      },
    );
  }

  /** Puts newer rows into the lists, so that they show a new result at once. */
  refresh(rows: readonly AssessmentRow[]): void {
    const { data } = this.source;
    if (!data) return;
    this.source.data = { ...data, assessmentList: refreshed(data.assessmentList, rows) };
  }
}
