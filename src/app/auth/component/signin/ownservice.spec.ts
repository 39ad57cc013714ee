import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { provideDevice } from '../../../../device';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { EncryptedStorage } from '../../../encryptedstorage/encryptedstorage';
import { next, refused } from '../forgotpasswordmodule/outcome';
import { OwnService } from './ownservice';

/** The service takes one password and the academy another, as after a change that was left half-way. */
function places(there: string, here: string) {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideTranslateService(), provideDevice()],
  });
  const setting = { SwitchKey: 'txtAuthenticationWebServiceUrl', SwitchValue: 'https://intranet.example' };
  TestBed.inject(EncryptedStorage).set(enAppSession.DomainObject, JSON.stringify([[setting]]));
  const service = TestBed.inject(OwnService);
  const state = { there, here, isDown: false };
  service.ask = async (page, values) => {
    if (page === 'LoginAuthentication')
      return values['strPassword'] === state.there
        ? 'Logged In Successfully'
        : 'Please enter Correct Password.';
    if (values['strNewPassword'] === state.there) return 'New Password and Old Password can not be same.';
    if (values['strOldPassword'] !== state.there) return 'Please enter Correct Password.';
    state.there = values['strNewPassword'];
    return 'Password has been changed successfully.';
  };
  const change = async (old: string, password: string) => {
    const outcome = await service.changePassword('nadia', old, password, async (isOldRight) => {
      if (state.isDown) return refused();
      if (!isOldRight && old !== state.here) return refused('OLDPASSWORDINCORRECT');
      state.here = password;
      return next('PASSWORD_CHANGED');
    });
    return outcome.text;
  };
  return { state, change };
}

it.each([
  ['in one go', 'old', 'old', [['old', 'new']], 'new'],
  ['after a fault of the academy', 'old', 'old', ['fault', ['old', 'new']], 'new'],
  ['after a fault, to another one', 'old', 'old', ['fault', ['old', 'newer']], 'newer'],
  ['on a later day', 'new', 'old', [['old', 'new']], 'new'],
  ['on a later day, to another one', 'new', 'old', [['new', 'newer']], 'newer'],
  ['by whoever has forgotten the old one', 'new', 'old', [['', 'new']], 'new'],
])('brings both places to one password %s', async (_case, there, here, steps, end) => {
  const { state, change } = places(there, here);
  for (const step of steps) {
    state.isDown = step === 'fault';
    expect(await change(...((state.isDown ? ['old', 'new'] : step) as [string, string]))).toBe(
      state.isDown ? 'CHANGEDONLYTHERE' : 'PASSWORD_CHANGED',
    );
  }
  expect(state).toMatchObject({ there: end, here: end });
});

it('changes nothing for who does not know the old password, or only the one before', async () => {
  const { state, change } = places('old', 'old');
  for (const guess of ['', 'guess', 'new']) expect(await change(guess, 'new')).not.toBe('PASSWORD_CHANGED');
  expect(state).toMatchObject({ there: 'old', here: 'old' });
  await change('old', 'new');
  expect(await change('old', 'newer')).toBe('PASSWORDNOTTAKENTHERE');
  expect(state).toMatchObject({ there: 'new', here: 'new' });
});

it('mails the password once, as who asks again could not sign in with it, and anew to who needs it for a change', async () => {
  places('new', 'old');
  const service = TestBed.inject(OwnService);
  service.ask = async (page) =>
    page === 'ForgotPassword'
      ? 'Your password has been mailed to your Email Id.'
      : 'Please enter Correct Password.';
  const mails = () => service.mailsPassword('a@b.example');
  expect([await mails(), await mails()]).toEqual([true, false]);
  await service.changePassword('nadia', '', 'newer', async () => refused());
  expect(await mails()).toBe(true);
});
