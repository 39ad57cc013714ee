const FULL_ADDRESS = /^http/i;

/** The last value of a query parameter, found whatever its case. A "#" part belongs to the value. */
export function queryValue(key: string, address: string): string {
  const name = encodeURIComponent(key).replace(/[.*()]/g, '\\$&');
  const found = new RegExp(`.*[?&]${name}(?:=([^&]*))?(?:&|$)`, 'is').exec(address);
  return decodeURIComponent(found?.[1] ?? '');
}

/**
 * A setting's address where it leads to a web page, or else nothing: another one may run as a script. People leave out
 * the "https://", and the "/" before a page of the same site.
 */
export function webAddress(setting: string): string {
  const text = setting.trim();
  const isPage = /^[\w-][\w/-]*\.(aspx?|html?)([?#]|$)/i.test(text);
  const isHost = /^[\w-]+(\.[\w-]+)+([:/?#]|$)/.test(text);
  const address = isPage ? `/${text}` : isHost ? `https://${text}` : text;
  return /^(https?:|\/)/i.test(address)
    ? Object.assign(document.createElement('a'), { href: address }).href
    : '';
}

/** Pictures of people come with the folder of the platform's own server in front. */
export const withoutServerFolder = (path: string): string => path.replace(/^[a-z]:[\\/]+[^\\/]+/i, '');

export function processedUrl(base: string, path: string): string {
  return FULL_ADDRESS.test(path) ? path : `${base.replace(/\/$/, '')}/${path.replace(/^[\\/]/, '')}`;
}

/** Where the tenant's pictures are: its protocol ("https://") and its whole address. */
export interface PictureHome {
  readonly domainProtoCol?: string;
  readonly domainUrl?: string;
}

export const NO_PICTURE = 'assets/app/media/img/b2c/NoImg.jpg';

/** The address of a picture that a server record names by path, by host and path, or in full. */
export function thumbnailUrl(
  value: string | null | undefined,
  { domainProtoCol = '', domainUrl = '' }: PictureHome,
): string {
  if (value === null || value === undefined || ['null', 'undefined'].includes(value)) return '';
  if (['', '-'].includes(value.trim())) return NO_PICTURE;
  if (FULL_ADDRESS.test(value)) return value;
  const scheme = value.indexOf('http');
  if (!domainUrl || (scheme > 0 && scheme < 6)) return '';

  const tenantPath = domainProtoCol ? (domainUrl.split(domainProtoCol)[1] ?? '') : '';
  const host = tenantPath.split('/')[0];
  const path = (value.startsWith(host) ? value.slice(host.length) : value).replaceAll('\\', '/');
  if (path.includes('http') || path.includes('./')) return path;
  return encodeURI(
    tenantPath && path.toLowerCase().includes(tenantPath.toLowerCase())
      ? domainProtoCol + path
      : processedUrl(domainUrl, path),
  );
}

/** The address of a file whose name stands in it as somebody has typed it: "Plan #3.pdf", "50% less.pdf". */
export function downloadUrl(path: string): string {
  // A "#" behind the name leads to a place in the file, such as "#t=10.5" in a film.
  const plain = encodeURI(path.trim().replaceAll('\\', '/')).replace(/#(?!t=)(?=.*\.)/g, '%23');
  // What comes with escapes keeps them.
  return plain.replace(/%25(?=[\da-f]{2})/gi, '%');
}

/** The same with its protocol. Records name files by host and path, also in full or below the organisation's address. */
export const documentUrl = (path: string, protocol: string): string =>
  (/^(https?:|data:|[/\\])/i.test(path) ? '' : protocol) + downloadUrl(path);

export function fileNameFromPath(path: string): string {
  return decodeURI(path.slice(path.lastIndexOf('/') + 1));
}

/** Mends a double slash behind the ".com" of a full address; anything else is no address. */
export function repairedUrl(address: string): string {
  if (!FULL_ADDRESS.test(address)) return '';
  const [host, path, ...more] = address.split('.com');
  return path === undefined || more.length ? address : `${host}.com${path.replace('//', '/')}`;
}

/** Whether a menu entry leads to the page that is open. `page` is the path of the page. */
export function isActiveEntry(
  modelPath: string,
  entryPath: string,
  page: string,
  activeAdminEntry: string,
): boolean {
  const entry = closed(
    (page.includes('/admin') ? entryPath.replace('admin/', '') : `${modelPath}/${entryPath}`).replace(
      '//',
      '/',
    ),
  );
  return (
    (page.includes('chat') && entry.includes('chatscreen')) ||
    (page.includes('downloads') && entry.includes('feed')) ||
    closed(page).includes(entry) ||
    activeAdminEntry.includes(entry)
  );
}

function closed(path: string): string {
  return path.endsWith('/') ? path : `${path}/`;
}

const CONTENT_TYPES: Readonly<Record<string, string>> = {
  txt: 'text/plain',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  doc: 'application/msword',
  pdf: 'application/pdf',
  jpg: 'image/jpeg',
  bmp: 'image/bmp',
  png: 'image/png',
  xls: 'application/vnd.ms-excel',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  rtf: 'application/rtf',
  ppt: 'application/vnd.ms-powerpoint',
  pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
};

export function contentType(extension: string): string | undefined {
  return CONTENT_TYPES[extension.toLowerCase()];
}
