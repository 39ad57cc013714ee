import { lowerCase, sameId } from '../../../../learning/courses/course';
import { readDate } from '../../../../learning/dates';
import { fitsOneOf, sortedBy } from '../../../../learning/lists/choices';
import type { SortKey } from '../../../../learning/lists/listfilters';
import { branchesBelow, isTop } from '../../../../learning/lists/topictree';
import type { AssessmentRow, AssessmentTopicRow } from '../../../../learning/quiz/assessments';
import { type AssessState, stateOf } from './states';

/** What the learner has chosen above the topics. Kept under these names. */
export interface AssessmentFilterState {
  /** The status texts that are wanted, empty where a state is not ticked. */
  readonly notAttempt: string;
  readonly failed: string;
  readonly passed: string;
  readonly equivalent: string;
  readonly underEvaluation: string;
  readonly notdeclared: string;
  readonly isNotStarted: boolean;
  readonly isfailed: boolean;
  readonly isCompleted: boolean;
  readonly isUnderEvaluation: boolean;
  readonly isNotDeclared: boolean;
  readonly availability_filter: boolean;
  readonly expired_filter: boolean;
  readonly mandatory_filter: boolean;
  readonly nonmandatory_filter: boolean;
  readonly beginner_level_filter: boolean;
  readonly intermediate_level_filter: boolean;
  readonly advanced_level_filter: boolean;
  readonly sortby_filter: SortKey;
}

export const noChoice: AssessmentFilterState = {
  notAttempt: '',
  failed: '',
  passed: '',
  equivalent: '',
  underEvaluation: '',
  notdeclared: '',
  isNotStarted: false,
  isfailed: false,
  isCompleted: false,
  isUnderEvaluation: false,
  isNotDeclared: false,
  availability_filter: true,
  expired_filter: true,
  mandatory_filter: true,
  nonmandatory_filter: true,
  beginner_level_filter: true,
  intermediate_level_filter: true,
  advanced_level_filter: true,
  sortby_filter: 'ALHABETIC',
};

export type StateCounts = Readonly<Partial<Record<AssessState['id'], number>>>;

/** What a list shows: how many assessments are in which state, and the rows. */
export interface ListView<T> {
  readonly counts: StateCounts;
  readonly rows: readonly T[];
}

/** The assessments of one topic. Those of the catalogue have no results to filter by. */
export function assessmentsOf(
  assessments: readonly AssessmentRow[],
  topicId: unknown,
  choice: AssessmentFilterState,
  isCatalogue = false,
): ListView<AssessmentRow> {
  const found = assessments.filter((row) => sameId(row.Topic_ID, topicId) && passesPanel(row, choice));
  const rows = isCatalogue ? found : found.filter((row) => hasWantedStatus(row, choice));
  return {
    counts: countStates(found, true),
    rows: sortedBy(rows, ({ name, startDate }) =>
      choice.sortby_filter === 'ALHABETIC' ? lowerCase(name) : newestFirst(startDate),
    ),
  };
}

/** The assessments with what is known of them now. One may stand in several topics, and stays in each. */
export const refreshed = (
  assessments: readonly AssessmentRow[],
  newer: readonly AssessmentRow[],
): readonly AssessmentRow[] =>
  assessments.map((row) => {
    const now = newer.find(({ id }) => sameId(id, row.id));
    return now ? { ...now, Topic_ID: row.Topic_ID } : row;
  });

/**
 * The topics right below one topic, or the top-level ones below 0, as far as they lead to an assessment that passes the
 * filters. A topic with subtopics may hold assessments too: it then stands among them.
 */
export function topicsBelow(
  topics: readonly AssessmentTopicRow[],
  assessments: readonly AssessmentRow[],
  topicId: unknown,
  choice: AssessmentFilterState,
): ListView<AssessmentTopicRow> {
  const leadsTo = branchesBelow(topics, topicId);
  const own = topics.filter(({ Topic_ID }) => sameId(Topic_ID, topicId));
  const ways = ({ Topic_ID }: AssessmentRow) =>
    sameId(Topic_ID, topicId) ? own : (leadsTo.get(String(Topic_ID)) ?? []);
  const found = assessments.filter((row) => passesPanel(row, choice));
  const wanted = found.filter((row) => hasWantedStatus(row, choice));
  return {
    counts: countStates(isTop(topicId) ? found : found.filter((row) => ways(row).length)),
    rows: sortedTopics([...new Set(wanted.flatMap(ways))], choice.sortby_filter),
  };
}

export const sortedTopics = (topics: readonly AssessmentTopicRow[], key: SortKey): AssessmentTopicRow[] =>
  sortedBy(topics, ({ Topic_Name, courseCreateDate }) =>
    key === 'ALHABETIC' ? lowerCase(Topic_Name) : newestFirst(courseCreateDate),
  );

const newestFirst = (date?: string): number => -(readDate(date)?.getTime() ?? 0);

/** The filters of the panel. */
function passesPanel({ availability, isMandatory }: AssessmentRow, choice: AssessmentFilterState): boolean {
  const isExpired = availability === 'Expired';
  return (
    fitsOneOf([
      [choice.availability_filter, !isExpired],
      [choice.expired_filter, isExpired],
    ]) &&
    fitsOneOf([
      [choice.mandatory_filter, !!isMandatory],
      [choice.nonmandatory_filter, !isMandatory],
    ])
  );
}

function hasWantedStatus({ status = '' }: AssessmentRow, choice: AssessmentFilterState): boolean {
  const { notAttempt, failed, passed, underEvaluation, equivalent, notdeclared } = choice;
  const exact = [notAttempt, failed, passed, underEvaluation];
  const inAnyCase = [equivalent, notdeclared];
  if (![...exact, ...inAnyCase].some(Boolean)) return true;
  return exact.includes(status) || inAnyCase.map(bare).includes(bare(status));
}

const bare = (status: string) => lowerCase(status).replace(' ', '');

function countStates(rows: readonly AssessmentRow[], isExact = false): StateCounts {
  const counts: Partial<Record<AssessState['id'], number>> = {};
  for (const { status } of rows) {
    const id = stateOf(status, isExact)?.id;
    if (id) counts[id] = (counts[id] ?? 0) + 1;
  }
  return counts;
}
