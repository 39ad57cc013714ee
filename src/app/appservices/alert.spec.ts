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

it('waits for the next page that shows messages, through a new start of the page, and is shown once', async () => {
  const providers = [provideRouter([{ path: '**', children: [] }])];
  const shown = () => {
    let text: string | undefined;
    TestBed.inject(AlertService)
      .getMessage()
      .subscribe((message) => (text = message?.text))
      .unsubscribe();
    return text;
  };
  TestBed.configureTestingModule({ providers });
  TestBed.inject(AlertService).success('changed', true);
  expect(shown()).toBeUndefined(); // the page that sent it has shown it

  TestBed.resetTestingModule().configureTestingModule({ providers });
  for (const page of ['/logout', '/login']) await TestBed.inject(Router).navigateByUrl(page);
  expect([shown(), shown()]).toEqual(['changed', undefined]);
});
