import { TestBed } from '@angular/core/testing';
import { ScriptLoaderService } from './scriptloader';

it.each([
  [true, 1],
  [false, 2],
])('asked twice for a script, with loadOnce %s it adds %i', async (loadOnce, count) => {
  document.body.innerHTML = '<main></main>';
  const loader = TestBed.inject(ScriptLoaderService);
  await loader.loadScripts('main', ['./assets/a.js'], loadOnce);
  expect(await loader.loadScripts('main', ['./assets/a.js'], loadOnce)).toEqual([
    { src: './assets/a.js', loaded: true },
  ]);
  expect(document.querySelectorAll('main script[src="./assets/a.js"]')).toHaveLength(count);
});
