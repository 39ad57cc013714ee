import { fileKindOf } from '../wire/filekind.ts';
import { isMissing, showNotice } from './page.ts';

const showFailure = () => showNotice('notLoaded');

/** What shows a file: its course says how, or else its ending. Undefined for what no browser shows in a page. */
export function elementFor(type: string, address: string, ended: () => void): HTMLElement | undefined {
  const kind = PLAYED[type] ?? fileKindOf(new URL(address).pathname);
  if (kind === 'sound') return player('audio', address, ended);
  if (kind === 'film') return player('video', address, ended);
  if (kind === 'picture') return picture(address);
  return type === 'You Tube Course' ? videoFrame(address, '853') : undefined;
}

const PLAYED: Readonly<Record<string, 'film' | 'sound' | undefined>> = {
  'Audio Course': 'sound',
  'Video Course': 'film',
};

/** Plays at once where the browser lets it; the file is not offered for keeping. */
function player(name: 'audio' | 'video', address: string, ended: () => void): HTMLMediaElement {
  const media = document.createElement(name);
  media.autoplay = true;
  media.controls = true;
  media.setAttribute('controlslist', 'nodownload');
  media.setAttribute('playsinline', '');
  const source = document.createElement('source');
  source.src = address;
  if (name === 'video') source.type = 'video/mp4';
  media.append(source);
  media.addEventListener('ended', ended);
  source.addEventListener('error', showFailure);
  return media;
}

function picture(address: string): HTMLImageElement {
  const image = Object.assign(document.createElement('img'), {
    src: address,
    alt: address.split('/').at(-1),
  });
  image.addEventListener('load', () =>
    image.classList.toggle('tall', image.naturalHeight > 1.4 * image.naturalWidth),
  );
  image.addEventListener('error', showFailure);
  return image;
}

export function videoFrame(address: string, width: string): HTMLIFrameElement {
  const frame = Object.assign(document.createElement('iframe'), {
    src: address,
    title: 'Video',
    width,
    height: '480',
    allowFullscreen: true,
    allow: 'autoplay; encrypted-media',
  });
  frame.addEventListener('load', () => isMissing(frame) && showFailure(), { once: true });
  return frame;
}
