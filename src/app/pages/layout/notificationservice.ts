import { Service, signal } from '@angular/core';
import { map, type Observable } from 'rxjs';
import * as ApiConstant from '../../api/apiconstant';
import { queryOf } from '../../api/queryof';
import { AppBaseService } from '../../appbase';
import { rowsOf } from '../../model/rowsof';
import type { NotificationCategoryCount, NotificationItem } from './notification';

interface NotificationReference {
  readonly DomainID: string;
  readonly NotificationID: number;
}

/** What the server keeps for the learner to notice. */
@Service()
export class NotificationService extends AppBaseService {
  /** The text on the header's bell; empty for no badge. */
  readonly badge = signal('');

  private readonly api = this._baseServiceHelper._apiService;

  /** The newest of one category. */
  getNotificationList(DomainID: string, Category: string, Count: number): Observable<NotificationItem[]> {
    const query = queryOf({ DomainID, Category, StartIndex: 0, Count });
    return this.api
      .get(ApiConstant.notification.getCatrgiryWiseNotification + query)
      .pipe(map(rowsOf<NotificationItem>));
  }

  /** The first row counts for the bell. */
  getNotificationCount(DomainID: string): Observable<NotificationCategoryCount[]> {
    return this.api
      .get(ApiConstant.notification.notificationCountAndCategory + queryOf({ DomainID }))
      .pipe(map((reply) => rowsOf<NotificationCategoryCount>(reply).filter(({ Category }) => Category)));
  }

  notificationIsRead(body: NotificationReference): Observable<unknown> {
    return this.api.post(ApiConstant.notification.notificationRead, body);
  }

  notificationRemove(body: NotificationReference): Observable<unknown> {
    return this.api.post(ApiConstant.notification.botificationRemove, body);
  }

  setNotificationStatus(body: NotificationReference & { readonly NotificationOnID: number }) {
    return this.api.post(ApiConstant.notification.setNotificationStatus, body);
  }

  deleteNotification(body: NotificationReference & { readonly NotificationOnID: number }) {
    return this.api.post(ApiConstant.notification.deleteNotification, body);
  }

  /** When the learner last looked at the list. */
  getNotificationStoreDateTime(userId: string, domainId: string): Observable<unknown> {
    const query = queryOf({ Ref_User_ID: userId, Ref_Domain_ID: domainId });
    return this.api.get(`v1/Notification/NotificationStoreDateTime${query}`);
  }
}
