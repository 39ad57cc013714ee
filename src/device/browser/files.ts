import type { IDBPDatabase } from 'idb';
import { type DownloadProgress, Downloads, FileOpener, Files } from '../files';
import { absent } from './absent';
import { isPhonePreview } from './platform';

/** Folder of addresses that the file worker answers from the device's files; it runs on secure origins only. */
const FILE_ADDRESS = 'device-files/';

/** Lets pages of the phone preview load the device's files; browsers allow that on secure origins only. */
export function serveDeviceFiles() {
  if (!isPhonePreview() || !navigator.serviceWorker) return;
  navigator.serviceWorker
    .register('device-files-worker.js')
    .catch((failure: unknown) => console.warn('Files of the device cannot be shown here', failure));
}

type Content = string | Uint8Array;

/** Real files in the browser's database; only the phone preview has any. */
export class BrowserFiles extends Files {
  private opened: Promise<IDBPDatabase> | undefined;

  constructor() {
    super();
    // Once the preview is off line, what opens the database could not be loaded any more.
    if (isPhonePreview()) this.database().catch(() => undefined);
  }

  private database() {
    if (!isPhonePreview()) return absent('Files');
    return (this.opened ??= import('idb').then(({ openDB }) =>
      openDB('device', 1, { upgrade: (database) => void database.createObjectStore('files') }),
    ));
  }

  async read(path: string) {
    const content = await this.content(path);
    return content instanceof Uint8Array ? new TextDecoder().decode(content) : content;
  }

  /** The file as it was written. */
  async content(path: string) {
    return (await (await this.database()).get('files', clean(path))) as Content | undefined;
  }

  async write(path: string, content: Content) {
    await (await this.database()).put('files', content, clean(path));
  }

  async list(folder: string) {
    const start = clean(folder) && `${clean(folder)}/`;
    const keys = (await (await this.database()).getAllKeys('files', below(start))) as string[];
    return [...new Set(keys.map((key) => key.slice(start.length).split('/')[0]))];
  }

  async exists(path: string) {
    const database = await this.database();
    const key = clean(path);
    return (await database.count('files', key)) + (await database.count('files', below(`${key}/`))) > 0;
  }

  async remove(path: string) {
    const key = clean(path);
    if (!key) throw new Error('The whole data folder is never removed');
    const database = await this.database();
    await database.delete('files', key);
    await database.delete('files', below(`${key}/`));
  }

  address(path: string) {
    return new URL(FILE_ADDRESS + clean(path).split('/').map(encodeURIComponent).join('/'), document.baseURI)
      .href;
  }
}

const clean = (path: string) =>
  path
    .split('/')
    .filter((part) => part && part !== '.')
    .join('/');

const below = (start: string) => IDBKeyRange.bound(start, `${start}\uffff`);

export class BrowserDownloads extends Downloads {
  constructor(private readonly files: BrowserFiles) {
    super();
  }

  async download(url: string, path: string, progress?: (now: DownloadProgress) => void) {
    const reply = await fetch(url);
    if (!reply.ok || !reply.body) throw new Error(`Download failed: ${reply.status}`);
    const total = Number(reply.headers.get('content-length')) || undefined;
    const parts: Uint8Array<ArrayBuffer>[] = [];
    let loaded = 0;
    const reader = reply.body.getReader();
    for (let part = await reader.read(); !part.done; part = await reader.read()) {
      parts.push(part.value);
      loaded += part.value.length;
      progress?.({ loaded, total });
    }
    await this.files.write(path, new Uint8Array(await new Blob(parts).arrayBuffer()));
  }

  async unzip(path: string, folder: string) {
    const [{ unzip }, zipped] = await Promise.all([import('fflate'), this.files.content(path)]);
    if (!(zipped instanceof Uint8Array)) return false;
    const unpacked = await new Promise<Record<string, Uint8Array> | undefined>((done) =>
      unzip(zipped, (failure, content) => done(failure ? undefined : content)),
    );
    if (!unpacked) return false;
    for (const [name, content] of Object.entries(unpacked)) {
      const leavesFolder = name.split('/').includes('..');
      if (!name.endsWith('/') && !leavesFolder) await this.files.write(`${folder}/${name}`, content);
    }
    return true;
  }
}

export class BrowserFileOpener extends FileOpener {
  constructor(private readonly files: Files) {
    super();
  }

  async open(path: string) {
    if (!(await this.files.exists(path))) throw new Error('There is no such file on this device');
    window.open(this.files.address(path), '_blank');
  }
}
