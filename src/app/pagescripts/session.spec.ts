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

/** As Chromium 156 leaves it. Firefox 153 does the same, but never says that it had put a page away. */
it.each([
  // What happened, how the next page is loaded, what it finds, and whether the session goes on.
  ['its tab was closed', 'navigate', '', false],
  ['the browser was closed', 'navigate', '', false],
  ['a closed tab or browser brings its page back', 'back_forward', '', false],
  ['the computer was switched off', 'navigate', 'cookie', false],
  ['after that the browser brings its pages back', 'back_forward', 'cookie', false],
  ['a page was put away before the browser was closed', 'back_forward', 'cookie', false],
  ['its page has crashed', 'reload', 'cookie', false],
  ['another page was put away', 'navigate', 'cookie', false],
  ['its page was put away', 'back_forward', 'cookie, wasDiscarded', true],
  ['its page was put away, and others live', 'back_forward', 'wasDiscarded', true],
  ['another page sleeps', 'navigate', 'cookie, lock', true],
  ['another page sleeps on a phone', 'navigate', 'cookie, phone', true],
  ['the portal has signed somebody in', 'navigate', 'portal', true],
  ['a closed browser brings back a page that came from the portal', 'back_forward', 'portal', false],
])('when %s, a "%s" that finds "%s" keeps the session: %s', async (_before, type, found, isKept) => {
  const finds = (what: string) => found.includes(what);
  vi.stubGlobal('matchMedia', () => ({ matches: finds('phone') }));
  const held = finds('lock') ? [{ name: 'open-page-' }] : [];
  vi.stubGlobal('navigator', { locks: { query: async () => ({ held }) } });
  vi.spyOn(performance, 'getEntriesByType').mockReturnValue([{ type } as PerformanceNavigationTiming]);
  const portal = 'http://learn.example/toppage.aspx?x=1';
  vi.spyOn(document, 'referrer', 'get').mockReturnValue(finds('portal') ? portal : '');
  Object.assign(document, { wasDiscarded: finds('wasDiscarded') });
  if (finds('cookie')) document.cookie = 'open-page-1=1';
  start('/sso/4711', String(closed), 600, session);
  document.cookie = 'open-page-1=; max-age=0';
  await Promise.resolve();
  vi.restoreAllMocks();
  expect(localStorage.getItem(String(enAppSession.UserCode)) !== null).toBe(isKept);
  // The application has read the old session meanwhile. Without its proof the link would be worth nothing.
  expect(vi.mocked(location.replace).mock.calls).toEqual(found === 'cookie' ? [['/sso/4711']] : []);
});
