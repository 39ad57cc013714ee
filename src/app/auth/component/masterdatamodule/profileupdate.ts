/** Fields of a user's profile. The server takes an empty one for unchanged. */
const formFields = [
  'UserCode',
  'Salutation',
  'FirstName',
  'MiddleName',
  'LastName',
  'ScreenName',
  'MobileNumber',
  'PhoneNumber',
  'EmailID',
  'Address',
  'CountryID',
  'StateID',
  'CityID',
  'TimeZoneID',
  'DateFormateID',
  'Ref_Domain_ID',
  'UserImage',
  'Password',
  'DateOfJoining',
  'DateOfBirth',
  'CompanyName',
  'UserMaster',
  'Masters',
];

export interface Master {
  readonly MasterName: string;
  readonly MasterData_ID: 0;
  readonly MasterDataName: string;
}

export interface MasterDataUpdateRequest {
  readonly Masters: readonly Master[];
  readonly [field: string]: string | readonly Master[];
}

/** What the server is told of a learner's answers, which stand by the tenant's names for them. */
export function profileUpdate(
  answers: Readonly<Record<string, string>>,
  user: { readonly UserCode: string; readonly EmailID: string; readonly Ref_Domain_ID: string },
): MasterDataUpdateRequest {
  const given = Object.entries(answers).map(([label, answer]) => [withoutBlanks(label), answer] as const);
  const isField = (name: string) => formFields.some((field) => field.toLowerCase() === name.toLowerCase());
  const update = {
    ...Object.fromEntries(given.filter(([name]) => isField(name))),
    Masters: given
      .filter(([name]) => !isField(name))
      .map(([MasterName, MasterDataName]): Master => ({ MasterName, MasterData_ID: 0, MasterDataName })),
    UniqueID: '',
    ...user,
  };
  const known = Object.keys(update).map((name) => name.toLowerCase());
  const unchanged = formFields.filter((field) => !known.includes(field.toLowerCase()));
  return { ...update, ...Object.fromEntries(unchanged.map((field) => [field, ''])) };
}

export const withoutBlanks = (text: string) => text.replace(/\s/g, '');
