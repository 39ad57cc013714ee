import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { DestroyRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { provideDevice } from '../../../../device';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { EncryptedStorage } from '../../../encryptedstorage/encryptedstorage';
import type { LoginResponse } from '../../../model/loginresponse';
import type { Credentials } from '../signin/passwordsignin';
import { SessionStart } from '../signin/sessionstart';
import { FieldLogin } from './fieldlogin';

const said = (strAlertMessage: string) => ({
  Content: `<string>${JSON.stringify({ strAlertMessage })}</string>`,
});

it.each([
  ['Guest', undefined, 'lets in'],
  ['', said('Logged In Successfully'), 'lets in'],
  ['Employee', said('Logged In Successfully'), 'lets in'],
  ['Employee', said('logged in successfully'), 'keeps out'],
  ['Employee', said('You are Locked at Login. Contact Your Reporting Authority.'), 'keeps out'],
  ['Employee', {}, 'keeps out'],
])('asks the organisation about everybody but guests: %s, %o, %s', async (UserMasterData, answer, result) => {
  const open = vi.fn().mockResolvedValue(undefined);
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideTranslateService(),
      provideDevice(),
      { provide: SessionStart, useValue: { open } },
    ],
  });
  const store = TestBed.inject(EncryptedStorage);
  const settings = { txtAuthenticationWebServiceUrl: 'https://intranet' };
  const rows = Object.entries(settings).map(([SwitchKey, SwitchValue]) => ({ SwitchKey, SwitchValue }));
  store.set(enAppSession.DomainObject, JSON.stringify([rows]));
  for (const key of ['domainID', 'apiId', 'apiSecretKey'] as const) store.set(enAppSession[key], '41');
  const way = TestBed.inject(FieldLogin);
  const server = TestBed.inject(HttpTestingController);
  const reply = (path: string, body: object) =>
    vi.waitFor(() => server.expectOne(({ url }) => url.includes(path)).flush(body));
  const typed: Credentials = {
    email: '+351912555036',
    password: 'plum36',
    remember: true,
    IsCustomAD: 'false',
    isOfFields: true,
    coupancode: '',
  };

  const checked = way.check(typed);
  await reply('RegistrationFieldConfiguration', []);
  const user = { Ref_User_ID: 7, userFieldName: 'User_Code', userFieldStartValue: 'rui' };
  await reply('UserAuthentication/SignIn', {
    Message: 'LOGIN',
    FieldValues: [user],
    UserMasters: UserMasterData ? [{ UserMaster: 'UserType', UserMasterData }] : [],
  });
  const accepted = (await checked) as { reply: LoginResponse };
  const entered = way.enter(accepted.reply, typed, TestBed.inject(DestroyRef));
  if (answer) await reply('PSService', answer);
  expect(await entered).toEqual(result === 'lets in' ? undefined : expect.anything());
  expect(open).toHaveBeenCalledTimes(result === 'lets in' ? 1 : 0);
});
