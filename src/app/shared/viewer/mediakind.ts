import { isVimeo } from '../../common/filmhost';

export type MediaKind = 'document' | 'film' | 'frame' | 'picture' | 'sound';

const ENDINGS: readonly (readonly [MediaKind, RegExp])[] = [
  ['film', /\.(m4v|mov|mp4|ogv|webm)$/i],
  ['picture', /\.(avif|gif|jpe?g|png|svg|webp)$/i],
  ['sound', /\.(aac|m4a|mp3|oga|ogg|wav)$/i],
];

/** What lies at the address, told by its ending. What has none is a document. */
export function mediaKindOf(address: string): MediaKind {
  // Only this player may run inside the page.
  if (isVimeo(address)) return 'frame';
  return ENDINGS.find(([, ending]) => ending.test(pathOf(address)))?.[0] ?? 'document';
}

/** Whether the viewer can show it. Of documents it knows only one kind. */
export const fitsViewer = (address: string): boolean =>
  mediaKindOf(address) !== 'document' || /\.pdf$/i.test(pathOf(address));

const pathOf = (address: string): string =>
  Object.assign(document.createElement('a'), { href: address }).pathname;
