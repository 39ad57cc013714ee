import { localeOf } from '../../../appservices/locale';
import type { DownloadManagerRow } from '../../../learning/offline/downloadqueue';

/** Icon and translation key by the ending of what was downloaded. */
const KINDS: Readonly<Record<string, { readonly icon: string; readonly name: string } | undefined>> = {
  bmp: { icon: 'picture', name: 'PICTURE' },
  doc: { icon: 'file', name: 'DOCUMENT' },
  jpeg: { icon: 'picture', name: 'PICTURE' },
  jpg: { icon: 'picture', name: 'PICTURE' },
  mp3: { icon: 'play', name: 'RECORDING' },
  mp4: { icon: 'play', name: 'FILM' },
  pdf: { icon: 'file', name: 'PDF' },
  png: { icon: 'picture', name: 'PICTURE' },
};

export function fileKind({ fileType = '', Module }: DownloadManagerRow): { icon: string; name: string } {
  const other = Module === 'Library' ? { icon: 'shelf', name: 'DOCUMENT' } : { icon: 'book', name: 'COURSE' };
  return KINDS[fileType.toLowerCase()] ?? other;
}

const UNITS = ['byte', 'kilobyte', 'megabyte', 'gigabyte'];

/** "1.35 MB"; nothing for an unknown size. */
export function fileSize(bytes: unknown, language: string): string {
  const size = Number(bytes);
  if (!size) return '';
  const step = Math.min(Math.floor(Math.log(size) / Math.log(1024)), UNITS.length - 1);
  return (size / 1024 ** step).toLocaleString(localeOf(language), {
    style: 'unit',
    unit: UNITS[step],
    // The short form of "234 bytes" has no plural.
    unitDisplay: step ? 'short' : 'long',
    maximumFractionDigits: 2,
  });
}
