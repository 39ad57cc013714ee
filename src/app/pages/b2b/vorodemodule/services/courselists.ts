import { computed, inject, Service, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { defer, map, type ObservableInput, type Subscription, switchMap, timeout } from 'rxjs';
import { AppBase } from '../../../../appbase';
import { enAppSession } from '../../../../appsessionobjects/enappsession';
import { Helpers } from '../../../../helpers';
import {
  type CoursePayload,
  type Id,
  preparedCourses,
  rowsOf,
  sameId,
  type VorodeTopic,
} from '../../../../learning/courses/course';
import { PhoneList } from '../../../../learning/offline/phonelist';
import { VorodeSharedDataService } from '../../../../learning/courses/vorodeshareddata';

/** The catalogue is read in pages of this size; a full page means that more may follow. */
const PAGE = 50;
const PATIENCE_MS = 60_000;

/** Fetches what the lists of topics and courses show, and keeps it for all of them while one is open. */
@Service({ autoProvided: false })
export class CourseLists {
  private readonly base = inject(AppBase);
  private readonly shared = inject(VorodeSharedDataService);
  private readonly phone = inject(PhoneList);
  private readonly translate = inject(TranslateService);
  private readonly tokens = new Map<string, string>();
  private readonly progress = signal<'loading' | 'ready' | 'failed'>('loading');
  private readonly more = signal(false);
  private readonly unsent = signal(false);
  private request?: Subscription;
  private page = 0;
  /** Whether the lists hold the learner's own courses; else everything that the organisation offers. */
  private isOwnList = true;

  readonly state = this.progress.asReadonly();
  /** Whether the catalogue may hold more than it has given. */
  readonly isDataMore = this.more.asReadonly();

  /** Whether results that a phone played without a connection still wait there. */
  readonly showSyncbtn = this.unsent.asReadonly();
  readonly data = computed(() => {
    const { data } = this.shared;
    if (!data || !this.phone.isInUse) return data;
    const own = data.courses.filter((course) => this.phone.isOwn(course));
    return { ...data, courses: preparedCourses(own, this.base.domainProtoCol) };
  });

  get isPhoneList(): boolean {
    return this.phone.isInUse;
  }

  /** Loads the learner's topics and courses, unless another list has left them here. */
  open(): void {
    const isOwnList = this.base._commonService.getQueryStringValue('isLXPItemEnrolled') !== 'false';
    if (isOwnList !== this.isOwnList) {
      this.request?.unsubscribe();
      this.shared.data = undefined;
      this.isOwnList = isOwnList;
    }
    const { topics = [], courses = [] } = this.shared.data ?? {};
    if (topics.length > 1 && courses.length > 1) {
      this.progress.set('ready');
      return;
    }
    if (this.phone.isInUse) {
      void this.phone.hasUnsentResults().then((isWaiting) => this.unsent.set(isWaiting));
      this.fetch(
        () => this.phone.load(),
        (list) => list,
      );
      return;
    }
    const userCode = this.base.session(enAppSession.UserCode);
    this.fetch(
      (domainId) => this.shared.getVorodeData(domainId, userCode, isOwnList),
      (reply) => {
        if (!Array.isArray(reply?.topics)) throw new Error('The reply holds no topics');
        return {
          topics: rowsOf<VorodeTopic>(reply.topics),
          courses: preparedCourses(reply.courses, this.base.domainProtoCol),
        };
      },
    );
  }

  /** The next topics of the catalogue, without courses. */
  openCatalogue(): void {
    this.page = this.shared.data ? this.page + 1 : 1;
    const end = PAGE * this.page;
    this.fetch(
      (domainId) => this.shared.catalougeTopicList(domainId, 'VORODE', end - PAGE, end),
      (reply) => {
        const topics = rowsOf<VorodeTopic>(reply);
        this.more.set(topics.length === PAGE);
        return { topics: [...(this.shared.data?.topics ?? []), ...topics], courses: [] };
      },
    );
  }

  /** The courses that the catalogue holds for a topic, added to those that are here. */
  openCatalogueTopic(topicId: string): void {
    this.fetch(
      (domainId) => this.shared.catalougeCourseList(domainId, 'VORODE', topicId),
      (reply) => {
        const { topics = [], courses = [] } = this.shared.data ?? {};
        const found = preparedCourses(reply?.courses, this.base.domainProtoCol);
        const added = found.filter((course) => !courses.some(({ id }) => sameId(id, course.id)));
        this.more.set(found.length === PAGE && added.length > 0);
        return { topics, courses: [...courses, ...added] };
      },
    );
  }

  /** Sends what waits on the phone and gets what is new. */
  async SyncedAlldata(): Promise<void> {
    if (!this.base._commonService.isOnLine()) {
      this.base._modalService.error(this.translate.instant('Please_check_internet_connectivity'));
      return;
    }
    Helpers.setLoading(true);
    await this.phone.synchronise();
    Helpers.setLoading(false);
    this.shared.data = undefined;
    this.open();
  }

  /** Forgets everything once the learner has left the area: next time it may be out of date, or somebody else's. */
  leave(): void {
    if (location.pathname.includes('/vorode')) return;
    this.request?.unsubscribe();
    this.shared.data = undefined;
  }

  /**
   * The identifier as it stands in addresses; the same text each time, so that links stay as they are. A topic and a
   * course of the same number differ: navigation drops parts that repeat.
   */
  token(kind: 'topic' | 'course', id: Id): string {
    const key = `${kind}/${id}`;
    const token = this.tokens.get(key) ?? this.base._encryptedStorage.encrypt(id);
    this.tokens.set(key, token);
    return token;
  }

  private fetch<T>(
    call: (domainId: string) => ObservableInput<T>,
    payloadOf: (reply: T) => CoursePayload,
  ): void {
    if (this.request && !this.request.closed) return;
    this.progress.set('loading');
    this.request = defer(() => this.base._commonService.isAppInitialized())
      .pipe(switchMap(call), map(payloadOf), timeout(PATIENCE_MS))
      .subscribe({
        next: (payload) => {
          this.shared.data = payload;
          this.progress.set('ready');
        },
        error: (error: unknown) => {
          // A further page that fails takes nothing away.
          this.progress.set(this.shared.data ? 'ready' : 'failed');
          this.base._globalErrorHandler.logError(
            error,
            'Vorode',
            'vorodetopic',
            'getTopicData',
            location.href,
          );
        },
      });
  }
}
