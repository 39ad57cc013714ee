import {
  isCourseExpired,
  lowerCase,
  sameId,
  type VorodeCourse,
  type VorodeTopic,
} from '../../../../learning/courses/course';
import { fitsOneOf, sortedBy } from '../../../../learning/lists/choices';
import type { SortKey } from '../../../../learning/lists/listfilters';
import { branchesBelow, isTop } from '../../../../learning/lists/topictree';
import { type CourseState, countedAs } from '../../../../learning/courses/coursestatus';

/** What the learner has chosen above the lists. Kept under these names. */
export interface FilterChoice {
  /** The status texts that are wanted, empty where a state is not ticked. */
  readonly notAttempt: string;
  readonly failed: string;
  readonly passed: string;
  readonly equivalent: string;
  readonly beginner_level_filter: boolean;
  readonly intermediate_level_filter: boolean;
  readonly advanced_level_filter: boolean;
  readonly availability_filter: boolean;
  readonly expired_filter: boolean;
  readonly mandatory_filter: boolean;
  readonly nonmandatory_filter: boolean;
  readonly sortby_filter: SortKey;
  readonly isNotStarted: boolean;
  readonly isfailed: boolean;
  readonly isCompleted: boolean;
}

export const noChoice: FilterChoice = {
  notAttempt: '',
  failed: '',
  passed: '',
  equivalent: '',
  beginner_level_filter: true,
  intermediate_level_filter: true,
  advanced_level_filter: true,
  availability_filter: true,
  expired_filter: true,
  mandatory_filter: true,
  nonmandatory_filter: true,
  sortby_filter: 'ALHABETIC',
  isNotStarted: false,
  isfailed: false,
  isCompleted: false,
};

export type StateCounts = Readonly<Record<CourseState, number>>;

/** What a list shows: how many courses are in which state, and the rows. */
export interface ListView<T> {
  readonly counts: StateCounts;
  readonly rows: readonly T[];
}

/** The courses of one topic. */
export function coursesOfTopic(
  courses: readonly VorodeCourse[],
  topicId: unknown,
  choice: FilterChoice,
): ListView<VorodeCourse> {
  const found = courses.filter((course) => sameId(course.topicId, topicId) && passesPanel(course, choice));
  return {
    counts: countStates(found),
    rows: sortedCourses(
      found.filter((course) => hasWantedStatus(course, choice)),
      choice.sortby_filter,
    ),
  };
}

export function sortedCourses(courses: readonly VorodeCourse[], key: SortKey): VorodeCourse[] {
  return key === 'ALHABETIC'
    ? sortedBy(courses, ({ name }) => lowerCase(name))
    : sortedBy(courses, ({ AssignmentOrder }) => Number(AssignmentOrder ?? Infinity));
}

/**
 * The topics right below one topic, or the top-level ones below 0, as far as they lead to a course that passes the
 * filters. A topic with courses of its own is the end of its branch.
 */
export function topicsBelow(
  topics: readonly VorodeTopic[],
  courses: readonly VorodeCourse[],
  topicId: unknown,
  choice: FilterChoice,
): ListView<VorodeTopic> {
  const leadsTo = branchesBelow(
    topics,
    topicId,
    ({ IsContentAvailable }) => Number(IsContentAvailable) === 1,
  );
  const below = (course: VorodeCourse) => leadsTo.get(String(course.topicId)) ?? [];
  const found = courses.filter((course) => passesPanel(course, choice));
  const wanted = found.filter((course) => hasWantedStatus(course, choice));
  return {
    counts: countStates(isTop(topicId) ? found : found.filter((course) => below(course).length)),
    rows: sortedTopics([...new Set(wanted.flatMap(below))], choice.sortby_filter),
  };
}

/** Topics carry no date: by date they keep the order of their courses. */
export function sortedTopics(topics: readonly VorodeTopic[], key: SortKey): VorodeTopic[] {
  return key === 'ALHABETIC' ? sortedBy(topics, ({ Topic_Name }) => lowerCase(Topic_Name)) : [...topics];
}

/** The filters of the panel. */
function passesPanel(course: VorodeCourse, choice: FilterChoice): boolean {
  const isExpired = isCourseExpired(course);
  const mandatory = Number(course.courseMandatory);
  return (
    fitsOneOf([
      [choice.beginner_level_filter, course.courseLevel === 'Beginner'],
      [choice.intermediate_level_filter, course.courseLevel === 'Intermediate'],
      [choice.advanced_level_filter, course.courseLevel === 'Advanced'],
    ]) &&
    fitsOneOf([
      [choice.availability_filter, !isExpired],
      [choice.expired_filter, isExpired],
    ]) &&
    fitsOneOf([
      [choice.mandatory_filter, mandatory === 1],
      [choice.nonmandatory_filter, mandatory === 0],
    ])
  );
}

function hasWantedStatus({ courseStatus }: VorodeCourse, choice: FilterChoice): boolean {
  const { notAttempt, failed, passed, equivalent } = choice;
  if (!notAttempt && !failed && !passed && !equivalent) return true;
  return (
    (!!courseStatus && [notAttempt, failed, passed].includes(courseStatus)) ||
    (!!equivalent && lowerCase(courseStatus) === lowerCase(equivalent))
  );
}

function countStates(courses: readonly VorodeCourse[]): StateCounts {
  const counts = { 'not-started': 0, 'in-progress': 0, completed: 0 };
  for (const { courseStatus } of courses) {
    const state = countedAs(courseStatus);
    if (state) counts[state]++;
  }
  return counts;
}
