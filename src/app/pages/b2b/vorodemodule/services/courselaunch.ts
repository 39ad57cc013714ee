import type { Signal, WritableSignal } from '@angular/core';
import type { Id, VorodeCourse } from '../model/course';

/** The screen from which a course is launched. It shows one course at a time, but not always the same one. */
export interface LaunchHost {
  readonly courseId: Signal<Id>;
  readonly topicId: Signal<Id>;
  /** The first row is the course as it stands now. */
  readonly data: Signal<readonly VorodeCourse[]>;
  /** Where the course stood before the launch: a certificate is due when it is completed afterwards. */
  oldStatus: string;
  /** A PDF to show above the screen; empty for none. */
  readonly pdfURL: WritableSignal<string>;

  /** Fetches status, score and time anew; on the web, after a course. Calls made meanwhile share the answer. */
  getObjectLastActionDetails(): Promise<void>;
  /** The same on a phone, which also brings its files up to date. */
  updateCourseDetails(): Promise<'success'>;
  /** Loads the course again from wherever this screen has it. */
  getCourseDetails(): Promise<void>;
  /** Shows points and badges that the learner has just earned. */
  showPointPopup(): Promise<void>;
}

/**
 * Launches courses. The screen asks for it as an optional dependency and offers no launch without it. Joining the
 * learning path first is the screen's part.
 */
export abstract class CourseLaunch {
  /** Call it with the learner's click: windows that open later are blocked. */
  abstract launchCourse(host: LaunchHost): void;
  /** The screen is gone or shows another course: nothing may open for it any more. */
  abstract release(host: LaunchHost): void;
}
