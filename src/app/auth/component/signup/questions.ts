import { asciiDigits } from '../../../common/texts';

/** One field of the sign-up form. `name` is the field's name in the registration record. */
export interface Question {
  readonly name: string;
  readonly label: string;
  /** What a learner reads who left it empty. Without it the question needs no answer. */
  readonly missing?: string;
  readonly hint?: string;
  readonly kind?: 'email' | 'tel' | 'date';
  readonly autocomplete?: string;
  /** The tenant's list whose entries are the answers. */
  readonly list?: string;
  /** The question whose answer decides which entries the list offers; 0 for the entries that hang below none. */
  readonly below?: string | 0;
  /** Not shown before its list is there. None is asked whose list turns out empty. */
  readonly isSkippedWithoutEntries?: true;
}

const firstName: Question = {
  name: 'FirstName',
  label: 'FIRSTNAME',
  missing: 'FIRSTNAMEREQUIRED',
  autocomplete: 'given-name',
};
const lastName: Question = {
  name: 'LastName',
  label: 'LASTNAME',
  missing: 'LASTNAMEREQUIRED',
  autocomplete: 'family-name',
};
const email: Question = {
  name: 'EmailID',
  label: 'EMAILADDRESS',
  missing: 'EMAILREQUIRED',
  kind: 'email',
  autocomplete: 'email',
};
const mobile: Question = {
  name: 'MobileNumber',
  label: 'MOBILENUMBER',
  missing: 'MOBILEREQUIRED',
  kind: 'tel',
  autocomplete: 'tel',
};
const state: Question = { name: 'State', label: 'STATE', missing: 'STATEREQUIRED', list: 'State', below: 0 };

export const MEMBERS: readonly Question[] = [
  firstName,
  lastName,
  email,
  mobile,
  {
    name: 'CompanyName',
    label: 'COMPANYNAME',
    missing: 'COMPANYNAMEREQUIRED',
    autocomplete: 'organization',
  },
  {
    name: 'Occupation',
    label: 'OCCUPATION',
    missing: 'OCCUPATIONREQUIRED',
    list: 'Occupation',
    isSkippedWithoutEntries: true,
  },
  { name: 'Country', label: 'COUNTRY', missing: 'COUNTRYREQUIRED', list: 'Country' },
  { ...state, below: 'Country' },
  { name: 'City', label: 'CITY', missing: 'CITYREQUIRED', list: 'City', below: 'State' },
];

export const PUPILS: readonly Question[] = [
  firstName,
  lastName,
  { ...mobile, hint: 'MOBILEISPASSWORD' },
  { ...email, label: 'EMAILIFANY', missing: undefined },
  { name: 'Date', label: 'DATEOFBIRTHIFYOUWANT', kind: 'date', autocomplete: 'bday' },
  state,
  {
    name: 'SchoolName',
    label: 'SCHOOL',
    missing: 'SCHOOLREQUIRED',
    list: 'School Name',
    isSkippedWithoutEntries: true,
  },
  { name: 'class', label: 'CLASS', missing: 'CLASSREQUIRED', list: 'Class', below: 0 },
  { name: 'section', label: 'SECTION', missing: 'SECTIONREQUIRED' },
];

export const CANDIDATES: readonly Question[] = [
  firstName,
  { name: 'MiddleName', label: 'MIDDLENAME', missing: 'MIDDLENAMEREQUIRED', autocomplete: 'additional-name' },
  {
    name: 'DateOfBirth',
    label: 'DATEOFBIRTH',
    missing: 'DATEOFBIRTHREQUIRED',
    kind: 'date',
    autocomplete: 'bday',
  },
  mobile,
  email,
  { name: 'Location', label: 'LOCATION', missing: 'LOCATIONREQUIRED', list: 'Location' },
];

/** What a field takes while the learner types: a number only digits, an address no blanks. */
export function cleaned(typed: string, kind: Question['kind']): string {
  if (kind === 'tel') return asciiDigits(typed).replace(/\D/g, '');
  return kind === 'email' ? typed.replace(/\s/g, '') : typed;
}

const ATOM = "[a-z0-9!#$%&'*+/=?^_`{|}~-]+";
const LABEL = '[a-z0-9](?:[a-z0-9-]*[a-z0-9])?';
const EMAIL = new RegExp(`${ATOM}(?:\\.${ATOM})*@(?:${LABEL}\\.)+${LABEL}`, 'i');
export const isEmail = (typed: string) => EMAIL.test(typed);

/** The earliest and latest day of birth, as YYYY-MM-DD. Without a limit of the tenant's a year may still be a slip of the finger. */
export function birthLimits(oldest: string, youngest: string, today = new Date()): readonly [string, string] {
  return [dayBefore(oldest, '120', today), dayBefore(youngest, '0', today)];
}

/** `age` holds years and months: "16.6". */
function dayBefore(age: string, unset: string, today: Date): string {
  const [years, months = 0] = (/^\d+(\.\d+)?$/.test(age.trim()) ? age : unset).split('.').map(Number);
  const day = new Date(Date.UTC(today.getFullYear() - years, today.getMonth() - months, today.getDate()));
  return day.toISOString().slice(0, 10);
}
