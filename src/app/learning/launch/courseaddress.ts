import { environment } from '../../../environments/environment';
import { fromOwnHost } from '../../../wire/ownhost';
import { documentUrl, processedUrl } from '../../common/addresses';
import { mediaKindOf } from '../../shared/viewer/mediakind';
import type { LaunchItem } from './launchitem';

/** Where the organisation's files are: "https://" and its whole address. */
export interface Organisation {
  readonly domainProtoCol: string;
  readonly domainUrl: string;
}

/** Packages report by themselves what the learner does in them. */
export const isPackage = ({ type }: Pick<LaunchItem, 'type'>): boolean =>
  type === 'SCORM Course' || type === 'Microlearning Course';

export const isFilmOrSound = ({ type }: Pick<LaunchItem, 'type'>): boolean =>
  type === 'Audio Course' || type === 'Video Course';

/** The full address of what the learner wants to see. */
export const contentAddress = (course: LaunchItem, organisation: Organisation): string =>
  fromOwnHost(storedAddress(course, organisation), location);

function storedAddress(course: LaunchItem, { domainProtoCol, domainUrl }: Organisation): string {
  const { type, launchURL = '', courseStartFile = '' } = course;
  if (isPackage(course)) return `${processedUrl(domainUrl, launchURL)}/${courseStartFile}`;
  // Some are stored with the scheme written twice.
  const address = launchURL.trim().replace(/^(https?:\/\/)+(?=https?:\/\/)/i, '');
  // The names of files stand in it as somebody has typed them.
  if (type === 'Single File Course' || isFilmOrSound(course)) return documentUrl(address, domainProtoCol);
  // A link may open another app, such as "msteams://…", but runs nothing here.
  const scheme =
    type === 'Direct Linked Course' ? /^(?!javascript:|data:)[a-z][a-z\d+.-]*:\/\//i : /^https?:\/\//i;
  const complete = scheme.test(address) ? address : domainProtoCol + address;
  const film = type === 'You Tube Course' && new URLSearchParams(address.split('?')[1]).get('v');
  return film ? `${environment.videoEmbedUrl}/embed/${encodeURIComponent(film)}` : complete;
}

/**
 * What shows a course: an online viewer of office documents, a launch page, or what opens the library's documents. Not
 * every file that an organisation uploads is for browsers: those go to the device.
 */
export function viewerOf({ type }: LaunchItem, address: string): 'documents' | 'library' | 'page' {
  const path = address.split(/[?#]/)[0];
  if (/\.(doc|xls|ppt)[a-z]*$/i.test(path)) return 'documents';
  const isOtherFile = type === 'Single File Course' && mediaKindOf(address) === 'document';
  return isOtherFile || /\.pdf$/i.test(path) ? 'library' : 'page';
}

export const documentViewer = (address: string): string =>
  `${environment.documentViewerUrl}/viewer?url=${encodeURIComponent(address)}`;
