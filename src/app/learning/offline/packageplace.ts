import { percentDecoded } from '../../../wire/escapes';
import type { Id } from '../courses/course';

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
  const url = (scheme + (path ?? '').replace('//', '/')).replaceAll('\\', '/').replaceAll(' ', '%20');
  const parts = url.split('/');
  // Without a name the package would be spread over the app's own folder.
  const folderName = safeName(parts.at(-2)) || String(id);
  const folder = folderName.replace(/\s/g, '');
  return {
    url,
    localPath: system === 'android' ? `downloadedpackeged/${folder}` : folder,
    fileName: safeName(parts.at(-1)).replace(/\s/g, '') || folder,
    folderName,
  };
}

/** An address must not lead out of the folder, however it is encoded. */
function safeName(text = ''): string {
  return percentDecoded(text).replace(/[/\\]|\.\.+|^\.$/g, '');
}
