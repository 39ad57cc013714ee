/*
 * Answers the app's questions about its platform from what the browser offers, and poses as a
 * phone when the preview flag is set. Some answers are fields that read the flag once, when their
 * object is built, while others read it at each call, so the flag has to be there before the first
 * object is created. Outside the preview the device details are undefined and the package details
 * reject.
 */
import { AppInfo, BackButton, DeviceInfo, Network, Platform, Screen } from '../platform';
import { absent } from './absent';

/** Set in the page before the bundle loads, and so outside the storage that signing out clears. */
export const isPhonePreview = () => 'phonePreview' in globalThis;

export class BrowserPlatform extends Platform {
  readonly isPhone = isPhonePreview();
  readonly system = systemOf(navigator.userAgent);
  readonly isTablet = /iPad/.test(navigator.userAgent);
  readonly isNativeContainer = false;

  ready() {
    return new Promise<void>((done) => {
      // DOMContentLoaded is sent only once. A listener added after it would wait forever, so a
      // later call settles at once.
      if (document.readyState === 'loading')
        document.addEventListener('DOMContentLoaded', () => done(), { once: true });
      else done();
    });
  }

  exitApp() {
    if (this.isPhone) window.close();
  }

  /** A browser gives no page that power. */
  clearWebCache() {
    return Promise.resolve();
  }
}

/** The preview shows an Android phone unless the browser says that it is an Apple one. */
function systemOf(userAgent: string): Platform['system'] {
  if (/iPhone|iPad|iPod/.test(userAgent)) return 'ios';
  return /Android/.test(userAgent) || isPhonePreview() ? 'android' : 'other';
}

/** In the preview the Escape key is the phone's back button. */
export class BrowserBackButton extends BackButton {
  private readonly handlers = new Set<{ readonly priority: number; readonly run: () => void }>();

  constructor() {
    super();
    if (!isPhonePreview()) return;
    document.addEventListener('keydown', (event) => {
      if (event.key !== 'Escape' || event.defaultPrevented) return;
      // One handler runs for each key press, the one of highest priority. The set keeps the order
      // of registration and the sort is stable, so among priorities 1, 5 and 5 the 5 that was
      // registered first wins.
      [...this.handlers].sort((a, b) => b.priority - a.priority)[0]?.run();
    });
  }

  register(priority: number, handler: () => void) {
    // A new object for each call lets the same function be registered twice, and each returned
    // function then removes its own entry only.
    const entry = { priority, run: handler };
    this.handlers.add(entry);
    return () => void this.handlers.delete(entry);
  }
}

export class BrowserDeviceInfo extends DeviceInfo {
  private readonly known = isPhonePreview();
  readonly model = this.known ? 'Phone preview' : undefined;
  readonly osVersion = this.known ? '14' : undefined;
  readonly uuid = this.known ? 'phone-preview-0001' : undefined;
  readonly containerVersion = this.known ? '1.0' : undefined;
  readonly serial = this.known ? 'preview' : undefined;
}

export class BrowserNetwork extends Network {
  get type() {
    return navigator.onLine ? 'wifi' : 'none';
  }

  onChange(handler: (change: 'lost' | 'returned') => void) {
    const lost = () => handler('lost');
    const returned = () => handler('returned');
    addEventListener('offline', lost);
    addEventListener('online', returned);
    return () => {
      removeEventListener('offline', lost);
      removeEventListener('online', returned);
    };
  }
}

export class BrowserAppInfo extends AppInfo {
  name = () => this.value('Learning');
  packageId = () => this.value('example.harbour.learning');
  version = () => this.value('1.0.0');

  private value(text: string) {
    return isPhonePreview() ? Promise.resolve(text) : absent('App package');
  }
}

export class BrowserScreen extends Screen {
  hideSplash() {}
  ignoreTextZoom() {}

  lockOrientation(orientation: 'landscape' | 'portrait') {
    if (isPhonePreview()) document.documentElement.dataset['orientation'] = orientation;
  }

  unlockOrientation() {
    delete document.documentElement.dataset['orientation'];
  }

  async capture(quality: number) {
    const { capturePage } = await import('./capture');
    // Callers give the quality in percent, while the canvas takes 0 to 1: 80 becomes 0.8.
    return capturePage(quality / 100);
  }
}
