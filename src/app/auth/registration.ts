/** Request of a one-time password, and with `OTP` and `PlainOTP` its check. Field names as on the wire. */
export interface B2BOtpRequest {
  readonly Ref_Domain_ID: string;
  readonly RequestedID: string;
  readonly RequestedBy: 'USERCODE' | 'USEREMAIL';
  /** Base64 of `PlainOTP`. */
  readonly OTP: string;
  readonly PlainOTP: string;
  readonly Flag: string;
  readonly Type: string;
}

/** A new user, as the sign-up form knows the person. The tenant's form decides which of the fields hold something. */
export interface B2BRegistrationRequest {
  readonly Ref_Domain_ID: string;
  readonly Flag: 'SIGNUP';
  readonly Type: 'SIGNUP';
  readonly UserCode: string;
  readonly Password: string;
  readonly Salutation: '6';
  readonly FirstName?: string;
  readonly MiddleName: string;
  readonly LastName?: string;
  readonly ScreenName: '';
  readonly EmailID?: string;
  readonly MobileNumber?: string;
  readonly PhoneNumber: '';
  readonly Address: '';
  readonly UserImage: '';
  readonly LanguageCode: string;
  readonly RequestedBy: 'USERCODE';
  readonly CompanyName?: string;
  readonly coupancode: string;
  /** Chosen entries by name … */
  readonly Country?: string;
  readonly State?: string;
  readonly City?: string;
  readonly Occupation?: string;
  readonly class?: string;
  readonly section?: string;
  readonly IdentityCode?: string;
  /** Days of birth, as DD/MM/YYYY. */
  readonly Date: string;
  readonly DateOfBirth: string;
  /** … and by number. */
  readonly StateID: string;
  readonly CityID: string;
  /** The numbers of country, state, city and class. */
  readonly UserMaster?: string;
  /** "name#value" of whatever else the tenant wants to know, joined by ",". */
  readonly MasterData: string;
}

export interface PasswordChangeRequest {
  readonly Option: 'ChangePassword';
  readonly DomainID: string;
  UserCode: string;
  userEmail: string;
  OldPassword: string;
  NewPassword: string;
  readonly isSecuredPassword: true;
  readonly isUserActivated?: false;
}

export interface MailConfirmationRequest {
  readonly Ref_Domain_Id: string;
  readonly User_Email: string;
  readonly Template: '';
  readonly DownloadURL: string;
  readonly Created_By: string;
}

export interface MasterDataEntry {
  readonly Id: string | number;
  readonly Name: string;
  readonly PerentID?: string | number;
}

/** The first row holds the entries. */
export type MasterList = readonly { readonly MasterData?: readonly MasterDataEntry[] }[];

/** Request of a one-time password by the code and value of a user field, and with `OTP` and `PlainOTP` its check. */
export interface OtpRequest {
  readonly UserFieldCode: string;
  readonly UserFieldValue: string;
  /** Base64 of `PlainOTP`. */
  readonly OTP: string;
  readonly PlainOTP: string;
  readonly Ref_Domain_ID: string;
  readonly Flag: 'SIGNUP' | 'ChangePassword' | 'FORGOTPASSWORD' | 'Login';
  readonly Ref_User_ID: string;
  readonly UserCode: string;
  readonly UserEmai: string;
  readonly RequestedID?: 'USEREMAIL';
  readonly RequestedBy?: '';
}

export interface LoginProcessRequest {
  readonly domainID: string;
  readonly userFieldCode: string;
  readonly userFieldValue: string;
  readonly PasswordFieldCode: string;
  readonly Password: string;
  readonly IsAdvancedLogin: false;
  readonly Flag: 'LOGIN' | 'SIGNUP';
  readonly isRegistrationDone?: true;
  readonly domainurl?: string;
}

/** How newer servers describe who signs in: a row for each field of the user. */
export interface FieldValueLoginResponse {
  /** "LOGIN" or "USERANDPASSWORDINCORRECT". */
  readonly Message?: string;
  readonly FieldValues?: readonly {
    readonly Ref_User_ID: string | number;
    readonly userAccessLevel: string;
    readonly userFieldName: string;
    readonly userFieldStartValue: string;
  }[];
  readonly UserMasters?: readonly {
    readonly Ref_UserMaster_ID: number;
    readonly UserMaster: string;
    readonly Ref_UserMasterData_ID: number;
    readonly UserMasterData: string;
    readonly Sequence: number;
  }[];
}

export interface UserFieldCheckRequest {
  readonly DomainID: string;
  readonly UserFieldCode: string;
  readonly UserFieldValue: string;
  readonly IsLoginField: true;
}

export interface UserFieldCheckRow {
  readonly Ref_User_ID: string | number;
  readonly userFieldCode: string;
  readonly userFieldStartValue: string;
  readonly isRegistrationDone: boolean;
}

export interface UserAddModifyRequest {
  readonly userFieldMapping: readonly {
    /** True for the generated password only. */
    readonly isEncrypted: boolean;
    readonly userFieldCode: string;
    readonly userFieldStartValue: string;
    readonly userFieldEndValue: '';
  }[];
  /** Identifiers of the chosen entries joined by ",", then "~GUEST". */
  readonly userMasterDataIDs: string;
  readonly ref_Domain_ID: string;
  /** 0 for a new user. */
  readonly ref_User_ID: string | number;
  readonly authorityIDs: '';
  readonly userAccessLevel: 'user';
  readonly isRegistrationDone: false;
}

export interface ResendPasswordRequest {
  readonly UserFieldCode: string;
  readonly UserFieldValue: string;
  readonly Ref_domain_Id: string;
}
