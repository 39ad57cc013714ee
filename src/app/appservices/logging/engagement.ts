import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { PushMessages } from '../../../device';
import { environment } from '../../../environments/environment';
import { ApiService } from '../../api/apiservice';
import { AppSessionObject } from '../../appsessionobjects/appsessionobject';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { kept } from '../../appsessionobjects/kept';
import { CommonService } from '../../common/common';

interface Tracker {
  getVisitorId(): string;
}

const askAgainAfter = 10;
const giveUpAfter = 60_000;

/** Subscribes a phone with the outside service that follows how learners react to messages. */
@Service()
export class Engagement {
  private readonly _apiService = inject(ApiService);
  private readonly _appSessionObject = inject(AppSessionObject);
  private readonly _commonService = inject(CommonService);
  private readonly pushMessages = inject(PushMessages);
  private isAsking = false;

  /** Subscribes as soon as the web analytics tracker knows its visitor. */
  visitID(): void {
    if (this.isAsking) return;
    this.isAsking = true;
    const deadline = Date.now() + giveUpAfter;
    // The tracker runs the functions of this queue on itself, also those queued before it has loaded.
    const queue = ((globalThis as { _paq?: unknown[] })._paq ??= []);
    const answer = (tracker: Tracker) => {
      const visitor = tracker.getVisitorId();
      if (!visitor && Date.now() < deadline) {
        setTimeout(ask, askAgainAfter);
        return;
      }
      this.isAsking = false;
      if (visitor) void this.posttokentoClient(visitor);
    };
    const ask = () =>
      queue.push([
        function (this: Tracker) {
          answer(this);
        },
      ]);
    ask();
  }

  private async posttokentoClient(visitId: string): Promise<void> {
    const token = await this.pushMessages.token().catch(() => undefined);
    if (!token) return console.debug('Error getting token');
    kept.set('token', token);
    const mobileNo = this._appSessionObject.text(enAppSession.MobileNumber);
    const email = this._appSessionObject.text(enAppSession.Email);
    const isAndroid = this._commonService.devicePlatform === 'Android';
    const form = new URLSearchParams({
      projectId: isAndroid ? '221' : '220',
      data: JSON.stringify({ mobileNo, email }),
      regId: token,
      visitId,
      browser: isAndroid ? 'Androidhybrid' : 'iOShybrid',
    });
    const headers = { 'content-type': 'application/x-www-form-urlencoded', 'cache-control': 'no-cache' };
    await firstValueFrom(
      this._apiService.postExternal(
        `${environment.engagementUrl}/engage/mobile/doAppUserSubscription`,
        form.toString(),
        { headers },
      ),
    ).catch(() => undefined);
  }
}
