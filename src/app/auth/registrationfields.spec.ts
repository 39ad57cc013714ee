import { Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import {
  createRegistrationForm,
  fillLists,
  followState,
  isFormComplete,
  mapRegistrationFields,
  type RegistrationFieldConfig,
} from './registrationfields';

const row = (name: string, more: Partial<RegistrationFieldConfig> = {}): RegistrationFieldConfig => ({
  UserMasterAndFieldName: name,
  Description: '',
  ControlName: 'TextBox',
  UserMasterOrField: 'UserField',
  IsCompulsory: false,
  MinLength: 0,
  MaxLength: 0,
  Allow_Numeric: false,
  Allow_Special_Characters: false,
  SpecialCharacters: '',
  ParentUserFieldCode: null,
  Ref_UserMaster_Or_Field_ID: name,
  ...more,
});
const list = (name: string, more: Partial<RegistrationFieldConfig> = {}) =>
  row(name, { ControlName: 'ListView', UserMasterOrField: 'UserMaster', ...more });
const fieldsOf = (...rows: RegistrationFieldConfig[]) => mapRegistrationFields(rows) ?? [];
const masters = (name: string, parentId: string | number = -1) =>
  of([{ MasterData: [{ Id: 1, Name: `${name} of ${parentId}` }] }]);

it('lets the learner go on once every required field of this step is right', () => {
  const fields = fieldsOf(
    row('Email ID', { IsCompulsory: true, Allow_Special_Characters: true, SpecialCharacters: '^.+@.+$' }),
    row('Mobile Number', { IsCompulsory: true, MinLength: 4, MaxLength: 6 }),
    row('Nick Name', { MaxLength: 3 }),
    row('Email OTP', { IsCompulsory: true, ParentUserFieldCode: 'Email ID' }),
  );
  const form = createRegistrationForm(fields, TestBed.inject(Injector));
  if (!form) throw new Error('no form');
  const complete = (values: Record<string, string>) => {
    for (const [name, value] of Object.entries(values)) form[name]?.().value.set(value);
    return isFormComplete(fields, form);
  };
  expect(complete({})).toBe(false);
  expect(complete({ EmailID: 'nadia@harbour', MobileNumber: '123' })).toBe(false);
  expect(complete({ MobileNumber: '1234', NickName: 'too long' })).toBe(true);
  expect(complete({ EmailID: '' })).toBe(false);
  expect(complete({ EmailID: 'nadia', MobileNumber: '1234' })).toBe(false);
  expect(isFormComplete(fieldsOf(row('Email OTP', { ParentUserFieldCode: 'x' })), form)).toBe(false);
});

it('draws the country codes with the mobile number, and cities after their state', async () => {
  const fields = await fillLists(
    fieldsOf(list('CountryCode', { IsCompulsory: true }), row('Mobile Number'), list('State'), list('City')),
    masters,
    true,
  );
  const [code, mobile, state, city] = fields;
  expect(code.disableField).toBe(true);
  expect(mobile).toMatchObject({
    extraControlName: 'CountryCode',
    countryCodeIsRequired: true,
    data: [{ Name: 'CountryCode of -1' }],
  });
  expect(state.data).toHaveLength(1);
  expect(city).toMatchObject({ disable: true, data: [] });

  const open = await followState(fields, '7', masters);
  expect(open[3]).toMatchObject({ disable: false, data: [{ Name: 'City of 7' }] });
  expect((await followState(open, '', masters))[3]).toMatchObject({ disable: true, data: [] });
  expect(await followState(fields.slice(0, 3), '7', masters)).toEqual(fields.slice(0, 3));
});
