import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { catchError, EMPTY, firstValueFrom, switchMap } from 'rxjs';
import { AppBaseComponent } from '../../../appbase';
import { GlobalSearchWrapper } from '../../../appservices/globalsearch';
import { PageCodes } from '../../../appservices/logging/pagecodes';
import { openScreen } from '../../../appservices/openscreen';
import { kept } from '../../../appsessionobjects/kept';
import { documentUrl } from '../../../common/addresses';
import { screenPaths } from '../../../learning/modules';
import { LibraryTopicService } from '../../../learning/offline/offlinelibrary';
import type { PhoneDocument } from '../../../learning/offline/phonefiles';
import { OpenDocument } from '../../../learning/opendocument';
import { Field } from '../../../shared/field/field';
import { ListPage } from '../../../shared/listpage/listpage';
import { Thumb } from '../../../shared/thumb';
import { GlobalSearchService } from './globalsearchservice';
import { FoundDocument } from './founddocument';
import { Marked } from './marked';
import { type Found, type GlobalSearchResult, groupsOf } from './results';

const LONGEST_HEADING = 60;

/** What the academy has for a keyword, by kind. Each result leads to the thing itself. */
@Component({
  selector: 'app-globalsearch-component',
  imports: [Field, FoundDocument, ListPage, Marked, Thumb, TranslatePipe],
  templateUrl: './globalsearch.html',
  styleUrl: './globalsearch.css',
})
export class GlobalSearchComponent extends AppBaseComponent {
  private readonly _globalService = inject(GlobalSearchService);
  private readonly wrapper = inject(GlobalSearchWrapper);
  private readonly library = inject(LibraryTopicService);
  private readonly documents = inject(OpenDocument);
  private readonly translate = inject(TranslateService);
  private readonly screens = screenPaths();

  protected readonly searchKeyword = signal('');
  /** As much of it as a heading holds. */
  protected readonly heading = computed(() => {
    const letters = [...this.searchKeyword()];
    return letters.slice(0, LONGEST_HEADING).join('') + (letters.length > LONGEST_HEADING ? '…' : '');
  });
  /** Undefined while nothing has arrived. */
  private readonly data = signal<GlobalSearchResult | null | undefined>(undefined);
  protected readonly hasFailed = signal(false);

  protected readonly tabList = computed(() =>
    groupsOf(this.data() ?? null, this.searchKeyword(), this.translate.getCurrentLang() ?? 'en'),
  );
  protected readonly count = computed(() => this.tabList().reduce((sum, { found }) => sum + found.length, 0));
  /** The group that is shown: the first one, until the learner chooses another. */
  protected readonly chosen = linkedSignal<string, string | undefined>({
    source: this.searchKeyword,
    computation: () => undefined,
  });
  protected readonly selected = computed(
    () => this.tabList().find(({ key }) => key === this.chosen()) ?? this.tabList().at(0),
  );
  protected readonly state = computed(() => {
    if (!this.searchKeyword()) return 'empty';
    if (this.hasFailed()) return 'failed';
    if (this.data() === undefined) return 'loading';
    return this.tabList().length ? 'ready' : 'empty';
  });
  protected readonly emptiness = computed(() =>
    this.searchKeyword()
      ? { heading: 'NOTHINGFOUND', text: 'NOTHINGFOUNDHOWTO' }
      : { heading: 'GLOBALSEARCH', text: 'SEARCHHOWTO' },
  );

  constructor() {
    super();
    openScreen({
      page: PageCodes.PG_B2B_USER_GLOBALSEARCH,
      log: ['PAGEVISITED', 'GLOBALSEARCH', 'PAGEVISITED', 'GLOBALSEARCH'],
      trail: () => [
        { label: 'GLOBALSEARCH', address: '/global', title: 'GLOBALSEARCH', module: 'global', isRoot: true },
      ],
    });
    this.wrapper
      .watchSearchString()
      .pipe(
        switchMap(({ text }) => this.ask(text)), // a later keyword ends the search for the one before
        takeUntilDestroyed(),
      )
      .subscribe((data) => this.data.set(data));
  }

  protected again(): void {
    this.wrapper.search(this.searchKeyword());
  }

  protected canOpen({ place, document }: Found): boolean {
    return !!document || (!!place && this.screens.has(String(place[0])));
  }

  protected open({ place = [], document }: Found): void {
    if (document) return void this.onNavigate(document);
    const store = this._base._encryptedStorage;
    const path = place.map((part) => (typeof part === 'string' ? part : store.encrypt(part.id)));
    if (path[0] === 'learningpath') path.splice(1, 0, this.pathScreen());
    kept.set('AssingedCourse', 'true');
    void this._base._navigation.navigate(path);
  }

  /** The first look at a document counts. */
  private async onNavigate({ id, downloadurl, IsDownloaded }: PhoneDocument): Promise<void> {
    const { _globalErrorHandler, domainProtoCol, domainId } = this._base;
    const address = documentUrl(downloadurl, domainProtoCol);
    if (!this.documents.ofServer(address) || Number(IsDownloaded)) return;
    try {
      await firstValueFrom(this.library.incrementDocCount(id, domainId));
      this.again();
    } catch (error) {
      const place = ['globalsearch', 'globalsearch', 'updateViewCount'] as const;
      _globalErrorHandler.logError(error, ...place, location.href);
    }
  }

  /** Organisations choose between two screens for their learning paths. */
  private pathScreen(): string {
    const [{ SwitchValue }] = this._base._appSessionObject.domainSetting('rbtBehaviourofLP');
    return SwitchValue.toLowerCase().includes('100% view') ? 'masterdetails' : 'details';
  }

  private ask(keyword: string) {
    // The same search again, after something has changed, keeps the learner's place.
    if (keyword !== this.searchKeyword()) this.data.set(undefined);
    this.searchKeyword.set(keyword);
    this.hasFailed.set(false);
    return this._globalService.getGlobalSearchResult(keyword, this._base.domainId).pipe(
      catchError((error: unknown) => {
        const { _globalErrorHandler } = this._base;
        _globalErrorHandler.logError(error, 'globalsearch', 'globalsearch', 'search', location.href);
        this.hasFailed.set(true);
        return EMPTY;
      }),
    );
  }
}
