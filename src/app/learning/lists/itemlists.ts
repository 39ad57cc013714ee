import { computed, effect, inject, signal, untracked } from '@angular/core';
import {
  defer,
  map,
  type Observable,
  type ObservableInput,
  type Subscription,
  switchMap,
  timeout,
} from 'rxjs';
import { AppBase } from '../../appbase';
import type { Crumb } from '../../appservices/openscreen';
import { refreshOnNews } from '../freshdata';
import { addressHolds } from '../../pagekind';
import type { ListMessage } from '../../shared/listpage/listpage';
import { type Id, rowsOf, sameId, type VorodeTopic } from '../courses/course';
import { ancestorsOf } from './topictree';

/** The catalogue is read in pages of this size; a full page means that more may follow. */
const PAGE = 50;
const PATIENCE_MS = 60_000;

/** Where a feature keeps its lists, and how it asks for those of the catalogue. */
interface ListSource<Data> {
  data: Data | undefined;
  catalougeTopicList(domainId: Id, type: string, start: number, end: number): Observable<VorodeTopic[]>;
}

/** A course or an assessment: each names its topic in its own way. */
interface ListedItem {
  readonly id: Id;
  readonly topicId?: Id;
  readonly Topic_ID?: Id;
}

/** What a list says of a topic that is not among the learner's. */
export const NO_TOPIC: ListMessage = {
  heading: 'TOPICNOTHERE',
  text: 'TOPICMAYHAVEENDED',
  action: 'ALLTOPICS',
};

/**
 * Fetches what the lists of topics and items show, one request at a time, and keeps it for all of them while one is
 * open. Base of a service that each feature provides.
 */
export abstract class ItemLists<Data extends { readonly topics: readonly VorodeTopic[] }> {
  protected readonly base = inject(AppBase);
  protected abstract readonly source: ListSource<Data>;
  protected abstract readonly module: {
    readonly path: string;
    /** Translation key of its name. */
    readonly title: string;
    /** What the catalogue calls its items. */
    readonly catalogueType: string;
    /** How support finds a list that did not load: module, component and operation. */
    readonly reportedAs: readonly [string, string, string];
  };

  protected readonly progress = signal<'loading' | 'ready' | 'failed'>('loading');
  private readonly more = signal(false);
  private readonly tokens = new Map<string, string>();
  private request?: Subscription;
  private page = 0;
  /** Something is missing in what is here. */
  private isOutdated = false;
  /** Which list is here, by what its address says. */
  private kind = '';

  readonly state = this.progress.asReadonly();
  readonly data = computed(() => this.source.data);
  /** Whether the catalogue may hold more than it has given. */
  readonly isDataMore = this.more.asReadonly();

  constructor() {
    refreshOnNews(() => this.source.data && this.renew());
  }

  /** Fetches the learner's lists, unless they are here. */
  abstract open(): void;

  /** The learner has joined or bought something. The lists stay as they are until those with it have come. */
  renew(): void {
    if (this.isCatalogue) return;
    this.request?.unsubscribe();
    this.isOutdated = true;
    this.open();
  }

  /** Forgets everything once the learner has left the area: next time it may be out of date, or somebody else's. */
  leave(): void {
    if (location.pathname.includes(`/${this.module.path}`)) return;
    this.forget();
  }

  /**
   * The identifier as it stands in addresses; the same text each time, so that links stay as they are. A topic and an
   * item of the same number differ: navigation drops parts that repeat.
   */
  token(kind: 'topic' | 'item', id: Id): string {
    const key = `${kind}/${id}`;
    const token = this.tokens.get(key) ?? this.base._encryptedStorage.encrypt(id);
    this.tokens.set(key, token);
    return token;
  }

  topic(id: Id): Data['topics'][number] | undefined {
    return this.data()?.topics.find(({ Topic_ID }) => sameId(Topic_ID, id));
  }

  /** What a screen shows that has this many rows before they are filtered. With none it says how they are coming. */
  stateWith(count: number): 'loading' | 'failed' | 'empty' | 'ready' {
    if (count) return 'ready';
    return this.state() === 'ready' ? 'empty' : this.state();
  }

  /** The same for the items of one topic, which may have none. */
  stateOfTopic(id: Id, count: number): 'loading' | 'failed' | 'empty' | 'ready' {
    const state = this.stateWith(count);
    return state === 'empty' && (this.isCatalogue || this.topic(id)) ? 'ready' : state;
  }

  /** Runs once, when nothing is on its way: another request would be left out. To be called in a constructor. */
  whenIdle(work: () => void): void {
    const waiting = effect(() => {
      if (this.state() === 'loading') return;
      waiting.destroy();
      untracked(work);
    });
  }

  /** Whether the page shows the public catalogue instead of the learner's own items. */
  get isCatalogue(): boolean {
    const address = `catalogue/${this.module.path}`;
    return addressHolds(address, encodeURIComponent(address));
  }

  /** From the start page of the module down to the topic that the screen at the address shows. */
  trail(topicId: string, address: string): Crumb[] {
    const { path, title } = this.module;
    const home = this.isCatalogue
      ? { title: 'CATALOGUE', module: `catalogue/${path}`, icon: 'breadCrumb_catalogue' }
      : { title, module: path, icon: `breadCrumb_${path}` };
    const crumb = ({ Topic_Name, Topic_ID }: VorodeTopic, where: string): Crumb => ({
      ...home,
      icon: '',
      label: String(Topic_Name || 'TOPICWITHOUTNAME'),
      address: where,
      id: Topic_ID,
    });
    const topics = this.source.data?.topics ?? [];
    const open = topics.find(({ Topic_ID }) => sameId(Topic_ID, topicId));
    return [
      { ...home, label: home.title, address: `/${home.module}`, isRoot: true },
      ...ancestorsOf(topics, topicId).map((topic) =>
        crumb(topic, `/${home.module}/subtopic/${this.token('topic', topic.Topic_ID)}`),
      ),
      ...(open ? [crumb(open, address)] : []),
    ];
  }

  /**
   * Whether the address asks for the learner's own items; else for everything that the organisation offers. Lists of
   * another kind are forgotten.
   */
  protected chooseList(): boolean {
    const isOwnList = this.base._commonService.getQueryStringValue('isLXPItemEnrolled') !== 'false';
    const kind = `${isOwnList} ${this.isCatalogue}`;
    if (this.kind && kind !== this.kind) this.forget();
    this.kind = kind;
    return isOwnList;
  }

  /** Whether lists that are here, or not, will do. */
  protected isReady(areHere: boolean): boolean {
    if (!areHere || this.isOutdated) return false;
    this.progress.set('ready');
    return true;
  }

  /** The next topics of the catalogue. */
  protected fetchCatalogue(withTopics: (topics: readonly VorodeTopic[]) => Data): void {
    this.chooseList();
    this.page = this.source.data ? this.page + 1 : 1;
    const end = PAGE * this.page;
    this.fetch(
      (domainId) => this.source.catalougeTopicList(domainId, this.module.catalogueType, end - PAGE, end),
      (reply) => {
        const topics = rowsOf<VorodeTopic>(reply);
        this.more.set(topics.length === PAGE);
        return withTopics(topics);
      },
    );
  }

  /** The old rows and the found ones, which take the place of their older copies. An item may stand in several topics. */
  protected joined<T extends ListedItem>(rows: readonly T[], found: readonly T[]): T[] {
    const placeOf = ({ id, topicId, Topic_ID }: ListedItem) => `${topicId ?? Topic_ID}/${id}`;
    const places = new Set(found.map(placeOf));
    const all = [...rows.filter((row) => !places.has(placeOf(row))), ...found];
    this.more.set(found.length === PAGE && all.length > rows.length);
    return all;
  }

  protected fetch<T>(call: (domainId: string) => ObservableInput<T>, dataOf: (reply: T) => Data): void {
    if (this.request && !this.request.closed) return;
    this.progress.set('loading');
    this.request = defer(() => this.base._commonService.isAppInitialized())
      .pipe(switchMap(call), map(dataOf), timeout(PATIENCE_MS))
      .subscribe({
        next: (data) => {
          this.source.data = data;
          this.isOutdated = false;
          this.progress.set('ready');
        },
        error: (error: unknown) => {
          this.progress.set('failed');
          this.base._globalErrorHandler.logError(error, ...this.module.reportedAs, location.href);
        },
      });
  }

  private forget(): void {
    this.request?.unsubscribe();
    this.source.data = undefined;
  }
}
