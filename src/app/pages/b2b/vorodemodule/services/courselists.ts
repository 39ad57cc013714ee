import { computed, inject, Service, signal } from '@angular/core';
import { enAppSession } from '../../../../appsessionobjects/enappsession';
import {
  type CoursePayload,
  preparedCourses,
  rowsOf,
  type VorodeTopic,
} from '../../../../learning/courses/course';
import { PendingAttempts } from '../../../../learning/launch/pendingattempts';
import { ItemLists } from '../../../../learning/lists/itemlists';
import { PhoneList } from '../../../../learning/offline/phonelist';
import { VorodeSharedDataService } from '../../../../learning/courses/vorodeshareddata';

/** The topics and courses that the lists show. */
@Service({ autoProvided: false })
export class CourseLists extends ItemLists<CoursePayload> {
  protected readonly source = inject(VorodeSharedDataService);
  protected readonly module = {
    path: 'vorode',
    title: 'VORODE',
    catalogueType: 'VORODE',
    reportedAs: ['Vorode', 'vorodetopic', 'getTopicData'],
  } as const;
  private readonly phone = inject(PhoneList);
  private readonly unsent = signal(false);

  private readonly attempts = inject(PendingAttempts);

  /** The courses as the learner has left them, also where the server does not know it yet. */
  override readonly data = computed(() => {
    const { data } = this.source;
    return data && { ...data, courses: data.courses.map((course) => this.attempts.asLeft(course)) };
  });

  /** Whether results that a phone played without a connection still wait there. */
  readonly showSyncbtn = this.unsent.asReadonly();

  get isPhoneList(): boolean {
    return this.phone.isInUse;
  }

  /** Loads the learner's topics and courses, unless another list has left them here. */
  open(): void {
    const isOwnList = this.chooseList();
    const { topics = [], courses = [] } = this.source.data ?? {};
    if (this.isReady(topics.length > 1 && courses.length > 1)) return;
    if (this.phone.isInUse) {
      this.fetch(
        () => this.phone.load(),
        (list) => {
          void this.phone.hasUnsentResults().then((isWaiting) => this.unsent.set(isWaiting));
          return list;
        },
      );
      return;
    }
    const userCode = this.base.session(enAppSession.UserCode);
    this.fetch(
      (domainId) => this.source.getVorodeData(domainId, userCode, isOwnList),
      (reply) => {
        if (reply?.topics === undefined) throw new Error('The reply holds no topics');
        return {
          topics: rowsOf<VorodeTopic>(reply.topics),
          courses: preparedCourses(reply.courses, this.base.domainProtoCol),
        };
      },
    );
  }

  /** The next topics of the catalogue, without courses. */
  openCatalogue(): void {
    this.fetchCatalogue((topics) => ({
      topics: [...(this.source.data?.topics ?? []), ...topics],
      courses: [],
    }));
  }

  /** The courses that the catalogue holds for a topic, added to those that are here. */
  openCatalogueTopic(topicId: string): void {
    this.fetch(
      (domainId) => this.source.catalougeCourseList(domainId, this.module.catalogueType, topicId),
      (reply) => {
        const { topics = [], courses = [] } = this.source.data ?? {};
        return {
          topics,
          courses: this.joined(courses, preparedCourses(reply?.courses, this.base.domainProtoCol)),
        };
      },
    );
  }

  /** Sends what waits on the phone and gets what is new. */
  async SyncedAlldata(): Promise<void> {
    if ((await this.phone.sendNow()) !== undefined) this.renew();
  }
}
