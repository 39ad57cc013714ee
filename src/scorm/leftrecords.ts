import type { LaunchKey } from '../wire/launchkeys.ts';

type Store = Pick<Storage, 'getItem' | 'setItem'>;

/** Records that wait for a later try, as a JSON list of texts: attempts at packages, and films or recordings. */
type LeftKey = Extract<LaunchKey, 'LeftUserKeyValues' | 'LeftWatchedRecords'>;

const current: LaunchKey = 'UserKeyValues';
const left: LeftKey = 'LeftUserKeyValues';

/** How far a learner got in a film or recording, in the words in which the client reports it. */
export interface WatchedRecord {
  readonly userCode: string;
  readonly DomainID: number;
  readonly CourseID: number;
  readonly Course_Status: string;
  readonly LastAccessedDate: string;
  /** The play head as HH:MM:SS. */
  readonly TotalAccessTime: string;
  /** The time watched in this session as HH:MM:SS. */
  readonly CurrentSessionTime: string;
}

/** The attempt that a stored record belongs to; 0 when it holds none that the server could take. */
export function attemptOf(record: string | null): number {
  try {
    const { communicationid } = JSON.parse(record ?? '') as { communicationid?: unknown };
    return Number(communicationid) || 0;
  } catch {
    return 0;
  }
}

/** Records that the server has not taken; oldest first. */
export function leftRecords(store: Pick<Store, 'getItem'>, key = left): readonly string[] {
  try {
    const records: unknown = JSON.parse(store.getItem(key) ?? '[]');
    return Array.isArray(records) ? records.map(String) : [];
  } catch {
    return [];
  }
}

/** Throws when the storage is full. */
export function leaveRecord(store: Store, record: string, key = left): void {
  store.setItem(
    key,
    JSON.stringify([...leftRecords(store, key).filter((other) => other !== record), record]),
  );
}

/** Puts the stored record aside, so that the next attempt can have its place. Throws when the storage is full. */
export function setRecordAside(store: Store): void {
  const record = store.getItem(current);
  if (record && attemptOf(record)) leaveRecord(store, record);
  if (record) store.setItem(current, '');
}

/** To be called once the server has it. */
export function forgetRecord(store: Store, record: string, key = left): void {
  const records = leftRecords(store, key);
  if (records.includes(record))
    store.setItem(key, JSON.stringify(records.filter((other) => other !== record)));
}
