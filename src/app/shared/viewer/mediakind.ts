import { type FileKind, fileKindOf } from '../../../wire/filekind';
import { documentUrl } from '../../common/addresses';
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

const ICONS: readonly (readonly [icon: string, kind: string, pattern: RegExp])[] = [
  ['file', 'word', /\.doc/i],
  ['file', 'ppt', /\.ppt/i],
  ['file', 'excel', /\.xls/i],
  ['file', 'pdf', /\.pdf/i],
  ['play', 'mp3', /\.mp3/i],
  ['play', 'mp4', /\.(mp|mov)/i],
  ['picture', 'image', /\.(jp|gif|png)/i],
];

/** What the address seems to hold: an icon, and the class by which the organisation's style sheet knows it. */
export function getDocIcon(address: string): { readonly icon: string; readonly kind: string } {
  const film = isVimeo(documentUrl(address, '//')) && 'play';
  const [icon, kind] = ICONS.find(([, , pattern]) => pattern.test(address)) ?? [film || 'down', 'zip'];
  return { icon, kind };
}
