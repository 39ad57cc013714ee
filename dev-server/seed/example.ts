/** A page that shows something which no learner of the list leads to, such as a way to register or to sign in. */
export type Example = {
  /** The first host name of its organisation. */
  readonly host: string;
  readonly path: string;
  readonly about: string;
};
