import type { IDBPDatabase } from 'idb';
import { percentDecoded } from '../../wire/escapes';
import { type DownloadProgress, Downloads, FileOpener, Files } from '../files';
import { absent } from './absent';
import { isPhonePreview } from './platform';
import type { ZipFile } from './zip';

/** Folder of addresses that the file worker answers from the device's files; it runs on secure origins only. */
const FILE_ADDRESS = 'device-files/';

/** Lets pages of the phone preview load the device's files; browsers allow that on secure origins only. */
export function serveDeviceFiles() {
  if (!isPhonePreview() || !navigator.serviceWorker) return;
  navigator.serviceWorker
    .register('device-files-worker.js')
    .catch((failure: unknown) => console.warn('Files of the device cannot be shown here', failure));
}

/** Files of a package that are unpacked side by side. */
const AT_ONCE = 4;

/** From this size on a file stays out of the memory when it is read. */
const LARGE = 1 << 20;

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
    const kept = await this.kept(path);
    // Lists are kept as text. A blob would take each on a long way through another process.
    return typeof kept === 'string' ? kept : blobOf(kept)?.text();
  }

  async content(path: string): Promise<Blob | undefined> {
    return blobOf(await this.kept(path));
  }

  private async kept(path: string): Promise<BlobPart | undefined> {
    return (await this.database()).get('files', clean(path));
  }

  async write(path: string, content: string | Uint8Array | Blob) {
    const isSmall = content instanceof Blob && content.size < LARGE;
    const kept = isSmall ? new Uint8Array(await content.arrayBuffer()) : content;
    await (await this.database()).put('files', kept, clean(path));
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

const blobOf = (kept: BlobPart | undefined) =>
  kept === undefined || kept instanceof Blob ? kept : new Blob([kept]);

const clean = (path: string) =>
  path
    .split('/')
    .filter((part) => part && part !== '.')
    .join('/');

const below = (start: string) => IDBKeyRange.bound(start, `${start}\uffff`);

/** A transfer that brings nothing for so long brings nothing any more. */
const MOST_SILENCE_MS = 30_000;

export class BrowserDownloads extends Downloads {
  constructor(private readonly files: BrowserFiles) {
    super();
  }

  async download(url: string, path: string, progress?: (now: DownloadProgress) => void) {
    await this.files.write(path, await contentOf(url, progress));
  }

  async handOut(url: string) {
    const file = URL.createObjectURL(await contentOf(url));
    const [address] = new URL(url, document.baseURI).pathname.split('/').slice(-1);
    const name = percentDecoded(address).replace(/\s/g, '');
    Object.assign(document.createElement('a'), { href: file, download: name }).click();
    setTimeout(() => URL.revokeObjectURL(file), 60_000); // the browser reads it after the click
    return `/Download/${name}`;
  }

  async unzip(path: string, folder: string) {
    const { zipFiles } = await import('./zip');
    const zip = await this.files.content(path);
    const files = zip && (await zipFiles(zip));
    if (!files) return false;
    const written: string[] = [];
    let isWhole = false;
    const unpack = async ({ content, name }: ZipFile) => {
      const unpacked = await content();
      if (!unpacked) return false;
      written.push(`${folder}/${name}`);
      await this.files.write(`${folder}/${name}`, unpacked);
      return true;
    };
    try {
      for (let at = 0; at < files.length; at += AT_ONCE) {
        const outcomes = await Promise.allSettled(files.slice(at, at + AT_ONCE).map(unpack));
        for (const outcome of outcomes) {
          if (outcome.status === 'rejected') throw outcome.reason;
          if (!outcome.value) return false;
        }
      }
      return (isWhole = true);
    } finally {
      if (!isWhole) for (const name of written) await this.files.remove(name);
    }
  }
}

async function contentOf(url: string, progress?: (now: DownloadProgress) => void): Promise<Blob> {
  const content = await replyOf(url, progress);
  const isOtherFile = /\.(?!html?$)\w+$/i.test(new URL(url, document.baseURI).pathname);
  if (isOtherFile && /^\s*<(!doctype )?html/i.test(await content.slice(0, 200).text()))
    throw new Error('Download failed: a web page came in place of the file');
  return content;
}

/** In this form a browser writes a long reply to its disk while it arrives, and still tells how far it is. */
function replyOf(url: string, progress?: (now: DownloadProgress) => void): Promise<Blob> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    const fail = () => reject(new Error(`Download failed: ${request.status}`));
    let silence: ReturnType<typeof setTimeout>;
    const waitOn = () => {
      clearTimeout(silence);
      silence = setTimeout(() => request.abort(), MOST_SILENCE_MS);
    };
    request.open('GET', url);
    request.responseType = 'blob';
    request.onprogress = ({ lengthComputable, loaded, total }) => {
      waitOn();
      progress?.({ loaded, total: lengthComputable ? total : undefined });
    };
    request.onload = () => (request.status === 200 ? resolve(request.response as Blob) : fail());
    request.onerror = request.onabort = fail;
    request.onloadend = () => clearTimeout(silence);
    waitOn();
    request.send();
  });
}

export class BrowserFileOpener extends FileOpener {
  constructor(private readonly files: Files) {
    super();
  }

  async open(path: string) {
    if (!(await this.files.exists(path))) throw new Error('There is no such file on this device');
    if (!window.open(this.files.address(path), '_blank')) throw new Error('The browser blocked the window');
  }
}
