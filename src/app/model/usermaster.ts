import { rowsOf } from './rowsof';

/** One master record of the signed-in user, as the sign-in reply gives it. "-" as a name means not filled in. */
export interface UserMaster {
  readonly Ref_UserMaster_ID: number;
  readonly UserMaster_Name: string;
  readonly Ref_UserMasterData_ID: number;
  readonly UserMasterData_Name: string;
  readonly Sequence: number;
}

/** Such as "guest", in small letters; empty for learners without one. */
export const userTypeOf = (masters: unknown): string =>
  rowsOf<UserMaster>(masters)
    .findLast(({ UserMaster_Name }) => UserMaster_Name === 'UserType')
    ?.UserMasterData_Name?.toLowerCase() ?? '';
