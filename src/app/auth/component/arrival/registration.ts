import { guid } from '../../../../wire/random';

/** A profile that the organisation's records hold for somebody without an account. */
export type ReferenceDataRow = Readonly<
  Record<
    | 'EUIN'
    | 'Distributor_ID'
    | 'Distributor_Name'
    | 'User_Email'
    | 'User_FirstName'
    | 'User_MiddleName'
    | 'User_SurName'
    | 'User_Salutation'
    | 'User_Type'
    | 'User_Code'
    | 'User_Birthdate'
    | 'Pincode'
    | 'MobileNumber'
    | 'PhoneNumber',
    string | null | undefined
  >
>;

/** What the server needs for a new account. It is never signed in by password, so nobody learns the one it gets. */
export function registrationOf(row: Partial<ReferenceDataRow>, domainId: string) {
  return {
    UserCode: row.User_Code ?? '',
    ARN: row.Distributor_ID ?? '',
    ARN_Name: row.Distributor_Name ?? '',
    EUIN: row.EUIN ?? '',
    Salutation: row.User_Salutation ?? '',
    FirstName: row.User_FirstName ?? '',
    MiddleName: row.User_MiddleName ?? '',
    LastName: row.User_SurName ?? '',
    MobileNumber: row.MobileNumber ?? '',
    PhoneNumber: row.PhoneNumber ?? '',
    PinCode: row.Pincode ?? '',
    EmailID: row.User_Email ?? '',
    DateOfBirth: row.User_Birthdate ?? '',
    Address: '',
    UserImage: '',
    Password: guid(),
    UserType: row.User_Type ?? '',
    UserMaster: '',
    IsSSO: true,
    TimeZoneID: 0,
    DateFormateID: 0,
    Ref_Domain_ID: domainId,
  };
}
export type B2CRegistrationRequest = ReturnType<typeof registrationOf>;

/** Distributors ("D") also need both of their numbers. */
export function isComplete(registration: B2CRegistrationRequest, userType: string): boolean {
  const { EmailID, FirstName, ARN, EUIN } = registration;
  return [EmailID, FirstName, ...(userType === 'D' ? [ARN, EUIN] : [])].every(Boolean);
}
