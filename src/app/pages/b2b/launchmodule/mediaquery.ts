import { mediaKindOf } from '../../../shared/viewer/mediakind';

export type MediaType = 'audio' | 'video' | 'youtube' | 'image' | 'pdf' | 'document';

/** How an item is shown: its type says so, or else the ending of its address. */
export function mediaTypeOf(courseType: string, address: string): MediaType {
  if (courseType === 'Audio Course') return 'audio';
  if (courseType === 'Video Course') return 'video';
  const { hostname, pathname } = Object.assign(document.createElement('a'), { href: address });
  // Anybody can write this page's address, and a frame would show a stranger's page under the academy's.
  if (courseType === 'You Tube Course' && FILM_HOST.test(hostname)) return 'youtube';
  if (mediaKindOf(address) === 'picture') return 'image';
  return /\.pdf$/i.test(pathname) ? 'pdf' : 'document';
}

const FILM_HOST = /(^|\.)(youtube(-nocookie)?\.com|youtu\.be)$/;

/** Outside text that goes into frames: nothing but the web and the device's own files. */
export function mediaAddress(address: string, protocol: string): string {
  return /^(https?|file):\/\//i.test(address) ? address : protocol + address;
}
