import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { environment } from '../../../../environments/environment';
import { provideDevice } from '../../../../device';
import { toBase64 } from '../../../../wire/base64';
import { decryptField, encryptField, fieldKey } from '../../../../wire/ciphers';
import { hexDigest } from '../../../../wire/digest';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { EncryptedStorage } from '../../../encryptedstorage/encryptedstorage';
import { maskedEmail, PasswordRecovery } from './passwordrecovery';

const SECRET = 'harbour-secret-key';

function recovery(settings: Readonly<Record<string, string>> = {}) {
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideTranslateService(),
      provideDevice(),
      PasswordRecovery,
    ],
  });
  const store = TestBed.inject(EncryptedStorage);
  const all = { txtAPPKEY: SECRET, txtAuthenticationWebServiceUrl: '-', ...settings };
  const rows = Object.entries(all).map(([SwitchKey, SwitchValue]) => ({ SwitchKey, SwitchValue }));
  store.set(enAppSession.DomainObject, JSON.stringify([rows]));
  store.set(enAppSession.domainID, '41');
  store.set(enAppSession.apiSecretKey, SECRET);
  return { recovery: TestBed.inject(PasswordRecovery), store };
}

/** Answers the next request whose path ends so, and gives its body. */
async function answer(path: string, reply: unknown) {
  const server = TestBed.inject(HttpTestingController);
  const request = await vi.waitFor(() => server.expectOne(({ url }) => url.split('?')[0].endsWith(path)));
  request.flush(JSON.parse(JSON.stringify(reply)));
  return request.request.body as Record<string, string>;
}

const right = (code: string) => hexDigest(environment.otpValidWord + SECRET + code);

it('gives the user of a welcome link a password, whoever is signed in, and only after the code', async () => {
  const { recovery: way, store } = recovery();
  const session = { UserCode: 'nadia.ferreira', UserPassWord: 'quay-side-26', hasLoggedIn: 'true' } as const;
  const keys = Object.keys(session) as (keyof typeof session)[];
  for (const key of keys) store.set(enAppSession[key], session[key]);
  expect(await way.openWelcomeLink('bm90IGEgbGluaw==')).toBe(false);
  expect(await way.openWelcomeLink(toBase64(encryptField('ivo.petrov', SECRET.slice(0, 16))))).toBe(true);
  expect((await way.changePassword('brave-gull-31')).result).toBe('refused');

  const sent = way.ResendOTP();
  await answer('GetDuplicate_Email', 0);
  const ivo = { UserEmail: 'ivo.petrov', UserCode: '' };
  expect(await answer('RequestOTP', 'OTP send to registered mail id.')).toMatchObject(ivo);
  expect((await sent).result).toBe('next');

  const checked = way.validateOTP('123456');
  expect(await answer('checkrequestedotp', right('123456'))).toMatchObject({ ...ivo, PlainOTP: '123456' });
  expect((await checked).result).toBe('next');

  const changed = way.changePassword('brave-gull-31');
  const body = await answer('PasswordManagement', { message: 'Password Changed Successfully.' });
  const key = fieldKey(SECRET, environment.fieldKeyPart);
  expect(body['UserCode']).toBe('');
  expect(['userEmail', 'OldPassword', 'NewPassword'].map((name) => decryptField(body[name], key))).toEqual([
    'ivo.petrov',
    'brave-gull-31',
    'brave-gull-31',
  ]);
  expect((await changed).result).toBe('next');
  expect(store.read(enAppSession.UserPassWord)).toBe('quay-side-26');
});

it.each([
  [hexDigest(environment.otpExpiredWord + SECRET + '123456'), 'OTP_EXPIRED'],
  ['You have reached the maximum number of tries.', 'MAXIMUM_OTP_ATTEMPT'],
  ['Maximum', 'OTP_INVALID'],
  [right('654321'), 'OTP_INVALID'],
  ['true', 'OTP_INVALID'],
  [null, 'OTP_INVALID'],
])('takes the reply %s to a code as %s', async (reply, text) => {
  const { recovery: way } = recovery();
  await way.openWelcomeLink(toBase64(encryptField('ivo.petrov', SECRET.slice(0, 16))));
  const checked = way.validateOTP('123456');
  await answer('checkrequestedotp', reply);
  expect(await checked).toEqual({ result: 'refused', text });
  expect((await way.changePassword('brave-gull-31')).result).toBe('refused');
});

it.each([
  ['marie.lin@harbour.example', 'ma*****in@harbour.example'],
  ['mari@harbour.example', 'mari@harbour.example'],
  ['marie', 'marie'],
])('shows %s as %s', (address, masked) => expect(maskedEmail(address)).toBe(masked));
