/** Far more than a course stores when the learner does something. */
const perTurn = 50;

/**
 * Saves at once, as long as it is asked in measure. Of a flood of calls within one turn of the page it leaves out
 * all but the first ones and then saves once at the end of the turn, before anything else can happen.
 */
export function sparingly(save: () => void): () => void {
  let calls = 0;
  return () => {
    if (++calls === 1)
      queueMicrotask(() => {
        const isBehind = calls > perTurn;
        calls = 0;
        if (isBehind) save();
      });
    if (calls <= perTurn) save();
  };
}
