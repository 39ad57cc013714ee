import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { provideDevice } from '../../device';
import { enAppSession } from '../appsessionobjects/enappsession';
import { kept } from '../appsessionobjects/kept';
import { LastWork } from '../appservices/lastwork';
import { UserSessionService } from '../appservices/usersession';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';
import { draft, Drafts } from './draft';

/** The form for a ticket, as this learner finds it. `before` is what an older version has kept of it. */
function open(UserCode: string, UserPassWord = 'quay', domainID = '41', before = '') {
  kept.clear('sign-out');
  if (before) kept.set('drafts', JSON.stringify({ ticket: JSON.stringify({ text: before }) }));
  const store = TestBed.inject(EncryptedStorage);
  for (const [key, value] of Object.entries({ UserCode, UserPassWord, domainID }))
    store.set(enAppSession[key as 'UserCode'], value);
  return TestBed.runInInjectionContext(() =>
    draft(
      () => 'ticket',
      () => ({ text: '' }),
    ),
  ).text;
}

it('shows what was typed to nobody else, and again to the learner until she signs out herself', async () => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideTranslateService(), provideDevice()],
  });
  open('nadia').set({ text: 'My chief shouts at me' });
  TestBed.tick();
  expect(JSON.stringify(localStorage)).toContain('typedTexts/41/nadia');
  expect(JSON.stringify(localStorage)).not.toContain('My chief');
  expect(open('tom')()).toEqual({ text: '' });
  expect(open('nadia', 'quay', '84')()).toEqual({ text: '' });
  // Somebody who writes her name into the browser's storage still lacks her password.
  expect(open('nadia', 'guessed')()).toEqual({ text: '' });
  expect(open('nadia')()).toEqual({ text: 'My chief shouts at me' });
  TestBed.inject(Drafts).changePassword('mole');
  expect(open('nadia', 'mole')()).toEqual({ text: 'My chief shouts at me' });
  // She signs out while it is on its way. Nobody knows yet whether it arrives.
  let arrive = () => {};
  TestBed.inject(LastWork).add(new Promise<void>((done) => (arrive = done)));
  TestBed.inject(UserSessionService).forgetDrafts();
  expect(open('nadia', 'mole')()).toEqual({ text: 'My chief shouts at me' });
  arrive();
  await TestBed.inject(LastWork).done();
  TestBed.inject(UserSessionService).forgetDrafts();
  expect(open('nadia', 'mole')()).toEqual({ text: '' });
});

it('takes over what the version before has kept for everybody to read', () => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideTranslateService(), provideDevice()],
  });
  expect(open('nadia', 'quay', '41', 'The crane squeaks')()).toEqual({ text: 'The crane squeaks' });
  expect(JSON.stringify(localStorage)).not.toContain('The crane');
  expect(open('nadia')()).toEqual({ text: 'The crane squeaks' });
});
