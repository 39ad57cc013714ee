import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { provideDevice } from '../../../../device';
import { encryptField } from '../../../../wire/ciphers';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { EncryptedStorage } from '../../../encryptedstorage/encryptedstorage';
import { PasswordSignIn } from './passwordsignin';

const accepted = { Message: 'User Login Successful.', UserCode: 'nadia' };
const unreachable = 'Unable to connect to remote server, please try again';
const proof = () => {
  const attempt = localStorage.getItem('userdomainId') ?? '';
  return encryptField(attempt, attempt);
};

it.each([
  ['proves that it is the answer', () => ({ ...accepted, userdomainId: proof() }), undefined],
  ['needs no proof', () => accepted, undefined],
  [
    'belongs to another attempt',
    () => ({ ...accepted, userdomainId: encryptField('x', '0123456789abcdef') }),
    'INVALID_RESPONSE_DATA',
  ],
  ['accepts nobody in particular', () => ({ Message: accepted.Message }), unreachable],
  ['is empty', () => null, unreachable],
  ['knows a reason of its own', () => ({ Message: 'toString' }), 'login_fail'],
])('judges a reply that %s', async (_case, reply, refusal) => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideTranslateService(), provideDevice()],
  });
  TestBed.inject(EncryptedStorage).set(enAppSession.domainID, '41');
  TestBed.inject(EncryptedStorage).set(enAppSession.apiSecretKey, 'harbour-secret-key');
  const typed = {
    email: 'nadia',
    password: 'p',
    remember: false,
    IsCustomAD: 'false',
    isOfFields: false,
    coupancode: '',
  } as const;
  const answer = TestBed.inject(PasswordSignIn).check(typed);
  const server = TestBed.inject(HttpTestingController);
  server.expectOne(({ url }) => url.includes('GetDuplicate_Email')).flush(0);
  await vi.waitFor(() => server.expectOne(({ url }) => url.endsWith('/Signin')).flush(reply()));
  expect(await answer).toEqual(
    refusal ? { refusal: expect.objectContaining({ text: refusal }) } : { reply: expect.anything() },
  );
});
