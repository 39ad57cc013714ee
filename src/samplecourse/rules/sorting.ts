/** The items of each zone, in the order in which they came. */
export type Zones = readonly (readonly number[])[];

const ROOM = 2;

/**
 * Puts an item into a zone. Into a full one it comes only from another zone: the two items then swap, so that nothing
 * is left without a place. Undefined when there is no room.
 */
export function placed(zones: Zones, item: number, target: number): Zones | undefined {
  const source = zones.findIndex((items) => items.includes(item));
  const others = zones.map((items) => items.filter((other) => other !== item));
  if (others[target].length < ROOM) return others.with(target, [...others[target], item]);
  if (source < 0) return undefined;
  const [oldest, ...rest] = others[target];
  return others.with(target, [...rest, item]).with(source, [...others[source], oldest]);
}

/** Whether each zone holds what it should, in any order. */
export function isSorted(zones: Zones, answers: Zones): boolean {
  return zones.every((items, zone) => items.toSorted((a, b) => a - b).join() === answers[zone].join());
}
