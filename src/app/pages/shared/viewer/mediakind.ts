import { environment } from '../../../../environments/environment';

export type MediaKind = 'document' | 'film' | 'frame' | 'picture' | 'sound';

const ENDINGS: readonly (readonly [MediaKind, RegExp])[] = [
  ['film', /\.(m4v|mov|mp4|ogv|webm)$/i],
  ['picture', /\.(avif|gif|jpe?g|png|svg|webp)$/i],
  ['sound', /\.(aac|m4a|mp3|oga|ogg|wav)$/i],
];

/** What lies at the address, told by its ending. What has none is a document. */
export function mediaKindOf(address: string): MediaKind {
  const url = Object.assign(document.createElement('a'), { href: address });
  if (isPlayer(url)) return 'frame';
  return ENDINGS.find(([, ending]) => ending.test(url.pathname))?.[0] ?? 'document';
}

/** Only the player of the build's film host may run inside the page. */
function isPlayer({ protocol, host, pathname }: HTMLAnchorElement): boolean {
  const { appDomainbaseURL, vimeoPlayerHost } = environment;
  // The development server plays such films itself, below a path of its own.
  const isPath = vimeoPlayerHost.startsWith('/');
  const player = new URL(isPath ? vimeoPlayerHost : `https://${vimeoPlayerHost}/`, appDomainbaseURL);
  return /^https?:$/.test(protocol) && host === player.host && pathname.startsWith(player.pathname);
}
