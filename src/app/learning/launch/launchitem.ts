import type { Id, VorodeCourse } from '../courses/course';

/** What a launch has to know of the thing that it plays. Any record with these fields can be launched. */
export type LaunchItem = Pick<
  VorodeCourse,
  | 'id'
  | 'name'
  | 'type'
  | 'launchURL'
  | 'courseStartFile'
  | 'courseStatus'
  | 'Score'
  | 'Course_Time'
  | 'isLaunchInNewWindow'
  | 'CourseOrientations'
  | 'Course_Width'
  | 'Course_Height'
  | 'SessionTimeSendByCourse'
  | 'LearningPathIDs'
  | 'assessmentAttempts'
  | 'CourseCompletionDate'
  // Of the copy that a phone has.
  | 'IsDownloaded'
  | 'newUpdatedPath'
  | 'localPath'
  | 'fileName'
> & {
  /** The learning path of which it is launched as a step. A phone keeps its results there. */
  readonly pathId?: Id;
};

/** The screen that launches. Whether it shows a phone's list or the server's, on line or not, is its own affair. */
export interface LaunchHost {
  /** Shows where the learner stands now. */
  refresh(): Promise<void>;
  /** Shows a PDF above the screen. */
  showPdf(address: string, name?: string): void;
  /** Shows points and badges that the learner has just earned. */
  showPointPopup(): Promise<void>;
}
