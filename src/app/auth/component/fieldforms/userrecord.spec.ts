import { mapRegistrationFields, type RegistrationFieldDescriptor } from '../../registrationfields';
import { maskedAddress, maskedNumber, userRecord } from './userrecord';

const field = (name: string, id: string, more: Partial<RegistrationFieldDescriptor> = {}) => ({
  ...mapRegistrationFields([
    {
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
    },
  ])[0],
  ...more,
});

it('makes a user of the answers, with the chosen country before the number and a password of its own', () => {
  const codes = [
    { Id: 7, Name: '+351' },
    { Id: 9, Name: '+46' },
  ];
  const fields = [
    field('CountryCode', 'UM_Code', { userMasterOrField: 'UserMaster', disableField: true }),
    field('Mobile Number', 'UF_Mobile', { data: codes, extraControlName: 'CountryCode' }),
    field('Guild', 'UM_Guild', { userMasterOrField: 'UserMaster' }),
    field('Nick Name', 'UF_Nick'),
    field('Password', 'UF_Password', { parentID: 'UF_Mobile' }),
  ];
  const answers = { CountryCode: '9', MobileNumber: '70555', Guild: '', NickName: '', Password: '' };
  const record = userRecord(fields, answers, '41', 6102, 482913);
  expect(record).toMatchObject({ userMasterDataIDs: '9~GUEST', ref_User_ID: 6102, ref_Domain_ID: '41' });
  expect(record.userFieldMapping).toEqual([
    {
      isEncrypted: false,
      userFieldCode: 'uf_mobile',
      userFieldStartValue: '+4670555',
      userFieldEndValue: '',
    },
    { isEncrypted: true, userFieldCode: 'uf_password', userFieldStartValue: '482913', userFieldEndValue: '' },
  ]);
  expect(userRecord(fields.slice(2), {}, '41', 0, 482913).userMasterDataIDs).toBe('~GUEST');
});

it.each([
  [maskedAddress, 'rosa@mail.example', 'r**a@mail.example'],
  [maskedAddress, 'jo@mail.example', 'jo@mail.example'],
  [maskedAddress, 'j@mail.example', 'j@mail.example'],
  [maskedNumber, '9845550102', '984****102'],
  [maskedNumber, '55501', '****01'],
])('%o shows of %s only %s', (mask, text, shown) => expect(mask(text)).toBe(shown));
