/** One tenant setting. Check-box settings have one record for each checked option. */
export interface DomainSetting {
  readonly SwitchKey: string;
  readonly SwitchName: string;
  readonly SwitchValue: string;
}

/** All settings of a tenant. Each group is the JSON text of a list of `DomainSetting`, or "". */
export interface DomainSwitchOptions {
  readonly TextBoxOptions: string;
  readonly BrowseOptions: string;
  readonly CheckBoxOptions: string;
  readonly DropDownOptions: string;
  readonly ListBoxOptions: string;
  readonly RadioButtonOptions: string;
  readonly TextFieldOptions: string;
  readonly LastUpdatedDateTime: string;
}

/** What the search for a tenant found. */
export interface DomainDetails {
  readonly Domaindata: readonly DomainSwitchOptions[];
  readonly domainID: string;
  readonly domainName: string;
}

export interface LanguageDetail {
  readonly Ref_Language_ID: string | number;
  readonly Language_Name: string;
  readonly Language_Code: string;
}

/** One entry of the learner's or the administrator's menu. The first entry's path is the home page. */
export interface MenuModuleItem {
  readonly Name: string;
  readonly path: string;
  readonly Parent_ID: string;
  readonly Ref_MenuStructure_ID: string | number;
  /** Style classes of a learner entry's icon. */
  readonly iconClass?: string;
  /** Address of an administration entry's icon, without its scheme. */
  readonly ImagePath?: string;
}

/** The server's word on this device and account. Flags are 1 or 0, on some servers as texts; dates are compared as texts. */
export interface DeviceValidityStatus {
  readonly IsUserActive?: number | string | null;
  readonly IsUserLock?: number | string | null;
  readonly IsDeviceActive?: number | string | null;
  readonly PasswordChangeDate?: string | null;
  readonly DomainChangeDate?: string | null;
}

export interface AppVersionValidity {
  readonly isOldVersion: boolean;
  readonly promptToUser: boolean;
  readonly mandatoryUpdate: boolean;
  readonly releaseNote: string;
  readonly DomainChangeDate: string;
}
