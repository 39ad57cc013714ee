import { Helpers } from './helpers';

const isLoading = () => document.querySelector('.m-page--loading-non-block') !== null;

beforeEach(() => {
  vi.useFakeTimers();
  Helpers.continueLoading = false;
});

const hidden = 'style="display: none"';

it.each([
  ['an ordinary page', '', true],
  ['a page that is still starting', '<div id="mainloader"></div>', false],
  ['a started page', `<div id="mainloader" ${hidden}></div><div class="mainScreen"></div>`, true],
  ['a page whose areas are hidden', `<div ${hidden}><div class="mainScreen"></div></div>`, false],
])('shows the loading indicator on %s: %s', (_, content, shown) => {
  document.body.innerHTML = `<app-root class="m-page--loading-non-block">${content}</app-root>`;
  Helpers.setLoading(true);
  expect(isLoading()).toBe(shown);
});

it('never leaves the loading indicator on', () => {
  document.body.innerHTML = '<app-root></app-root>';
  Helpers.setLoading(false);
  vi.advanceTimersByTime(5_000);
  Helpers.setLoading(true, true);
  vi.advanceTimersByTime(9_999);
  expect(isLoading()).toBe(true);
  vi.advanceTimersByTime(1);
  expect(isLoading()).toBe(false);
});

it('keeps the indicator on while a longer task goes on', () => {
  document.body.innerHTML = '<app-root></app-root>';
  Helpers.setLoading(true, true);
  Helpers.continueLoading = true;
  Helpers.setLoading(false);
  expect(isLoading()).toBe(true);
});

it('blocks one part of the page and sets it free again', () => {
  document.body.innerHTML = '<section id="list"></section>';
  Helpers.block('#list', true);
  expect(document.querySelector('#list[inert][aria-busy="true"]')).not.toBeNull();
  Helpers.block('#list', false);
  expect(document.body.innerHTML).toBe('<section id="list"></section>');
});

it('marks the style sheets of a tenant, in their order', () => {
  document.body.innerHTML = '';
  Helpers.loadStyles('body', ['/a.css', '/b.css']);
  const links = [...document.body.querySelectorAll('link[domaincss=yes][rel=stylesheet]')];
  expect(links.map((link) => link.getAttribute('href'))).toEqual(['/a.css', '/b.css']);
});
