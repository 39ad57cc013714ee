import { mediaKindOf } from '../../../shared/viewer/mediakind';

export type MediaType = 'audio' | 'video' | 'youtube' | 'image' | 'pdf' | 'document';

/** How an item is shown: its type says so, or else the ending of its address. */
export function mediaTypeOf(courseType: string, address: string): MediaType {
  if (courseType === 'Audio Course') return 'audio';
  if (courseType === 'Video Course') return 'video';
  if (courseType === 'You Tube Course') return 'youtube';
  if (mediaKindOf(address) === 'picture') return 'image';
  return /\.pdf($|[?#])/i.test(address) ? 'pdf' : 'document';
}

/** Outside text that goes into frames: nothing but the web and the device's own files. */
export function mediaAddress(address: string, protocol: string): string {
  return /^(https?|file):\/\//i.test(address) ? address : protocol + address;
}
