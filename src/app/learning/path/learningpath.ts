/** "VORODEING" is a course, "TMS" a classroom training, "LIBRARY" a document. Letter case varies. */
export type LPStepType =
  'VORODEING' | 'ASSESSMENT' | 'TMS' | 'LIBRARY' | 'SURVEY' | 'ASSIGNMENT' | 'LEARNINGPATH';

export interface LPRatingOption {
  readonly RatingOptionID: number;
  readonly RatingOptionValue: string;
  readonly RatingOptionSequence: number;
}

/** A path in the learner's list. */
export interface LearningPathListItem {
  readonly REF_LP_ID: number;
  readonly LearningPath_Name: string;
  readonly Description: string;
  /** Absent counts as "not started". */
  readonly Status?: string;
  /** "equivalent completed", in any case, counts as completed. */
  readonly EquivalentStatus: string;
  readonly percentage: number | string;
  /** Date and time with a "T" between them; "NA" when the path does not expire. */
  readonly ExpiryDate: string;
  readonly DueDateTime: string;
  readonly ExtraDetails: readonly { readonly LabelName: string; readonly ExtraValue: string }[];
  /** "NO" for a path of the catalogue that the learner has not joined. */
  readonly IsEnrolled: string;
  readonly isCertificate: boolean;
  /** "" or "NA" while the path is not completed. */
  readonly CompletionDate: string;
  readonly Rating: number | null;
  readonly RatingOption: readonly LPRatingOption[];
  readonly thumbnailURL: string;
}

/** A step, with the fields of its path on every row. */
export interface LearningPathStep {
  readonly REF_LP_ID: number;
  readonly LearningPath_Name: string;
  readonly Description: string;
  readonly Percentage: number;
  readonly Rating: number | null;
  readonly RatingOption: readonly LPRatingOption[];
  /** "1900-01-01", "NA" and "" mean that the path does not expire. */
  readonly ExpiryDate: string;
  readonly DueDateTime: string;
  /** Without "YES" here or in `IsManagerApprove` the progress counts as 0. */
  readonly IsEnrolled: string;
  readonly IsManagerApprove: string;
  readonly EquivalentStatus: string;
  readonly Ref_FF_ID: number;
  readonly CompletionDate: string;
  readonly LP_STEP: string;
  /** From 1. */
  readonly LP_STEP_NO: number;
  /** The status that opens the next step; of a classroom step the attendance that does, of a path its percentage. */
  readonly CONDITION: string | number;
  /** Id of the step's course or assessment, and of its topic. */
  readonly LP_COURSEID: number;
  readonly LP_CATEGORYID: number;
  readonly LP_BATCHID: number;
  readonly ISCERTIFICATE: number;
  /** JSON text of a list of `LPStepDetail`. */
  readonly StepDetails: string;
  /** Added by the client. */
  readonly StepName?: string;
}

/** What a step is about. Which fields are there depends on the step's type. */
export interface LPStepDetail {
  readonly CourseID?: number;
  readonly Course_Status?: string;
  readonly CourseCompletion_Date?: string;
  readonly FeedBack?: string;
  readonly Ref_Assestment_ID?: number;
  readonly Assessment_Status?: string;
  readonly Assesment_Date?: string;
  readonly Attended?: number | string;
  readonly TrainingClosureDate?: string;
  /** Either spelling comes. */
  readonly Availibility?: string;
  readonly Availability?: string;
}

/** A path with all its steps in one record. */
export interface MasterLearningPath {
  readonly Ref_LearningPath_ID: number;
  readonly LearningPathName: string;
  readonly Description: string;
  readonly Rating: number | null;
  readonly RatingOption: readonly (LPRatingOption & { readonly RatingID?: number })[];
  readonly ExpiryDate: string;
  /** Anything but "NO" means expired. */
  readonly IsExpired: string;
  readonly TemplateFileUrl: string;
  readonly CompletionDate: string | null;
  readonly DocumentUrl: readonly LPReferenceDocument[];
  readonly IsEnrolled: string;
  readonly IsManagerApprove: string;
  readonly Percentage: number;
  /** The feedback form about the path, where the organisation has one. */
  readonly Ref_FF_ID?: number;
  readonly DueDateTime?: string;
  readonly IsCertificate: number;
  readonly StepDetails: readonly MasterLPStep[];
}

export interface MasterLPStep {
  readonly Step: string;
  readonly StepNo: number;
  readonly ModuleID: number;
  readonly ModuleName: string;
  readonly ModuleDescription: string;
  readonly ModuleType: string;
  readonly ModuleStatus: string;
  /** Of a nested path its progress. */
  readonly ModuleScore: number | string;
  /** A status text; a number for a nested path. */
  readonly Condition: string | number;
  readonly FeedBack: string;
  /** "LAUNCH", "LOCKED" or "EXPIRED", in any case. */
  readonly Availability: string;
  /** "NA" when the step does not expire. */
  readonly ModuleExpiry: string;
  readonly skip_If_Expire: boolean;
  readonly skip_If_Locked: boolean;
  /** Minutes; seconds when `ModuleTimeBase` is "fixed". */
  readonly ModuleDuration: number;
  readonly ModuleTimeBase: string;
  readonly ModuleLaunchUrl: string;
  readonly ModuleStartFile: string;
  /** "-" when there is no package. */
  readonly ModuleDownloadUrl: string;
  readonly ModuleOrientations: string;
  readonly ModuleLaunchWidth: number;
  readonly ModuleLaunchHeight: number;
  readonly ModuleTopicID: number;
  readonly ModuleRatingID: number;
  /** "2/5": two of five are done; "-" when nothing is counted. */
  readonly StageCompleted: string;
  readonly ThumbnailUrl: string;
  readonly StepNotStartedImage?: string;
  readonly StepInProgressImage?: string;
  readonly StepCompletedImage?: string;
  readonly StepObjectCode: string;
  readonly IsTimedStep: boolean;
  readonly IsTemporaryLock: boolean;
  readonly IsMobileCompatible: boolean;
  readonly FeedBackID: number;
  readonly IsMandatory: boolean;
  /** "NA" while the step is not completed. */
  readonly CompletionDate: string;
  readonly IsCertificate: boolean;
  readonly SessionTimeSendByCourse?: string;
  readonly LaunchInNewWindow?: boolean | number | string;
  readonly LastAccessedDate?: string;
}

export interface LPReferenceDocument {
  readonly StepNo: number;
  /** 0 for a web link. */
  readonly DocumentID: number;
  /** A path is relative to the tenant's address. */
  readonly DocumentUrl: string;
  readonly ModuleID: number;
  readonly Ref_LearningPath_ID: number;
}

/** What a course that is a game keeps on the server; a missing value is sent as "". */
export interface GameDataRecord {
  readonly DomainID: string;
  /** The course's id. */
  readonly GameID: string;
  readonly GameStatus: string;
  readonly GameScore: string;
  readonly QuizData: string;
  readonly TotalAccessTime: string;
  readonly LastAccessedDate: string;
}

export interface LPCertificateRow {
  /** The path's id. */
  readonly ref_Course_id: number;
  /** Full, or relative to the tenant's address. */
  readonly CertificateUrl: string;
}
