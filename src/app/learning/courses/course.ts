import { rowsOf, withoutNulls } from '../../model/rowsof';

export { rowsOf };

/** Identifiers come as numbers from the server and as text from addresses: compare them with `sameId`. */
export type Id = number | string;

/** A topic holds courses or further topics. */
export interface VorodeTopic {
  readonly Topic_ID: Id;
  readonly Topic_Name?: string;
  /** May hold markup. */
  readonly Topic_Description?: string;
  /** 0 for a top-level topic. */
  readonly ParentID?: Id;
  /** 0 for a topic without sub-topics; only the catalogue's topic list fills it reliably. */
  readonly IsParent?: Id;
  /** 1 when the topic itself holds courses. */
  readonly IsContentAvailable?: Id;
  readonly Topic_image?: string;
}

/** A course as the server describes it to one learner. Any field but the identifiers may be missing. */
export interface VorodeCourse {
  readonly id: Id;
  readonly topicId: Id;
  readonly name?: string;
  readonly type?: string;
  /** May hold markup. */
  readonly longDescription?: string;
  readonly thumbnailURL?: string;
  readonly providerName?: string;
  readonly authorName?: string;
  readonly price?: string;

  /** See `coursestatus.ts`. */
  readonly courseStatus?: string;
  /** "Beginner", "Intermediate" or "Advanced". */
  readonly courseLevel?: string;
  /** 1 or 0. */
  readonly courseMandatory?: Id | boolean;
  /** "yes" in any letter case. */
  readonly IsCourseExpired?: string;
  /** DD/MM/YYYY. A course without one is not shown. */
  readonly courseStartDate?: string | null;
  readonly courseUpdatedDate?: string;
  readonly DueDateTime?: string;
  readonly CourseExpiredOn?: string;
  /** The newest assignment has the lowest. */
  readonly AssignmentOrder?: number;
  /** "NO" for a catalogue course that the learner has not joined. */
  readonly IsEnrolled?: string;
  /** "ViewCart" once the course is in the learner's cart. */
  readonly AddToCart?: string;
  /** Separated by commas. */
  readonly LearningPathIDs?: string;

  readonly launchURL?: string;
  readonly courseStartFile?: string;
  readonly downloadURL?: string;
  readonly assessmentDownloadURL?: string;
  readonly pre_assessmentLaunchURL?: string;
  readonly post_assessmentLaunchURL?: string;
  /** In minutes. */
  readonly Course_Time?: number;
  /** In pixels. */
  readonly Course_Width?: number;
  readonly Course_Height?: number;
  readonly CourseOrientations?: string;
  /** False plays the course inside its details page. */
  readonly isLaunchInNewWindow?: boolean;
  readonly SessionTimeSendByCourse?: string;

  readonly Score?: Id;
  readonly CourseCompletionDate?: string;
  readonly lastAccessedDate?: string;
  readonly Total_AccessTime?: string;
  readonly Availibility?: string;
  readonly feedback_Form?: string;
  readonly FF_ID?: number;
  readonly IsCertificate?: boolean;
  readonly certificateURL?: string;

  readonly assessmentStatus?: string;
  readonly assessmentAttempts?: number;
  readonly assessmentAttemptsToLock?: number;
  readonly Pre_Assestment_ID?: Id;
  readonly PreAssessmentName?: string;
  readonly PreAssessmentstatus?: string;
  readonly PreAssess_Availibility?: string;
  readonly PreAssessmentNoOfAttempts?: Id;
  readonly PreAssessmentyourhighscore?: Id;
  readonly Pre_ScoreDisplay_Text?: string;
  readonly Post_Assestment_ID?: Id;
  readonly PostAssessmentName?: string;
  readonly PostAssessmentStatus?: string;
  readonly PostAssess_Availibility?: string;
  readonly PostAssessmentNoOfAttempts?: Id;
  readonly PostAssessmentYourHighScore?: Id;
  readonly Post_ScoreDisplay_Text?: string;
  readonly PostAssessmentPassingScore?: Id;

  readonly RatingOption?: readonly RatingOption[];
  readonly avgRating?: Id;
  /** The learner's own stars. */
  readonly rating?: number;
  readonly allRatings?: RatingCounts;

  // Only in the phone's course file.
  readonly Active?: string;
  readonly Ref_UserId?: string;
  readonly Ref_Domain_ID?: string;
  readonly IsDownloaded?: string;
  readonly newUpdatedPath?: string;
  readonly localPath?: string;
  readonly fileName?: string;
  readonly dUrl?: string;
  readonly IsSyn?: string;
  /** "InProgress" while the server has not heard of the launch at `AccessedTime`. */
  readonly Status?: string;
  readonly AccessedTime?: string;
  readonly TotalAccessTime?: string;
  readonly CurrentSessionTime?: string;
  readonly updatedPersentage?: boolean;
  readonly student_name?: string;
  readonly ScormItemId?: string;
}

export interface RatingOption {
  readonly RatingOptionID: number;
  readonly RatingOptionValue: string;
  readonly RatingOptionSequence: number;
}

export interface RatingCounts {
  readonly courseID: Id;
  readonly rating_5: number;
  readonly rating_4: number;
  readonly rating_3: number;
  readonly rating_2: number;
  readonly rating_1: number;
}

/** One competency that a course teaches, in the reply for that course. */
export interface CourseCompetencyRow {
  readonly CompetencyType: string;
  readonly CompetencyName: string;
  readonly ProficiencyName: string;
  readonly Color: string;
}

/** One competency of one course, in the list for all courses. */
export interface ObjectCompetencyRow {
  /** The course. */
  readonly ObjectID: Id;
  readonly Color: string;
  readonly CompetencyType: string;
}

/** Every reply about courses has this shape. */
export interface CoursePayload {
  readonly topics: readonly VorodeTopic[];
  readonly courses: readonly VorodeCourse[];
  readonly competency?: readonly CourseCompetencyRow[];
}

export function sameId(one: unknown, other: unknown): boolean {
  return String(one) === String(other);
}

/** Of a course's learning paths: "21, 22", and "null" where there are none. */
export const idsIn = (text: Id | null | undefined): string[] => String(text).match(/\d+/g) ?? [];

/** For fields of replies, which may be missing, null or of another type. */
export function lowerCase(text: unknown): string {
  return String(text ?? '').toLowerCase();
}

export function isCourseExpired({ IsCourseExpired }: VorodeCourse): boolean {
  return lowerCase(IsCourseExpired) === 'yes';
}

/** The pattern, from 1 to 6, that stands for a course without a picture: the same one on every screen. */
export function patternOf(id: Id): number {
  return (Number(id) % 6 || 0) + 1;
}

/**
 * Courses ready to be shown: without those that have no start date, and with the organisation's protocol in front of
 * addresses that come without one.
 */
export function preparedCourses(courses: unknown, protocol: string): VorodeCourse[] {
  const complete = (address?: string) =>
    !address || address === '-' || /^[a-z]+:/i.test(address) ? address : protocol + address;
  return rowsOf<VorodeCourse>(courses)
    .filter(({ courseStartDate }) => courseStartDate)
    .map(withoutNulls)
    .map((course) => ({
      ...course,
      downloadURL: complete(course.downloadURL),
      assessmentDownloadURL: complete(course.assessmentDownloadURL),
      pre_assessmentLaunchURL: complete(course.pre_assessmentLaunchURL),
      post_assessmentLaunchURL: complete(course.post_assessmentLaunchURL),
    }));
}
