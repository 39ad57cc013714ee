import { tenantRoute } from './routing';

const place = { address: '/b2b/vorode', model: 'b2b', mode: 'admin' };
const subPage = '/admin/subpagelist/12/courses';

it.each([
  // From a learner's page: below the tenant's model, unless the target is a page of its own.
  ['/vorode,courses,T', '/b2b/vorode', 'b2b/vorode/courses/T'],
  ['vorode/courses', '/b2b/vorode', 'b2b/vorode/courses'],
  ['/b2b/vorode', '/b2b/vorode', 'b2b/vorode'],
  ['vorode,courses,X,details,X', '/b2b/vorode', 'b2b/vorode/courses/X/details'],
  ['login', '/b2b/vorode', 'login'],
  ['initiatesso,X,X', '/b2b/vorode', 'initiatesso/X/X'],
  ['changepassword', '/b2b/vorode', 'changepassword'],
  ['passwordmanagement/changepassword', '/b2b/vorode', 'b2b/passwordmanagement/changepassword'],
  ['vorode', '/approot/shoppingcart', 'vorode'],
  // From a page of the administration area: below the menu entry that is open.
  ['courses', subPage, 'admin/subpagelist/12/courses'],
  ['admin/search', subPage, 'admin/search'],
  ['courses', '/admin', 'admin/subpagelist/courses'],
  ['index', subPage, 'b2b/index'],
  // Segments may arrive encoded several times over; a broken one ends the decoding.
  ['vorode,a%252520b', '/b2b/vorode', 'b2b/vorode/a b'],
  ['vorode,a%20b,100%,c%20d', '/b2b/vorode', 'b2b/vorode/a b/100%/c%20d'],
])('leads to %s from %s by %s', (path, address, route) => {
  expect(tenantRoute(path.split(','), { ...place, address }).segments.join('/')).toBe(route);
});
