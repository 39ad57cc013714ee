import { enAppSession } from '../appsessionobjects/enappsession';
import { SessionTimeoutService } from './sessiontimeout';

const minutes = (count: number) => count * 60_000;
const warning = () => document.querySelector<HTMLDialogElement>('#session-timeout-dialog');
let signOuts = 0;
/** When the session's time began, for all tabs. */
let startedAt: number;
const clock = { startedAt: () => startedAt, restart: () => void (startedAt = Date.now()) };

function start(warnAfter: number, endAfter: number, since = Date.now()) {
  startedAt = since;
  SessionTimeoutService.init(warnAfter, endAfter, endAfter, '', 'Stay?', 'Soon', 'Sign out', 'Stay', clock);
  warning()
    ?.querySelector('a')
    ?.addEventListener('click', (event) => {
      event.preventDefault();
      signOuts++;
    });
}

beforeEach(() => {
  vi.useFakeTimers();
  signOuts = 0;
});

afterEach(() => SessionTimeoutService.cancel());

it('warns five minutes before the end; only the answer starts the time again', async () => {
  start(minutes(25), minutes(30));
  vi.advanceTimersByTime(minutes(25));
  expect(warning()?.open).toBe(true);
  warning()?.querySelector('button')?.click();
  vi.advanceTimersByTime(minutes(24));
  expect(warning()?.open).toBe(false);
  await vi.advanceTimersByTimeAsync(minutes(6));
  expect(signOuts).toBe(1);
});

it('goes on with the time that other tabs have begun, and hears their answers', () => {
  start(minutes(25), minutes(30), Date.now() - minutes(20));
  vi.advanceTimersByTime(minutes(5));
  expect(warning()?.open).toBe(true);
  clock.restart();
  dispatchEvent(new StorageEvent('storage', { key: String(enAppSession.LastLoginDate) }));
  expect(warning()?.open).toBe(false);
  vi.advanceTimersByTime(minutes(24));
  expect([warning()?.open, signOuts]).toEqual([false, 0]);
});

it('asks a second time only after a while, however short the session is', () => {
  start(-minutes(2), minutes(3));
  vi.advanceTimersByTime(minutes(2));
  warning()?.querySelector('button')?.click();
  expect(warning()?.open).toBe(false);
});

it('does not end a new session by the time of an earlier one', () => {
  start(minutes(25), minutes(30));
  vi.advanceTimersByTime(minutes(20));
  start(minutes(25), minutes(30));
  vi.advanceTimersByTime(minutes(20));
  expect(warning()?.open).toBe(false);
  SessionTimeoutService.cancel();
  vi.advanceTimersByTime(minutes(60));
  expect(signOuts).toBe(0);
});

it('signs nobody out over an open course, and then gives the whole time again', () => {
  start(minutes(25), minutes(30));
  vi.advanceTimersByTime(minutes(24));
  SessionTimeoutService.hold(true);
  SessionTimeoutService.hold(true);
  vi.advanceTimersByTime(minutes(90));
  SessionTimeoutService.hold(false);
  vi.advanceTimersByTime(minutes(90));
  expect(Date.now() - startedAt).toBeLessThanOrEqual(minutes(1)); // for the other tabs
  SessionTimeoutService.hold(false);
  vi.advanceTimersByTime(minutes(24));
  expect([warning()?.open, signOuts]).toEqual([false, 0]);
  vi.advanceTimersByTime(minutes(1));
  expect(warning()?.open).toBe(true);
});

it.each([
  ['a night', 600, [], 1],
  ['a night over a course in another tab', 600, [{ name: 'course-runs' }], 0],
  ['a correction of the clock', -600, [], 0],
])('after %s (%i minutes, with the locks %j) has ended %i sessions', async (_case, passed, held, ends) => {
  vi.stubGlobal('navigator', { locks: { query: async () => ({ held }) } });
  start(minutes(25), minutes(30));
  vi.setSystemTime(Date.now() + minutes(passed));
  await vi.advanceTimersByTimeAsync(minutes(1));
  expect(signOuts).toBe(ends);
  vi.unstubAllGlobals();
});

it('never ends a session that has no time for a warning', () => {
  start(minutes(30), minutes(30));
  vi.advanceTimersByTime(minutes(60));
  expect(warning()).toBeNull();
});
