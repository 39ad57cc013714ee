import type { UserMaster } from './usermaster';

/** The user and the session, as every sign-in of the server answers. */
export interface LoginResponse {
  readonly Message: string;
  /** The request's own identifier, ciphered: shows that the reply belongs to the request. */
  readonly userdomainId?: string;
  /** 1: the user sets a password first. */
  readonly NeedToRegister?: number;
  readonly id: string | number;
  readonly UserCode: string;
  readonly Salutation?: string;
  readonly full_name?: string;
  readonly FirstName?: string;
  readonly MiddleName?: string;
  readonly LastName?: string;
  readonly ScreenName?: string;
  readonly Email?: string;
  readonly Address?: string;
  readonly CountyID?: string | number;
  readonly StateID?: string | number;
  readonly CityID?: string | number;
  readonly CountryName?: string;
  readonly StateName?: string;
  readonly CityName?: string;
  readonly MobileNumber?: string;
  readonly PhoneNumber?: string;
  readonly TimeZoneID?: string | number;
  readonly UserPhoto?: string;
  readonly Gender?: string;
  readonly UserType?: string;
  readonly InternetAccess?: unknown;
  readonly ActiveDays?: unknown;
  /** The code under which devices are registered. */
  readonly UCMMCode?: string;
  readonly isManager?: number | string | boolean;
  /** Lets the tenant hide the profile entry of the header. */
  hideProfile?: unknown;
  readonly userAccessLevel?: unknown;
  readonly UserMasters?: readonly UserMaster[];
  /** Of a single sign-on: the password that signs the user's requests, ciphered. */
  readonly userSSOKey?: string;
  /** 1 dd/mm/yyyy, 2 yyyy/mm/dd, 3 mm/dd/yyyy. */
  readonly DateFormateID?: string | number;
  readonly DateFormat?: string;
  readonly UserRole?: unknown;
  readonly PasswordChangeDate?: string;
}

export interface CouponCodeRow {
  /** Empty when the code is valid, else what is wrong with it. */
  readonly ccresponse: string;
  readonly couponCode: string;
  readonly logo: string;
}

export interface DomainRow {
  readonly Ref_Domain_ID: string | number;
  readonly Parent_ID: string | number;
  readonly DomainName: string;
}

/** The answer of an organisation's own authentication service, handed on by the server. */
export interface ExternalAuthReply {
  /** XML; its first `string` element holds JSON with `strAlertMessage`. */
  readonly Content: string;
}

/** What the server read in another system's token; `statusMessage` is "success" or says what is wrong. */
export interface TokenClaims {
  readonly statusMessage: string;
  readonly emailID: string;
  readonly distributorId: string;
  readonly userType: string;
}
