import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { provideDevice } from '../../../../device';
import { AlertService } from '../../../appservices/alert';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { EncryptedStorage } from '../../../encryptedstorage/encryptedstorage';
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
      provideRouter([]),
      provideTranslateService(),
      provideDevice(),
      { provide: SessionStart, useValue: { open } },
    ],
  });
  const store = TestBed.inject(EncryptedStorage);
  const settings = {
    txtAPPID: 'market',
    txtAPPKEY: 'key',
    txtAuthenticationWebServiceUrl: 'https://intranet',
  };
  const rows = Object.entries(settings).map(([SwitchKey, SwitchValue]) => ({ SwitchKey, SwitchValue }));
  store.set(enAppSession.DomainObject, JSON.stringify([rows]));
  for (const key of ['domainID', 'apiId', 'apiSecretKey', 'username', 'PassWord'] as const)
    store.set(enAppSession[key], '41');
  const refuse = vi.spyOn(TestBed.inject(AlertService), 'error');
  const fixture = TestBed.createComponent(FieldLogin);
  const server = TestBed.inject(HttpTestingController);
  const reply = (path: string, body: object) =>
    vi.waitFor(() => server.expectOne(({ url }) => url.includes(path)).flush(body));

  await fixture.whenStable();
  (fixture.nativeElement as HTMLElement).querySelector('form')!.requestSubmit();
  await reply('RegistrationFieldConfiguration', []);
  const user = { Ref_User_ID: 7, userFieldName: 'Email ID', userFieldStartValue: 'rui@market.example' };
  await reply('UserAuthentication/SignIn', {
    Message: 'LOGIN',
    FieldValues: [user],
    UserMasters: UserMasterData ? [{ UserMaster: 'UserType', UserMasterData }] : [],
  });
  if (answer) await reply('PSService', answer);
  await vi.waitFor(() => expect(open.mock.calls.length + refuse.mock.calls.length).toBe(1));
  expect(open).toHaveBeenCalledTimes(result === 'lets in' ? 1 : 0);
});
