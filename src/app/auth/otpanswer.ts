import { environment } from '../../environments/environment';
import { hexDigest } from '../../wire/digest';

export type OtpCheckReply = 'valid' | 'expired' | 'too many' | 'invalid';

/**
 * What the server thinks of a one-time password. With a secret it answers by a digest that nobody on the way can
 * make up; without one by the plain words "true" and "false".
 */
export function otpAnswer(reply: unknown, typed: string, apiSecretKey?: string): OtpCheckReply {
  const said = (word: string, plain: string) =>
    reply === (apiSecretKey === undefined ? plain : hexDigest(word + apiSecretKey + typed));
  if (said(environment.otpValidWord, 'true')) return 'valid';
  if (said(environment.otpExpiredWord, 'false')) return 'expired';
  // Whoever has guessed too often is told so in a sentence.
  return String(reply).includes('maximum') ? 'too many' : 'invalid';
}

/** In small letters: servers differ in the case. */
const REQUEST_ANSWERS: Readonly<Record<string, 'sent' | 'unknown' | 'too many' | undefined>> = {
  'otp send to registered mail id.': 'sent',
  'otp send to registered email id.': 'sent',
  'email id / username does not exist.': 'unknown',
  'maximum number for otp request has been exceed. please try after 15 minutes.': 'too many',
};

/** What became of a request for a one-time password. */
export function otpRequestAnswer(reply: unknown): 'sent' | 'unknown' | 'too many' | 'failed' {
  return REQUEST_ANSWERS[String(reply).toLowerCase()] ?? 'failed';
}
