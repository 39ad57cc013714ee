import type { LaunchKey } from '../wire/launchkeys.ts';

type Store = Pick<Storage, 'getItem' | 'setItem'>;

const current: LaunchKey = 'UserKeyValues';
const left: LaunchKey = 'LeftUserKeyValues';

/** The attempt that a stored record belongs to; 0 when it holds none that the server could take. */
export function attemptOf(record: string | null): number {
  try {
    const { communicationid } = JSON.parse(record ?? '') as { communicationid?: unknown };
    return Number(communicationid) || 0;
  } catch {
    return 0;
  }
}

/** Attempt records that the server has not taken and that a later attempt would have replaced; oldest first. */
export function leftRecords(store: Store): readonly string[] {
  try {
    const records: unknown = JSON.parse(store.getItem(left) ?? '[]');
    return Array.isArray(records) ? records.map(String) : [];
  } catch {
    return [];
  }
}

/** Puts the stored record aside, so that the next attempt can have its place. Throws when the storage is full. */
export function setRecordAside(store: Store): void {
  const record = store.getItem(current);
  if (record && attemptOf(record))
    store.setItem(left, JSON.stringify([...leftRecords(store).filter((other) => other !== record), record]));
  if (record) store.setItem(current, '');
}

/** To be called once the server has it. */
export function forgetRecord(store: Store, record: string): void {
  store.setItem(left, JSON.stringify(leftRecords(store).filter((other) => other !== record)));
}

/** Before the whole storage is cleared: gives the way to put the records back. */
export function keepRecords(store: Store): () => void {
  const kept = [left, current].map((key) => [key, store.getItem(key)] as const);
  return () => {
    for (const [key, value] of kept) if (value) store.setItem(key, value);
  };
}
