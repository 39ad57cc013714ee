import { isMissing, showNotice } from './page.ts';

const showFailure = () => showNotice('notLoaded');

/** Plays at once where the browser lets it; the file is not offered for keeping. */
export function player(name: 'audio' | 'video', address: string, ended: () => void): HTMLMediaElement {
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

/** Told by the lower-case ending in the path; a host in ".jp" makes no picture. */
export const isPicture = (address: string): boolean =>
  /\.(jp|png|gif)/.test(address.replace(/^[^/]*\/\/[^/]*/, ''));

export function picture(address: string): HTMLImageElement {
  const image = Object.assign(document.createElement('img'), {
    src: address,
    alt: address.split('/').at(-1),
  });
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
  const check = async () => {
    if (await isMissing(frame)) showFailure();
  };
  frame.addEventListener('load', () => void check(), { once: true });
  return frame;
}
