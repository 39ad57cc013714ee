import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { provideDevice } from '../../device';
import { enAppSession } from '../appsessionobjects/enappsession';
import { hasDrafts, kept } from '../appsessionobjects/kept';
import { LastWork } from '../appservices/lastwork';
import { UserSessionService } from '../appservices/usersession';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';
import { draft, Drafts } from './draft';

/** The form for a ticket, as this learner finds it. */
function open(account: string, password = 'quay', domainID = '41', others = {}) {
  kept.clear('sign-out');
  const store = TestBed.inject(EncryptedStorage);
  const session = { UserAccountID: account, UserPassWord: password, domainID, ...others };
  for (const [key, value] of Object.entries(session)) store.set(enAppSession[key as 'UserCode'], value);
  return TestBed.runInInjectionContext(() =>
    draft(
      () => 'ticket',
      () => ({ text: '' }),
    ),
  ).text;
}

beforeEach(() => {
  localStorage.clear();
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideTranslateService(), provideDevice()],
  });
});

it('shows what was typed to nobody else, and again to the learner until she signs out herself', async () => {
  open('7', 'quay', '41', { UserCode: 'nadia' }).set({ text: 'My chief shouts at me' });
  TestBed.tick();
  kept.clear('sign-out');
  expect(JSON.stringify(localStorage)).toMatch(/^{"typedTexts.[^"]+":"[^"]+"}$/);
  expect(JSON.stringify(localStorage)).not.toMatch(/nadia|My chief/);
  expect(open('8')()).toEqual({ text: '' });
  expect(open('7', 'quay', '84')()).toEqual({ text: '' });
  // Somebody who writes her number into the browser's storage still lacks her password.
  expect(open('7', 'guessed')()).toEqual({ text: '' });
  // The organisation may have changed her user code meanwhile.
  expect(open('7', 'quay', '41', { UserCode: 'nadia@quay.example' })()).toEqual({
    text: 'My chief shouts at me',
  });
  TestBed.inject(Drafts).changePassword('mole');
  expect(open('7', 'mole')()).toEqual({ text: 'My chief shouts at me' });
  // She signs out while it is on its way. Nobody knows yet whether it arrives.
  let arrive = () => {};
  TestBed.inject(LastWork).add(new Promise<void>((done) => (arrive = done)));
  TestBed.inject(UserSessionService).forgetDrafts();
  expect(open('7', 'mole')()).toEqual({ text: 'My chief shouts at me' });
  arrive();
  await TestBed.inject(LastWork).done();
  TestBed.inject(UserSessionService).forgetDrafts();
  await TestBed.inject(LastWork).done();
  expect(hasDrafts()).toBe(false);
  expect(open('7', 'mole')()).toEqual({ text: '' });
});

it('takes over what the version before has kept under the name of the learner', () => {
  const sealed =
    'VTJGc2RHVmtYMTlyb2lGYUlNdmdhWG1qQi9KU3IzMXV1Z2UvTnpLeXJJZkM2V0U2cU4yVjk5bDE0YVRmSHNYcDVOeWxidjM5aXBqdTFkMG10REN3YVE9PQ==';
  kept.set('typedTexts/41/nadia', sealed);
  const names = { UserCode: 'nadia', UCMMCode: 'UC7' };
  expect(open('7', 'quay', '41', names)()).toEqual({ text: 'The crane squeaks' });
  expect(Object.keys(localStorage).join()).not.toContain('nadia');
  expect(open('7', 'quay', '41', names)()).toEqual({ text: 'The crane squeaks' });
});
