import { arrivalAddress, receiveArrival } from './arrival';

it.each([
  ['/sso/4711?retunURL=YjJi', '/sso', false],
  ['/jwtauthenticate?token=ey', '/jwtauthenticate', false],
  ['/deeplinkurl/4711', '/deeplinkurl', false],
  ['/redirect?code=1&state=2', '/redirect', true],
  ['/sso', '/sso', true],
  ['/login?returnUrl=/sso/4711', '/login?returnUrl=/sso/4711', true],
])('takes what proves who comes out of %s', (address, shown, staysSignedIn) => {
  delete window.arrival;
  history.replaceState(null, '', address);
  Object.assign(localStorage, { '30': 'signed in', UserKeyValues: 'unsent progress' });
  receiveArrival();
  expect(location.pathname + location.search).toBe(shown);
  expect(arrivalAddress()).toBe(address);
  expect([localStorage['30'], localStorage['UserKeyValues']]).toEqual([
    staysSignedIn ? 'signed in' : undefined,
    'unsent progress',
  ]);
});
