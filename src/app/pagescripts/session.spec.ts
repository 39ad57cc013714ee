import { enAppSession } from '../appsessionobjects/enappsession';
import { rowsOf } from '../model/rowsof';
import { receiveArrival } from './arrival';
import { validateLastCloseTime } from './session';

const closed = new Date('2026-12-19T08:00:00');
const kept = {
  LMSver: '1.0.0',
  UserKeyValues: 'unsent progress',
  LeftUserKeyValues: 'older progress',
  [enAppSession.remember]: 'true',
  [enAppSession.username]: 'nadia',
  [enAppSession.defaultLanguage]: 'fr',
};
const visitor = { [enAppSession.adfsHostURL]: 'https://identity.example', mode: 'admin' };
const session = { ...visitor, [enAppSession.UserCode]: 'nadia', [enAppSession.PassWord]: 'quay' };

function start(address: string, closeTime: string | null, secondsLater: number, stored: object): void {
  const page = new URL(address, 'http://learn.example');
  vi.stubGlobal('location', Object.assign(page, { reload: vi.fn(), replace: vi.fn() }));
  delete window.arrival;
  localStorage.clear();
  sessionStorage.clear();
  Object.assign(localStorage, stored, kept);
  sessionStorage.setItem('draft', 'text');
  if (closeTime !== null) localStorage.setItem('closeTime', closeTime);
  receiveArrival();
  validateLastCloseTime(closed.getTime() + secondsLater * 1000);
}

it.each([
  ['closed for 10 s', '/', String(closed), 10, true],
  ['closed for 11 s', '/', String(closed), 11, false],
  ['closed before the clock was set back', '/', String(closed), -600, false],
  ['never open', '/', null, 0, false],
  ['an unreadable time', '/', 'yesterday', 11, true],
  ['the way out, which may be left before it ends', '/logout', String(closed), 11, false],
  ['a link', '/sso/4711', String(closed), 11, false],
  ['a way back', '/redirect?code=1', String(closed), 11, false],
  [
    'words that anybody can write',
    '/b2b/vorode/admin_home?x=/logout#localhost/redirect',
    String(closed),
    11,
    false,
  ],
])('after %s on %s keeps the session: %s', (_case, address, closeTime, seconds, isKept) => {
  start(address, closeTime, seconds, session);
  expect({ ...localStorage, closeTime: undefined }).toEqual({
    ...kept,
    closeTime: undefined,
    ...(isKept ? session : { mode: '' }),
  });
  expect(sessionStorage.getItem('draft')).toBe(isKept ? 'text' : null);
});

it.each([
  ['something unsent', { 'typedTexts/41/nadia': 'ciphered' }, 'SESSIONOVER'],
  ['nothing', {}, undefined],
])('has the sign-in say after a closed page with %s typed: %s', (_case, drafts, text) => {
  start('/', String(closed), 11, { ...session, ...drafts });
  expect(rowsOf(sessionStorage.getItem('waiting message'))[0]).toEqual(
    text && expect.objectContaining({ text }),
  );
});

it('keeps what a visitor needs who comes back from an identity service', () => {
  start('/redirect?code=1', String(closed), 600, visitor);
  expect(localStorage).toMatchObject(visitor);
});

it.each([
  ['a page that sleeps', true, [{ name: 'open-page-' }], false],
  ['a page that was put away to save memory', true, [], true],
  ['a page that a closed browser has brought back', false, [], false],
])('of the cookies of last time, takes %s for an open one: %s', async (_case, isKept, held, wasDiscarded) => {
  vi.stubGlobal('matchMedia', () => ({ matches: false }));
  vi.stubGlobal('navigator', { locks: { query: async () => ({ held }) } });
  Object.assign(document, { wasDiscarded });
  // The browser tells a page that it puts away, and that page takes its cookie along.
  if (!wasDiscarded) document.cookie = 'open-page-1=1';
  start('/sso/4711', String(closed), 600, session);
  document.cookie = 'open-page-1=; max-age=0';
  await Promise.resolve();
  expect(localStorage.getItem(String(enAppSession.UserCode)) !== null).toBe(isKept);
  // Without its proof the link would be worth nothing.
  expect(vi.mocked(location.replace).mock.calls).toEqual(isKept ? [] : [['/sso/4711']]);
});

it.each([
  ['navigate', true],
  ['back_forward', false],
])('believes a page that names the portal it came from after "%s": %s', (type, isKept) => {
  vi.spyOn(document, 'referrer', 'get').mockReturnValue('http://learn.example/toppage.aspx?x=1');
  vi.spyOn(performance, 'getEntriesByType').mockReturnValue([{ type } as PerformanceNavigationTiming]);
  start('/', String(closed), 600, session);
  vi.restoreAllMocks();
  expect(localStorage.getItem(String(enAppSession.UserCode)) !== null).toBe(isKept);
});
