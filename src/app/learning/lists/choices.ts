/** Whether something fits the boxes of one group. A group without a tick filters nothing. */
export function fitsOneOf(boxes: readonly (readonly [isTicked: boolean, fits: boolean])[]): boolean {
  return boxes.some(([isTicked, fits]) => isTicked && fits) || !boxes.some(([isTicked]) => isTicked);
}

/** Ascending; texts by character code. Equal rows keep their order. */
export function sortedBy<T>(rows: readonly T[], keyOf: (row: T) => string | number): T[] {
  return rows
    .map((row) => ({ row, key: keyOf(row) }))
    .sort((one, other) => (one.key < other.key ? -1 : one.key > other.key ? 1 : 0))
    .map(({ row }) => row);
}
