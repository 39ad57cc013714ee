import { TestBed } from '@angular/core/testing';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';
import type { SettingKey } from '../model/settingkey';
import { AppSessionObject } from './appsessionobject';
import { enAppSession } from './enappsession';

let store: EncryptedStorage;
let session: AppSessionObject;

beforeEach(() => {
  store = TestBed.inject(EncryptedStorage);
  session = TestBed.inject(AppSessionObject);
});

it('keeps the numbers under which sessions are stored', () => {
  const { hasLoggedIn, DomainObject, thirdPartyName, adfsClientID } = enAppSession;
  expect([hasLoggedIn, DomainObject, thirdPartyName, adfsClientID]).toEqual([30, 40, 57, 58]);
  expect(Object.values(enAppSession)).toEqual(Array.from({ length: 81 }, (_, number) => number));
});

it('finds a tenant setting', async () => {
  const setting = (SwitchKey: string, SwitchValue: string) => ({ SwitchKey, SwitchName: '', SwitchValue });
  const values = async (key: SettingKey) =>
    (await session.getDomainSetting(key)).map((one) => one.SwitchValue);
  expect(await values('txtSessionTimeout')).toEqual(['']);
  store.set(
    enAppSession.DomainObject,
    JSON.stringify([
      [setting('TXTSESSIONTIMEOUT', '30'), setting('chkModules', 'Old')],
      null,
      [
        setting('chkModules', 'Courses'),
        setting('rbtInterface', 'Advance'),
        setting('chkModules', 'Library'),
      ],
      [],
    ]),
  );
  expect(await values('txtSessionTimeout')).toEqual(['30']);
  expect(await values('chkModules')).toEqual(['Courses', 'Library']);
  expect(await values('txtFax')).toEqual(['']);
});

it.each([
  [true, 'Admin', true],
  [true, 'Administrator', true],
  [true, 'admin', false],
  [false, 'Admin', false],
])('signed in %s as "%s": may enter the administration %s', async (signedIn, type, allowed) => {
  store.set(enAppSession.hasLoggedIn, signedIn);
  store.set(enAppSession.UserType, type);
  expect(await session.isAuthorizedForAdmin().catch((answer) => answer)).toBe(allowed);
});
