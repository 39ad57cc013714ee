/*
 * Sends one-time passwords, judges them and changes passwords on the strength of them.
 * world.passwords holds one record per learner: sendOneTimePassword writes it, judge counts wrong
 * tries and marks success in "confirmed", hasConfirmed reads that mark, and changePassword removes
 * it. The order is therefore request, validate, change, although a signed-in learner can change
 * the own password without the first two steps.
 */
import { randomInt } from 'node:crypto';
import { settings } from '../../src/environments/settings.ts';
import { decryptField } from '../../src/wire/ciphers.ts';
import { hexDigest } from '../../src/wire/digest.ts';
import { Refusal, signed, type Call, type Calls, type Fields } from '../calls.ts';
import { findLearner, type Learner, type Tenant, type World } from '../world.ts';
import { secretOf, sessionKey } from './signin.ts';

const minute = 60_000;
/**
 * Ten minutes, used twice: for typing the digits after they were sent, and for choosing a password
 * after they were confirmed.
 */
const validFor = 10 * minute;
const mostRequests = 5;
/**
 * Five wrong tries are answered with "invalid"; from the sixth on the answer is "too many", even
 * for the right digits.
 */
const mostTries = 5;
const tooOften = 'You have reached the maximum number of tries.';

/** One-time passwords arrive in the mailbox at /__dev/mail. */
export const passwordCalls: Calls = {
  'POST v1/B2BUser/RequestOTP': signed(sendOneTimePassword),
  'POST v1/User/RequestOTP': signed(sendOneTimePassword),
  'POST v1/B2BUser/ValidateOTP': signed((call) => {
    // Judging changes the record, so it must happen once per request: a second call would find the
    // digits used up.
    const answer = judge(call);
    if (answer === 'too many') return tooOften;
    if (call.tenant.settings['rbtAPIRequestMode'] === 'Advance') return digest(call, answer);
    // Without "Advance" the answer is a bare word, in which "false" stands for expired and not for
    // wrong.
    return { valid: 'true', expired: 'false', invalid: 'invalid' }[answer];
  }),
  'POST v1/User/checkrequestedotp': signed((call) => {
    const answer = judge(call);
    return answer === 'too many' ? tooOften : digest(call, answer);
  }),

  /** "OldPassword" holds the new password and "NewPassword" its repetition. */
  'POST v1/User/PasswordManagement': signed((call) => {
    const { world, tenant, learner: caller, body } = call;
    // What cannot be deciphered becomes an empty text, so it finds no learner by name or fails the
    // check for an empty password below.
    const open = (name: string) => decryptField(body.text(name), sessionKey(tenant)) ?? '';
    const learner =
      findLearner(world, tenant, open('UserCode')) ?? findLearner(world, tenant, open('userEmail'));
    // Either learners change their own password or they have just confirmed a one-time password.
    // Both failures give the same message.
    if (!learner || !(learner === caller || hasConfirmed(world, learner))) return { message: 'NoSuchUser' };
    const password = open('OldPassword');
    if (!password || password !== open('NewPassword'))
      throw new Refusal(400, '"OldPassword" and "NewPassword" must both hold the new password.');
    if (password === learner.password) return { message: 'PasswordMatch' };
    changePassword(world, learner, password);
    return { message: 'Password Changed Successfully.' };
  }),
  'POST v1/User/GetUserMobileNo': signed(
    ({ world, tenant, body }) => findLearner(world, tenant, body.text('User_Code'))?.mobile ?? '',
  ),
};

/** Ends what a one-time password has allowed. */
export function changePassword({ notes, passwords }: World, learner: Learner, password: string): void {
  // An organisation's own service has passwords of its own, which begin as the academy's.
  const atService = `service/${learner.id}`;
  // Written at the first change only. If the password goes from A to B and then to C, the service
  // still has A.
  if (!notes.has(atService)) notes.set(atService, learner.password);
  const sent = passwords.get(learner.id);
  // One confirmation allows one change. The rest of the record stays, so the count of recent
  // requests goes on.
  if (sent) passwords.set(learner.id, { ...sent, confirmed: undefined });
  learner.password = password;
  learner.passwordChanged = new Date().toISOString().replace('Z', '');
  // A new password settles these two states; others, such as "locked", remain.
  if (learner.state === 'password expired' || learner.state === 'must set a password')
    learner.state = undefined;
}

/** Every page names its learner in a field of its own. */
function named(world: World, tenant: Tenant, body: Fields): Learner | undefined {
  // Empty or absent fields are dropped before body.text is asked for them. Among the rest the
  // order of this list decides which learner is taken.
  const names = ['UserFieldValue', 'UserEmail', 'UserCode', 'RequestedID'].filter((name) => body.all[name]);
  return names.map((name) => findLearner(world, tenant, body.text(name))).find(Boolean);
}

export function sendOneTimePassword({ world, tenant, body }: Call): string {
  const learner = named(world, tenant, body);
  if (!learner) return 'Email ID / UserName Does Not Exist.';
  const sent = world.passwords.get(learner.id);
  // A sliding window: times older than 15 minutes drop out. A refused request is not recorded, so
  // asking again does not prolong the wait.
  const requests = (sent?.requests ?? []).filter((at) => Date.now() - at < 15 * minute);
  if (requests.length >= mostRequests)
    return 'Maximum number for OTP request has been exceed. Please try after 15 minutes.';
  // The upper bound is exclusive, so the number lies between 100000 and 999999 and has six digits
  // without a leading zero.
  const digits = String(randomInt(100_000, 1_000_000));
  // Replaces the record as a whole: earlier digits stop working, wrong tries start at zero and an
  // earlier confirmation is gone.
  world.passwords.set(learner.id, {
    digits,
    purpose: String(body.all['Type'] ?? body.all['Flag'] ?? ''),
    sent: Date.now(),
    wrongTries: 0,
    requests: [...requests, Date.now()],
  });
  world.mails.unshift({
    at: new Date().toISOString(),
    to: learner.email,
    subject: `${digits} is your one-time password`,
    text: `Hello ${learner.firstName},\n\nyour one-time password for ${tenant.name} is ${digits}. It is valid for 10 minutes.`,
  });
  return 'OTP send to registered mail id.';
}

type Answer = 'valid' | 'expired' | 'invalid' | 'too many';

/** A one-time password is good for one time. */
function judge({ world, tenant, body }: Call): Answer {
  const typed = body.text('PlainOTP');
  // Both fields must agree: "123456" in "PlainOTP" needs "MTIzNDU2" in "OTP".
  if (Buffer.from(typed).toString('base64') !== body.text('OTP'))
    throw new Refusal(400, '"OTP" must be the Base64 text of "PlainOTP".');
  const learner = named(world, tenant, body);
  const sent = learner && world.passwords.get(learner.id);
  // Used digits are stored as an empty text, which ends here as "invalid".
  if (!learner || !sent?.digits) return 'invalid';
  if (sent.wrongTries >= mostTries) return 'too many';
  if (sent.digits !== typed) {
    world.passwords.set(learner.id, { ...sent, wrongTries: sent.wrongTries + 1 });
    return 'invalid';
  }
  // Comes after the comparison, so "expired" is said of the right digits alone; wrong ones stay
  // "invalid" however old the record is.
  if (Date.now() - sent.sent > validFor) return 'expired';
  world.passwords.set(learner.id, { ...sent, digits: '', confirmed: Date.now() });
  // This is what completes a registration, whose learner waits in this state.
  if (learner.state === 'not confirmed') learner.state = undefined;
  return 'valid';
}

/** Whether the learner may choose a password. One that was sent as a second factor lets nobody do that. */
export function hasConfirmed({ passwords }: World, { id }: Learner): boolean {
  // Without a confirmation the time counts as 0, which is far longer ago than ten minutes, so the
  // result is false.
  const { confirmed = 0, purpose = '' } = passwords.get(id) ?? {};
  return /signup|password/i.test(purpose) && Date.now() - confirmed < validFor;
}

/**
 * Hashes the word for the answer with the organisation's secret and the typed digits, so a client
 * that knows all three can recompute it. An answer without a word of its own is hashed as
 * "invalid".
 */
function digest({ tenant, body }: Call, answer: Answer): string {
  const words: Partial<Record<Answer, string>> = {
    valid: settings.otpValidWord,
    expired: settings.otpExpiredWord,
  };
  return hexDigest((words[answer] ?? 'invalid') + secretOf(tenant) + body.text('PlainOTP'));
}
