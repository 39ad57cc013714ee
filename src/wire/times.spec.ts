import { hhmmssTOsec, localMoment, msToHMS, secTOhhmmss } from './times.ts';

it('writes and reads durations', () => {
  expect([13, 3725, 12.7, '95', 360_000, NaN, '00:10:00'].map(secTOhhmmss)).toEqual([
    '00:00:13',
    '01:02:05',
    '00:00:12',
    '00:01:35',
    '100:00:00',
    '00:00:00',
    '00:10:00',
  ]);
  expect(msToHMS(61 * 60_000)).toBe('01:01:00');
  expect(['00:01:30', '100:00:01', '30', ''].map(hhmmssTOsec)).toEqual([90, 360_001, 0, 0]);
});

it('writes a moment for the server, whatever calendar and digits the device has', () => {
  const evening = new Date(2027, 5, 24, 18, 24, 1);
  vi.spyOn(evening, 'toLocaleString').mockReturnValue('24/6/2570 18:24:01');
  expect(localMoment(evening)).toBe('6/24/2027 6:24:01 PM');
  expect(localMoment(new Date(2027, 0, 5, 0, 4, 9))).toBe('1/5/2027 12:04:09 AM');
});
