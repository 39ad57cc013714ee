import {
  isCourseExpired,
  lowerCase,
  sameId,
  type VorodeCourse,
  type VorodeTopic,
} from '../../../../learning/courses/course';
import { type CourseState, countedAs } from '../../../../learning/courses/coursestatus';

export type SortKey = 'ALHABETIC' | 'LATESTADDEDCOURSE';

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
  const leadsTo = coursesTopics(topics, topicId);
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

/** The topics from the top level down to the given one, without it. Empty for an unknown topic. */
export function ancestorsOf(topics: readonly VorodeTopic[], topicId: unknown): VorodeTopic[] {
  const byId = new Map(topics.map((topic) => [String(topic.Topic_ID), topic]));
  const trail: VorodeTopic[] = [];
  let topic = byId.get(String(topicId));
  while (topic && !isTop(topic.ParentID)) {
    topic = byId.get(String(topic.ParentID));
    // A damaged tree may lead back to where it came from.
    if (!topic || trail.includes(topic)) break;
    trail.unshift(topic);
  }
  return trail;
}

const isTop = (id: unknown) => Number(id ?? 0) === 0;

/** Topic with courses -> the topics right below `topicId` by which it is reached. */
function coursesTopics(topics: readonly VorodeTopic[], topicId: unknown): Map<string, VorodeTopic[]> {
  const children = new Map<string, VorodeTopic[]>();
  for (const topic of topics)
    listAt(children, isTop(topic.ParentID) ? '0' : String(topic.ParentID)).push(topic);
  const reached = new Map<string, VorodeTopic[]>();
  for (const start of children.get(isTop(topicId) ? '0' : String(topicId)) ?? []) {
    const branch = new Set([start]);
    // A set takes in what is added while it is walked, each topic once: also a damaged tree comes to an end.
    for (const topic of branch) {
      const id = String(topic.Topic_ID);
      if (Number(topic.IsContentAvailable) === 1) listAt(reached, id).push(start);
      else for (const child of children.get(id) ?? []) branch.add(child);
    }
  }
  return reached;
}

function listAt<T>(lists: Map<string, T[]>, key: string): T[] {
  const list = lists.get(key) ?? [];
  lists.set(key, list);
  return list;
}

/** The filters of the panel. A group without a tick filters nothing. */
function passesPanel(course: VorodeCourse, choice: FilterChoice): boolean {
  const isExpired = isCourseExpired(course);
  const mandatory = Number(course.courseMandatory);
  return (
    oneOf([
      [choice.beginner_level_filter, course.courseLevel === 'Beginner'],
      [choice.intermediate_level_filter, course.courseLevel === 'Intermediate'],
      [choice.advanced_level_filter, course.courseLevel === 'Advanced'],
    ]) &&
    oneOf([
      [choice.availability_filter, !isExpired],
      [choice.expired_filter, isExpired],
    ]) &&
    oneOf([
      [choice.mandatory_filter, mandatory === 1],
      [choice.nonmandatory_filter, mandatory === 0],
    ])
  );
}

function oneOf(boxes: readonly (readonly [isTicked: boolean, fits: boolean])[]): boolean {
  return boxes.some(([isTicked, fits]) => isTicked && fits) || !boxes.some(([isTicked]) => isTicked);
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

/** Ascending; texts by character code. Equal rows keep their order. */
function sortedBy<T>(rows: readonly T[], keyOf: (row: T) => string | number): T[] {
  return rows
    .map((row) => ({ row, key: keyOf(row) }))
    .sort((one, other) => (one.key < other.key ? -1 : one.key > other.key ? 1 : 0))
    .map(({ row }) => row);
}
