/** Signs a learner in by the token that a link brings along. It is made where sign-ins are known. */
export abstract class LinkSignIn {
  /** What fails is logged: the learner is told by the next call that needs a session. */
  abstract signIn(token: string): Promise<void>;
}
