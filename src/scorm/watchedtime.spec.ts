import { WatchedTime } from './watchedtime';

const SECOND = 1000;
const MINUTE = 60 * SECOND;

afterEach(() => vi.useRealTimers());

it('counts neither pauses nor the night after which the computer goes on with the film', () => {
  vi.useFakeTimers();
  const time = new WatchedTime();
  vi.advanceTimersByTime(90 * MINUTE);
  time.setPaused(true);
  vi.advanceTimersByTime(30 * MINUTE);
  time.setPaused(false);
  vi.advanceTimersByTime(31 * SECOND);
  vi.setSystemTime(Date.now() + 540 * MINUTE); // timers stand still while a computer sleeps
  vi.advanceTimersByTime(5 * MINUTE);
  time.end();
  const minutes = time.milliseconds() / MINUTE;
  expect(minutes).toBeGreaterThan(95);
  expect(minutes).toBeLessThan(96);
});
