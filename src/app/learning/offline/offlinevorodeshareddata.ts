import { signal } from '@angular/core';
import type { CoursePayload, Id, VorodeCourse } from '../courses/course';
import type { PackagePlace } from './packageplace';

/** A course that is to be kept on the phone. */
export interface CourseDownload extends PackagePlace {
  readonly course: VorodeCourse;
}

/**
 * The phone's own copy of the learner's courses. Screens ask for it as an optional dependency: where nobody provides
 * it, a phone shows what the server says, as a browser does.
 */
export abstract class OfflineVorodeSharedDataService {
  /** Of the course that is open. The download queue changes them when a download ends. */
  readonly downloadNowHide = signal(false);
  readonly downloadprogess = signal(false);
  readonly downloadedshow = signal(false);
  readonly offlineLaunchBtn = signal(false);

  /** Merges the server's rows into the phone's list and gives the whole list. */
  abstract updateCourseListForDetails(reply: CoursePayload): Promise<CoursePayload>;
  /** The same with topics, for the reply of the change feed. */
  abstract getcourseListdata(reply: CoursePayload): Promise<CoursePayload>;
  /** The phone's list after its first fill. */
  abstract getfirttimeVorodeData(courseId: Id): Promise<CoursePayload>;
  /** Sends what was done off line. One pass runs at a time; it never rejects. */
  abstract syncVorodeLocalData(): Promise<unknown>;
  /** Fetches where the learner stands in the SCORM courses. */
  abstract getScormData(): Promise<unknown>;
  /** "show" while results of the course wait to be sent. */
  abstract checkNotSyncCourse(courseId: Id, accountId: Id, domainId: Id): Promise<'show' | 'hide'>;
  /** Ends without a result: the flags above and the course's `IsDownloaded` tell how it went. */
  abstract downloadFileQueue(download: CourseDownload): void;
}
