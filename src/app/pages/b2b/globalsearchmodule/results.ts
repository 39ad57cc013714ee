import { type Id, patternOf, rowsOf, sameId } from '../../../learning/courses/course';
import { shownDay } from '../../../learning/dates';
import type { PhoneDocument } from '../../../learning/offline/phonefiles';
import type { LPStepDetail } from '../../../learning/path/learningpath';
import { stepDetails } from '../../../learning/path/pathsteps';

/** Group name -> rows. Each kind of thing has fields of its own; what the server does not know is missing. */
export type GlobalSearchResult = Readonly<Record<string, unknown>>;

interface FoundRow {
  /** Offered in the catalogue. Things without a catalogue have none. */
  readonly IsCatalogue?: unknown;
  readonly IsEnroll?: unknown;
  readonly ThumbnailURL?: string;
  readonly Description?: string;
  readonly Ref_Topic_ID?: Id;
  readonly Topic_Name?: string;
}
interface CourseRow extends FoundRow {
  readonly CourseID: Id;
  readonly CourseName: string;
}
interface AssessmentRow extends FoundRow {
  readonly AssessmentID: Id;
  readonly AssessmentName: string;
}
interface TrainingRow extends FoundRow {
  readonly TrainingID: Id;
  readonly TrainingName: string;
  /** Date and time with a blank between them. */
  readonly SessionStartDate: string;
}
interface QuestionRow extends FoundRow {
  readonly FAQ_ID: Id;
  readonly Question: string;
  readonly Answer: string;
}
type DocumentRow = FoundRow & PhoneDocument;
/** One for each step of a path. */
interface StepRow extends FoundRow {
  readonly REF_LP_ID: Id;
  readonly LearningPath_Name: string;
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
  /** Each reader knows the fields of its rows. */
  read(rows: readonly FoundRow[], keyword: string, language: string, result: GlobalSearchResult): Found[];
}

const KINDS: Readonly<Record<string, Kind | undefined>> = {
  VorodeObjects: { name: 'VORODE', read: coursesOf },
  AssessmentObjects: { name: 'ASSESSMENTS', read: assessmentsOf },
  LibraryObjects: { name: 'LIBRARY', read: documentsOf },
  TrainingObjects: { name: 'CLASSROOMTRAINING', read: trainingsOf },
  FAQObjects: { name: 'FAQ', read: questionsOf },
  LearningPathObjects: { name: 'LEARNINGPATHS', read: pathsOf },
};

/** What was found, in the order of the server's groups. */
export function groupsOf(reply: GlobalSearchResult | null, keyword: string, language: string): FoundGroup[] {
  const result = reply ?? {};
  return Object.entries(result).flatMap(([key, list]) => {
    const kind = KINDS[key];
    if (!kind) return [];
    const rows = rowsOf<FoundRow>(list).filter(
      (row) => row.IsCatalogue === null || row.IsCatalogue === undefined || isOpen(row),
    );
    const found = kind.read(rows, keyword, language, result);
    return found.length ? [{ key, name: kind.name, found }] : [];
  });
}

const isSet = (flag: unknown) =>
  !['', '0', 'false', 'null', 'undefined'].includes(String(flag).toLowerCase());
/** Whether the learner has it or may have it. */
const isOpen = ({ IsCatalogue, IsEnroll }: FoundRow) => isSet(IsCatalogue) || isSet(IsEnroll);

const common = (id: Id, { ThumbnailURL, Description, Topic_Name }: FoundRow) => ({
  id,
  about: Description,
  picture: ThumbnailURL,
  pattern: patternOf(id),
  notes: Topic_Name ? [Topic_Name] : [],
});

function coursesOf(rows: readonly CourseRow[]): Found[] {
  return rows.filter(isOpen).map((row) => ({
    ...common(row.CourseID, row),
    name: row.CourseName,
    place: ['vorode', 'courses', { id: row.Ref_Topic_ID ?? 0 }, 'details', { id: row.CourseID }],
  }));
}

function assessmentsOf(rows: readonly AssessmentRow[]): Found[] {
  return rows.filter(isOpen).map((row) => ({
    ...common(row.AssessmentID, row),
    name: row.AssessmentName,
    place: ['assess', 'assesslist', { id: row.Ref_Topic_ID ?? 0 }, 'assessdetails', { id: row.AssessmentID }],
  }));
}

function documentsOf(rows: readonly DocumentRow[]): Found[] {
  return rows.map((row) => ({ ...common(row.id, row), name: row.name, document: row }));
}

/** By date. */
function trainingsOf(rows: readonly TrainingRow[], _keyword: string, language: string): Found[] {
  return rows
    .toSorted((one, other) => (one.SessionStartDate < other.SessionStartDate ? -1 : 1))
    .map((row) => ({
      ...common(row.TrainingID, row),
      name: row.TrainingName,
      notes: [dayOf(row.SessionStartDate, language)],
    }));
}

function questionsOf(rows: readonly QuestionRow[]): Found[] {
  return rows.map((row) => ({ ...common(row.FAQ_ID, row), name: row.Question, about: row.Answer }));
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
      const isFound = row.StepDetails?.toUpperCase().includes(keyword.toUpperCase());
      return isOfPath(row, path) && isFirst && isFound && row.StepDetails !== '-';
    });
    const names = steps.flatMap((step) =>
      stepDetails({ StepDetails: step.StepDetails ?? '' }).map((detail) => nameIn(result, detail)),
    );
    return {
      ...common(path.REF_LP_ID, path),
      name: path.LearningPath_Name,
      notes: names.filter((name) => name !== undefined),
      place: ['learningpath', { id: path.REF_LP_ID }],
    };
  });
}

/** A step tells only the id of its course or assessment, which was found too when its name holds the keyword. */
const nameIn = (result: GlobalSearchResult, { CourseID, Ref_Assestment_ID }: LPStepDetail) =>
  rowsOf<CourseRow>(result['VorodeObjects']).find((row) => sameId(row.CourseID, CourseID))?.CourseName ??
  rowsOf<AssessmentRow>(result['AssessmentObjects']).find((row) =>
    sameId(row.AssessmentID, Ref_Assestment_ID),
  )?.AssessmentName;

const isOfPath = (one: StepRow, other: StepRow) => sameId(one.REF_LP_ID, other.REF_LP_ID);

/** "Thu, 12 May 2026" */
function dayOf(dateTime: string, language: string): string {
  const parts = { weekday: 'short', day: '2-digit', month: 'short', year: 'numeric' } as const;
  return shownDay(dateTime, language, parts) || dateTime;
}
