import { fromOwnHost } from './ownhost.ts';

it.each([
  [
    'http://Harbour.example/courses/7/a.html?b=http://c',
    'https://www.harbour.example/courses/7/a.html?b=http://c',
  ],
  ['http://cdn.harbour.example/a.mp4', 'http://cdn.harbour.example/a.mp4'],
  ['http://harbour.example:8082/a.mp4', 'http://harbour.example:8082/a.mp4'],
  ['/a.mp4', '/a.mp4'],
])('asks for %s at %s', (stored, address) => {
  expect(fromOwnHost(stored, new URL('https://www.harbour.example/b2b/vorode'))).toBe(address);
});
