import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ModalService } from '../appservices/modal';
import type { TechnicalError } from '../model/uimessage';
import { ModalComponent } from './modal';

it('opens once and shows the latest message, also when that is a technical error', async () => {
  const opening = vi.spyOn(HTMLDialogElement.prototype, 'showModal');
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(ModalComponent);
  const messages = TestBed.inject(ModalService);
  const page = fixture.nativeElement as HTMLElement;

  messages.success('Saved');
  messages.error('You are offline. Check your connection, then try again.');
  await vi.waitFor(() => expect(page.querySelector('dialog')?.open).toBe(true));
  expect(page.querySelector('h2')?.textContent?.trim()).toBe('You are offline.');
  expect(page.querySelector('p')?.textContent).toBe('Check your connection, then try again.');

  messages.error({ module: 'Library', error: { message: 'No reply' } } as TechnicalError);
  await vi.waitFor(() => expect(page.querySelector('dl')?.textContent).toContain('No reply'));
  expect(page.querySelector('h2')?.className).toBe('danger');
  expect(opening).toHaveBeenCalledTimes(1);
});
