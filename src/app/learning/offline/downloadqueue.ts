import { inject, Service, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { type DownloadProgress, Downloads, Files, Platform } from '../../../device';
import { LoggingService } from '../../appservices/logging/loggingservice';
import { type Id, sameId } from '../courses/course';
import { packageFolder, type PackagePlace, placeOf } from './packageplace';
import { COURSES, DOCUMENTS, type PhoneCopy, STEPS } from './phonefiles';
import { type Owner, PhoneRows, type RowsPlace } from './phonerows';

/** What a learner wants to have on the phone: `{ ...packagePlace(address, …), id, name, isPackage }`. */
export interface Download extends PackagePlace {
  readonly id: Id;
  readonly name: string;
  /** A zip that is to be unpacked into its folder. */
  readonly isPackage: boolean;
}

/** In what the downloads of courses, steps and documents differ. */
export interface DownloadArea<Row extends object, Item extends Download = Download> {
  readonly rows: PhoneRows<Row>;
  /** Whether the row is the one that is downloaded. */
  readonly isMeant: (row: Row, item: Item) => boolean;
  /** The row's field that says how far it is: "0", "pending" or "1". */
  readonly state: 'IsDownloaded' | 'IsDownloadedOffline';
  /** As the page of downloads groups them. */
  readonly module: 'Vorode' | 'Library';
  /** Translation keys for the event log: its type, section and action. The action's text begins the message too. */
  readonly log: readonly [type: string, section: string, action: string];
  /** What the row gets besides state and place, once everything is there. */
  readonly done?: (item: Item) => Promise<Partial<Row>>;
}

/** `downloadManager.json`: what the page of downloads shows. */
export interface DownloadManagerRow {
  readonly courseid: Id;
  readonly Module: 'Vorode' | 'Library';
  readonly FileName?: string;
  readonly FilePath?: string;
  readonly FolderName?: string;
  readonly downloadProgress?: unknown;
  /** In bytes; empty when the server did not say. */
  readonly size?: number | '';
  /** "pending", "Done", or empty after a failure. */
  readonly DownloadStatus?: string;
  readonly IsDownloaded?: 0 | 1;
  readonly IsDeleted?: 0 | 1;
  readonly Ref_UserId?: Id;
  readonly Ref_Domain_ID?: Id;
  readonly fileType?: string;
  /** What is opened, below the app's folder. Older apps left no such field. */
  readonly place?: string;
}

const FAILED = { DownloadStatus: '', IsDownloaded: 0, IsDeleted: 1 } as const;

/** The lists differ, but what they say of a copy is the same, up to the name of its state. */
const copiesIn = <Row extends PhoneCopy>(place: RowsPlace<Row>, state: keyof Row) => ({
  rows: new PhoneRows(place) as unknown as PhoneRows<PhoneCopy>,
  gone: { newUpdatedPath: '', [state]: '0' },
});

interface Running {
  /** Type of the area's event logs. */
  readonly area: string;
  readonly item: Download;
  /** Undefined while the size is unknown. */
  readonly percent: number | undefined;
}

/**
 * Brings packages and files to the phone, any number at once.
 *
 * ```ts
 * private readonly area: DownloadArea<VorodeCourse> = {
 *   rows: this.courses, state: 'IsDownloaded', module: 'Vorode',
 *   isMeant: (course, { id }) => sameId(course.id, id),
 *   log: ['VORODE', 'DOWNLOADCOURSEFOROFFLINE', 'DOWNLOADOFFLINECOURSE'],
 * };
 * constructor() { void this.downloads.recover(this.area); }
 *
 * const outcome = await this.downloads.enqueue(this.area, { ...packagePlace(…), id, name, isPackage: true });
 * ```
 *
 * The row then has `newUpdatedPath`: the unpacked folder or the file, below the app's folder. Screens read the progress
 * from `running`.
 */
@Service()
export class DownloadQueue {
  private readonly downloads = inject(Downloads);
  private readonly files = inject(Files);
  private readonly logging = inject(LoggingService);
  private readonly platform = inject(Platform);
  private readonly translate = inject(TranslateService);
  private readonly manager = new PhoneRows<DownloadManagerRow>({
    file: 'downloadManager.json',
    key: ['courseid', 'Module'],
  });
  /** Everything that may refer to a package. */
  private readonly lists = [
    copiesIn(COURSES, 'IsDownloaded'),
    copiesIn(STEPS, 'IsDownloadedOffline'),
    copiesIn(DOCUMENTS, 'IsDownloadedOffline'),
  ];
  private readonly now = signal<readonly Running[]>([]);
  /** The last work on each folder. A course and a path's step may share one. */
  private readonly folders = new Map<string, Promise<unknown>>();

  readonly running = this.now.asReadonly();

  /**
   * Settles when the download has ended and its row says so; it never rejects. "running" when the area already loads
   * the address.
   */
  async enqueue<Row extends object, Item extends Download>(
    area: DownloadArea<Row, Item>,
    item: Item,
  ): Promise<'done' | 'failed' | 'running'> {
    const [name] = area.log;
    const isThis = (other: Running) => other.area === name && other.item.url === item.url;
    if (this.now().some(isThis)) return 'running';
    this.now.update((all) => [...all, { area: name, item, percent: undefined }]);
    const show = (percent?: number) =>
      this.now.update((all) => all.map((one) => (isThis(one) ? { ...one, percent } : one)));

    const work = this.bring(area, item, show, this.folders.get(item.localPath));
    this.folders.set(item.localPath, work);
    const isDone = await work;
    this.now.update((all) => all.filter((one) => !isThis(one)));
    this.log(area, item, isDone);
    return isDone ? 'done' : 'failed';
  }

  /** Frees the place of a package or file. All learners of the phone share it: who wants it has to load it again. */
  async discard(place: string): Promise<void> {
    if (!place) return;
    for (const { gone, rows } of this.lists) await rows.change((row) => placeOf(row) === place, gone, 'all');
    await this.manager.change(({ place: other }) => other === place, { IsDeleted: 1 }, 'all');
    await this.files.remove(place);
  }

  /** What the learner has on the phone, and what is on its way there. */
  async entries(): Promise<readonly DownloadManagerRow[]> {
    return (await this.manager.own()).filter(({ IsDeleted }) => !IsDeleted);
  }

  /** Deletes what the entry stands for, wherever it is used. */
  async delete(entry: DownloadManagerRow): Promise<void> {
    const { Module, FolderName = '', courseid } = entry;
    const folder = packageFolder(FolderName, this.platform.system);
    const rows = (await Promise.all(this.lists.map((list) => list.rows.own('all')))).flat();
    const isInFolder = ({ localPath }: PhoneCopy) => !!FolderName && localPath === folder;
    const places = entry.place ? [entry.place] : rows.filter(isInFolder).map(placeOf);
    for (const place of new Set(places)) await this.discard(place);
    const isEntry = (row: DownloadManagerRow) => sameId(row.courseid, courseid) && row.Module === Module;
    await this.manager.change(isEntry, { IsDeleted: 1 }, 'all');
  }

  /** Takes back all that a learner has downloaded, or everybody. What others have too stays for them. */
  async release(owner: Owner | 'all'): Promise<void> {
    const placesOf = async (whose: Owner | 'all') =>
      (await Promise.all(this.lists.map((list) => list.rows.own(whose)))).flat().map(placeOf);
    const places = new Set(await placesOf(owner));
    for (const { gone, rows } of this.lists) await rows.change((row) => !!placeOf(row), gone, owner);
    await this.manager.change(() => true, { IsDeleted: 1 }, owner);
    const left = new Set(await placesOf('all'));
    for (const place of places) if (place && !left.has(place)) await this.files.remove(place);
  }

  /** To be called when the area starts: downloads that ended with the app can be started again. */
  async recover<Row extends object, Item extends Download>(area: DownloadArea<Row, Item>): Promise<void> {
    const isLost = (row: Row) =>
      (row as Record<string, unknown>)[area.state] === 'pending' &&
      !this.now().some(({ area: name, item }) => name === area.log[0] && area.isMeant(row, item as Item));
    const isLostEntry = ({ courseid, DownloadStatus, Module }: DownloadManagerRow) =>
      DownloadStatus === 'pending' &&
      Module === area.module &&
      !this.now().some(({ item }) => sameId(item.id, courseid));
    try {
      await area.rows.change(isLost, { [area.state]: '0' } as Partial<Row>, 'all');
      await this.manager.change(isLostEntry, FAILED, 'all');
    } catch (failure) {
      console.error(failure);
    }
  }

  private async bring<Row extends object, Item extends Download>(
    area: DownloadArea<Row, Item>,
    item: Item,
    show: (percent?: number) => void,
    before?: Promise<unknown>,
  ): Promise<boolean> {
    const { fileName, folderName, id, localPath, name, url } = item;
    const path = `${localPath}/${fileName}`;
    const place = item.isPackage ? localPath : path;
    let isUnpacking = false;
    // Another learner may have signed in when it ends.
    const owner = area.rows.owner();
    const mark = (changes: object) =>
      area.rows.change((row) => area.isMeant(row, item), changes as Partial<Row>, owner);
    const list = (row: Partial<DownloadManagerRow>) =>
      this.manager.save({ ...row, courseid: id, Module: area.module }, owner);
    try {
      await mark({ [area.state]: 'pending', fileName, dUrl: url, localPath });
      await list({
        FileName: name,
        FilePath: fileName,
        FolderName: folderName,
        downloadProgress: '',
        size: '',
        DownloadStatus: 'pending',
        IsDownloaded: 0,
        IsDeleted: 0,
        fileType: fileName.split('.').pop(),
      });
      await before;

      let last: DownloadProgress | undefined;
      let shown: number | undefined;
      await this.downloads.download(url, path, (now) => {
        last = now;
        const percent = now.total && Math.floor((now.loaded * 100) / now.total);
        if (percent !== shown) show((shown = percent));
      });
      if (item.isPackage) {
        isUnpacking = true;
        if (!(await this.downloads.unzip(path, localPath))) throw new Error(`${path} is damaged`);
        isUnpacking = false;
        await this.files.remove(path).catch(() => undefined);
      }
      await mark({
        newUpdatedPath: place,
        [area.state]: '1',
        ...(await area.done?.(item)),
      });
      await list({
        downloadProgress: last ?? '',
        size: last?.total ?? '',
        DownloadStatus: 'Done',
        IsDownloaded: 1,
        place,
      });
      return true;
    } catch (failure) {
      console.error(failure);
      await this.cleanUp(place, isUnpacking).catch(() => undefined);
      await mark({ [area.state]: '0' }).catch(() => undefined);
      await list(FAILED).catch(() => undefined);
      return false;
    }
  }

  /** Another learner, or a learning path, may have the same copy. It lasts unless the new one has damaged it. */
  private async cleanUp(place: string, isDamaged: boolean): Promise<void> {
    const rows = (await Promise.all(this.lists.map((list) => list.rows.own('all')))).flat();
    const isUsed = rows.some((row) => placeOf(row) === place);
    if (isUsed && isDamaged) await this.discard(place);
    else if (!isUsed) await this.files.remove(place);
  }

  private log({ log }: Pick<DownloadArea<object>, 'log'>, { name }: Download, isDone: boolean): void {
    const [type, section, action, outcome, status] = [
      ...log,
      isDone ? 'DOWNLOADSUCCESSFUL' : 'DOWNLOADFAILED',
      isDone ? 'SUCCESS' : 'FAILED',
    ].map((key) => String(this.translate.instant(key)));
    this.logging.setEventlog(type, section, action, `${action}: ${name}`, outcome, status);
  }
}
