import { inject, Service } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { Files, Platform } from '../../../device';
import { utcMoment } from '../../../wire/times';
import { ApiService } from '../../api/apiservice';
import { queryOf } from '../../api/queryof';
import { AppSessionObject } from '../../appsessionobjects/appsessionobject';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { CommonService } from '../../common/common';
import { type Id, rowsOf, sameId, type VorodeTopic } from '../courses/course';
import { readDate } from '../dates';
import { type Download, type DownloadArea, DownloadQueue } from './downloadqueue';
import { newerRows } from './newerrows';
import { newest } from './newest';
import { packagePlace } from './packageplace';
import { DOCUMENT_TOPICS, DOCUMENTS, type PhoneDocument, POINTS, VIEWS } from './phonefiles';
import { type Owner, PhoneRows } from './phonerows';
import { PhoneUploads } from './phoneuploads';
import { filesIn } from './unpacked';

export interface LibraryListFile {
  readonly topicList: readonly VorodeTopic[];
  readonly documentList: readonly PhoneDocument[];
}

interface DocumentDownload extends Download {
  /** Who earns the points. */
  readonly owner: Owner;
}

/** The server gives no more, and says nothing of the rest. */
const MOST_DOCUMENTS = 100;

/** The server's calls about the library. Failures reach the caller. */
@Service()
export class LibraryTopicService {
  private readonly api = inject(ApiService);

  getLibrary(domainId: Id): Observable<LibraryListFile> {
    const query = { DomainID: domainId, startIndex: 1, Count: MOST_DOCUMENTS, DocumentType: 'ALL' };
    return this.api.get('v1/Document/DocumentWithTopic' + queryOf(query));
  }

  /** Counts a view or a download. */
  incrementDocCount(documentId: Id, domainId: Id): Observable<unknown> {
    return this.api.post('v1/Document/download', { domainId, documentId });
  }

  /** Releases the preview of a document that the learner has closed. */
  deletePreviewUrl(versionId: Id, domainId: Id): Observable<unknown> {
    const query = { DomainID: domainId, DocumentVersionID: versionId, ViewUrl: 'GET' };
    return this.api.get('Admin/V2/DocumentFile/View' + queryOf(query));
  }
}

/**
 * The phone's own copy of the library.
 *
 * ```ts
 * const { documentList, topicList } = await firstValueFrom(this.offline.setOfflineLibraryData());
 * const outcome = await this.offline.downloadFileQueue(document);   // its row then has `newUpdatedPath`
 * await this.offline.countView(document);                           // whether on line or not
 * ```
 *
 * Files are loaded through `Files.address` of the device. While documents download, `DownloadQueue.running` has their
 * progress. Views and points are sent by `PhoneUploads.syncVorodeLocalData`.
 */
@Service()
export class OfflineLibrarySharedDataService {
  private readonly common = inject(CommonService);
  private readonly downloads = inject(DownloadQueue);
  private readonly files = inject(Files);
  private readonly library = inject(LibraryTopicService);
  private readonly platform = inject(Platform);
  private readonly session = inject(AppSessionObject);
  private readonly uploads = inject(PhoneUploads);
  private readonly documents = new PhoneRows(DOCUMENTS);
  private readonly topics = new PhoneRows(DOCUMENT_TOPICS);
  private readonly points = new PhoneRows(POINTS);
  private readonly views = new PhoneRows(VIEWS);

  private readonly area: DownloadArea<PhoneDocument, DocumentDownload> = {
    rows: this.documents,
    isMeant: (document, { id }) => sameId(document.id, id),
    state: 'IsDownloadedOffline',
    module: 'Library',
    log: ['LIBRARY', 'DOWNLOADDOCUMENTFOROFFLINE', 'USERDOWNLOADEDDOCUMENT'],
    done: async ({ id, isPackage, localPath, owner }) => {
      const row = {
        Ref_Module_ID: Number(id),
        ModuleType: 'DOCUMENT DOWNLOAD',
        ModuleStatus: 'completed',
        CREATED_DATETIME: utcMoment(),
        IsSyn: '0',
      } as const;
      await this.points.add(row, owner);
      if (!isPackage) return {};
      const paths = await filesIn(this.files, localPath);
      return { unzipContent: paths.map((path) => ({ name: path.split('/').at(-1)!, nativeURL: path })) };
    },
  };

  /**
   * The learner's documents, brought up to date where the network works: on a slow one that comes after what the phone has.
   * Fails when the phone has none either.
   */
  setOfflineLibraryData(): Observable<LibraryListFile> {
    const owner = this.documents.owner();
    const update = async () => {
      if (!this.common.isOnLine()) throw new Error('There is no connection');
      const reply = await firstValueFrom(this.library.getLibrary(owner.domain));
      if (!reply || !('documentList' in reply)) throw new Error('The reply holds no documents');
      await this.take(reply, owner);
      return this.list(owner);
    };
    return newest(update(), () => this.kept(owner));
  }

  /** As the phone has it. Rejects when it has none. */
  async kept(owner = this.documents.owner()): Promise<LibraryListFile> {
    const list = await this.list(owner);
    if (!list.documentList.length) throw new Error('The phone has no documents');
    return list;
  }

  /** Brings the document to the phone, which earns points. Its row tells how it went, also when the screen has gone. */
  async downloadFileQueue(document: PhoneDocument): Promise<'done' | 'failed' | 'running'> {
    const { downloadurl, id, name, type } = document;
    const protocol = this.session.text(enAppSession.domainProtoCol);
    const place = packagePlace(downloadurl, protocol, id, this.platform.system);
    const item = { ...place, id, name, isPackage: type === 'zip', owner: this.points.owner() };
    const outcome = await this.downloads.enqueue(this.area, item);
    void this.uploads.syncVorodeLocalData();
    return outcome;
  }

  /**
   * The learner has opened the document. The server counts the first time, and has done so afterwards where it can be reached.
   * Rejects when the phone did not keep it.
   */
  async countView({ id, IsDownloaded }: PhoneDocument): Promise<void> {
    if (Number(IsDownloaded)) return;
    await this.views.save({ documentId: id });
    await this.documents.change((document) => sameId(document.id, id), { IsDownloaded: 1 });
    await this.uploads.syncVorodeLocalData();
  }

  private async list(owner: Owner): Promise<LibraryListFile> {
    const documents = await this.documents.own(owner);
    return {
      topicList: await this.topics.own(owner),
      // What the organisation has withdrawn stays readable off line, where the phone has a copy.
      documentList: documents.filter(
        ({ Active, IsDownloadedOffline }) =>
          Active === '1' || (IsDownloadedOffline === '1' && !this.common.isOnLine()),
      ),
    };
  }

  private async take({ documentList, topicList }: LibraryListFile, owner: Owner): Promise<void> {
    const documents = rowsOf<PhoneDocument>(documentList);
    const topics = rowsOf<VorodeTopic>(topicList);
    const isWhole = documents.length > 0 && documents.length < MOST_DOCUMENTS;
    const { join, outdated } = newerRows<PhoneDocument>({
      updated: ({ LastVersionDate }) => readDate(LastVersionDate)?.toISOString(),
      idOf: ({ id }) => id,
      state: 'IsDownloadedOffline',
    });
    const gone = (old: PhoneDocument) => (isWhole ? { ...old, Active: '0' } : old);
    if (topics.length) await this.topics.merge(topics, { gone: () => undefined }, owner);
    await this.documents.merge(documents, { join, gone }, owner);
    for (const place of outdated) await this.downloads.discard(place);
  }
}
