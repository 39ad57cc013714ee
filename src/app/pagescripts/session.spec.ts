import { enAppSession } from '../appsessionobjects/enappsession';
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
const session = { [enAppSession.hasLoggedIn]: 'signed in', [enAppSession.PassWord]: 'quay', mode: 'admin' };

function start(address: string, closeTime: string | null, secondsLater: number): void {
  history.replaceState(null, '', address);
  localStorage.clear();
  sessionStorage.clear();
  Object.assign(localStorage, session, kept);
  sessionStorage.setItem('draft', 'text');
  if (closeTime !== null) localStorage.setItem('closeTime', closeTime);
  validateLastCloseTime(closed.getTime() + secondsLater * 1000);
}

it.each([
  ['closed for 10 s', '/', String(closed), 10, true],
  ['closed for 11 s', '/', String(closed), 11, false],
  ['never open', '/', null, 0, false],
  ['an unreadable time', '/', 'yesterday', 11, true],
  ['an entry page', '/sso/4711', String(closed), 11, true],
  ['a word of an entry page in the middle of another', '/association', String(closed), 11, false],
])('after %s on %s keeps the session: %s', (_case, address, closeTime, seconds, isKept) => {
  vi.stubGlobal('top', { location: { href: 'http://learn.example/' } });
  start(address, closeTime, seconds);
  expect({ ...localStorage, closeTime: undefined }).toEqual({
    ...kept,
    closeTime: undefined,
    ...(isKept ? session : { mode: '' }),
  });
  expect(sessionStorage.getItem('draft')).toBe(isKept ? 'text' : null);
});
