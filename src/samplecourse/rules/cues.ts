/** What happens on a screen at a second of its narration. */
export type Cue = readonly [second: number, run: () => void];

/**
 * Follows a sound by its whole seconds: each row runs once, in order, as soon as its second has been reached.
 * A sound that stalls and jumps on misses none.
 */
export function cueClock(cues: readonly Cue[]): (second: number) => void {
  let next = 0;
  return (second) => {
    while (next < cues.length && cues[next][0] <= second) cues[next++][1]();
  };
}
