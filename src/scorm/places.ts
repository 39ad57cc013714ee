import type { LaunchKey } from '../wire/launchkeys.ts';
import { textDigest } from '../wire/signature.ts';
import type { CmiValue, ScormAttempt, ScormInitializeReply } from './attempt.ts';
import { attemptOf, valuesOf } from './leftrecords.ts';

/**
 * A learner stands where she last moved to, on whichever device. Looking at a course, or leaving it open, is no move. What
 * had to wait moves her only while the server still stands where that attempt knows it: otherwise she has gone on elsewhere,
 * and the record brings its time and its result, but not its place.
 */

/** Each place as a mark: the attempt that knows it, ":" and a digest. */
const known: LaunchKey = 'KnownPlaces';
/** Far more than an attempt names. The attempts of which nothing was sent for the longest time go first. */
const mostPlaces = 500;

const location = 'cmi.core.lesson_location';
const data = 'cmi.suspend_data';

type Values = Readonly<Record<string, CmiValue>>;
type Reply = Pick<ScormInitializeReply, 'communicationid' | 'lesson_location' | 'suspend_data'>;

/** The same text for the same place: the page, and what the course remembers. */
export const placeIn = (values: Values): string =>
  JSON.stringify([location, data].map((name) => String(values[name] ?? '')));

/** The attempt has begun with the server's reply. It goes on from what the last one has left here, if that is newer. */
export function resumeNewest(store: Storage, attempt: ScormAttempt, reply: Reply, left?: string): void {
  const isTaken = placeIn(valuesOf(left ?? '')) === placeIn(valuesIn(reply));
  if (left && !isTaken && isMove(store, left, reply)) attempt.resume(left);
  const id = Number(reply.communicationid);
  // The server may take what was left at any time.
  note(store, id, valuesIn(reply), Object.fromEntries(attempt.values));
}

/** To be called before an attempt's record is sent: its answer may be lost. */
export function noteSent(store: Storage, record: string): void {
  const attempt = attemptOf(record);
  if (marksOf(store, attempt).length) note(store, attempt, valuesOf(record));
}

/** A record that had to wait, as the server may take it after this reply. */
export function upToDate(store: Storage, record: string, reply: Reply): string {
  if (isMove(store, record, reply)) return record;
  return JSON.stringify({ ...JSON.parse(record), obj: { ...valuesOf(record), ...valuesIn(reply) } });
}

/** Whether the server still stands where the record's attempt knows it. Older versions have noted nothing. */
function isMove(store: Storage, record: string, reply: Reply): boolean {
  const attempt = attemptOf(record);
  const marks = marksOf(store, attempt);
  return !marks.length || marks.includes(markOf(attempt, valuesIn(reply)));
}

const valuesIn = ({ lesson_location, suspend_data }: Reply): Values => ({
  [location]: lesson_location ?? '',
  [data]: suspend_data ?? '',
});

const markOf = (attempt: number, values: Values) => `${attempt}:${textDigest(placeIn(values))}`;

const allMarks = (store: Storage) => (store.getItem(known) ?? '').split(',').filter(Boolean);

const marksOf = (store: Storage, attempt: number) =>
  allMarks(store).filter((mark) => mark.startsWith(`${attempt}:`));

function note(store: Storage, attempt: number, ...places: readonly Values[]): void {
  const own = new Set([...marksOf(store, attempt), ...places.map((values) => markOf(attempt, values))]);
  const others = allMarks(store).filter((mark) => !own.has(mark));
  try {
    store.setItem(known, [...others, ...own].slice(-mostPlaces).join());
  } catch (failure) {
    console.warn(String(failure)); // a full storage keeps no result from the server
  }
}
