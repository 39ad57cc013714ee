import { isLater, placeOf } from './packageplace';
import type { PhoneCopy } from './phonefiles';
import type { MergeRule } from './phonerows';

interface Newer<Row> {
  /** When the package last changed. */
  readonly updated: (row: Row) => string | undefined;
  /** What a row has that the phone sees for the first time. */
  readonly fresh: Partial<Row>;
  /** Whether results wait of which the server does not know yet, and the fields that show them. */
  readonly isPlayed?: (row: Row) => boolean;
  readonly played?: readonly (keyof Row)[];
}

/** Takes over the server's newer rows, and notes in `outdated` the copies whose package has changed since. */
export function newerRows<Row extends PhoneCopy>({ fresh, isPlayed, played = [], updated }: Newer<Row>) {
  const outdated: string[] = [];
  const join: MergeRule<Row>['join'] = (old, now) => {
    if (!old) return { ...now, ...fresh, Active: '1' };
    if (isLater(updated(now), updated(old))) outdated.push(placeOf(old));
    const own = isPlayed?.(old) ? played.map((field) => [field, old[field]]) : [];
    return { ...old, ...now, ...(Object.fromEntries(own) as Partial<Row>), Active: '1' };
  };
  return { join, outdated };
}
