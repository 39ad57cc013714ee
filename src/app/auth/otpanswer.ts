import { environment } from '../../environments/environment';
import { hexDigest } from '../../wire/digest';

export type OtpAnswer = 'valid' | 'expired' | 'invalid';

/**
 * What the server thinks of a one-time password. With a secret it answers by a digest that nobody on the way can
 * make up; without one by the plain words "true" and "false".
 */
export function otpAnswer(reply: unknown, typed: string, apiSecretKey?: string): OtpAnswer {
  const said = (word: string, plain: string) =>
    reply === (apiSecretKey === undefined ? plain : hexDigest(word + apiSecretKey + typed));
  if (said(environment.otpValidWord, 'true')) return 'valid';
  return said(environment.otpExpiredWord, 'false') ? 'expired' : 'invalid';
}
