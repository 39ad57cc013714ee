import type { Example } from './example.ts';
import type { LearnerSeed } from './learners.ts';
import { english, plainTheme, type TenantSeed, usual } from './tenants.ts';

/** Organisations that people join by themselves, each with a form of its own. */
export const signUpTenants: readonly TenantSeed[] = [
  {
    id: 101,
    name: 'Saltmarsh Guild',
    about: 'Members register themselves, some with a code of their company',
    hosts: ['saltmarsh.example'],
    languages: [english, { name: 'Deutsch', code: 'de' }],
    theme: plainTheme('#2f5d50', '#e4efec', 'M8 25c0-8 3-12 8-17M16 25V8M24 25c0-8-3-12-8-17'),
    catalogue: 'harbour',
    settings: {
      ...usual,
      txtAPPID: 'saltmarsh-guild',
      txtAPPKEY: 'u5RdM3yKw9XpC2hLq7TzN4vB',
      rbtSignUp: 'YES',
      rbtIsLoginAfterSignUp: 'Yes',
      rbtDisplayCouponCode: 'Yes',
      rbtAskCompanyName: 'Yes',
      rbtIsCorporateEmailID: 'Yes',
      rbtIsDomainDropdown: 'Yes',
      rbtMissingInfoPopUp: 'Yes',
      chkUserMastersOnRegistration: ['Department', 'Mobile Number'],
    },
  },
  {
    id: 102,
    name: 'Saltmarsh Juniors',
    about: 'Belongs to the guild. Who registers gets a mail to confirm, and signs in with a PIN',
    hosts: ['juniors.example'],
    languages: [english],
    theme: plainTheme(
      '#7b4b12',
      '#f6ecdf',
      'M16 25V13M16 13c0-4-3-6-7-6 0 4 3 6 7 6zm0 3c0-4 3-6 7-6 0 4-3 6-7 6z',
    ),
    catalogue: 'quillmore',
    parent: 101,
    settings: {
      ...usual,
      txtAPPID: 'saltmarsh-juniors',
      txtAPPKEY: 'g8VnS6tBx1QjH4wZe9LcP3mY',
      rbtSignUp: 'Yes',
      rbtIsMPIN: 'Yes',
      rbtIsDomainDropdown: 'Yes',
      chkPasswordPolicy: ['FOURDIGITS'],
      txtPasswordPolicy: '',
      txtPasswordValidator: String.raw`^\d{4}$`,
    },
  },
  {
    id: 103,
    name: 'Banyan Hill Schools',
    about: 'Pupils register with class and school, and sign in with their mobile number',
    hosts: ['banyan.example'],
    languages: [english, { name: 'Deutsch', code: 'de' }, { name: 'العربية', code: 'ar' }],
    theme: plainTheme('#31559c', '#e7ecf7', 'M16 26V15M7 15c0-5 4-8 9-8s9 3 9 8zM10 15v5M22 15v5'),
    catalogue: 'harbour',
    settings: {
      ...usual,
      txtAPPID: 'banyan-schools',
      txtAPPKEY: 'r2KwF7zLb5NyD8sXg3QtJ6pC',
      rbtSignUp: 'Yes',
      rbtIsLoginAfterSignUp: 'Yes',
      ddlSignUpTemplate: 'SelvinWorld - Sequenced',
      txtPasswordValidator: '',
      txtLoginUsernameText: 'FIRSTNAME',
      txtLoginUserNamePHText: 'FIRSTNAMEEXAMPLE',
      txtPasswordText: 'MOBILENUMBER',
      txtPasswordWatermarkText: 'MOBILEEXAMPLE',
    },
  },
  {
    id: 104,
    name: 'Fernbridge Hotels',
    about: 'People who look for a job register, and get a code to sign in with',
    hosts: ['fernbridge.example'],
    languages: [english],
    theme: plainTheme('#4a6b1e', '#edf3e2', 'M6 23h20M9 23c0-9 4-13 7-13s7 4 7 13M16 10v13'),
    catalogue: 'quillmore',
    settings: {
      ...usual,
      txtAPPID: 'fernbridge-hotels',
      txtAPPKEY: 'c9HtX4mQs6VbK1yRf8WnE5dG',
      rbtSignUp: 'Yes',
      rbtIsLoginAfterSignUp: 'Yes',
      ddlSignUpTemplate: 'Norvale - Hirelane',
    },
  },
  {
    id: 105,
    name: 'Larkfield Market',
    about: 'Has composed its registration field by field',
    hosts: ['larkfield.example'],
    languages: [english],
    theme: plainTheme('#a03a2b', '#f9e9e6', 'M7 13h18l-2 12H9zM11 13l3-6M21 13l-3-6'),
    catalogue: 'harbour',
    settings: {
      ...usual,
      txtAPPID: 'larkfield-market',
      txtAPPKEY: 'e3YpW8nGt2ZxM5kBv7RqL9hS',
      rbtSignUp: 'Yes',
      rbtIsNewSignup: 'Yes',
      rbtAppRedirectVersion: 'V10',
      txtEmailTo: 'help@larkfield.example',
      txtLoginUsernameText: 'USERNAMEEMAILORMOBILE',
      txtLoginUsernameWatermarkText: 'USERNAMEEMAILORMOBILEEXAMPLE',
      txtPasswordValidator: '',
    },
  },
];

export const signUpLearners: readonly LearnerSeed[] = [
  {
    id: 6101,
    tenant: 101,
    userCode: 'greta.holm',
    password: 'reed-boat-14',
    firstName: 'Greta',
    lastName: 'Holm',
    masters: { Department: '-' },
    about: 'Owes answers about herself, and gives them after signing in',
  },
  {
    id: 6102,
    tenant: 101,
    userCode: 'lena.fisk',
    password: 'tall-grass-27',
    firstName: 'Lena',
    lastName: 'Fisk',
    mobile: '+46 70 555 0127',
    state: 'not confirmed',
    about: 'Has registered, but not yet typed the one-time password (see /__dev/mail)',
  },
  {
    id: 6501,
    tenant: 105,
    userCode: 'oliver.crane',
    password: 'ripe-plum-36',
    firstName: 'Oliver',
    lastName: 'Crane',
    mobile: '+351 912 555 036',
    masters: { UserType: 'Employee' },
    about: 'Signs in with user name, e-mail or mobile number',
  },
  {
    id: 6502,
    tenant: 105,
    userCode: 'ines.duarte@mail.example',
    email: 'ines.duarte@mail.example',
    password: '482913',
    firstName: 'Inês',
    lastName: 'Duarte',
    mobile: '+351 912 555 037',
    masters: { UserType: 'Guest' },
    about: 'Guest who has registered herself',
  },
  {
    id: 6201,
    tenant: 102,
    userCode: 'nils.holm',
    password: '2468',
    firstName: 'Nils',
    lastName: 'Holm',
    about: 'Belongs to an organisation’s child, which its address offers too',
  },
];

export const signUpExamples: readonly Example[] = [
  { host: 'saltmarsh.example', path: '/', about: 'Create an account: one-time password, then a password' },
  { host: 'juniors.example', path: '/', about: 'Create an account: with a PIN, and a mail to confirm' },
  { host: 'banyan.example', path: '/', about: 'Create an account as a pupil: starts with the language' },
  { host: 'fernbridge.example', path: '/', about: 'Register for a job' },
  {
    host: 'larkfield.example',
    path: '/',
    about: 'Create an account with fields that the organisation chose',
  },
  {
    host: 'saltmarket.example',
    path: '/approot',
    about: 'Visitors: the cart, and the sign-in above the page',
  },
];

/** Name -> its entries; an entry may have entries of its own, which the next list offers. */
type Places = { readonly [name: string]: Places };
const cities = (...names: readonly string[]): Places => Object.fromEntries(names.map((name) => [name, {}]));

/** Country, state, city. */
export const places: Places = {
  Finland: { Lapland: cities('Kemi', 'Rovaniemi'), Uusimaa: cities('Espoo', 'Helsinki', 'Vantaa') },
  Oman: { Dhofar: cities('Salalah'), Muscat: cities('Muscat', 'Seeb') },
  Portugal: { Algarve: cities('Faro', 'Lagos', 'Tavira'), Norte: cities('Braga', 'Porto') },
  // Has no states.
  Singapore: {},
  Sweden: { Skåne: cities('Lund', 'Malmö'), Uppland: cities('Enköping', 'Uppsala') },
};

/** Lists without a list below them. An organisation may have entries of its own. */
export const masters: Readonly<Record<string, readonly string[]>> = {
  Location: ['Main quay', 'North pier', 'Ferry terminal'],
  Department: ['Kitchen', 'Deck', 'Guest desk'],
  CountryCode: ['+351', '+358', '+46', '+968'],
};
export const mastersOf: Readonly<Record<number, typeof masters>> = {
  101: { Occupation: ['Basket maker', 'Reed cutter', 'Salt worker', 'Something else'] },
  103: {
    State: ['Goa', 'Karnataka', 'Kerala'],
    Class: ['Class 6', 'Class 7', 'Class 8'],
    'School Name': ['Banyan Hill lower school', 'Banyan Hill upper school'],
  },
};

/** What Larkfield Market asks, in this order. The fields with a parent follow once the first ones are sent. */
const field = (name: string, id: string, more: object = {}) => ({
  UserMasterAndFieldName: name,
  Description: '',
  ControlName: 'TextBox',
  UserMasterOrField: 'UserField',
  IsCompulsory: true,
  MinLength: 0,
  MaxLength: 0,
  Allow_Numeric: false,
  Allow_Special_Characters: false,
  SpecialCharacters: '',
  ParentUserFieldCode: null,
  Ref_UserMaster_Or_Field_ID: id,
  ...more,
});
const list = { ControlName: 'ListView', UserMasterOrField: 'UserMaster' };
export const registrationFields = [
  field('Full Name', 'UF_Name', { Description: 'For example Maria Silva', MaxLength: 60 }),
  field('Email ID', 'UF_Email', {
    Description: 'For example maria@example.org',
    Allow_Special_Characters: true,
    SpecialCharacters: String.raw`^\S+@\S+\.\S+$`,
  }),
  field('CountryCode', 'UM_Code', list),
  field('Mobile Number', 'UF_Mobile', { Allow_Numeric: true, MinLength: 6, MaxLength: 12 }),
  field('State', 'UM_State', list),
  field('City', 'UM_City', { ...list, IsCompulsory: false }),
  field('Rules', 'UF_Rules', { ControlName: 'Checkbox', Description: 'I keep to the rules of the market' }),
  field('Send my code', 'BTN_Send', { ControlName: 'Button', IsCompulsory: false }),
  field('Email OTP', 'UF_OTP', { Allow_Numeric: true, MaxLength: 6, ParentUserFieldCode: 'UF_Email' }),
  field('Password', 'UF_Password', { ParentUserFieldCode: 'UF_Mobile' }),
];
