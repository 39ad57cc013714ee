/*
 * Checks `otpAnswer` with plain words and with digests, for the typed password 123456.
 */
import { otpAnswer } from './otpanswer';

// printf 'validharbour-secret-key123456' | openssl md5
const VALID = '0dc7f04668edf528fcf40b72291e7fc3';
/**
 * The same recipe, but with the word for an expired password.
 */
const EXPIRED = '870cd6424c3f5ff6217da99d67795d99';

// Plain replies must match exactly: 'TRUE' and the boolean true are both invalid.
it.each([
  ['true', undefined, 'valid'],
  ['false', undefined, 'expired'],
  ['TRUE', undefined, 'invalid'],
  [true, undefined, 'invalid'],
  [VALID, 'harbour-secret-key', 'valid'],
  [EXPIRED, 'harbour-secret-key', 'expired'],
  ['You have reached the maximum number of tries.', 'harbour-secret-key', 'too many'],
  // Anybody on the way could say that.
  ['true', 'harbour-secret-key', 'invalid'],
  [VALID, 'another-secret-key', 'invalid'],
])('takes the reply %s under the secret %s as %s', (reply, secret, answer) => {
  expect(otpAnswer(reply, '123456', secret)).toBe(answer);
});
