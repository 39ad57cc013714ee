import type { B2BRegistrationRequest, MasterDataEntry } from '../../registration';

/** What somebody new has typed, by the names of the questions, and the entries chosen from lists. */
export interface Newcomer {
  readonly typed: Readonly<Record<string, string>>;
  readonly chosen: Readonly<Record<string, MasterDataEntry | undefined>>;
}

export interface Circumstances {
  readonly domainId: string;
  readonly language: string;
  readonly couponCode: string;
  /** Six digits that make a code unique. */
  readonly number: number;
}

export function memberRecord(person: Newcomer, at: Circumstances): B2BRegistrationRequest {
  const { CompanyName, EmailID, MobileNumber } = person.typed;
  const [country, state, city] = ['Country', 'State', 'City'].map((list) => nameOf(person, list));
  return {
    ...common(person, at),
    ...ids(person),
    UserCode: EmailID,
    Password: MobileNumber,
    MasterData: `Country#${country},State#${state},City#${city},Company#${CompanyName ?? ''}`,
  };
}

/** Pupils sign in with their first name and mobile number. */
export function pupilRecord(person: Newcomer, at: Circumstances): B2BRegistrationRequest {
  const { FirstName, MobileNumber, section } = person.typed;
  const state = nameOf(person, 'State');
  const IdentityCode = state + at.number;
  const facts = {
    'Student Identity Code': IdentityCode,
    Section: section,
    'School Name': nameOf(person, 'SchoolName'),
    'User Language': at.language,
    Class: nameOf(person, 'class'),
    State: state,
    Country: 'India',
  };
  return {
    ...common(person, at),
    ...ids(person),
    IdentityCode,
    UserCode: FirstName + MobileNumber,
    Password: MobileNumber,
    MasterData: Object.entries(facts)
      .map(([name, fact]) => `${name}#${fact}`)
      .join(),
  };
}

/** Candidates are given a code and a password. */
export function candidateRecord(person: Newcomer, at: Circumstances): B2BRegistrationRequest {
  const location = nameOf(person, 'Location');
  return {
    ...common(person, at),
    LastName: '',
    StateID: '',
    CityID: '',
    UserCode: `NRV-${location.toUpperCase().slice(0, 3)}-${at.number}`,
    Password: randomPassword(),
    MasterData: `Designation#Candidate,Location#${location}`,
  };
}

const LETTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';

/** Six letters or digits, each as likely as the others. */
export function randomPassword(): string {
  let password = '';
  while (password.length < 6) {
    const [draw] = crypto.getRandomValues(new Uint8Array(1));
    password += LETTERS[draw & 63] ?? ''; // two of 64 draws stand for no letter
  }
  return password;
}

/** Answers that the server reads in `MasterData` alone. */
const ONLY_MASTERS = ['SchoolName', 'Location'];

function common(person: Newcomer, at: Circumstances) {
  const { typed, chosen } = person;
  const answers = Object.keys(typed)
    .filter((name) => !ONLY_MASTERS.includes(name))
    .map((name) => [name, name in chosen ? nameOf(person, name) : typed[name]]);
  return {
    Ref_Domain_ID: at.domainId,
    Flag: 'SIGNUP',
    Type: 'SIGNUP',
    Salutation: '6',
    ScreenName: '',
    Address: '',
    PhoneNumber: '',
    UserImage: '',
    MiddleName: '',
    LanguageCode: at.language,
    RequestedBy: 'USERCODE',
    coupancode: at.couponCode,
    ...(Object.fromEntries(answers) as Readonly<Record<string, string>>),
    Date: wireDate(typed['Date']),
    DateOfBirth: wireDate(typed['DateOfBirth']),
  } as const;
}

function ids({ chosen }: Newcomer) {
  const id = (list: string) => String(chosen[list]?.Id ?? 0);
  return {
    StateID: id('State'),
    CityID: id('City'),
    UserMaster: ['Country', 'State', 'City', 'class'].map(id).join(),
  };
}

const nameOf = ({ chosen }: Newcomer, list: string) => chosen[list]?.Name ?? '';

/** DD/MM/YYYY. */
const wireDate = (day = '') => day.split('-').reverse().join('/');
