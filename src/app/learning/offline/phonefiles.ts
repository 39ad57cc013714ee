import type { ScormInitializeReply } from '../../../scorm/attempt';
import { type Id, sameId, type VorodeCourse, type VorodeTopic } from '../courses/course';
import type { GameDataRecord, MasterLearningPath, MasterLPStep } from '../path/learningpath';
import type { RowsPlace } from './phonerows';

/** The lists that a phone keeps for all its learners. Names of files and fields are those of apps already out there. */

export const COURSE_FILE = 'courseList.json';

export const TOPICS: RowsPlace<VorodeTopic> = { file: COURSE_FILE, member: 'topics', key: ['Topic_ID'] };

export const COURSES: RowsPlace<VorodeCourse> = {
  file: COURSE_FILE,
  member: 'courses',
  // A course may stand in several topics.
  key: ['id', 'topicId'],
  learnersOwn: [
    'courseStatus',
    'Score',
    'lastAccessedDate',
    'TotalAccessTime',
    'CurrentSessionTime',
    'Status',
    'AccessedTime',
  ],
};

/** When a learner's list last took over what the server had, in UTC. */
export interface MergeTime {
  /** MM/DD/YYYY HH:MM */
  readonly LastSyncData: string;
}

export const MERGE_TIMES: RowsPlace<MergeTime> = { file: COURSE_FILE, member: 'merges', key: [] };

/** Where a learner stands in a SCORM course, as the course reads and writes it. */
export type ScormTableRow = {
  readonly courseID: Id;
  readonly userID?: Id;
  readonly courseName?: string;
  readonly scormItemID?: Id;
  readonly communicationID?: Id;
  readonly cmiID?: Id;
  readonly LessonStatus?: string;
  readonly LessonLocation?: string;
  readonly SuspendData?: string;
  readonly RawScore?: Id;
  /** Of the last session. */
  readonly SessionTime?: string;
  readonly TotalTime?: string;
  readonly ExitType?: string;
  readonly LastAccessed_Date?: string;
  readonly IsSyn?: string;
};

export const ATTEMPTS: RowsPlace<ScormTableRow> = {
  file: 'scormTable.json',
  key: ['courseID'],
  user: 'userID',
  domain: null,
  learnersOwn: [
    'LessonStatus',
    'LessonLocation',
    'SuspendData',
    'RawScore',
    'SessionTime',
    'TotalTime',
    'ExitType',
    'LastAccessed_Date',
  ],
};

/** What a learner has reached in a course. */
export type UserCourseStatusRow = {
  readonly CourseID: Id;
  readonly UserID?: Id;
  readonly DomainID?: Id;
  readonly Course_Status?: string;
  readonly Assessment_Status?: string;
  readonly AssessmentAttempts?: Id;
  readonly RawScore?: Id;
  readonly Suspend_Data?: string;
  readonly TotalTime?: string;
  readonly LastAccessed_Date?: string;
  readonly CourseCompletion_Date?: string;
  readonly IsSyn?: string;
};

export const STATUSES: RowsPlace<UserCourseStatusRow> = {
  file: 'UserCourseStatusDetails.json',
  key: ['CourseID'],
  user: 'UserID',
  domain: 'DomainID',
};

/** The same of one session. */
export type UserCourseStatusHistoryRow = UserCourseStatusRow & {
  readonly Ref_UserCSDetails_ID: number;
  /** What the course has set beside its status: answers, objectives, comments. They travel by themselves. */
  readonly answers?: Readonly<Record<string, string>>;
  /** The attempt in which they travel, once the server has opened it. */
  readonly opened?: ScormInitializeReply;
};

export const SESSIONS: RowsPlace<UserCourseStatusHistoryRow> = {
  file: 'UserCourseStatusDetailsHistory.json',
  key: ['Ref_UserCSDetails_ID'],
  user: 'UserID',
  domain: 'DomainID',
  // Nothing of a session changes once it is over.
  learnersOwn: [],
  travelsApart: 'answers',
};

interface Kept {
  readonly Ref_UserId?: Id;
  readonly Ref_Domain_ID?: Id;
  readonly IsSyn?: string;
  readonly Active?: string;
}

/** What the phone knows of the copy that it has downloaded. */
export interface PhoneCopy {
  /** The package's folder below the app's own. */
  readonly localPath?: string;
  readonly fileName?: string;
  readonly dUrl?: string;
  /** What is opened: the folder of a package, else the file. Older apps wrote the device's full address. */
  readonly newUpdatedPath?: string;
}

export interface PhonePath extends MasterLearningPath, Kept {}

export const PATHS: RowsPlace<PhonePath> = {
  file: 'LPWithCourseDetails.json',
  key: ['Ref_LearningPath_ID'],
  // Only its steps wait; the mark on the path says so.
  learnersOwn: [],
};

export interface PhoneStep extends MasterLPStep, Kept, PhoneCopy {
  readonly Ref_LearningPath_ID: Id;
  readonly ModuleUpdatedDate?: string;
  /** "0", "pending" or "1". */
  readonly IsDownloadedOffline?: string;
  readonly IsDownloaded?: string;
  readonly student_name?: string;
  readonly ScormItemId?: string;
  /** As the server wants it back; `LastAccessedDate` is for the learner. */
  readonly lastAccessedDate?: string;
  readonly TotalAccessTime?: string;
  readonly CurrentSessionTime?: string;
  readonly Status?: string;
  readonly AccessedTime?: string;
}

export const STEPS: RowsPlace<PhoneStep> = {
  file: 'LPWithCourseDetails.json',
  within: { member: 'StepDetails', by: 'Ref_LearningPath_ID' },
  // One course may be two steps of a path.
  key: ['Ref_LearningPath_ID', 'ModuleID', 'StepNo'],
  learnersOwn: [
    'ModuleStatus',
    'ModuleScore',
    'LastAccessedDate',
    'CompletionDate',
    'lastAccessedDate',
    'TotalAccessTime',
    'CurrentSessionTime',
    'Status',
    'AccessedTime',
  ],
};

/** Steps of other kinds have numbers of their own. */
export const isStepOf =
  (courseId: Id) =>
  ({ ModuleID, Step = '' }: PhoneStep): boolean =>
    sameId(ModuleID, courseId) && Step.toUpperCase() === 'VORODEING';

/** A learning path is to hear that a step was opened or completed. */
export interface LPStatusAction {
  readonly Ref_Domain_ID?: Id;
  readonly Ref_UserId?: Id;
  readonly Ref_LP_ID: Id;
  readonly Action: 'LastAccessedDate' | 'Percentage';
  readonly ModuleName: string;
  readonly Module_ID: Id;
}

export const PATH_REPORTS: RowsPlace<LPStatusAction> = {
  file: 'OffileStorvOrodeingpathIDStatus.json',
  key: ['Ref_LP_ID', 'Action', 'Module_ID'],
  isQueue: true,
};

/** Results of courses that are games, for the server … */
export interface GameResult extends Omit<GameDataRecord, 'DomainID'> {
  readonly DomainID?: Id;
  readonly Ref_UserId?: Id;
  readonly IsSyn?: '0';
}

export const GAME_RESULTS: RowsPlace<GameResult> = {
  file: 'savedGameData.json',
  key: ['GameID'],
  domain: 'DomainID',
  isQueue: true,
};

/** … and for the game itself, which asks where the learner stopped. */
export interface GameState extends Partial<GameDataRecord> {
  readonly courseID: Id;
}

export const GAME_STATES: RowsPlace<GameState> = { file: 'GameData.json', key: ['courseID'] };

/** A document of the library. */
export interface PhoneDocument extends Kept, PhoneCopy {
  readonly id: Id;
  readonly name: string;
  /** "zip", "pdf", "mp4" and so on. */
  readonly type: string;
  /** Without a scheme; may hold backslashes. */
  readonly downloadurl: string;
  readonly Topic_ID: Id;
  /** DD/MM/YYYY */
  readonly LastVersionDate?: string;
  readonly version?: Id;
  readonly createdAt?: string;
  readonly documentSize?: Id;
  /** Views by all learners. */
  readonly DownloadCount?: number;
  /** 1 once this learner has viewed it. */
  readonly IsDownloaded?: Id;
  /** Whether a phone may keep it, and whether it may hand it to other apps. */
  readonly IsDownloadable?: boolean;
  readonly SaveAs?: boolean;
  readonly rating?: number;
  readonly AVGRating?: Id;
  readonly AvgRating?: unknown;
  readonly RatingOption?: VorodeCourse['RatingOption'];
  /** "0", "pending" or "1". */
  readonly IsDownloadedOffline?: string;
  /** The files of an unpacked zip, by name and by path below the app's folder. */
  readonly unzipContent?: readonly { readonly name: string; readonly nativeURL: string }[];
}

export const DOCUMENTS: RowsPlace<PhoneDocument> = {
  file: 'libraryList.json',
  member: 'documentList',
  key: ['id'],
};

export const DOCUMENT_TOPICS: RowsPlace<VorodeTopic> = {
  file: 'libraryList.json',
  member: 'topicList',
  key: ['Topic_ID'],
};

/** Points that the server is to count. */
export interface PointsTableRow {
  readonly Ref_User_ID?: Id;
  readonly Ref_Domain_ID?: Id;
  readonly Ref_Module_ID: number;
  readonly ModuleType: string;
  readonly ModuleStatus: string;
  readonly CREATED_DATETIME: string;
  readonly IsSyn: '0';
}

export const POINTS: RowsPlace<PointsTableRow> = {
  file: 'PointsTableList.json',
  key: ['Ref_Module_ID', 'CREATED_DATETIME'],
  user: 'Ref_User_ID',
  isQueue: true,
};

/** Documents that were read on the phone. */
export const VIEWS: RowsPlace<{ readonly documentId: Id }> = {
  file: 'documentViews.json',
  key: ['documentId'],
  isQueue: true,
};
