/*
 * Checks clock texts by building them while the table is made, so each row pairs a finished text
 * with the one expected.
 */
import { expect, it } from 'vitest';
import { nextClockText, playTime, sessionTime } from './clock.ts';

it.each([
  [sessionTime(1), '00:00:01'],
  [sessionTime(3600), '01:00:00'],
  [sessionTime(360_061), '100:01:01'],
  [playTime(75), '01:15'],
  [playTime(3725), '02:05'],
  [nextClockText('12:59:59'), '1:00:00'],
  [nextClockText('9:05:59'), '9:06:00'],
])('%s is %s', (shown, expected) => {
  expect(shown).toBe(expected);
});
