import { type Id, patternOf, rowsOf, sameId } from '../../../learning/courses/course';
import { shownDay } from '../../../learning/dates';
import type { PhoneDocument } from '../../../learning/offline/phonefiles';
import type { LPStepDetail } from '../../../learning/path/learningpath';
import { stepDetails } from '../../../learning/path/pathsteps';

/** Group name -> rows. Each kind of thing has fields of its own; what the server does not know is missing. */
export type GlobalSearchResult = Readonly<Record<string, unknown>>;

/** What the rows of all kinds have, whatever the server calls it. */
interface FoundRow {
  readonly id: Id;
  readonly name: string;
  readonly topicId: Id;
  /** Offered in the catalogue. Things without a catalogue have none. */
  readonly IsCatalogue?: unknown;
  readonly IsEnroll?: unknown;
  readonly ThumbnailURL?: string;
  readonly Description?: string;
  readonly Topic_Name?: string;
}
interface CourseRow extends FoundRow {
  /** Joined by ",". */
  readonly Course_Keyword?: string | null;
}
interface TrainingRow extends FoundRow {
  /** Date and time with a blank between them. */
  readonly SessionStartDate: string;
}
interface QuestionRow extends FoundRow {
  readonly Answer: string;
}
type DocumentRow = FoundRow & PhoneDocument;
/** One for each step of a path. */
interface StepRow extends FoundRow {
  readonly Ref_Step_ID: Id;
  /** JSON text, "-" for none. */
  readonly StepDetails: string | null;
}

export interface Found {
  readonly id: Id;
  readonly name: string;
  /** It may hold markup. */
  readonly about?: string;
  /** As the server names it. */
  readonly picture?: string;
  readonly pattern: number;
  /** What else tells it from its neighbours. */
  readonly notes: readonly string[];
  /** The way to its screen: module, parts, and the ids between them. */
  readonly place?: readonly (string | { readonly id: Id })[];
  /** Documents open outside the app. */
  readonly document?: PhoneDocument;
}

export interface FoundGroup {
  /** As the server calls it. */
  readonly key: string;
  /** Translation key. */
  readonly name: string;
  readonly found: readonly Found[];
}

interface Kind {
  readonly name: string;
  /** The fields of a row's id and name, which may also be called "id" and "name". */
  readonly fields: readonly [id: string, name: string];
  /** Each reader knows the fields of its rows. */
  read(rows: readonly FoundRow[], keyword: string, language: string, result: GlobalSearchResult): Found[];
}

const KINDS: Readonly<Record<string, Kind | undefined>> = {
  VorodeObjects: { name: 'VORODE', fields: ['CourseID', 'CourseName'], read: coursesOf },
  AssessmentObjects: {
    name: 'ASSESSMENTS',
    fields: ['AssessmentID', 'AssessmentName'],
    read: assessmentsOf,
  },
  LibraryObjects: { name: 'LIBRARY', fields: ['id', 'name'], read: documentsOf },
  TrainingObjects: { name: 'CLASSROOMTRAINING', fields: ['TrainingID', 'TrainingName'], read: trainingsOf },
  FAQObjects: { name: 'FAQ', fields: ['FAQ_ID', 'Question'], read: questionsOf },
  LearningPathObjects: {
    name: 'LEARNINGPATHS',
    fields: ['REF_LP_ID', 'LearningPath_Name'],
    read: pathsOf,
  },
};

/** What was found, in the order of the server's groups. */
export function groupsOf(reply: GlobalSearchResult | null, keyword: string, language: string): FoundGroup[] {
  const result = reply ?? {};
  return Object.keys(result).flatMap((key) => {
    const kind = KINDS[key];
    if (!kind) return [];
    const rows = rowsIn(result, key).filter(
      (row) => row.IsCatalogue === null || row.IsCatalogue === undefined || isOpen(row),
    );
    const found = kind.read(rows, keyword, language, result);
    return found.length ? [{ key, name: kind.name, found }] : [];
  });
}

/** What has no name can be told to nobody. */
function rowsIn(result: GlobalSearchResult, key: string): FoundRow[] {
  const [id, name] = KINDS[key]?.fields ?? ['id', 'name'];
  return rowsOf<FoundRow & Readonly<Record<string, unknown>>>(result[key])
    .map((row) => ({
      ...row,
      id: (row[id] ?? row.id) as Id,
      name: String(row[name] ?? row.name ?? ''),
      topicId: (row['Ref_Topic_ID'] ?? row.topicId ?? 0) as Id,
    }))
    .filter((row) => row.name.trim());
}

const isSet = (flag: unknown) =>
  !['', '0', 'false', 'null', 'undefined'].includes(String(flag).toLowerCase());
/** Whether the learner has it or may have it. */
const isOpen = ({ IsCatalogue, IsEnroll }: FoundRow) => isSet(IsCatalogue) || isSet(IsEnroll);

const common = ({ id, name, ThumbnailURL, Description, Topic_Name }: FoundRow) => ({
  id,
  name,
  about: Description,
  picture: ThumbnailURL,
  pattern: patternOf(id),
  notes: Topic_Name ? [Topic_Name] : [],
});

/** With those of its keywords that hold the one that was looked for. */
function coursesOf(rows: readonly CourseRow[], keyword: string): Found[] {
  return rows.filter(isOpen).map((row) => ({
    ...common(row),
    notes: [...common(row).notes, ...filterKeywords(row).filter((word) => holds(word, keyword))],
    place: ['vorode', 'courses', { id: row.topicId }, 'details', { id: row.id }],
  }));
}

const filterKeywords = ({ Course_Keyword }: CourseRow) =>
  (Course_Keyword ?? '').split(',').map((word) => word.trim());

const holds = (text: string, keyword: string) => text.toUpperCase().includes(keyword.toUpperCase());

function assessmentsOf(rows: readonly FoundRow[]): Found[] {
  return rows.filter(isOpen).map((row) => ({
    ...common(row),
    place: ['assess', 'assesslist', { id: row.topicId }, 'assessdetails', { id: row.id }],
  }));
}

function documentsOf(rows: readonly DocumentRow[]): Found[] {
  return rows.map((row) => ({ ...common(row), document: row.downloadurl ? row : undefined }));
}

/** By date. */
function trainingsOf(rows: readonly TrainingRow[], _keyword: string, language: string): Found[] {
  return rows
    .toSorted((one, other) => (one.SessionStartDate < other.SessionStartDate ? -1 : 1))
    .map((row) => ({
      ...common(row),
      notes: [dayOf(row.SessionStartDate, language)],
    }));
}

function questionsOf(rows: readonly QuestionRow[]): Found[] {
  return rows.map((row) => ({ ...common(row), about: row.Answer }));
}

/** Each path once, with those of its steps that hold the keyword. */
function pathsOf(
  rows: readonly StepRow[],
  keyword: string,
  _language: string,
  result: GlobalSearchResult,
): Found[] {
  const paths = rows
    .filter(isOpen)
    .filter((row, at, all) => at === all.findIndex((one) => isOfPath(one, row)));
  return paths.map((path) => {
    const steps = rows.filter((row, at, all) => {
      const isFirst = at === all.findIndex((one) => sameId(one.Ref_Step_ID, row.Ref_Step_ID));
      const isFound = holds(row.StepDetails ?? '', keyword);
      return isOfPath(row, path) && isFirst && isFound && row.StepDetails !== '-';
    });
    const names = steps.flatMap((step) =>
      stepDetails({ StepDetails: step.StepDetails ?? '' }).map((detail) => nameIn(result, detail)),
    );
    return {
      ...common(path),
      notes: names.filter((name) => name !== undefined),
      place: ['learningpath', { id: path.id }],
    };
  });
}

/** A step tells only the id of its course or assessment, which was found too when its name holds the keyword. */
const nameIn = (result: GlobalSearchResult, { CourseID, Ref_Assestment_ID }: LPStepDetail) =>
  rowsIn(result, 'VorodeObjects').find(({ id }) => sameId(id, CourseID))?.name ??
  rowsIn(result, 'AssessmentObjects').find(({ id }) => sameId(id, Ref_Assestment_ID))?.name;

const isOfPath = (one: StepRow, other: StepRow) => sameId(one.id, other.id);

/** "Thu, 12 May 2026" */
function dayOf(dateTime: string, language: string): string {
  const parts = { weekday: 'short', day: '2-digit', month: 'short', year: 'numeric' } as const;
  return shownDay(dateTime, language, parts) || dateTime;
}
