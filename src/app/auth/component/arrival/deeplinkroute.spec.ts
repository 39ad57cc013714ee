import { routeOf } from './deeplinkroute';

const first = '{{Param1}}';
const second = '{{Param2}}';

it.each([
  [`b2b/vorode/${first}/details/${second}`, 'b2b vorode <12> details <34>'],
  [`b2b/${second}/${first}`, `b2b ${second} ${first}`],
  [`b2b/${first}-${second}/${second}`, `b2b <12>-${second} <34>`],
  ['b2b/library', 'b2b library'],
  ['http://localhost:3000/b2b/library', 'b2b library'],
])('leads from %s to %s', (URL, route) => {
  const link = { URL, Param1: '12', Param2: '34' };
  expect(routeOf(link, (id) => `<${id}>`).join(' ')).toBe(route);
});
