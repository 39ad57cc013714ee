import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { ApiService } from '../api/apiservice';

type Platform = 'WEB' | 'MOB';

/** One walkthrough of the learner. */
export interface WalkthroughStatus {
  /** The stage. */
  readonly Walkthrough_Caption: string;
  readonly Platform: Platform;
  /** 1 when done. */
  readonly IsWalkthroughDone: number;
}

/** What the server keeps of a learner's guided walkthroughs, and when they last looked at their notifications. */
@Service()
export class WalkthroughService {
  private readonly _apiService = inject(ApiService);

  walkthroughStatus(domainId: string, userId: string, stage: string): Observable<WalkthroughStatus[]> {
    return this._apiService.get(
      `v1/User_Competency/WalkthroughStatus?Ref_Domain_ID=${domainId}&Ref_User_ID=${userId}&Stage=${stage}`,
    );
  }

  updateWalkthroughStatus(
    userId: string,
    domainId: string,
    stage: string,
    status: boolean,
    platform: Platform,
  ) {
    return this._apiService.post('v1/User_Competency/SaveWalkthroughStatus', {
      // The server wants the whole record but reads only user, domain, stage, status and platform.
      Ref_UserWalkthroughStatus_ID: 0,
      UserWalkthroughStatus_Code: 'string',
      Walkthrough_Code: 'string',
      Ref_User_ID: userId,
      IsWalkthroughDone: true,
      Ref_Domain_ID: domainId,
      Created_By: 0,
      Created_Datetime: '2018-08-30T09:09:20.083Z',
      Modified_By: 0,
      Modified_Datetime: '2018-08-30T09:09:20.083Z',
      Is_Active: true,
      Is_Deleted: true,
      Walkthrough_Caption: 'string',
      Stage: stage,
      Status: status,
      Platform: platform,
    });
  }

  postNotificationStoreDateTime(userId: string, domainId: string, dateTime: string): Observable<unknown> {
    const query = `Ref_User_ID=${userId}&Ref_Domain_ID=${domainId}&Store_Date_Time=${encodeURIComponent(dateTime)}`;
    return this._apiService.post(`v1/Notification/NotificationStoreDateTime?${query}`, '');
  }
}
