import { inject, injectAsync, Service } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { DeviceInfo } from '../../../device';
import * as ApiConstant from '../../api/apiconstant';
import { ApiService } from '../../api/apiservice';
import { AppSessionObject } from '../../appsessionobjects/appsessionobject';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { CommonService } from '../../common/common';
import { EncryptedStorage } from '../../encryptedstorage/encryptedstorage';
import { deviceSpec } from '../../pagescripts/devicespec';

const retriesPerRun = 3;

/** Tells the server on which device the learner signs in or out. */
@Service()
export class DeviceRegistration {
  private readonly _apiService = inject(ApiService);
  private readonly _appSessionObject = inject(AppSessionObject);
  private readonly _commonService = inject(CommonService);
  private readonly _encryptedStorage = inject(EncryptedStorage);
  private readonly device = inject(DeviceInfo);
  private readonly engagement = injectAsync(() => import('./engagement').then((file) => file.Engagement));
  private cntRetryForDeviceInfo = 0;
  /** The server keeps what it has heard last: one report waits for the other. */
  private reports = Promise.resolve();

  /** "LOGIN" is sent once for each sign-in, "LOGOUT" each time. */
  async setDeviceInfo(flag: string): Promise<void> {
    // The sign-out takes what signs a second try.
    if (flag.toUpperCase() === 'LOGOUT') this.post(flag, true).subscribe({ error: () => undefined });
    else this.reports = this.reports.then(() => this.report());
    await this.followVisitor();
  }

  /** Phones of b2c tenants also subscribe with the service that follows how learners react to messages. */
  async followVisitor(): Promise<void> {
    const model = await this._appSessionObject.settingValue('rbtBusinessModel');
    if (this._commonService.isMobile() && model.toLowerCase() === 'b2c') {
      (await this.engagement()).visitID();
    }
  }

  private record(Flag: string) {
    const { device, _appSessionObject: session } = this;
    const User_Id = session.text(enAppSession.id);
    const Ref_Domain_Id = session.text(enAppSession.domainID);
    const substitute = `${deviceSpec.browser}${User_Id}${Ref_Domain_Id}${deviceSpec.osVersion}`;
    return {
      PlayerId: session.text(enAppSession.playerId) || null,
      User_Id,
      Device_name: device.model || 'Web',
      OS_Version: device.osVersion || `${deviceSpec.os} version: ${deviceSpec.osVersion}`,
      Country: session.text(enAppSession.CountryName),
      Mobile_No: session.text(enAppSession.MobileNumber),
      ApplicationVersion: this._commonService.getVersion(),
      Device_UdId: device.uuid || substitute,
      Cordova_Version: device.containerVersion || deviceSpec.osVersion,
      ImEI_No: device.serial || substitute,
      Ref_Domain_Id,
      Flag,
    };
  }

  private post(flag: string, outlivesPage = false): Observable<unknown> {
    const session = this._appSessionObject;
    const domainId = encodeURIComponent(session.text(enAppSession.domainID));
    const communicationCode = encodeURIComponent(session.text(enAppSession.UCMMCode));
    const path = `${ApiConstant.logging.setDeviceInfo}${domainId}&UCMM_Code=${communicationCode}`;
    return this._apiService.post(path, this.record(flag), outlivesPage);
  }

  /**
   * Only what has arrived counts: until then the learner's last device is still the active one to the server, and she
   * would be signed out of this one.
   */
  private async report(): Promise<void> {
    const session = this._appSessionObject;
    if (!session.isSignedIn() || session.text(enAppSession.isDeviceInfoSet) === 'yes') return;
    const state = () => session.text(enAppSession.LastLoginDate) + JSON.stringify(this.record('LOGIN'));
    const reported = state();
    try {
      await firstValueFrom(this.post('LOGIN'), { defaultValue: null });
    } catch {
      console.debug(`error while saving the device info details, Retrying.. ${this.cntRetryForDeviceInfo}`);
      if (this.cntRetryForDeviceInfo++ < retriesPerRun) await this.report();
      return;
    }
    // Meanwhile somebody may have signed in anew, or the push service has named the device.
    if (reported !== state()) return this.report();
    this._encryptedStorage.set(enAppSession.isDeviceInfoSet, 'yes');
  }
}
