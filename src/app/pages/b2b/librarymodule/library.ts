import { afterNextRender, Component, ElementRef, inject, Injector, signal, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { concat, firstValueFrom, type Observable } from 'rxjs';
import { AppBaseComponent } from '../../../appbase';
import { PageCodes } from '../../../appservices/logging/pagecodes';
import { MultilingualModule } from '../../../appservices/multilingual';
import { openScreen } from '../../../appservices/openscreen';
import { documentUrl } from '../../../common/addresses';
import { refreshOnNews } from '../../../learning/freshdata';
import { Icon } from '../../../icon';
import { rowsOf, sameId, type VorodeTopic } from '../../../learning/courses/course';
import { DownloadQueue } from '../../../learning/offline/downloadqueue';
import {
  type LibraryListFile,
  LibraryTopicService,
  OfflineLibrarySharedDataService,
} from '../../../learning/offline/offlinelibrary';
import type { PhoneDocument } from '../../../learning/offline/phonefiles';
import { latestAnswers } from '../../../learning/offline/newest';
import { OpenDocument } from '../../../learning/opendocument';
import { ShownDay } from '../../../learning/shownday';
import { ShownNumber } from '../../../learning/shownnumber';
import { ratingRows, starOptions } from '../../../learning/stars/rating';
import { RatingComponent } from '../../../learning/stars/ratingpanel';
import { ListPage } from '../../../shared/listpage/listpage';
import { Stars } from '../../../shared/stars';
import { ThemedIcon } from '../../../shared/themedicon';
import { getDocIcon } from '../../../shared/viewer/mediakind';
import { Viewer } from '../../../shared/viewer/viewer';
import { type DocumentGroup, documentGroups } from './documents';

/** Rows of an open topic that are drawn at a time. */
const SLICE = 60;

/** The organisation's documents by topic. */
@Component({
  selector: 'app-library-topic-component',
  imports: [
    Icon,
    ListPage,
    MultilingualModule,
    RatingComponent,
    ShownDay,
    ShownNumber,
    Stars,
    ThemedIcon,
    Viewer,
  ],
  templateUrl: './library.html',
  styleUrl: './library.css',
})
export class LibraryTopicComponent extends AppBaseComponent {
  private readonly translate = inject(TranslateService);
  private readonly injector = inject(Injector);
  private readonly page = inject<ElementRef<HTMLElement>>(ElementRef);
  private readonly documents = inject(OpenDocument);
  private readonly library = inject(LibraryTopicService);
  private readonly offline = inject(OfflineLibrarySharedDataService);
  private readonly downloads = inject(DownloadQueue);
  private readonly rating = viewChild.required(RatingComponent);
  private readonly ratings = viewChild.required<ElementRef<HTMLElement>>('ratings');

  protected readonly isMobile = this._base._commonService.isMobile();
  protected readonly state = signal<'loading' | 'failed' | 'empty' | 'ready'>('loading');
  protected readonly data = signal<readonly DocumentGroup[]>([]);
  protected readonly opened = signal<DocumentGroup['id'] | undefined>(undefined);
  protected readonly limit = signal(SLICE);
  protected readonly shown = signal<
    { readonly document: PhoneDocument; readonly address: string } | undefined
  >(undefined);
  /** Documents of whose first view the server knows, or is being told. */
  private readonly counted = new Set<PhoneDocument['id']>();
  protected readonly isRating = signal(false);
  protected readonly getDocIcon = getDocIcon;
  protected readonly starOptions = starOptions;
  /** Of a link to one document; it opens once. */
  private docid = this._base._encryptedStorage.decrypt(
    inject(ActivatedRoute).snapshot.paramMap.get('docid') ?? '',
  );
  private readonly showLatest = latestAnswers();

  constructor() {
    super();
    openScreen({
      page: PageCodes.PG_B2B_USER_LIBRARYTOPIC,
      log: ['LIBRARY', 'LIBRARY', 'NAVIGATEBUTTONCLICKED', 'USERCLICKEDNAVIGATE'],
      trail: () => [
        {
          label: 'LIBRARY',
          title: 'LIBRARY',
          module: 'library',
          address: '/library',
          icon: 'breadCrumb_library',
          isRoot: true,
        },
      ],
    });
    refreshOnNews(() => this.getLibraryData());
    void this.getLibraryData();
  }

  protected async getLibraryData(): Promise<void> {
    await this._base._commonService.isAppInitialized();
    await this.show(
      this.isMobile ? this.offline.setOfflineLibraryData() : this.library.getLibrary(this._base.domainId),
    );
  }

  private async show(found: Observable<LibraryListFile>): Promise<void> {
    try {
      await this.showLatest(found, ({ topicList, documentList }) => {
        const documents = rowsOf<PhoneDocument>(documentList);
        this.data.set(documentGroups(rowsOf<VorodeTopic>(topicList), documents, !this.isMobile));
        this.state.set(this.data().length ? 'ready' : 'empty');
        this.launchDocOnLoad(documents);
      });
    } catch (error) {
      if (!this.data().length) this.state.set('failed');
      this.logError(error, 'Get Library data', 'getLibraryData');
    }
  }

  private launchDocOnLoad(documents: readonly PhoneDocument[]): void {
    const wanted = documents.find(({ id }) => sameId(id, this.docid));
    this.docid = '';
    if (!wanted) return;
    this.opened.set(wanted.Topic_ID);
    // On a phone the learner decides whether to keep it first.
    if (!this.isMobile) void this.downloadDocument(wanted);
  }

  protected toggle({ id }: DocumentGroup, isOpen: boolean): void {
    if (isOpen) {
      this.limit.set(SLICE);
      this.opened.set(id);
    } else if (this.opened() === id) this.opened.set(undefined);
  }

  protected more(): void {
    this.limit.update((limit) => limit + SLICE);
  }

  /** Opens a document as it is on the server, off line as it is on the phone, and counts the learner's first view. */
  protected async downloadDocument(document: PhoneDocument): Promise<void> {
    if (!this._base._commonService.isOnLine()) return this.downloadDocumentOffline(document);
    const address = documentUrl(document.downloadurl, this._base.domainProtoCol);
    if (this.documents.ofServer(address, () => this.shown.set({ document, address })))
      await this.updateViewCount(document);
  }

  /** Nothing here shows an archive. Phones may not hand on every document that they keep. */
  protected canSave({ IsDownloadable, SaveAs, type }: PhoneDocument): boolean {
    const isArchive = type === 'zip';
    return this.isMobile ? !!SaveAs || (isArchive && !IsDownloadable) : isArchive;
  }

  /** Hands a document to the browser or the phone, which keeps it outside the app. */
  protected async saveAsDocument(document: PhoneDocument): Promise<void> {
    if (!this._base._commonService.isOnLine()) return this.say('Please_check_internet_connectivity');
    if (this.documents.ofServer(documentUrl(document.downloadurl, this._base.domainProtoCol)))
      await this.updateViewCount(document);
  }

  /** A view that could not be counted when the document opened is counted now. */
  protected closeViewer(): void {
    const shown = this.shown();
    this.shown.set(undefined);
    if (shown) void this.updateViewCount(shown.document);
  }

  /** The list then brings the new number of views; what is open stays open. */
  private async updateViewCount(document: PhoneDocument): Promise<void> {
    if (this.isRead(document)) return;
    this.counted.add(document.id);
    try {
      if (this.isMobile) await this.offline.countView(document);
      else await firstValueFrom(this.library.incrementDocCount(document.id, this._base.domainId));
      await this.getLibraryData();
    } catch (error) {
      this.counted.delete(document.id);
      this.logError(error, 'Increament Download', 'updateViewCount');
    }
  }

  private isRead({ id, IsDownloaded }: PhoneDocument): boolean {
    return !!Number(IsDownloaded) || this.counted.has(id);
  }

  protected async downloadDocumentOffline(document: PhoneDocument): Promise<void> {
    if (document.IsDownloadedOffline === '1')
      return this.launchDocumentOffline(document, document.newUpdatedPath);
    if (this.progressOf(document) !== undefined) return;
    if (!this._base._commonService.isOnLine()) return this.say('Please_check_internet_connectivity');
    this._base.log(
      'LIBRARY',
      'DOWNLOADDOCUMENTFOROFFLINE',
      'DOWNLOADOFFLINEDOCUMENTCLICKED',
      'USERCLICKEDONDOWNLOADOFFLINEDOCUMENT',
      document.name,
    );
    if ((await this.offline.downloadFileQueue(document)) === 'failed') this.say('DOWNLOADFAILED');
    // Nobody waits for the server to see that it is here.
    await this.show(concat(this.offline.kept(), this.offline.setOfflineLibraryData()));
  }

  /** Opens a file that the phone keeps: here where the page can show it, else in the phone's own app. */
  protected async launchDocumentOffline(document: PhoneDocument, path = ''): Promise<void> {
    if (await this.documents.ofPhone(path, (address) => this.shown.set({ document, address })))
      await this.updateViewCount(document);
  }

  /** From 0 to 100, undefined while it is not being downloaded. */
  protected progressOf({ id }: PhoneDocument): number | undefined {
    const running = this.downloads
      .running()
      .find(({ area, item }) => area === 'LIBRARY' && sameId(item.id, id));
    return running && (running.percent ?? 0);
  }

  protected async passGiveRating(document: PhoneDocument, optionId: number): Promise<void> {
    if (!this.isRead(document)) return this.say('ISDOWNLOADED');
    if (this.isRating()) return;
    this.isRating.set(true);
    await this.rating().getRating('DOCUMENT', document.id, optionId, false);
    await this.getLibraryData();
    this.isRating.set(false);
    // Other stars stand in their place now.
    const stars = () => this.page.nativeElement.querySelector<HTMLElement>(`#stars${document.id} button`);
    afterNextRender(() => stars()?.focus(), { injector: this.injector });
  }

  protected ratingPopover(document: PhoneDocument): void {
    const rows = ratingRows(document.AvgRating, document.AVGRating);
    this.rating().showRating(Number(document.rating) || 0, rows, rows.length > 0);
    if (rows.length) this.ratings().nativeElement.showPopover();
  }

  private say(key: string): void {
    this._base._modalService.error(this.translate.instant(key));
  }

  private logError(error: unknown, component: string, operation: string): void {
    this._base._globalErrorHandler.logError(error, 'librarytopic', component, operation, location.href);
  }
}
