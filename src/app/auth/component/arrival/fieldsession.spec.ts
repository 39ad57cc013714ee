import { sessionOfFields } from './fieldsession';

const row = (userFieldName: string, userFieldStartValue: string) => ({
  Ref_User_ID: 7,
  userAccessLevel: 'User',
  userFieldName,
  userFieldStartValue,
});

it.each([
  [[row('email id', 'a@b.example'), row('User_Code', 'astrid')], 'astrid'],
  [[row('EmailID', 'a@b.example'), row('User_Code', '')], 'a@b.example'],
  [[], ''],
])('finds in %j the user code "%s"', (FieldValues, userCode) => {
  expect(sessionOfFields({ Message: 'LOGIN', FieldValues }).UserCode).toBe(userCode);
});
