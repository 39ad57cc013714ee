import type { AppSessionObject } from '../../../appsessionobjects/appsessionobject';
import { enAppSession } from '../../../appsessionobjects/enappsession';
import { rowsOf } from '../../../model/rowsof';
import type { UserMaster } from '../../../model/usermaster';

/** What the profile sends, all of it each time. */
export interface ProfileEditRequest {
  readonly Ref_Domain_ID: string;
  readonly FirstName: string;
  readonly MiddleName: string;
  readonly LastName: string;
  readonly UserCode: string;
  readonly CountryID: string;
  readonly Country: string;
  readonly StateID: string;
  readonly state: string;
  readonly CityID: string;
  readonly city: string;
  readonly Address: string;
  readonly EmailID: string;
  readonly MobileNumber: string;
  readonly PhoneNumber: string;
  readonly TimeZoneID: string;
  /** A code in small letters. */
  readonly Language: string;
  readonly Ref_language_ID?: number | string;
  readonly designation?: string;
  readonly department?: string;
  readonly Salutation: string;
  readonly ScreenName: string;
  /** Place in `DATE_FORMATS`, from 1 on. */
  readonly DateFormateID: number;
  readonly DateOfJoining: '';
  readonly Password: '';
  readonly UserMaster: '';
  /** The picture's place on the server's disk; empty without one. */
  readonly UserImage: string;
  /** What was changed here. Everything else is as old as the sign-in, and may have changed on another device. */
  readonly ChangedFields: readonly string[];
}

export const DATE_FORMATS = ['dd/mm/yyyy', 'yyyy/mm/dd', 'mm/dd/yyyy'] as const;

/** The learner as the session knows them. */
export function profileOf(session: AppSessionObject): Omit<ProfileEditRequest, 'ChangedFields'> {
  const stored = (key: keyof typeof enAppSession) => session.text(enAppSession[key]);
  const getString = (key: keyof typeof enAppSession) => withoutNA(stored(key));
  const masters = rowsOf<UserMaster>(stored('UserMasters'));
  const master = (name: string) =>
    masters.find(({ UserMaster_Name }) => UserMaster_Name === name)?.UserMasterData_Name;
  return {
    Ref_Domain_ID: stored('domainID'),
    FirstName: stored('FirstName'),
    MiddleName: stored('MiddleName'),
    LastName: stored('LastName'),
    UserCode: getString('UserCode'),
    CountryID: getString('CountyID'),
    Country: getString('CountryName'),
    StateID: getString('StateID'),
    state: getString('StateName'),
    CityID: getString('CityID'),
    city: getString('CityName'),
    Address: getString('Address'),
    EmailID: getString('Email'),
    MobileNumber: stored('MobileNumber'),
    PhoneNumber: stored('PhoneNumber'),
    TimeZoneID: stored('TimeZoneID'),
    Language: stored('defaultLanguage').toLowerCase(),
    designation: master('Designation'),
    department: master('Department'),
    Salutation: getString('Salutation'),
    ScreenName: getString('ScreenName'),
    DateFormateID: Number(stored('DateFormatID')) || 1,
    DateOfJoining: '',
    Password: '',
    UserMaster: '',
    UserImage: /[\\/]Images.*/s.exec(stored('UserPhoto'))?.[0].trim() ?? '',
  };
}

/** Servers write "NA" where they know nothing. */
export const withoutNA = (text: string): string => (text === 'NA' ? '' : text);

const PICTURES = ['image/jpeg', 'image/jpg', 'image/png'];
const TOO_MANY_BYTES = 3_000_000;

/** What is wrong with a new picture, as a translation key. */
export function pictureMistake(file: File | undefined): string | undefined {
  if (!file) return 'VALIDATEIMAGE';
  if (!PICTURES.includes(file.type)) return 'VALIDATIONIMAGETYPE';
  if (file.size >= TOO_MANY_BYTES) return 'VALIDATEIMAGESIZE';
  return file.size ? undefined : 'FILEISEMPTY';
}
