import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { multitenancy, userProfile } from '../../../api/apiconstant';
import { queryOf } from '../../../api/queryof';
import { AppBaseService } from '../../../appbase';
import type { SaveFileReply } from '../../../model/savefilereply';
import type { ProfileEditRequest } from './profile';

export interface TimeZoneDetail {
  readonly Ref_TimeZone_ID: number | string;
  /** As it is shown. */
  readonly Time: string;
}

@Service({ autoProvided: false })
export class ProfileService extends AppBaseService {
  private readonly api = this._baseServiceHelper._apiService;

  getTimeZoneMaster(): Observable<TimeZoneDetail[]> {
    return this.api.get(multitenancy.timeZoneDetails);
  }

  editProfile(profile: ProfileEditRequest): Observable<{ readonly message?: string } | null> {
    return this.api.post(userProfile.editProfile, profile);
  }

  profileImageUpload(file: FormData, userAccountId: string, domainId: string): Observable<SaveFileReply> {
    const owner = queryOf({ ModuleID: userAccountId, ModuleName: 'User' }).replace('?', '&');
    return this.api.post(userProfile.saveFile + encodeURIComponent(domainId) + owner, file);
  }

  removeUserProfile(domainId: string, userAccountId: string): Observable<unknown> {
    return this.api.post(userProfile.removeProfilePic, {
      Ref_Domain_Id: domainId,
      Ref_User_Id: userAccountId,
      UserPhoto: '',
    });
  }
}
