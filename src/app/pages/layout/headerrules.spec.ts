import { openOrderSize, storeDateTime } from './headerrules';

it.each([
  [new Date(2026, 11, 5, 3, 10, 44), '12/4/2026 9:40:00 PM'],
  [new Date(2026, 11, 5, 17, 30), '12/5/2026 12:00:00 PM'],
  [new Date(2027, 0, 1, 5, 35), '1/1/2027 12:05:00 AM'],
])('tells the notification store %s as %s', (now, text) => {
  expect(storeDateTime(now)).toBe(text);
});

it.each([
  ['no order', null, 0],
  ['paid orders only', [{ orderStatus: 'Success', orderObjects: [1] }], 0],
  ['an open order without lines', [{ orderStatus: 'Pending' }], 0],
  [
    'a paid and an open order',
    [{ orderStatus: 'Success', orderObjects: [1] }, { orderObjects: [1, 2, 3] }],
    3,
  ],
])('counts in a cart with %s', (_, orders, size) => {
  expect(openOrderSize(orders)).toBe(size);
});
