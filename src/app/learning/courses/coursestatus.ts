import { isCourseExpired, lowerCase, type VorodeCourse } from './course';

/** The three states that learners see. */
export type CourseState = 'not-started' | 'in-progress' | 'completed';

/**
 * The state under which the lists count a course. The server and the phone's files write the status in several ways;
 * some, like "Failed", are counted nowhere.
 */
export function countedAs(status?: string): CourseState | undefined {
  return COUNTED[lowerCase(status)];
}

/** The state whose picture a course gets. */
export function picturedAs(status?: string): CourseState | undefined {
  return PICTURED[lowerCase(status)];
}

/** The class by which the organisation's style sheet knows the state of a course or assessment. */
export function themeClassOf(status?: string): string {
  const word = /complete|pass|start|progress|fail/.exec(lowerCase(status))?.[0] ?? '';
  return THEME_CLASSES[word] ?? '';
}

/** Translation keys of the states. */
export const STATE_NAMES: Readonly<Record<CourseState, string>> = {
  'not-started': 'NOTSTARTED',
  'in-progress': 'INPROGRESS',
  completed: 'COMPLETED',
};

/** The mark that says where a course stands; none for a status that the lists don't count. Whoever has done it has no deadline. */
export function chipOf(course: VorodeCourse): { readonly state: string; readonly name: string } | undefined {
  if (isCourseExpired(course) && !isCourseDone(course)) return { state: 'expired', name: 'EXPIRED' };
  const state = countedAs(course.courseStatus);
  return state && { state, name: STATE_NAMES[state] };
}

/** Whether nothing is left to do in the course or test of that status, perhaps because another one counts for it. */
export const isDone = (status?: string): boolean => /(?<!in)complete|^passed$/.test(lowerCase(status));

export const isCourseDone = ({ courseStatus }: VorodeCourse): boolean => isDone(courseStatus);

export const isPreAssessmentDone = ({ PreAssessmentName, PreAssessmentstatus }: VorodeCourse): boolean =>
  !PreAssessmentName || isDone(PreAssessmentstatus);

export const isPostAssessmentDone = ({ PostAssessmentName, PostAssessmentStatus }: VorodeCourse): boolean =>
  !PostAssessmentName || isDone(PostAssessmentStatus);

/** Whether the learner has answered the feedback form of a course or step. */
export const isFeedbackGiven = (state?: string): boolean => /^(submitted|complete)/i.test(state ?? '');

/** The course and its tests: only then can it be rated. */
export const isAllDone = (course: VorodeCourse): boolean =>
  isPreAssessmentDone(course) && isCourseDone(course) && isPostAssessmentDone(course);

const THEME_CLASSES: Readonly<Record<string, string | undefined>> = {
  complete: 'course_completed',
  pass: 'course_completed',
  start: 'course_notstarted',
  progress: 'course_inprogress',
  fail: 'course_fail',
};

const COUNTED: Readonly<Record<string, CourseState | undefined>> = {
  notstarted: 'not-started',
  'in progress': 'in-progress',
  completed: 'completed',
  'equivalent completed': 'completed',
};

const PICTURED: Readonly<Record<string, CourseState | undefined>> = {
  '': 'not-started',
  '-': 'not-started',
  notstarted: 'not-started',
  'not started': 'not-started',
  inprogress: 'in-progress',
  'in progress': 'in-progress',
  failed: 'in-progress',
  completed: 'completed',
  passed: 'completed',
};
