import type { LaunchKey } from '../wire/launchkeys.ts';
import type { AttemptOwner, CmiValue } from './attempt.ts';

const current: LaunchKey = 'UserKeyValues';
const aside: LaunchKey = 'LeftUserKeyValues';

/** The attempt that a stored record belongs to; 0 when it holds none that the server could take. */
export const attemptOf = (record: string | null): number => Number(fieldsOf(record)['communicationid']) || 0;

/** What the course has said in it. */
export const valuesOf = (record: string) =>
  (fieldsOf(record)['obj'] ?? {}) as Readonly<Record<string, CmiValue>>;

/**
 * Stores the newest record of an attempt, and what another attempt has left in its place goes aside. Throws when the
 * storage is full; then the record before this one stays.
 */
export function storeRecord(store: Storage, record: string): void {
  const attempt = attemptOf(record);
  if (attemptOf(store.getItem(current)) !== attempt) setRecordAside(store);
  store.setItem(current, record);
  store.removeItem(placeOf(attempt));
}

/**
 * Puts the stored record aside, so that the next attempt can have its place. Each attempt has a key of its own there:
 * two windows that change one list at the same moment would lose what the other one wrote.
 */
export function setRecordAside(store: Storage): void {
  const record = store.getItem(current);
  const attempt = attemptOf(record);
  if (!record) return;
  store.setItem(current, ''); // first: a full storage has no room for both
  try {
    if (attempt) store.setItem(placeOf(attempt), record);
  } catch (failure) {
    store.setItem(current, record);
    throw failure;
  }
}

/**
 * The newest record of each attempt that the server does not have yet, of all learners and courses or of those named.
 * The oldest attempt comes first.
 */
export function leftRecords(store: Storage, owner: Partial<AttemptOwner> = {}): readonly string[] {
  const places = Object.keys(store).filter((key) => key.startsWith(placeOf('')));
  const records = new Set([current, ...places].map((key) => store.getItem(key) ?? ''));
  const isOwn = (record: string) => {
    const fields = fieldsOf(record);
    return Object.entries(owner).every(([name, value]) => String(fields[name]) === value);
  };
  return [...records]
    .filter((record) => record && isOwn(record))
    .sort((one, other) => attemptOf(one) - attemptOf(other));
}

/** To be called once the server has it. A newer record of its attempt stays. */
export function forgetRecord(store: Storage, record: string): void {
  if (store.getItem(current) === record) store.setItem(current, '');
  const place = placeOf(attemptOf(record));
  if (store.getItem(place) === record) store.removeItem(place);
}

/** To be called once the server knows more of an attempt than the storage. */
export function forgetAttempt(store: Storage, attempt: number): void {
  if (attemptOf(store.getItem(current)) === attempt) store.setItem(current, '');
  store.removeItem(placeOf(attempt));
}

const placeOf = (attempt: number | '') => `${aside}/${attempt}`;

function fieldsOf(record: string | null): Readonly<Record<string, unknown>> {
  try {
    return (JSON.parse(record ?? '') as Record<string, unknown> | null) ?? {};
  } catch {
    return {};
  }
}
