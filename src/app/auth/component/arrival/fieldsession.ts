import type { LoginResponse } from '../../../model/loginresponse';
import { rowsOf } from '../../../model/rowsof';
import type { FieldValueLoginResponse } from '../../registration';
import { folded } from '../signin/replies';

type Row<List extends 'FieldValues' | 'UserMasters'> = NonNullable<FieldValueLoginResponse[List]>[number];

/** The same person as every other sign-in describes them. What signs the requests does not come along. */
export function sessionOfFields({ Message = '', FieldValues, UserMasters }: FieldValueLoginResponse) {
  const fields = rowsOf<Row<'FieldValues'>>(FieldValues);
  const value = (name: string) =>
    fields.find((row) => folded(row.userFieldName) === folded(name))?.userFieldStartValue ?? '';
  const [first] = fields;
  const [name, email, mobile] = ['Full Name', 'Email ID', 'Mobile Number'].map(value);
  return {
    Message,
    id: first?.Ref_User_ID ?? '',
    UserCode: value('User_Code') || email,
    Email: email,
    full_name: name,
    FirstName: name,
    ScreenName: name,
    MobileNumber: mobile,
    PhoneNumber: mobile,
    UserType: first?.userAccessLevel,
    UserMasters: rowsOf<Row<'UserMasters'>>(UserMasters).map((master) => ({
      Ref_UserMaster_ID: master.Ref_UserMaster_ID,
      UserMaster_Name: master.UserMaster,
      Ref_UserMasterData_ID: master.Ref_UserMasterData_ID,
      UserMasterData_Name: master.UserMasterData,
      Sequence: master.Sequence,
    })),
    TimeZoneID: '',
    hideProfile: true,
    DateFormateID: 1,
  } satisfies LoginResponse;
}
