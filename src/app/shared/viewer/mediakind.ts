import { type FileKind, fileKindOf } from '../../../wire/filekind';
import { isVimeo } from '../../common/filmhost';

export type MediaKind = 'document' | 'frame' | FileKind;

/** What lies at the address, told by its ending. What has none is a document. */
export function mediaKindOf(address: string): MediaKind {
  // Only this player may run inside the page.
  if (isVimeo(address)) return 'frame';
  return fileKindOf(pathOf(address)) ?? 'document';
}

/** Whether the viewer can show it. Of documents it knows only one kind. */
export const fitsViewer = (address: string): boolean =>
  mediaKindOf(address) !== 'document' || /\.pdf$/i.test(pathOf(address));

const pathOf = (address: string): string =>
  Object.assign(document.createElement('a'), { href: address }).pathname;
