import { percentDecoded } from '../../../../../wire/escapes';
import type { VorodeCourse } from '../../../../learning/courses/course';
import type { CourseDownload } from '../../../../learning/offline/offlinevorodeshareddata';

/** Where a course's package comes from and where a phone keeps it. */
export function courseDownload(
  course: VorodeCourse,
  protocol: string,
  system: 'ios' | 'android' | 'other',
): CourseDownload {
  const [, scheme = protocol, path] = /^(https?:\/\/)?(.*)$/is.exec(course.downloadURL ?? '') ?? [];
  const url = (scheme + (path ?? '').replace('//', '/')).replaceAll('\\', '/').replaceAll(' ', '%20');
  const parts = url.split('/');
  // Without a name the package would be spread over the app's own folder.
  const folderName = safeName(parts.at(-2)) || String(course.id);
  const folder = folderName.replace(/\s/g, '');
  return {
    url,
    localPath: system === 'android' ? `downloadedpackeged/${folder}` : folder,
    fileName: safeName(parts.at(-1)).replace(/\s/g, ''),
    folderName,
    course,
  };
}

/** An address must not lead out of the folder, however it is encoded. */
function safeName(text = ''): string {
  return percentDecoded(text).replace(/[/\\]|\.\.+/g, '');
}
