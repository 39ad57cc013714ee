import {
  type EnvironmentProviders,
  inject,
  makeEnvironmentProviders,
  provideEnvironmentInitializer,
} from '@angular/core';
import { BrowserDownloads, BrowserFileOpener, BrowserFiles, serveDeviceFiles } from './browser/files';
import {
  BrowserAppInfo,
  BrowserBackButton,
  BrowserDeviceInfo,
  BrowserNetwork,
  BrowserPlatform,
  BrowserScreen,
} from './browser/platform';
import {
  BrowserBiometrics,
  BrowserCertificateCheck,
  BrowserLiveUpdate,
  BrowserPushKit,
  BrowserPushMessages,
  BrowserStoreRating,
  BrowserTracker,
} from './browser/services';
import { BrowserWindows } from './browser/windows';
import { Downloads, FileOpener, Files } from './files';
import { AppInfo, BackButton, DeviceInfo, Network, Platform, Screen } from './platform';
import { PhoneTracker, PushKit, PushMessages } from './push';
import { Biometrics, CertificateCheck } from './trust';
import { LiveUpdate, StoreRating } from './updates';
import { Windows } from './windows';

/** Every capability, done with what a browser has. A phone build provides its plug-ins in the same places. */
export const provideDevice = (): EnvironmentProviders =>
  makeEnvironmentProviders([
    { provide: Platform, useClass: BrowserPlatform },
    { provide: BackButton, useClass: BrowserBackButton },
    { provide: DeviceInfo, useClass: BrowserDeviceInfo },
    { provide: Network, useClass: BrowserNetwork },
    { provide: AppInfo, useClass: BrowserAppInfo },
    { provide: Screen, useClass: BrowserScreen },
    { provide: BrowserFiles, useClass: BrowserFiles },
    { provide: Files, useExisting: BrowserFiles },
    { provide: Downloads, useFactory: () => new BrowserDownloads(inject(BrowserFiles)) },
    { provide: FileOpener, useFactory: () => new BrowserFileOpener(inject(BrowserFiles)) },
    { provide: Windows, useClass: BrowserWindows },
    { provide: CertificateCheck, useClass: BrowserCertificateCheck },
    { provide: Biometrics, useClass: BrowserBiometrics },
    { provide: LiveUpdate, useClass: BrowserLiveUpdate },
    { provide: StoreRating, useClass: BrowserStoreRating },
    { provide: PushMessages, useClass: BrowserPushMessages },
    { provide: PushKit, useClass: BrowserPushKit },
    { provide: PhoneTracker, useClass: BrowserTracker },
    provideEnvironmentInitializer(serveDeviceFiles),
  ]);
