import { type Id, sameId } from '../courses/course';
import { isLater, placeOf } from './packageplace';
import type { PhoneCopy, PhoneDocument } from './phonefiles';
import { type MergeRule, picked } from './phonerows';

interface Newer<Row> {
  /** What a row is about. It may stand in several places, and move. */
  readonly idOf: (row: Row) => Id;
  /** When the package last changed. */
  readonly updated: (row: Row) => string | undefined;
  /** The field that says whether the phone has a copy. */
  readonly state: keyof Row & ('IsDownloaded' | 'IsDownloadedOffline');
  /** The copy that is being played: its row waits for the next update. */
  readonly openPlace?: string;
  /** Whether results wait of which the server does not know yet, and the fields that show them. */
  readonly isPlayed?: (row: Row) => boolean;
  readonly played?: readonly (keyof Row & string)[];
}

/** A server may have fields of these names, with nothing in them. */
const COPY = [
  'dUrl',
  'fileName',
  'localPath',
  'newUpdatedPath',
  'unzipContent',
] as const satisfies readonly (keyof PhoneDocument)[];

/** Takes over the server's newer rows, and notes in `outdated` the copies whose package has changed since. */
export function newerRows<Row extends PhoneCopy>(rule: Newer<Row>) {
  const { idOf, isPlayed, openPlace, played = [], state, updated } = rule;
  const outdated: string[] = [];
  const join: MergeRule<Row>['join'] = (old, now, all) => {
    const known = old ?? all.find((row) => sameId(idOf(row), idOf(now)));
    if (!known) return { ...now, [state]: '0', IsSyn: '1', Active: '1' };
    const isOutdated = isLater(updated(now), updated(known));
    if (old && isOutdated && openPlace && placeOf(old) === openPlace) return old;
    if (isOutdated) outdated.push(placeOf(known));
    const own = [...COPY, state, ...(isPlayed?.(known) ? played : [])];
    return { ...old, ...now, ...picked(known, own), ...(!old && { IsSyn: '1' }), Active: '1' };
  };
  return { join, outdated };
}
