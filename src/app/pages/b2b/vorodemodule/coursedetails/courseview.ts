import type { CertificateFields } from '../../../../learning/coursecertificate';
import {
  type CourseCompetencyRow,
  isCourseExpired,
  patternOf,
  type VorodeCourse,
} from '../../../../learning/courses/course';
import { chipOf, isCourseDone, picturedAs, themeClassOf } from '../../../../learning/courses/coursestatus';
import { readDate, shownDay, shownDuration, shownMoment } from '../../../../learning/dates';
import type { ObjectLastActionRow } from '../../../../learning/courses/requests';
import { withoutNulls } from '../../../../model/rowsof';

/** What a course teaches of one competency. */
export interface CompetencyGroup {
  readonly CompetencyType: string;
  readonly CompetencyName: string;
  readonly Color: string;
  readonly ProficiencyName: readonly string[];
}

/** Translation keys. */
const LEVELS: Readonly<Record<string, string | undefined>> = {
  Beginner: 'BEGINEER',
  Intermediate: 'INTERMEDIATE',
  Advanced: 'ADVANCED',
};

/** What the main button does, as a translation key; "" where the course cannot be opened. */
type WayIn = 'JOINCOURSE' | 'STARTCOURSE' | 'CONTINUECOURSE' | 'OPENCOURSEAGAIN' | 'OPENSLATER' | '';

/** A course as the screen shows it. `asLeft` says where the learner stands, who may be ahead of the server. */
export function viewOf(course: VorodeCourse, language: string, asLeft = course) {
  const isExpired = isCourseExpired(course);
  return {
    course,
    pattern: patternOf(course.id),
    chip: chipOf(asLeft),
    themeClass: themeClassOf(course.courseStatus),
    /** Learners need not know the standard. */
    type: course.type === 'SCORM Course' ? 'Interactive Course' : (course.type ?? ''),
    level: LEVELS[course.courseLevel ?? ''] ?? course.courseLevel ?? '',
    starts: shownDay(course.courseStartDate, language),
    due: shownDay(course.DueDateTime, language),
    isExpired,
    wayIn: wayInto(asLeft, isExpired),
    hasCertificate: !!course.IsCertificate,
    isDone: isCourseDone(course),
    facts: [
      { name: 'LASTOPENED', value: shownMoment(course.lastAccessedDate, language) },
      { name: 'TIMESPENT', value: shownDuration(course.Total_AccessTime, language) },
      { name: 'SCORE', value: scoreOf(course) },
      { name: 'COMPLETEDON', value: shownDay(course.CourseCompletionDate, language) },
    ].filter(({ value }) => value),
  };
}

/** Courses without one have "-" or "null". */
const scoreOf = ({ Score }: VorodeCourse): string => (/\d/.test(`${Score}`) ? `${Score}` : '');

/** Whether there is something to download; links and films of video sites have "-". */
export const hasPackage = ({ downloadURL }: VorodeCourse): boolean => !!downloadURL && downloadURL !== '-';

function wayInto(course: VorodeCourse, isExpired: boolean): WayIn {
  if (isExpired) return '';
  if (course.IsEnrolled === 'NO') return 'JOINCOURSE';
  if (isFutureDate(course)) return 'OPENSLATER';
  if (isCourseDone(course)) return 'OPENCOURSEAGAIN';
  return picturedAs(course.courseStatus) === 'not-started' ? 'STARTCOURSE' : 'CONTINUECOURSE';
}

/** The course after the learner has worked in it: what the server says of that counts. */
export const afterAction = (course: VorodeCourse, action: ObjectLastActionRow): VorodeCourse => ({
  ...course,
  ...withoutNulls({
    assessmentStatus: action.LinkObjectStatus,
    courseStatus: action.ObjectStatus,
    Availibility: action.ObjectAvailibility,
    CourseCompletionDate: action.ObjectCompletionDate,
    lastAccessedDate: action.ObjectLastAccessedDate,
    Score: action.ObjectScore,
    Total_AccessTime: action.ObjectTotalAccessTime,
    feedback_Form: action.ObjectFeedbackStatus,
  }),
});

export function competencyGroups(rows: readonly CourseCompetencyRow[]): CompetencyGroup[] {
  const groups = new Map<string, CompetencyGroup>();
  for (const { CompetencyType, CompetencyName, Color, ProficiencyName } of rows) {
    const key = `${CompetencyType}\n${CompetencyName}`;
    const levels = groups.get(key)?.ProficiencyName ?? [];
    const group = groups.get(key) ?? { CompetencyType, CompetencyName, Color };
    groups.set(key, { ...group, ProficiencyName: [...levels, ProficiencyName] });
  }
  return [...groups.values()];
}

/** Whether the course begins on a later day than today. It opens with the day, whatever time the server adds. */
export function isFutureDate({ courseStartDate }: VorodeCourse, now = new Date()): boolean {
  const start = readDate(courseStartDate);
  return !!start && start.setHours(0, 0) > now.getTime();
}

/** What the certificate says. Where the server grades a final test, that test's pass mark stands for the score. */
export function certificateFields(course: VorodeCourse, isPhoneList: boolean): CertificateFields {
  const { name = '', CourseCompletionDate = '', PostAssessmentPassingScore } = course;
  const passMark = isPhoneList ? 0 : Number(PostAssessmentPassingScore);
  return {
    ModuleName: name,
    ModuleDate: CourseCompletionDate,
    ModuleScore: passMark > 0 ? String(passMark) : scoreOf(course),
  };
}
