import { arrivalAddress, receiveArrival } from './arrival';

it.each([
  ['/sso/4711?retunURL=YjJi', '/sso'],
  ['/jwtauthenticate?token=ey', '/jwtauthenticate'],
  ['/deeplinkurl/4711', '/deeplinkurl'],
  ['/redirect?code=1&state=2', '/redirect'],
  ['/sso', '/sso'],
  ['/login?returnUrl=/sso/4711', '/login?returnUrl=/sso/4711'],
])('takes what proves who comes out of %s', (address, shown) => {
  delete window.arrival;
  history.replaceState(null, '', address);
  receiveArrival();
  expect(location.pathname + location.search).toBe(shown);
  expect(arrivalAddress()).toBe(address);
});
