/*
 * Tests the tenant's registration fields on their way from server row to form:
 * `mapRegistrationFields` and `wrongAnswer` for single answers, then `fillLists` and `followState`
 * for lists that depend on one another. `row` and `list` build fields that demand nothing, and the
 * cases override what they are about. `masters` plays the server.
 */
import { of } from 'rxjs';
import {
  fillLists,
  followState,
  mapRegistrationFields,
  type RegistrationFieldConfig,
  wrongAnswer,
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
/**
 * Writes name and parent into its single entry, so that an expectation shows what was asked: City
 * under 7 gives "City of 7".
 */
const masters = (name: string, parentId: string | number = -1) =>
  of([{ MasterData: [{ Id: 1, Name: `${name} of ${parentId}` }] }]);

const email = { Allow_Special_Characters: true, SpecialCharacters: '^.+@.+$' };
// Only the key is compared, not the values beside it. With the limits 4 and 6, "123" has 3
// characters and is too short, "1234567" has 7 and is too long.
it.each([
  [row('Email ID', { IsCompulsory: true, ...email }), '', 'Field is required'],
  [row('Email ID', { IsCompulsory: true, ...email }), 'nadia', 'Invalid'],
  [row('Email ID', { IsCompulsory: true, ...email }), 'nadia@harbour', undefined],
  [row('Email ID', email), '', undefined],
  [row('Mobile Number', { IsCompulsory: true }), '', 'Mobile No. is required'],
  [row('Mobile Number', { MinLength: 4, MaxLength: 6 }), '123', 'WRITEATLEAST'],
  [row('Mobile Number', { MinLength: 4, MaxLength: 6 }), '1234567', 'WRITEATMOST'],
  [list('Guild', { IsCompulsory: true }), '', undefined], // there is nothing to choose
])('judges an answer to %o: "%s"', (field, answer, key) => {
  // Mapping leaves `data` empty, which is why the compulsory Guild list may go unanswered.
  expect(wrongAnswer(mapRegistrationFields([field])[0], answer)?.[0]).toBe(key);
});

it('draws the country codes with the mobile number, and cities after their state', async () => {
  const rows = [
    list('CountryCode', { IsCompulsory: true }),
    row('Mobile Number'),
    list('State'),
    list('City'),
  ];
  // With true the cities are not asked for yet; the state's list is filled at once.
  const fields = await fillLists(mapRegistrationFields(rows), masters, true);
  const [code, mobile, state, city] = fields;
  expect(code.disableField).toBe(true);
  expect(mobile).toMatchObject({
    extraControlName: 'CountryCode',
    countryCodeIsRequired: true,
    data: [{ Name: 'CountryCode of -1' }],
  });
  expect(state.data).toHaveLength(1);
  expect(city).toMatchObject({ disable: true, data: [] });

  // `followState` gives a new list and leaves `fields` as it was.
  const open = await followState(fields, '7', masters);
  expect(open[3]).toMatchObject({ disable: false, data: [{ Name: 'City of 7' }] });
  // Without a state the list closes and loses its old entries.
  expect((await followState(open, '', masters))[3]).toMatchObject({ disable: true, data: [] });
  // Without a city field the same fields come back.
  expect(await followState(fields.slice(0, 3), '7', masters)).toEqual(fields.slice(0, 3));
});
