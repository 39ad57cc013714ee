/** What the learner reads when a sign-in is turned down, as a translation key. */
export interface Refusal {
  readonly text: string;
  /** The message outlasts the next change of pages. */
  readonly isKept?: true;
  /** The server has checked the account, so the attempt goes into the event log. */
  readonly isLogged?: true;
  /** The account still lacks the one-time password that ends its registration. */
  readonly asksForCode?: true;
  /** The learner goes on to the page for a new password, and reads there why. */
  readonly asksForPassword?: true;
}

/** The composed text that names the two fields. */
export const NO_MATCH = 'login_fail';
export const UNREACHABLE = 'Unable to connect to remote server, please try again';
export const WEAK: Refusal = { text: 'PASSWORDWEAK', isKept: true, asksForPassword: true };
