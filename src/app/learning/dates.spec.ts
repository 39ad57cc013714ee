import { shownDay, shownDuration, shownMoment } from './dates';

it('writes dates and times for people', () => {
  const now = new Date(2026, 4, 13, 9);
  expect(shownDay('12/05/2026', 'en')).toBe('12 May 2026');
  expect(shownMoment('12/05/2026 04:40 PM', 'en', now)).toBe('Yesterday, 16:40');
  expect(shownMoment('2026-05-12T16:40:20', 'en', now)).toBe('Yesterday, 16:40');
  expect(shownMoment('11/05/2026 12:05 AM', 'en', now)).toBe('11 May 2026');
  expect(['-', 'NA', '01/31/2027', '30/02/2027', undefined].map((text) => shownDay(text, 'en'))).toEqual(
    Array(5).fill(''),
  );
  expect(['01:05:20', '00:38:00', '00:00:40', '', '-'].map((text) => shownDuration(text, 'en'))).toEqual([
    '1 hr 5 min',
    '38 min',
    '40 sec',
    '',
    '',
  ]);
});

it.each([
  ['nb_no', '12. mai 2026'],
  ['ua', '12 травня 2026 р.'],
  ['mr', '12 मे, 2026'],
  ['xx_yy_zz', '12/05/2026'],
])('writes them in the language that the platform calls %s', (language, day) => {
  expect(shownDay('12/05/2026', language)).toBe(day);
  expect(() => shownMoment('12/05/2026', language, new Date(2026, 4, 12))).not.toThrow();
});
