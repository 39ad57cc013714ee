import {
  isActiveEntry,
  NO_PICTURE,
  processedUrl,
  queryValue,
  repairedUrl,
  thumbnailUrl,
  webAddress,
} from './addresses';
import { maskedNumber } from './texts';

it.each([
  ['error', '?error=denied&error_description=Not%20now', 'denied'],
  ['code', 'https://here.example/back?Code=1&x=2&CODE=a+b#part', 'a+b#part'],
  ['token', '?token&x=1', ''],
  ['token', '?mytoken=1', ''],
])('reads "%s" from %s', (key, address, value) => {
  expect(queryValue(key, address)).toBe(value);
});

const home = { domainProtoCol: 'https://', domainUrl: 'https://harbour.example/site' };

it.each([
  [undefined, ''],
  ['null', ''],
  ['', NO_PICTURE],
  [' -', NO_PICTURE],
  ['HTTPS://films.example/a.png', 'HTTPS://films.example/a.png'],
  ['//https://films.example/a.png', ''],
  ['/uploads/my ship.png', 'https://harbour.example/site/uploads/my%20ship.png'],
  [String.raw`\uploads\a.png`, 'https://harbour.example/site/uploads/a.png'],
  ['harbour.example/uploads/a.png', 'https://harbour.example/site/uploads/a.png'],
  ['cdn.harbour.example/site/a.png', 'https://cdn.harbour.example/site/a.png'],
  ['harbour.example./assets/a.png', './assets/a.png'],
])('finds the picture "%s" at "%s"', (value, address) => {
  expect(thumbnailUrl(value, home)).toBe(address);
});

it.each([
  ['www.harbour.example/find-us?x=1', 'https://www.harbour.example/find-us?x=1'],
  ['harbour.example:8080', 'https://harbour.example:8080/'],
  ['http://harbour.example/', 'http://harbour.example/'],
  ['/maintenance', `${location.origin}/maintenance`],
  ['closed/Maintenance.aspx', `${location.origin}/closed/Maintenance.aspx`],
  ['javascript:alert(1)', ''],
  ['-', ''],
])('opens the setting "%s" at "%s"', (setting, address) => {
  expect(webAddress(setting)).toBe(address);
});

it('has no address for a picture before the tenant is known', () => {
  expect(thumbnailUrl('uploads/a.png', {})).toBe('');
});

it.each([
  ['vorode', '/b2b/vorode', true],
  ['vorode', '/b2b/vorode/courses/T', true],
  ['/vorode', '/b2b/vorodes', false],
  ['admin/users', '/admin/users/7', true],
])('knows whether the menu entry %s belongs to the page %s', (entry, page, isActive) => {
  expect(isActiveEntry('/b2b', entry, page, '')).toBe(isActive);
});

it('joins and mends addresses', () => {
  expect(processedUrl('https://a.example/', '/b.pdf')).toBe('https://a.example/b.pdf');
  expect(repairedUrl('https://a.com//b')).toBe('https://a.com/b');
});

it.each([
  ['+44 7700900123', '+44 ********23'],
  ['9876543210', '987*****10'],
  ['1234', '****'],
])('hides the middle of %s', (text, masked) => {
  expect(maskedNumber(3, 2, text)).toBe(masked);
});
