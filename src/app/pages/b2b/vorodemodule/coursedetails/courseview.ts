import type { RatingSummaryRow } from '../../feedbackmodule/services/rating';
import { type CourseCompetencyRow, isCourseExpired, patternOf, type VorodeCourse } from '../model/course';
import { chipOf, isDone, picturedAs } from '../model/coursestatus';
import type { ObjectLastActionRow } from '../model/requests';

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

/** A course as the screen shows it. */
export function viewOf(course: VorodeCourse, language: string) {
  const isExpired = isCourseExpired(course);
  return {
    course,
    pattern: patternOf(course.id),
    chip: chipOf(course),
    /** Learners need not know the standard. */
    type: course.type === 'SCORM Course' ? 'Interactive Course' : (course.type ?? ''),
    level: LEVELS[course.courseLevel ?? ''] ?? course.courseLevel ?? '',
    starts: shownDay(course.courseStartDate, language),
    due: shownDay(course.DueDateTime, language),
    isExpired,
    wayIn: wayInto(course, isExpired),
    hasCertificate: !!course.IsCertificate,
    isDone: isCourseDone(course),
    facts: [
      { name: 'LASTOPENED', value: shownMoment(course.lastAccessedDate, language) },
      { name: 'TIMESPENT', value: shownDuration(course.Total_AccessTime, language) },
      {
        name: 'SCORE',
        value: ['', '-', 'undefined'].includes(String(course.Score)) ? '' : String(course.Score),
      },
      { name: 'COMPLETEDON', value: shownDay(course.CourseCompletionDate, language) },
    ].filter(({ value }) => value),
  };
}

function wayInto(course: VorodeCourse, isExpired: boolean): WayIn {
  if (isExpired) return '';
  if (course.IsEnrolled === 'NO') return 'JOINCOURSE';
  if (isFutureDate(course)) return 'OPENSLATER';
  if (isCourseDone(course)) return 'OPENCOURSEAGAIN';
  return picturedAs(course.courseStatus) === 'not-started' ? 'STARTCOURSE' : 'CONTINUECOURSE';
}

/** The course after the learner has worked in it. */
export const afterAction = (course: VorodeCourse, action: ObjectLastActionRow): VorodeCourse => ({
  ...course,
  assessmentStatus: action.LinkObjectStatus,
  courseStatus: action.ObjectStatus,
  Availibility: action.ObjectAvailibility,
  CourseCompletionDate: action.ObjectCompletionDate,
  lastAccessedDate: action.ObjectLastAccessedDate,
  Score: action.ObjectScore,
  Total_AccessTime: action.ObjectTotalAccessTime,
  feedback_Form: action.ObjectFeedbackStatus,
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

/** From five stars down to one. */
export function ratingPopover({ allRatings, avgRating = 0 }: VorodeCourse): RatingSummaryRow[] {
  return ([5, 4, 3, 2, 1] as const).map((Rating) => ({
    Rating,
    Counts: Number(allRatings?.[`rating_${Rating}`]) || 0,
    AVGRating: avgRating,
  }));
}

export const isCourseDone = ({ courseStatus }: VorodeCourse): boolean => isDone(courseStatus);

export const isPreAssessmentDone = ({ PreAssessmentName, PreAssessmentstatus }: VorodeCourse): boolean =>
  isTestDone(PreAssessmentName, PreAssessmentstatus);

export const isPostAssessmentDone = ({ PostAssessmentName, PostAssessmentStatus }: VorodeCourse): boolean =>
  isTestDone(PostAssessmentName, PostAssessmentStatus);

/** The course and its tests: only then can it be rated. */
export const isAllDone = (course: VorodeCourse): boolean =>
  isPreAssessmentDone(course) && isCourseDone(course) && isPostAssessmentDone(course);

/** Whether the course begins on a later day than today. */
export function isFutureDate({ courseStartDate }: VorodeCourse, now = new Date()): boolean {
  const start = readDate(courseStartDate);
  return !!start && start > now;
}

export interface CertificateFields {
  readonly ModuleName: string;
  readonly ModuleDate: string;
  readonly ModuleScore: string;
}

/** What the certificate says. Where the server grades a final test, that test's pass mark stands for the score. */
export function certificateFields(course: VorodeCourse, isPhoneList: boolean): CertificateFields {
  const { name = '', CourseCompletionDate = '', Score = '0', PostAssessmentPassingScore } = course;
  const passMark = isPhoneList ? 0 : Number(PostAssessmentPassingScore);
  return {
    ModuleName: name,
    ModuleDate: CourseCompletionDate,
    ModuleScore: passMark > 0 ? String(passMark) : Score === '-' ? '0' : String(Score),
  };
}

/**
 * Reads DD/MM/YYYY, with or without "04:40 PM" behind it, and the day of YYYY-MM-DD, in the learner's time zone. The year
 * 1900 stands for no date.
 */
export function readDate(text: string | null | undefined): Date | undefined {
  const dayFirst = (text ?? '').replace(/^(\d{4})-(\d\d)-(\d\d).*/, '$3/$2/$1');
  const parts = /^(\d{1,2})\/(\d{1,2})\/(\d{4})(?:\s+(\d{1,2}):(\d{2})\s*([ap]m)?)?/i.exec(dayFirst);
  if (!parts || parts[3] === '1900') return undefined;
  const [day, month, year, hour = 0, minute = 0] = parts.slice(1, 6).map((part) => Number(part ?? 0));
  const half = parts[6]?.toLowerCase();
  return new Date(year, month - 1, day, half ? (hour % 12) + (half === 'pm' ? 12 : 0) : hour, minute);
}

/** "12 May 2026". Texts that are no date, such as "-" and "NA", give nothing. */
export function shownDay(text: string | null | undefined, language: string): string {
  return (
    readDate(text)?.toLocaleDateString(dateLocale(language), {
      day: 'numeric',
      month: 'long',
      year: 'numeric',
    }) ?? ''
  );
}

/** "Yesterday, 16:40" for what is near, the day for what is not. */
export function shownMoment(text: string | undefined, language: string, now = new Date()): string {
  const date = readDate(text);
  if (!date) return '';
  const days = Math.round((dayOf(date) - dayOf(now)) / 86_400_000);
  if (days > 0 || days < -1) return shownDay(text, language);
  const day = new Intl.RelativeTimeFormat(language, { numeric: 'auto' }).format(days, 'day');
  const time = date.toLocaleTimeString(dateLocale(language), { hour: '2-digit', minute: '2-digit' });
  const comma = language === 'ar' ? '،' : ',';
  return `${day.charAt(0).toLocaleUpperCase(language)}${day.slice(1)}${comma} ${time}`;
}

/** "1 hr 5 min" for 01:05:20, "40 sec" for less than a minute, nothing for no time. */
export function shownDuration(text: string | undefined, language: string): string {
  const [hour = 0, minute = 0, second = 0] = (text ?? '').split(':').map((part) => Number(part) || 0);
  const parts: [number, string][] =
    hour || minute
      ? [
          [hour, 'hour'],
          [minute, 'minute'],
        ]
      : [[second, 'second']];
  return parts
    .filter(([value]) => value)
    .map(([value, unit]) => value.toLocaleString(language, { style: 'unit', unit, unitDisplay: 'short' }))
    .join(' ');
}

/** Day before month, and 24 hours. */
const dateLocale = (language: string) => (language === 'en' ? 'en-GB' : language);

const dayOf = (date: Date) => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate());

function isTestDone(name: string | undefined, status: string | undefined): boolean {
  return !name || ['passed', 'completed'].includes((status ?? '').toLowerCase());
}
