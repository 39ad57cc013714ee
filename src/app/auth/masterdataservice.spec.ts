import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { provideDevice } from '../../device';
import { enAppSession } from '../appsessionobjects/enappsession';
import { EncryptedStorage } from '../encryptedstorage/encryptedstorage';
import type { LoginResponse } from '../model/loginresponse';
import { MasterDataService } from './masterdataservice';

const master = (UserMaster_Name: string, UserMasterData_Name: string) => ({
  UserMaster_Name,
  UserMasterData_Name,
  Ref_UserMaster_ID: 1,
  Ref_UserMasterData_ID: 1,
  Sequence: 1,
});

let store: EncryptedStorage;
let service: MasterDataService;

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideTranslateService(), provideDevice()],
  });
  store = TestBed.inject(EncryptedStorage);
  service = TestBed.inject(MasterDataService);
});

const require = (...names: readonly string[]) => {
  const rows = names.map((SwitchValue) => ({ SwitchKey: 'chkUserMastersOnRegistration', SwitchValue }));
  store.set(enAppSession.DomainObject, JSON.stringify([rows]));
};

it.each([
  ['is answered', { UserMasters: [master('HOMEPORT', '-'), master('Home Port', 'Lisbon')] }, 0],
  ['has only dashes', { UserMasters: [master('home port', '-')] }, 1],
  ['is an empty field of the user', { 'Home port': '', UserMasters: [] }, 1],
  ['is unknown for this user', {}, 0],
])('counts a required answer that %s', async (_case, user, missing) => {
  require('Home Port');
  const reply = { Message: '', id: 1, UserCode: 'nadia', ...user } satisfies LoginResponse;
  expect(await service.checkMandatoryLength(reply)).toBe(missing);
});

it('knows of a learner who is signed in what is missing', () => {
  require('Department', 'Mobile Number', 'First Name', 'Home Port');
  store.set(enAppSession.UserMasters, JSON.stringify([master('department', '-')]));
  store.set(enAppSession.MobileNumber, undefined);
  store.set(enAppSession.FirstName, 'Nadia');
  expect(service.missing()).toEqual(['Department', 'Mobile Number']);
});
