import type { Id } from '../courses/course';

/** The assessments of a learner or of the catalogue, and the topics that they lie in. */
export interface AssessmentData {
  readonly topics: readonly AssessmentTopicRow[];
  readonly assessmentList: readonly AssessmentRow[];
}

/** Any field but the identifiers may be missing. */
export interface AssessmentTopicRow {
  readonly Topic_ID: Id;
  readonly Topic_Name?: string;
  /** May hold markup. */
  readonly Topic_Description?: string;
  readonly Topic_image?: string;
  /** 0 for a top-level topic. */
  readonly ParentID?: Id;
  /** 1 when the topic has subtopics. */
  readonly IsParent?: Id;
  /** 1 when the topic itself holds assessments. */
  readonly IsContentAvailable?: Id;
  readonly courseCreateDate?: string;
}

/** An assessment and the learner's result in it. Any field but the identifiers may be missing. */
export interface AssessmentRow {
  readonly id: Id;
  readonly Topic_ID: Id;
  readonly name?: string;
  /** May hold markup. */
  readonly description?: string;
  /** "Not Started", "Failed", "Passed", "Equivalent Completed", "Under evaluation" or "Not Declared". */
  readonly status?: string;
  /** "Launch", "Expired" or "Locked". */
  readonly availability?: string;
  readonly isMandatory?: boolean | number;
  /** "YES" or "NO" in the catalogue. */
  readonly IsEnrolled?: string;
  /** Of one that has to be bought, as courses have it. */
  readonly price?: string;
  /** The `type` that its quiz is played with. */
  readonly type?: string;
  readonly startDate?: string;
  readonly thumbnailURL?: string;
  readonly downloadURL?: string;
  /** "completed" when the result has been reviewed. */
  readonly reviewStatus?: string;
  /** "Immediate" or "Delayed". */
  readonly displayResultType?: string;
  readonly ResultDateAndtime?: string;
  readonly TimeBaseAssessment?: string;
  /** In seconds. */
  readonly duration?: number;
  /** Separated by commas. */
  readonly LearningPathIDs?: string;
  /** Of the result. */
  readonly Date?: string;
  readonly percentage?: Id;
  /** "-" when the learner gave none. */
  readonly expiry_Comment?: string;
  /** "1" when the assessment issues a certificate. */
  readonly certificate?: Id;
  /** Handed in here, and not yet at the server: it says nothing of this. */
  readonly isWaiting?: boolean;
}
