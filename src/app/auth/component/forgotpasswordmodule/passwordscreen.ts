import { PageCodes } from '../../../appservices/logging/pagecodes';
import { openScreen } from '../../../appservices/openscreen';

/** The duties of the pages on which a learner changes the password, behind the profile. For their constructors. */
export function openPasswordScreen(address: string): void {
  openScreen({
    page: PageCodes.PG_B2B_USER_AUTH_USERPROFILE,
    log: ['MYPROFILE', 'CHANGEPASSWORD', 'NAVIGATEBUTTONCLICKED', 'USERCLICKEDNAVIGATE'],
    trail: () => [{ label: 'CHANGEPASSWORD', title: 'MYPROFILE', module: 'user/profile', address }],
  });
}
