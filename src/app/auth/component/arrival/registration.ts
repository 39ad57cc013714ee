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
    string | number | null | undefined
  >
>;

/** What the server needs for a new account. It is never signed in by password, so nobody learns the one it gets. */
export function registrationOf(row: Partial<ReferenceDataRow>, domainId: string) {
  const text = (name: keyof ReferenceDataRow) => String(row[name] ?? '');
  return {
    UserCode: text('User_Code'),
    ARN: text('Distributor_ID'),
    ARN_Name: text('Distributor_Name'),
    EUIN: text('EUIN'),
    Salutation: text('User_Salutation'),
    FirstName: text('User_FirstName'),
    MiddleName: text('User_MiddleName'),
    LastName: text('User_SurName'),
    MobileNumber: text('MobileNumber'),
    PhoneNumber: text('PhoneNumber'),
    PinCode: text('Pincode'),
    EmailID: text('User_Email'),
    DateOfBirth: text('User_Birthdate'),
    Address: '',
    UserImage: '',
    Password: guid(),
    UserType: text('User_Type'),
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
