import { percentDecoded } from '../../../wire/escapes';
import { downloadUrl } from '../../common/addresses';
import type { Id } from '../courses/course';
import type { PhoneCopy } from './phonefiles';

/** Where a phone keeps what an address gives. */
export interface PackagePlace {
  readonly url: string;
  /** Its folder below the app's own. */
  readonly localPath: string;
  readonly fileName: string;
  /** The folder as the address names it, blanks included. */
  readonly folderName: string;
}

/** The protocol is for addresses without one, and the id names the folder of an address that names none. */
export function packagePlace(
  address: string,
  protocol: string,
  id: Id,
  system: 'ios' | 'android' | 'other',
): PackagePlace {
  const [, scheme = protocol, path] = /^(https?:\/\/)?(.*)$/is.exec(address) ?? [];
  const url = downloadUrl(scheme + (path ?? '').replace('//', '/'));
  const parts = url.split('/');
  // Without a name the package would be spread over the app's own folder.
  const folderName = safeName(parts.at(-2)) || String(id);
  const localPath = packageFolder(folderName, system);
  const fileName = safeName(parts.at(-1)).replace(/\s/g, '') || folderName.replace(/\s/g, '');
  return { url, localPath, fileName, folderName };
}

/** Below the app's own folder. */
export function packageFolder(name: string, system: 'ios' | 'android' | 'other'): string {
  const folder = safeName(name).replace(/\s/g, '');
  return system === 'android' ? `downloadedpackeged/${folder}` : folder;
}

/** What a downloaded copy is opened by, below the app's folder: a package's own folder or a file. */
export function placeOf({ newUpdatedPath = '', localPath = '', fileName = '' }: PhoneCopy): string {
  const isAddress = /^\w+:/.test(newUpdatedPath);
  if (!isAddress) return newUpdatedPath;
  return newUpdatedPath.endsWith(`/${fileName}`) ? `${localPath}/${fileName}` : localPath;
}

/** Whether the server has a newer package. Its dates are compared as texts when they are in no known form. */
export function isLater(now = '', old = ''): boolean {
  const times = [now, old].map((text) => Date.parse(text));
  return times.some(Number.isNaN) ? now > old : times[0] > times[1];
}

/** An address must not lead out of the folder, however it is encoded. */
function safeName(text = ''): string {
  return percentDecoded(text).replace(/[/\\]|\.\.+|^\.$/g, '');
}
