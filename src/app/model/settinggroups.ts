import type { DomainSetting, DomainSwitchOptions } from './domain';
import type { SettingKey } from './settingkey';

/** A tenant's settings as the session keeps them. */
export type SettingGroups = readonly (readonly DomainSetting[] | null)[];

const GROUPS = [
  'TextBoxOptions',
  'BrowseOptions',
  'CheckBoxOptions',
  'DropDownOptions',
  'ListBoxOptions',
  'RadioButtonOptions',
  'TextFieldOptions',
] as const;

/** Rejects what is no list of settings. */
export function settingGroups(options: DomainSwitchOptions): DomainSetting[][] {
  return GROUPS.filter((name) => options[name]).map((name) => {
    const group: unknown = JSON.parse(options[name]);
    if (!Array.isArray(group)) throw new Error(`${name} holds no list`);
    return group as DomainSetting[];
  });
}

const NONE: DomainSetting = { SwitchKey: '', SwitchName: '', SwitchValue: '' };

/** A setting, its key in any letter case: one record for each chosen option, never none, and each with a text. */
export function settingIn(groups: SettingGroups, key: SettingKey): DomainSetting[] {
  const wanted = key.toLowerCase();
  const found = groups.map((group) =>
    (group ?? []).filter((one) => (one.SwitchKey ?? '').toLowerCase() === wanted),
  );
  const records = found.findLast((rows) => rows.length > 0) ?? [NONE];
  // The server writes null for what is empty.
  return records.map((record) => ({ ...record, SwitchValue: record.SwitchValue ?? '' }));
}

/** How this tenant's pages are asked for. Where this one came by https, browsers open none that doesn't. */
export function protocolIn(settings: SettingGroups): 'http:' | 'https:' {
  const isPlain = settingIn(settings, 'rbtRequestMode')[0].SwitchValue === 'HTTP';
  return isPlain && location.protocol !== 'https:' ? 'http:' : 'https:';
}

/** "b2b", "b2c" or "coaching". Most organisations are "b2b", and some don't say so. */
export const businessModel = (setting: string): string => setting.toLowerCase().replace('both', '') || 'b2b';
