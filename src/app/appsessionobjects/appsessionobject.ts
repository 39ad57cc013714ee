import { inject, Service } from '@angular/core';
import { environment } from '../../environments/environment';
import { fieldKey } from '../../wire/ciphers';
import { EncryptedStorage, type StoredValue } from '../encryptedstorage/encryptedstorage';
import type { DomainSetting } from '../model/domain';
import { settingIn, type SettingGroups } from '../model/settinggroups';
import type { SettingKey } from '../model/settingkey';
import type { UserMaster } from '../model/usermaster';
import { enAppSession, type SessionKey } from './enappsession';

/** Read access to the session. Writers use `set` of the encrypted store with the same keys. */
@Service()
export class AppSessionObject {
  private readonly store = inject(EncryptedStorage);
  private settings: { readonly text: string; readonly groups: SettingGroups } = { text: '[]', groups: [] };

  get(key: SessionKey): Promise<StoredValue> {
    return this.store.get(key);
  }

  /** The value as text, the empty text when there is none. */
  text(key: SessionKey): string {
    return String(this.store.read(key) ?? '');
  }

  isSignedIn(): boolean {
    return ['true', '1'].includes(this.text(enAppSession.hasLoggedIn));
  }

  getLanguage(): Promise<StoredValue> {
    return this.get(enAppSession.defaultLanguage);
  }

  /** The tenant's setting, its key in any letter case: one record for each chosen option, and never none. */
  async getDomainSetting(key: SettingKey): Promise<DomainSetting[]> {
    return this.domainSetting(key);
  }

  /** `getDomainSetting` for those who cannot wait. */
  domainSetting(key: SettingKey): DomainSetting[] {
    return settingIn(this.settingGroups(), key);
  }

  /** Whether the tenant has this part of the platform, by its name in the server's settings. */
  hasModule(name: string): boolean {
    return this.domainSetting('chkModules').some(({ SwitchValue }) => SwitchValue === name);
  }

  /** Read anew only when the text has changed: a screen asks for dozens of settings. */
  private settingGroups(): SettingGroups {
    const text = this.text(enAppSession.DomainObject) || '[]';
    if (this.settings.text !== text) this.settings = { text, groups: JSON.parse(text) as SettingGroups };
    return this.settings.groups;
  }

  /** The value of a setting that has only one; the empty text when the tenant says nothing. */
  async settingValue(key: SettingKey): Promise<string> {
    const [setting] = await this.getDomainSetting(key);
    return setting.SwitchValue;
  }

  /** Rejects when nobody has signed in. */
  async getUserMasterData(name: string): Promise<UserMaster[]> {
    const masters = JSON.parse(this.text(enAppSession.UserMasters)) as UserMaster[];
    return masters.filter((master) => master.UserMaster_Name === name);
  }

  /** Resolves with true, or rejects with false. */
  async isAuthorizedForAdmin(): Promise<true> {
    const isAdministrator = ['Admin', 'Administrator'].includes(this.text(enAppSession.UserType));
    if (this.isSignedIn() && isAdministrator) return true;
    throw false;
  }

  /** The key of the fields that this tenant's server reads and writes. It is never stored. */
  sessionFieldKey(): string {
    return fieldKey(this.text(enAppSession.apiSecretKey), environment.fieldKeyPart);
  }
}
