import { queryOf } from '../../api/queryof';
import type { Id } from './course';

/** The learner's own courses with their topics. */
export const ownCourses = (domainID: Id): string => `v1/courses/CourseListWithTopic${queryOf({ domainID })}`;

export interface ScormInitializeRequest {
  readonly studentId: number;
  readonly domainID: number;
  readonly courseId: number;
}

export interface ScormParameterRequest {
  readonly domainid: number;
  readonly communicationid: number;
  /** For example "cmi.core.lesson_status". */
  readonly parameter: string;
  readonly value: string;
  readonly interactionid: '';
}

export interface CourseStatusRequest {
  readonly DomainID: number;
  readonly CourseID: number;
  readonly Course_Status: string;
  /** Local date and time without commas, taken when the course's screen opened. */
  readonly LastAccessedDate: string;
  /** HH:MM:SS */
  readonly TotalAccessTime: string;
  /** HH:MM:SS */
  readonly CurrentSessionTime: string;
}

export interface CourseLaunchStatusRequest {
  readonly DomainID: number;
  readonly CourseID: number;
  readonly Status: 'InProgress';
  /** As `LastAccessedDate` above. */
  readonly AccessedTime: string;
}

export interface CertificateRequest {
  readonly DomainID: number;
  /** 0 when a certificate is only viewed. */
  readonly ModuleID: number;
  /** "LMS" for a course. */
  readonly ModuleType: string;
  readonly ModuleName: string;
  readonly ModuleDate: string;
  readonly ModuleScore: string;
  readonly UserName: string;
  readonly ThirdParty: string;
  readonly CouponCode: '';
  readonly UserCertificateCode: '';
}

export interface ErrorMailRequest {
  readonly domainID: number;
  readonly subject: string;
  readonly messageDescription: string;
  readonly domainAbbrevation: string;
  readonly moduleName: string;
  readonly logType: string;
  readonly errorSeverity: string;
}

/** What the learner last did in a course. */
export interface ObjectLastActionRow {
  readonly LinkObjectStatus: string;
  readonly ObjectStatus: string;
  readonly ObjectAvailibility: string;
  readonly ObjectCompletionDate: string;
  readonly ObjectLastAccessedDate: string;
  readonly ObjectScore: string;
  readonly ObjectTotalAccessTime: string;
  readonly ObjectFeedbackStatus: string;
}

/** Another item of the same topic. Two spellings are in use; the first one wins. */
export interface RelatedItem {
  readonly id?: Id;
  readonly objectID?: Id;
  readonly topicId?: Id;
  readonly topicID?: Id;
  readonly type?: string;
  readonly objectType?: string;
  readonly isEnrolled?: Id | boolean;
  readonly name?: string;
  readonly thumbnailURL?: string;
  readonly status?: string;
}
