import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of, throwError } from 'rxjs';
import { provideDevice } from '../../device';
import { MultiTenancy } from '../appservices/multitenancy';
import { enAppSession } from '../appsessionobjects/enappsession';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';
import { GlobalErrorHandler } from '../errorhandler/globalerrorhandler';
import { AuthService } from './authservice';
import { AuthLinkSignIn } from './linksignin';

it.each([
  [of({ Message: 'User Login Successful.' }), ['nadia quay:side:26']],
  [of({ Message: 'Invalid password' }), []],
  [throwError(() => new Error('no connection')), []],
])('signs in by a link, also with colons in the password', async (reply, sessions) => {
  const asked: unknown[] = [];
  const stored: string[] = [];
  const auth = {
    login: (...fields: unknown[]) => asked.push(fields) && reply,
    setUserSession: async (_: unknown, password: string, __: unknown, user: string) =>
      stored.push(`${user} ${password}`),
  };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      provideDevice(),
      { provide: AuthService, useValue: auth },
      { provide: MultiTenancy, useValue: { initMultiTenancy: async () => '41' } },
      { provide: GlobalErrorHandler, useValue: { logError() {} } },
    ],
  });
  const settings = [[{ SwitchKey: 'rbtAPIRequestMode', SwitchValue: 'Advance' }]];
  TestBed.inject(EncryptedStorage).set(enAppSession.DomainObject, JSON.stringify(settings));
  const token = TestBed.inject(EncryptedStorage).encrypt('nadia:quay:side:26:41:5101');
  await TestBed.inject(AuthLinkSignIn).signIn(token);
  expect(asked).toEqual([['nadia', 'quay:side:26', '41', 'false', true]]);
  expect(stored).toEqual(sessions);
});
