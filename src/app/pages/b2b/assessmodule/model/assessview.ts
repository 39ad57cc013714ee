import { secTOhhmmss } from '../../../../../wire/times';
import type { CertificateFields } from '../../../../learning/coursecertificate';
import { type Id, lowerCase, patternOf } from '../../../../learning/courses/course';
import { themeClassOf } from '../../../../learning/courses/coursestatus';
import {
  fromMonthFirst,
  readDate,
  shownDay,
  shownDayAndTime,
  shownDuration,
} from '../../../../learning/dates';
import type { AssessmentRow } from '../../../../learning/quiz/assessments';
import { stateOf } from './states';

/** Whether the learner may take an assessment now. Names are translation keys. */
const MARKS: Readonly<Record<string, { readonly name: string; readonly icon: string } | undefined>> = {
  Launch: { name: 'AVAILABLE', icon: 'play' },
  Locked: { name: 'LOCKED', icon: 'lock' },
  Expired: { name: 'EXPIRED', icon: 'clock' },
};

/** Too late for whoever has not taken it. For all others their own result stays what counts. */
function isMissed({ availability, status }: AssessmentRow): boolean {
  const state = stateOf(status);
  return availability === 'Expired' && (!state || state.id === 'notstartedcheck');
}

const chipOf = (row: AssessmentRow) =>
  isMissed(row) ? { state: 'expired', name: 'EXPIRED' } : stateOf(row.status);

/** An assessment as the lists show it. Those of the catalogue have no results. */
export function tileOf(row: AssessmentRow, isCatalogue: boolean) {
  const isJoined = row.availability === 'Launch' && row.IsEnrolled === 'YES';
  return {
    ...row,
    pattern: patternOf(row.id),
    chip:
      isCatalogue && row.availability !== 'Expired'
        ? { state: 'not-started', name: isJoined ? 'LAUNCH' : 'EXPLORE' }
        : chipOf(row),
    mark: isMissed(row) ? undefined : MARKS[row.availability ?? ''],
  };
}

/** What the main button does, as a translation key; "" where the assessment cannot be taken. */
type WayIn = 'JOINTEST' | 'STARTTEST' | 'TAKETESTAGAIN' | '';

/** An assessment as its own screen shows it. */
export function viewOf(sent: AssessmentRow, language: string, now = new Date()) {
  const row = { ...sent, ResultDateAndtime: fromMonthFirst(sent.ResultDateAndtime) };
  const state = stateOf(row.status);
  const hasResult = isResultDisplay(row, now);
  return {
    row,
    pattern: patternOf(row.id),
    chip: chipOf(row),
    themeClass: themeClassOf(row.status),
    duration:
      row.TimeBaseAssessment === 'fixed'
        ? shownDuration(secTOhhmmss(Number(row.duration) || 0), language, true)
        : '',
    isExpired: row.availability === 'Expired',
    isMissed: isMissed(row),
    /** Some are begun and never handed in: then the assessment is locked one day, and not started. */
    mayHaveAttempts: row.IsEnrolled !== 'NO' && wayInto(row) !== 'STARTTEST',
    wayIn: wayInto(row),
    /** The learner's word on an assessment that has expired. */
    comment: row.expiry_Comment === '-' ? '' : (row.expiry_Comment ?? ''),
    hasCertificate: String(row.certificate) === '1',
    isDone: state?.id === 'passed',
    /** Why there is no result, or no way in. */
    note: noteOn(row, hasResult),
    resultOn: shownDay(row.ResultDateAndtime, language),
    facts: hasResult
      ? [
          { name: 'RESULTTHATCOUNTS', value: `${row.percentage ?? 0}%` },
          { name: 'TAKENON', value: shownDay(row.Date, language) },
        ].filter(({ value }) => value)
      : [],
  };
}

function wayInto({ availability, IsEnrolled, status }: AssessmentRow): WayIn {
  if (availability !== 'Launch') return '';
  if (IsEnrolled === 'NO') return 'JOINTEST';
  return stateOf(status)?.id === 'notstartedcheck' ? 'STARTTEST' : 'TAKETESTAGAIN';
}

function noteOn(
  { availability, isWaiting, status, ResultDateAndtime }: AssessmentRow,
  hasResult: boolean,
): string {
  if (isWaiting) return 'PROGRESSWAITS';
  if (availability === 'Expired') return 'ASSESSMENTHASEXPIRED';
  if (availability === 'Locked') return 'ASSESSMENTISLOCKED';
  const state = stateOf(status)?.id;
  if (state === 'undereval') return 'ANSWERSAREREAD';
  if (state !== 'notdeclared' || hasResult) return '';
  return readDate(ResultDateAndtime) ? 'RESULTCOMESON' : 'RESULTISNOTTOLD';
}

/** Whether the learner may see how it went. */
function isResultDisplay(
  { reviewStatus, status = '', displayResultType, ResultDateAndtime }: AssessmentRow,
  now: Date,
): boolean {
  if (reviewStatus !== 'completed' || ['Under evaluation', 'Not Started'].includes(status)) return false;
  if (displayResultType === 'Immediate') return true;
  const declared = readDate(ResultDateAndtime);
  return displayResultType === 'Delayed' && !!declared && declared <= now;
}

/** An attempt that was handed in or has begun. The server fills in what it tells. */
export interface AttemptRow {
  readonly attemptDatetime: string | null;
  readonly attempt?: Id;
  readonly score?: Id;
  readonly status?: string;
}

/** Only attempts have this state: an assessment counts what was handed in. */
const IN_PROGRESS = { state: 'in-progress', name: 'INPROGRESS' };

export const attemptOf = ({ attempt, attemptDatetime, score, status }: AttemptRow, language: string) => ({
  number: attempt ?? '',
  date: shownDayAndTime(fromMonthFirst(attemptDatetime), language) || '-',
  score: score ?? '-',
  state: lowerCase(status) === 'in progress' ? IN_PROGRESS : stateOf(status),
  status: status ?? '',
});

/** What the certificate says. */
export const certificateFields = ({
  name = '',
  Date = '',
  percentage = 0,
}: AssessmentRow): CertificateFields => ({
  ModuleType: 'AMS',
  ModuleName: name,
  ModuleDate: Date,
  ModuleScore: String(percentage),
});
