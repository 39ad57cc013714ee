import { inject, Service, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { type DownloadProgress, Downloads, Files } from '../../../device';
import { LoggingService } from '../../appservices/logging/loggingservice';
import { idle } from '../../idle';
import { type Id, sameId } from '../courses/course';
import { type PackagePlace, placeOf } from './packageplace';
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

export interface DownloadEntry extends DownloadManagerRow {
  /** The server no longer offers it to the learner: the copy can only be deleted. */
  readonly isWithdrawn: boolean;
}

const FAILED = { DownloadStatus: '', IsDownloaded: 0, IsDeleted: 1 } as const;

export interface Running {
  /** Type of the area's event logs. */
  readonly area: string;
  readonly module: DownloadManagerRow['Module'];
  readonly owner: Owner;
  readonly item: Download;
  /** Undefined while the size is unknown. */
  readonly percent: number | undefined;
}

/** What any of the phone's lists says of a copy. */
interface Copy extends PhoneCopy {
  readonly Ref_UserId?: Id;
  readonly Active?: string;
  readonly id: Id;
  readonly module: DownloadManagerRow['Module'];
  /** "0", "pending" or "1". */
  readonly state: string;
}

/** The lists differ, but what they say of a copy is the same, up to its names. */
const copiesIn = <Row extends PhoneCopy>(
  place: RowsPlace<Row>,
  module: Copy['module'],
  id: keyof Row,
  state: keyof Row,
) => ({
  rows: new PhoneRows(place) as unknown as PhoneRows<PhoneCopy>,
  gone: { newUpdatedPath: '', [state]: '0' },
  copyOf: (row: PhoneCopy): Copy => ({
    ...row,
    id: (row as Row)[id] as Id,
    module,
    state: String((row as Row)[state] ?? '0'),
  }),
});

/**
 * Brings packages and files to the phone, any number at once.
 *
 * ```ts
 * private readonly area: DownloadArea<VorodeCourse> = {
 *   rows: this.courses, state: 'IsDownloaded', module: 'Vorode',
 *   isMeant: (course, { id }) => sameId(course.id, id),
 *   log: ['VORODE', 'DOWNLOADCOURSEFOROFFLINE', 'DOWNLOADOFFLINECOURSE'],
 * };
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
  private readonly translate = inject(TranslateService);
  private readonly manager = new PhoneRows<DownloadManagerRow>({
    file: 'downloadManager.json',
    key: ['courseid', 'Module'],
  });
  /** Everything that may refer to a copy. */
  private readonly lists = [
    copiesIn(COURSES, 'Vorode', 'id', 'IsDownloaded'),
    copiesIn(STEPS, 'Vorode', 'ModuleID', 'IsDownloadedOffline'),
    copiesIn(DOCUMENTS, 'Library', 'id', 'IsDownloadedOffline'),
  ];
  private readonly now = signal<readonly Running[]>([]);
  /** By address: who wants the same joins in. */
  private readonly transfers = new Map<string, Promise<DownloadProgress | undefined>>();
  /** What gives and takes places does so in turn. */
  private lastTurn: Promise<unknown> = Promise.resolve();

  /** The copy that is being played. Nothing takes it away meanwhile. */
  openPlace = '';

  constructor() {
    // The lists come first.
    void idle().then(() => this.inTurn(() => this.recover()).catch(console.error));
  }

  /** The signed-in learner's own. */
  running(): readonly Running[] {
    return this.now().filter(({ owner }) => this.manager.isSignedIn(owner));
  }

  /** Settles when the download has ended and its row says so; it never rejects. "running" when it runs already. */
  async enqueue<Row extends object, Item extends Download>(
    area: DownloadArea<Row, Item>,
    item: Item,
  ): Promise<'done' | 'failed' | 'running'> {
    const [name] = area.log;
    const isThis = (other: Running) => other.area === name && other.item.url === item.url;
    if (this.running().some(isThis)) return 'running';
    // Another learner may have signed in when it ends.
    const owner = area.rows.owner();
    const entry: Running = { area: name, module: area.module, owner, item, percent: undefined };
    this.now.update((all) => [...all, entry]);
    const isDone = await this.bring(area, item, owner);
    this.now.update((all) => all.filter((other) => other.item !== item));
    this.log(area, item, isDone);
    return isDone ? 'done' : 'failed';
  }

  /** Frees the place of a package or file. All learners of the phone share it: who wants it has to load it again. */
  async discard(place: string): Promise<void> {
    if (!place) return;
    const isThere = isBelow(place);
    await this.inTurn(async () => {
      for (const { gone, rows } of this.lists) await rows.change((row) => isThere(placeOf(row)), gone, 'all');
      await this.manager.change((row) => isThere(row.place), { IsDeleted: 1 }, 'all');
      await this.files.remove(place);
    });
  }

  /** What the learner has on the phone, at whichever organisation, and what is on its way there. */
  async entries(): Promise<readonly DownloadEntry[]> {
    const running = this.running();
    const isRunning = ({ courseid, Module }: DownloadManagerRow) =>
      running.some(({ item, module }) => module === Module && sameId(item.id, courseid));
    const { user } = this.manager.owner();
    const rows = (await this.manager.own('all')).filter(
      (row) => sameId(row.Ref_UserId, user) && !row.IsDeleted && (row.IsDownloaded || isRunning(row)),
    );
    const copies = (await this.copies('all')).filter((copy) => sameId(copy.Ref_UserId, user));
    return rows.map((row) => {
      const own = copies.filter(({ id, module }) => module === row.Module && sameId(id, row.courseid));
      return { ...row, isWithdrawn: own.length > 0 && own.every(({ Active }) => Active === '0') };
    });
  }

  /** Deletes what the entry stands for, wherever it is used. */
  async delete(entry: DownloadManagerRow): Promise<void> {
    const { Module, courseid, place = '' } = entry;
    const copies = (await this.copies('all')).filter(
      ({ id, module }) => module === Module && sameId(id, courseid),
    );
    for (const one of new Set([place, ...copies.map(placeOf)])) await this.discard(one);
    const isEntry = (row: DownloadManagerRow) => sameId(row.courseid, courseid) && row.Module === Module;
    await this.manager.change(isEntry, { IsDeleted: 1 }, 'all');
  }

  /** Takes back all that a learner has downloaded, or everybody. What others have too stays for them. */
  release(owner: Owner | 'all'): Promise<void> {
    return this.inTurn(async () => {
      const copies = await this.copies(owner);
      for (const { copyOf, gone, rows } of this.lists)
        await rows.change((row) => copyOf(row).state !== '0' || !!placeOf(row), gone, owner);
      await this.manager.change(() => true, { IsDeleted: 1 }, owner);
      await this.removeUnused(copies.map(placeOf));
    });
  }

  /** Downloads that ended with the app can be started again, and leave nothing behind. */
  private async recover(): Promise<void> {
    const isLost = ({ dUrl, state }: Copy) =>
      state === 'pending' && !this.now().some(({ item }) => item.url === dUrl);
    await this.removeUnused((await this.copies('all')).filter(isLost).flatMap(placesOf));
    for (const { copyOf, gone, rows } of this.lists)
      await rows.change((row) => isLost(copyOf(row)), gone, 'all');
  }

  private async bring<Row extends object, Item extends Download>(
    area: DownloadArea<Row, Item>,
    wanted: Item,
    owner: Owner,
  ): Promise<boolean> {
    const { fileName, folderName, id, name, url } = wanted;
    const isRow = (row: Row) => area.isMeant(row, wanted);
    const isEntry = (row: DownloadManagerRow) => sameId(row.courseid, id) && row.Module === area.module;
    const mark = (state: string, changes: object = {}) =>
      area.rows.change(isRow, { [area.state]: state, ...changes } as Partial<Row>, owner);
    let item = wanted;
    try {
      item = await this.claim(wanted, (localPath) => mark('pending', { fileName, dUrl: url, localPath }));
      const entry: DownloadManagerRow = {
        courseid: id,
        Module: area.module,
        FileName: name,
        FilePath: fileName,
        FolderName: folderName,
        downloadProgress: '',
        size: '',
        DownloadStatus: 'pending',
        IsDownloaded: 0,
        IsDeleted: 0,
        fileType: fileName.split('.').pop(),
      };
      await this.manager.save(entry, owner);
      const last = await this.transferOf(item);
      const isAwaited = (row: Row) =>
        isRow(row) && (row as Record<string, unknown>)[area.state] === 'pending';
      if (!(await area.rows.own(owner)).some(isAwaited)) throw new Error('The phone was cleared meanwhile');
      const place = item.isPackage ? item.localPath : `${item.localPath}/${fileName}`;
      await mark('1', { newUpdatedPath: place, ...(await area.done?.(item)) });
      const done = { DownloadStatus: 'Done', IsDownloaded: 1, place } as const;
      await this.manager.change(
        isEntry,
        { ...done, downloadProgress: last ?? '', size: last?.total ?? '' },
        owner,
      );
      return true;
    } catch (failure) {
      console.error(failure);
      await this.manager.change(isEntry, FAILED, owner).catch(() => undefined);
      await this.inTurn(async () => {
        await mark('0');
        const isShared = this.now().some((other) => other.item !== wanted && other.item.url === url);
        if (!isShared) await this.removeUnused(placesOf(item));
      }).catch(() => undefined);
      return false;
    }
  }

  /**
   * Finds a folder for the item, and has its row say so before the next one looks for one. Addresses whose folders have
   * one name would overwrite each other.
   */
  private claim<Item extends Download>(item: Item, mark: (folder: string) => Promise<void>): Promise<Item> {
    return this.inTurn(async () => {
      const copies = (await this.copies('all')).filter(({ state }) => state !== '0');
      const same = copies.find(({ dUrl }) => dUrl === item.url);
      let { localPath = item.localPath } = same ?? {};
      while (!same && copies.some((copy) => copy.localPath === localPath)) localPath += `-${item.id}`;
      await mark(localPath);
      return { ...item, localPath };
    });
  }

  private inTurn<T>(work: () => Promise<T>): Promise<T> {
    const turn = this.lastTurn.then(work);
    this.lastTurn = turn.catch(() => undefined);
    return turn;
  }

  private transferOf(item: Download): Promise<DownloadProgress | undefined> {
    const transfer =
      this.transfers.get(item.url) ?? this.transfer(item).finally(() => void this.transfers.delete(item.url));
    this.transfers.set(item.url, transfer);
    return transfer;
  }

  private async transfer({ fileName, isPackage, localPath, url }: Download) {
    const path = `${localPath}/${fileName}`;
    let last: DownloadProgress | undefined;
    let shown: number | undefined;
    await this.downloads.download(url, path, (now) => {
      last = now;
      const percent = now.total && Math.floor((now.loaded * 100) / now.total);
      if (percent === shown) return;
      shown = percent;
      this.now.update((all) => all.map((one) => (one.item.url === url ? { ...one, percent } : one)));
    });
    if (!isPackage) return last;
    if (!(await this.downloads.unzip(path, localPath))) {
      // What was there before is damaged too.
      await this.discard(localPath);
      throw new Error(`${path} is damaged`);
    }
    await this.files.remove(path).catch(() => undefined);
    return last;
  }

  /** Others may have a copy there, or in it. */
  private async removeUnused(places: readonly string[]): Promise<void> {
    const used = (await this.copies('all')).filter(({ state }) => state === '1').map(placeOf);
    for (const place of new Set(places))
      if (place && !used.some(isBelow(place))) await this.files.remove(place);
  }

  private async copies(owner: Owner | 'all'): Promise<readonly Copy[]> {
    const copiesOf = async ({ copyOf, rows }: (typeof this.lists)[number]) =>
      (await rows.own(owner)).map(copyOf);
    return (await Promise.all(this.lists.map(copiesOf))).flat();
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

/** What a download that was broken off may have left. */
const placesOf = ({ fileName, localPath }: PhoneCopy): readonly string[] =>
  localPath ? [`${localPath}/${fileName}`, localPath] : [];

/** Whether a copy is that place, or lies in it. */
const isBelow =
  (place: string) =>
  (copy = ''): boolean =>
    copy === place || copy.startsWith(`${place}/`);
