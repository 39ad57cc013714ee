import { firstValueFrom, type Observable } from 'rxjs';
import { fitsPattern } from './fitspattern';
import type { MasterDataEntry, MasterList } from './registration';

/** One field of the tenant's registration, as the server sends it. The order of the list is that of the form. */
export interface RegistrationFieldConfig {
  readonly UserMasterAndFieldName: string;
  readonly Description: string;
  readonly ControlName: string;
  readonly UserMasterOrField: string;
  readonly IsCompulsory: boolean;
  /** 0 for no limit, here and in `MaxLength`. */
  readonly MinLength: number;
  readonly MaxLength: number;
  readonly Allow_Numeric: boolean;
  readonly Allow_Special_Characters: boolean;
  /** The pattern that the value must match where special characters are allowed. */
  readonly SpecialCharacters: string;
  /** The field that this one follows: it appears once the first step is sent. */
  readonly ParentUserFieldCode: string | null;
  readonly Ref_UserMaster_Or_Field_ID: string;
}

/** A field as the forms draw it. Screens keep the list in a signal and replace what changes. */
export interface RegistrationFieldDescriptor {
  readonly fieldName: string;
  /** The field's name in the form. */
  readonly controlName: string;
  readonly fieldDescription: string;
  /** "TextBox", "ListView", "Checkbox" or "Button". */
  readonly type: string;
  /** The country code that is drawn before a mobile number. */
  readonly extraControlName: string | null;
  readonly regex: string;
  readonly isRequired: boolean;
  readonly userMasterOrField: string;
  readonly data: readonly MasterDataEntry[];
  readonly minLength: number;
  readonly maxLength: number;
  readonly isNumeric: boolean;
  readonly isSpecialCharacters: boolean;
  /** Not drawn by itself. */
  readonly disableField: boolean;
  readonly countryCodeIsRequired: boolean;
  /** Not empty for a field of the second step, which follows once the first one is sent. */
  readonly parentID: string;
  readonly id: string;
  /** Drawn, but closed. */
  readonly disable: boolean;
}

export function mapRegistrationFields(
  rows: readonly RegistrationFieldConfig[],
): RegistrationFieldDescriptor[] {
  return rows.map((row) => ({
    fieldName: row.UserMasterAndFieldName,
    controlName: withoutBlanks(row.UserMasterAndFieldName),
    fieldDescription: row.Description,
    type: row.ControlName,
    extraControlName: null,
    regex: row.SpecialCharacters,
    isRequired: row.IsCompulsory,
    userMasterOrField: row.UserMasterOrField,
    data: [],
    minLength: Number(row.MinLength) || 0,
    maxLength: Number(row.MaxLength) || 0,
    isNumeric: row.Allow_Numeric,
    isSpecialCharacters: row.Allow_Special_Characters,
    disableField: false,
    countryCodeIsRequired: false,
    parentID: row.ParentUserFieldCode ?? '',
    id: row.Ref_UserMaster_Or_Field_ID,
    disable: false,
  }));
}

/** What is wrong with an answer, as a translation key and what it mentions. An optional field may stay empty. */
export function wrongAnswer(
  field: RegistrationFieldDescriptor,
  answer: string,
): readonly [key: string, values?: Readonly<Record<string, string | number>>] | undefined {
  if (!answer) {
    if (!field.isRequired || (field.type === 'ListView' && !field.data.length)) return undefined;
    return [isNamed(field, 'mobilenumber') ? 'Mobile No. is required' : 'Field is required'];
  }
  if (answer.length < field.minLength) return ['WRITEATLEAST', { count: field.minLength }];
  if (field.maxLength && answer.length > field.maxLength) return ['WRITEATMOST', { count: field.maxLength }];
  if (!field.isSpecialCharacters || fitsPattern(answer, field.regex)) return undefined;
  return ['Invalid', { name: field.fieldName }];
}

type AskMasters = (name: string, parentId?: string | number) => Observable<MasterList>;

/**
 * Fills the lists that the fields offer. The country codes go to the mobile number, which draws both. With
 * `cityFollows` the cities wait until a state is chosen.
 */
export async function fillLists(
  fields: readonly RegistrationFieldDescriptor[],
  ask: AskMasters,
  cityFollows = false,
): Promise<RegistrationFieldDescriptor[]> {
  const isList = ({ type, userMasterOrField }: RegistrationFieldDescriptor) =>
    type.toLowerCase() === 'listview' && userMasterOrField.toLowerCase() === 'usermaster';
  const hasMobile = fields.some((field) => isNamed(field, 'mobilenumber'));
  const filled = await Promise.all(
    fields.map(async (field) => {
      if (!isList(field)) return field;
      if (cityFollows && isNamed(field, 'city')) return { ...field, disable: true };
      return { ...field, data: entriesOf(await firstValueFrom(ask(field.fieldName))) };
    }),
  );
  const code = filled.find((field) => isList(field) && isNamed(field, 'countrycode'));
  if (!code || !hasMobile) return filled;
  return filled.map((field) => {
    if (field === code) return { ...field, disableField: true };
    if (!isNamed(field, 'mobilenumber')) return field;
    const { data, controlName: extraControlName, isRequired: countryCodeIsRequired } = code;
    return { ...field, data, extraControlName, countryCodeIsRequired };
  });
}

/** The cities of the chosen state, wherever the form asks for them. Without a state that list is closed. */
export async function followState(
  fields: readonly RegistrationFieldDescriptor[],
  stateId: string,
  ask: AskMasters,
): Promise<RegistrationFieldDescriptor[]> {
  const at = fields.findIndex((field) => isNamed(field, 'city'));
  const cities = fields[at];
  if (!cities) return [...fields];
  const data = stateId ? entriesOf(await firstValueFrom(ask(cities.fieldName, stateId))) : [];
  return fields.with(at, { ...cities, data, disable: !stateId });
}

export const entriesOf = (reply?: MasterList | null) => reply?.[0]?.MasterData ?? [];

const isNamed = ({ controlName }: RegistrationFieldDescriptor, name: string) =>
  controlName.toLowerCase() === name;

const withoutBlanks = (text: string) => text.replace(/\s/g, '');
