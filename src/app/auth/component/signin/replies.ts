import type { LoginResponse } from '../../../model/loginresponse';
import { NO_MATCH, type Refusal, UNREACHABLE } from './refusal';

const ACCEPTED = 'User Login Successful.';
const REFUSALS: Readonly<Record<string, Refusal>> = {
  PLEASEVALIDATEOTP: { text: 'PLEASEVALIDATEOTP', isKept: true, asksForCode: true },
  'Check Active Directory URL': { text: 'CADURL', isKept: true },
  'You are Locked at Login. Contact Your Reporting Authority.': { text: 'USERLOCKED', isLogged: true },
  'User may be deactivated in the System. Contact System Administrator.': {
    text: 'USERINACTIVE',
    isLogged: true,
  },
  MAXCONCURRENCYREACH: { text: 'MAXCONCURRENCYREACH', isLogged: true },
  PasswordExpired: { text: 'YOURPASSWORDHSABEENEXPIRED', isLogged: true, asksForPassword: true },
};

/** Undefined when the server accepts the learner. */
export function refusalOf(reply: Partial<LoginResponse> | null): Refusal | undefined {
  const { Message, UserCode } = reply ?? {};
  // Every later request names the user, so an acceptance without one is worth nothing.
  if (typeof Message !== 'string' || (Message === ACCEPTED && !UserCode)) return { text: UNREACHABLE };
  if (Message === ACCEPTED) return undefined;
  return Object.hasOwn(REFUSALS, Message) ? REFUSALS[Message] : { text: NO_MATCH, isLogged: true };
}

const EXTERNAL_REFUSALS: Readonly<Record<string, string>> = {
  'User is Deactivated. Contact Your Reporting Authority.': 'USERDEACTIVATED',
  'You Donot have Access to login.': 'DONOTHAVEACCESS',
  'You are Locked at Login. Contact Your Reporting Authority.': 'USERLOCKED',
  'Please enter Correct Password.': 'INCORRECRPASSWORD',
  'You Do Not Have Admin Rights.': 'DONTHAVEADMINRIGHTS',
};
/** The organisation does not keep every learner: whom it does not know, the platform has checked alone. */
export const STRANGER = 'User Does not Exist. Please check your login details.';
export const LOGGED_IN = 'Logged In Successfully';
const EXTERNAL_ACCEPTS = [LOGGED_IN, STRANGER];

/**
 * The word of the organisation's own authentication service: "accepted", the translation key of its refusal, or
 * undefined when it cannot be understood. Blanks and letter case differ from service to service, unless `isExact`.
 */
export function externalAnswer(said: string | undefined, isExact = false): string | undefined {
  const same = (known: string) => (isExact ? known === said : folded(known) === folded(String(said)));
  if (EXTERNAL_ACCEPTS.some(same)) return 'accepted';
  return Object.entries(EXTERNAL_REFUSALS).find(([known]) => same(known))?.[1];
}

/** What the organisation's own authentication service says, undefined when its reply cannot be read. */
export function externalMessage(content: unknown): string | undefined {
  const text = new DOMParser()
    .parseFromString(String(content ?? ''), 'text/xml')
    .getElementsByTagName('string')[0]?.textContent;
  try {
    return (JSON.parse(text ?? '') as { strAlertMessage?: string } | null)?.strAlertMessage;
  } catch {
    return undefined;
  }
}

export const folded = (text: string) => text.replace(/\s/g, '').toLowerCase();

/** What a failed call says, for the log. Addresses inside the text lose their query: it may hold what nobody else should read. */
export function textOf(failure: unknown): string {
  const { message } = Object(failure) as Partial<Error>;
  return String(message ?? failure).replace(/\?\S*/g, '');
}
