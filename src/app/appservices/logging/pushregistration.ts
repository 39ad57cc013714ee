/*
 * Registers a device for push messages if the tenant's settings turn them on, and reports it to
 * the server. On a phone initOneSignal awaits the kit; in a browser it only sets timers and
 * returns before they fire. On both ways keepId stores the kit's id before sendDeviceInfo runs,
 * because a new id also sets isDeviceInfoSet back to 'no'. A kit that fails to start is noted in
 * the debug log, and the device is still reported.
 */
import { inject, Service } from '@angular/core';
import { PushKit, type PushKitNotification } from '../../../device';
import { AppSessionObject } from '../../appsessionobjects/appsessionobject';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { kept } from '../../appsessionobjects/kept';
import { CommonService } from '../../common/common';
import { EncryptedStorage } from '../../encryptedstorage/encryptedstorage';
import { isInAdministrationFrame } from '../../pagekind';
import { DeviceRegistration } from './deviceregistration';
import { OfflineUpload } from './offlineupload';

/** The push service's kit for web pages. Before it has loaded, its name stands for a queue of steps. */
interface WebPushKit {
  push(step: () => void): void;
  init(options: { appId: string; autoResubscribe: boolean; notifyButton: { enable: boolean } }): void;
  showNativePrompt(): void;
  isPushNotificationsEnabled(): Promise<boolean>;
  getUserId(): Promise<string>;
  on(event: 'subscriptionChange', handler: (isSubscribed: boolean) => void): void;
}

interface PushPage {
  readonly loadOneSignalScript?: (kind: number) => void;
  readonly OneSignal?: WebPushKit;
}

const page = globalThis as PushPage;
const kitDelay = 1000;
/**
 * Longer than kitDelay, so the kit's step is handed over before the device is reported. It does
 * not wait for the kit's answer; an id that comes later is sent from startPageKit.
 */
const deviceInfoDelay = 2000;

/** Makes the device known to the tenant's push service, then to the server. */
@Service()
export class PushRegistration {
  private readonly _appSessionObject = inject(AppSessionObject);
  private readonly _commonService = inject(CommonService);
  private readonly _encryptedStorage = inject(EncryptedStorage);
  private readonly deviceRegistration = inject(DeviceRegistration);
  private readonly offlineUpload = inject(OfflineUpload);
  private readonly kit = inject(PushKit);
  /** Started twice, a kit would tell each message twice. */
  private phoneKit?: Promise<void>;
  private isPageKitStarted = false;

  async initOneSignal(): Promise<void> {
    const session = this._appSessionObject;
    try {
      const isOn = (await session.settingValue('rbtOneSignal')).toLowerCase() === 'yes';
      const appId = await session.settingValue('txtOneSignalAppID');
      if (isOn && appId && !isInAdministrationFrame()) {
        // A phone is awaited so that its id is stored before the report below. The page returns
        // here because registerPage sets its own timer for the report. An appId of '-' skips the
        // page's kit but falls through to the report.
        if (this._commonService.isMobile()) await this.registerPhone(appId);
        else if (appId !== '-') return this.registerPage(appId);
      }
    } catch (failure) {
      console.debug('No push messages on this device', failure);
    }
    this.sendDeviceInfo();
  }

  private async registerPhone(appId: string): Promise<void> {
    await this.deviceRegistration.followVisitor();
    const projectNumber = await this._appSessionObject.settingValue('txtGoogleProjectNumber');
    if (!projectNumber) return;
    // A second call awaits the first start instead of starting again.
    this.phoneKit ??= this.kit.start(appId, projectNumber, {
      received: () => undefined,
      opened: (notification) => this.follow(notification),
    });
    // A failed start is forgotten so that the next call can try again, and is thrown on to the
    // catch in initOneSignal.
    await this.phoneKit.catch((failure) => {
      this.phoneKit = undefined;
      throw failure;
    });
    this.keepId(await this.kit.userId());
  }

  /** The kit gets a second to load. With or without it the server learns of the device. */
  private registerPage(appId: string): void {
    if (!page.OneSignal) page.loadOneSignalScript?.(3);
    setTimeout(() => page.OneSignal?.push(() => void this.startPageKit(appId)), kitDelay);
    setTimeout(() => this.sendDeviceInfo(), deviceInfoDelay);
  }

  private async startPageKit(appId: string): Promise<void> {
    const kit = page.OneSignal;
    // An id that is already stored ends the step here; the timer in registerPage still reports the
    // device.
    if (!kit || this._appSessionObject.text(enAppSession.playerId)) return;
    const subscribed = async () => {
      this.keepId(await kit.getUserId());
      this.sendDeviceInfo();
    };
    try {
      if (!this.isPageKitStarted) {
        this.isPageKitStarted = true;
        kit.init({ appId, autoResubscribe: true, notifyButton: { enable: true } });
        kit.showNativePrompt();
        kit.on('subscriptionChange', (isSubscribed) => {
          if (isSubscribed) void subscribed();
        });
      }
      // The await keeps a rejection inside this try. Without it the catch would be passed by and
      // the report below would be skipped.
      if (await kit.isPushNotificationsEnabled()) return await subscribed();
    } catch (failure) {
      console.debug('No push messages in this browser', failure);
    }
    this.sendDeviceInfo();
  }

  /** The server has to hear of an id that came after the sign-in. */
  private keepId(id: string): void {
    // A known id leaves isDeviceInfoSet as it is.
    if (id === this._appSessionObject.text(enAppSession.playerId)) return;
    this._encryptedStorage.set(enAppSession.playerId, id);
    this._encryptedStorage.set(enAppSession.isDeviceInfoSet, 'no');
  }

  /** An opened message may ask for the phone's offline data. */
  private follow({ additionalData: wanted }: PushKitNotification): void {
    kept.set('NotificationReceived', 'YES');
    const upload = (result: Promise<unknown>) => void result.catch(() => undefined);
    // Only the text 'true' counts, not a boolean, and one message may start several uploads.
    if (wanted?.['freezScreen'] === 'true') alert('Screen Freez');
    if (wanted?.['CourseData'] === 'true') upload(this.offlineUpload.SendJSONData('CourseData'));
    if (wanted?.['ScormData'] === 'true') upload(this.offlineUpload.SendScormData());
    for (const kind of ['LibraryData', 'LPData', 'OfflineLoggedData'] as const) {
      if (wanted?.[kind] === 'true') upload(this.offlineUpload.SendJSONData(kind));
    }
  }

  private sendDeviceInfo(): void {
    if (!this._appSessionObject.isSignedIn()) return;
    this.deviceRegistration.setDeviceInfo('LOGIN').catch(() => undefined);
  }
}
