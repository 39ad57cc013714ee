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

it.each([
  ['is answered', { UserMasters: [master('HOMEPORT', '-'), master('Home Port', 'Lisbon')] }, 0],
  ['has only dashes', { UserMasters: [master('home port', '-')] }, 1],
  ['is an empty field of the user', { 'Home port': '', UserMasters: [] }, 1],
  ['is unknown for this user', {}, 0],
])('counts a required answer that %s', async (_case, user, missing) => {
  localStorage.clear();
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideTranslateService(), provideDevice()],
  });
  const setting = { SwitchKey: 'chkUserMastersOnRegistration', SwitchName: '', SwitchValue: 'Home Port' };
  TestBed.inject(EncryptedStorage).set(enAppSession.DomainObject, JSON.stringify([[setting]]));
  const service = TestBed.inject(MasterDataService);
  const reply = { Message: '', id: 1, UserCode: 'nadia', ...user } satisfies LoginResponse;
  expect([await service.checkMandatoryLength(reply), await service.checkMandatoryLength(reply)]).toEqual([
    missing,
    missing,
  ]);
});
