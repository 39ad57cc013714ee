import { inject, injectAsync, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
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
  isUnderWay = false;

  /** "LOGIN" is sent once for each sign-in, "LOGOUT" each time. */
  async setDeviceInfo(flag: string): Promise<void> {
    const session = this._appSessionObject;
    const isSignOut = flag.toUpperCase() === 'LOGOUT';
    if (isSignOut || session.text(enAppSession.isDeviceInfoSet) !== 'yes') {
      const domainId = encodeURIComponent(session.text(enAppSession.domainID));
      const communicationCode = encodeURIComponent(session.text(enAppSession.UCMMCode));
      const path = `${ApiConstant.logging.setDeviceInfo}${domainId}&UCMM_Code=${communicationCode}`;
      // The sign-out takes what signs a second try.
      if (isSignOut)
        this._apiService.post(path, this.record(flag), true).subscribe({ error: () => undefined });
      else {
        this.isUnderWay = true;
        void this.send(path, this.record(flag)).finally(() => (this.isUnderWay = false));
      }
    }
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

  private async send(path: string, record: object): Promise<void> {
    const mark = (isSent: 'yes' | 'no') => this._encryptedStorage.set(enAppSession.isDeviceInfoSet, isSent);
    mark('yes');
    try {
      await firstValueFrom(this._apiService.post(path, record), { defaultValue: null });
    } catch {
      mark('no');
      const retries = this.cntRetryForDeviceInfo;
      console.debug(`error while saving the device info details, Retrying.. ${retries}`);
      if (retries === retriesPerRun) return;
      this.cntRetryForDeviceInfo++;
      await this.send(path, record);
    }
  }
}
