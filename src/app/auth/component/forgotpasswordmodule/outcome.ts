/** What became of one step towards a new password. */
export interface Outcome {
  /** "next" opens the following step. "mailed": the password is on its way by itself. */
  readonly result: 'next' | 'mailed' | 'refused';
  /** What the learner reads: a translation key, or a text that is translated already. */
  readonly text: string;
}

export const FAULT = 'SOMETHING_WENT_WRONG';
export const refused = (text = FAULT): Outcome => ({ result: 'refused', text });
export const next = (text: string): Outcome => ({ result: 'next', text });
