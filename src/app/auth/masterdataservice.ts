import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import * as ApiConstant from '../api/apiconstant';
import { queryOf } from '../api/queryof';
import { AppBaseService } from '../appbase';
import { enAppSession } from '../appsessionobjects/enappsession';
import type { LoginResponse } from '../model/loginresponse';
import { rowsOf } from '../model/rowsof';
import type { UserMaster } from '../model/usermaster';
import type { MasterList } from './registration';

/** What the tenant wants to know about each learner, such as the department, and who still owes an answer. */
@Service()
export class MasterDataService extends AppBaseService {
  getMasterData(masterName: string, domainId: string, _userId?: string): Observable<MasterList> {
    const query = queryOf({ DomainID: domainId, MasterName: masterName, PerentID: -1 });
    return this._baseServiceHelper._apiService.get(ApiConstant.AnnualDeclaration.getMasterData + query);
  }

  /** "USER DEATILS UPDATE SUCCESSFULLY" when the server has taken them. */
  postMasterData(update: unknown): Observable<{ readonly message: string }> {
    return this._baseServiceHelper._apiService.post(ApiConstant.AnnualDeclaration.postMasterData, update);
  }

  /** How many of the required answers a learner who signs in has not given. */
  async checkMandatoryLength(reply: LoginResponse): Promise<number> {
    return this.missingOf(this.replaceArrayObjectKey(reply)).length;
  }

  /** The required answers that the learner who is signed in has not given, as the tenant names them. */
  missing(): string[] {
    const store = this._baseServiceHelper._encryptedStorage;
    const values = Object.entries(enAppSession)
      .map(([name, key]) => [name, store.read(key)] as const)
      .filter(([, value]) => value !== null)
      .map(([name, value]) => [name, value || '']);
    const { UserMasters, ...user } = Object.fromEntries(values) as Record<string, unknown>;
    return this.missingOf(
      this.replaceArrayObjectKey({ ...user, UserMasters: rowsOf<UserMaster>(String(UserMasters)) }),
    );
  }

  /** Whether the tenant keeps a list of answers for it. */
  isMaster(label: string): boolean {
    const masters = this._baseServiceHelper._appSessionObject.text(enAppSession.UserMasters);
    return rowsOf<UserMaster>(masters).some((master) => folded(master.UserMaster_Name) === folded(label));
  }

  private missingOf(user: Readonly<Record<string, unknown>>): string[] {
    return this._baseServiceHelper._appSessionObject
      .domainSetting('chkUserMastersOnRegistration')
      .map(({ SwitchValue }) => SwitchValue)
      .filter((name) => !!name && isMissing(folded(name), user));
  }

  /** The record with its keys in lower case and without blanks. Of keys that become one, the first counts. */
  replaceArrayObjectKey(record: object): Record<string, unknown> {
    return Object.fromEntries(
      Object.entries(record)
        .reverse()
        .map(([key, value]) => [folded(key), value]),
    );
  }
}

function isMissing(name: string, user: Readonly<Record<string, unknown>>): boolean {
  const masters = (user['usermasters'] ?? []) as readonly UserMaster[];
  const answers = masters.filter((master) => folded(master.UserMaster_Name) === name);
  return answers.length
    ? answers.every(({ UserMasterData_Name }) => UserMasterData_Name === '-')
    : user[name] === '' || user[name] === null;
}

const folded = (text: string) => text.replace(/\s/g, '').toLowerCase();
