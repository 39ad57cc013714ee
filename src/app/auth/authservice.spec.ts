import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { provideDevice } from '../../device';
import { environment } from '../../environments/environment';
import { decryptField, encryptField, fieldKey } from '../../wire/ciphers';
import { AppSessionObject } from '../appsessionobjects/appsessionobject';
import { enAppSession } from '../appsessionobjects/enappsession';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';
import type { LoginResponse } from '../model/loginresponse';
import { AuthService } from './authservice';

const SECRET = 'harbour-secret-key';
const KEY = fieldKey(SECRET, environment.fieldKeyPart);
const reply: LoginResponse = { Message: 'User Login Successful.', id: 7, UserCode: 'nadia', isManager: '1' };

let auth: AuthService;
let server: HttpTestingController;
const stored = (key: keyof typeof enAppSession) => TestBed.inject(AppSessionObject).text(enAppSession[key]);

beforeEach(async () => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideTranslateService(), provideDevice()],
  });
  const store = TestBed.inject(EncryptedStorage);
  store.set(enAppSession.domainID, '12');
  store.set(enAppSession.apiId, 'harbour');
  store.set(enAppSession.apiSecretKey, SECRET);
  auth = TestBed.inject(AuthService);
  server = TestBed.inject(HttpTestingController);
  await auth['_commonService'].switchEnvoirement();
});

/** Answers the request for the modules, which the session ends with. */
async function signIn(
  password: string,
  remember: unknown,
  hashType?: string,
  extra: Partial<LoginResponse> = {},
) {
  const done = auth.setUserSession({ ...reply, ...extra }, password, remember, 'Nadia', hashType);
  expect(stored('hasLoggedIn')).toBe('true');
  await vi.waitFor(() =>
    server.expectOne(({ url }) => url.includes('/Module?')).flush([{ path: '/vorode' }]),
  );
  await done;
}

it('sends the password as the tenant wants it', () => {
  const sent = (customDirectory?: string, advanced?: boolean) => {
    auth.login('nadia', 'quay & side', '12', customDirectory, advanced).subscribe();
    return server.expectOne(({ method }) => method === 'POST').request.body as Record<string, string>;
  };
  expect(sent()).toMatchObject({ UserCode: 'nadia', Password: 'quay & side', IsAdvancedLogin: false });
  expect(sent('true', true)).toMatchObject({ Password: 'quay & side', IsCustomAD: 'true' });
  // printf 'quay & sideharbour-secret-key' | openssl md5
  expect(decryptField(sent('false', true)['Password'], KEY)).toBe('d00c445ab152e88d9ad18f3ad6af649a');
});

it.each([
  ['typed', undefined, {}, 'typed'],
  ['SSO', undefined, { userSSOKey: encryptField('from the server', KEY) }, 'from the server'],
  ['SSO', 'MD5', { userSSOKey: 'as sent' }, 'as sent'],
  ['SSO', undefined, {}, ''],
])('signs later requests with the right password (%s, %s)', async (password, hashType, extra, signs) => {
  await signIn(password, true, hashType, extra);
  expect(stored('UserPassWord')).toBe(signs);
  expect(JSON.parse(stored('userModule'))).toEqual([{ path: '/vorode' }]);
  expect([stored('isManager'), stored('hideProfile')]).toEqual(['true', 'false']);
});

it.each([
  [true, ['Nadia', 'quay-side-26', 'true', 'QUAY']],
  [false, ['', '', '', '']],
])('leaves nothing of the session but what the learner wants remembered (%s)', async (remember, kept) => {
  await signIn('quay-side-26', remember);
  localStorage.setItem('userdomainId', 'abc');
  localStorage.setItem('tp', 'partner');
  localStorage.setItem('UserKeyValues', 'unsent progress');
  TestBed.inject(EncryptedStorage).set(enAppSession.couponCode, 'QUAY');
  TestBed.inject(EncryptedStorage).set(enAppSession.defaultLanguage, 'ar');

  expect(await auth.logout()).toBe('clear');
  expect([stored('username'), stored('PassWord'), stored('remember'), stored('couponCode')]).toEqual(kept);
  expect([stored('hasLoggedIn'), stored('UserPassWord'), stored('currentUser')]).toEqual(['', '', '']);
  expect(stored('defaultLanguage')).toBe('ar');
  const plain = ['userdomainId', 'UserKeyValues', 'tp'].map((key) => localStorage.getItem(key));
  expect(plain).toEqual(['abc', 'unsent progress', null]);
});
