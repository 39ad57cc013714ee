/**
 * Milliseconds until the next try, after so many failures in a row: first seconds, later minutes. No two learners wait
 * equally long, so that a server that comes back does not meet them all at once.
 */
export const pauseAfter = (failures: number): number =>
  Math.min(1000 * 2 ** failures, 600_000) * (0.5 + Math.random() / 2);
