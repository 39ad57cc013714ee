import type { LaunchKey } from '../wire/launchkeys.ts';

const key: LaunchKey = 'LeftWatchedRecords';

/** How far a learner got in a film or recording, in the words in which the client reports it. */
export interface WatchedRecord {
  readonly userCode: string;
  /** Of the account: organisations change the codes of their learners. Pages of the version before leave it out. */
  readonly userId?: string;
  readonly DomainID: number;
  readonly CourseID: number;
  readonly Course_Status: string;
  readonly LastAccessedDate: string;
  /** The play head as HH:MM:SS. */
  readonly TotalAccessTime: string;
  /** The time watched in this session as HH:MM:SS. */
  readonly CurrentSessionTime: string;
  /** Until a film is completed nobody can wind it: a later place that the server knows stays. */
  readonly isFirstTime?: boolean;
}

/** Texts of `WatchedRecord`s that wait for a later try; oldest first. */
export function leftWatched(store: Pick<Storage, 'getItem'>): readonly string[] {
  try {
    const records: unknown = JSON.parse(store.getItem(key) ?? '[]');
    return Array.isArray(records) ? records.map(String) : [];
  } catch {
    return [];
  }
}

/** Throws when the storage is full. */
export function leaveWatched(store: Storage, record: string): void {
  store.setItem(key, JSON.stringify([...leftWatched(store).filter((other) => other !== record), record]));
}

/** To be called once the server has it. */
export function forgetWatched(store: Storage, record: string): void {
  const records = leftWatched(store);
  if (records.includes(record))
    store.setItem(key, JSON.stringify(records.filter((other) => other !== record)));
}
