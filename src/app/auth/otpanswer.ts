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

const REQUEST_ANSWERS: Readonly<Record<string, 'sent' | 'unknown' | 'too many'>> = {
  'OTP send to registered mail id.': 'sent',
  'OTP send to registered email id.': 'sent',
  'Email ID / UserName Does Not Exist.': 'unknown',
  'Maximum number for OTP request has been exceed. Please try after 15 minutes.': 'too many',
};

/** What became of a request for a one-time password. */
export function otpRequestAnswer(reply: unknown): 'sent' | 'unknown' | 'too many' | 'failed' {
  return Object.entries(REQUEST_ANSWERS).find(([text]) => text === reply)?.[1] ?? 'failed';
}
