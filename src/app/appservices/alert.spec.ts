import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import type { UiMessage } from '../model/uimessage';
import { AlertService } from './alert';

it.each([
  [false, [undefined]],
  [true, ['saved', undefined]],
])('with keep %s a message lives through the right number of navigations', async (keep, expected) => {
  TestBed.configureTestingModule({ providers: [provideRouter([{ path: '**', children: [] }])] });
  const alert = TestBed.inject(AlertService);
  const router = TestBed.inject(Router);
  let current: UiMessage | undefined;
  alert.getMessage().subscribe((message) => (current = message));
  alert.success('saved', keep);
  for (const text of expected) {
    await router.navigateByUrl(`/${text}`);
    expect(current?.text).toBe(text);
  }
});
