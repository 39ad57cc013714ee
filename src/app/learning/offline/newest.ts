/** Longer than that nobody waits for a network that may not work. */
const PATIENCE_MS = 3000;

/** What the work brings; undefined when it fails or takes longer than a moment. It goes on all the same. */
export const soon = <T>(work: Promise<T>): Promise<T | undefined> => {
  const enough = new Promise<undefined>((goOn) => setTimeout(goOn, PATIENCE_MS));
  return Promise.race([work.catch(() => undefined), enough]);
};

/**
 * What a phone shows: the server's answer, or what the phone has where that does not come soon. `own` rejects when it
 * has nothing: then there is only the answer to wait for.
 */
export const newest = async <T>(answer: Promise<T>, own: () => Promise<T>): Promise<T> =>
  (await soon(answer)) ?? own().catch(() => answer);
