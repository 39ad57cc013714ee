/*
 * Fills the places of phone services in a browser. Some calls reject through `absent` and others
 * settle at once with a fixed answer, so callers have to cope with both. In the preview, push
 * tokens and user ids are fixed texts, and window events bring the messages in their `detail`.
 */
import { type PushKitNotification, type PushMessage, PhoneTracker, PushKit, PushMessages } from '../push';
import { Biometrics, CertificateCheck } from '../trust';
import { type LiveUpdateStatus, LiveUpdate, StoreRating } from '../updates';
import { absent } from './absent';
import { isPhonePreview } from './platform';

/** The browser has checked the certificate itself before any page runs, and shows it to nobody. */
export class BrowserCertificateCheck extends CertificateCheck {
  check(_serverRoot: string, fingerprint: string) {
    return Promise.resolve(fingerprint ? 'CONNECTION_SECURE' : 'CONNECTION_NOT_SECURE');
  }
}

export class BrowserBiometrics extends Biometrics {
  available = () => absent('Fingerprint or face');
  verify = () => absent('Fingerprint or face');
}

export class BrowserLiveUpdate extends LiveUpdate {
  reportSuccessfulStart() {}
  isPending = () => Promise.resolve(false);

  sync(status: (now: LiveUpdateStatus) => void) {
    // The handler runs inside the call to `sync`, before the caller has the promise, so whatever
    // it uses must be ready by then.
    status('up-to-date');
    return Promise.resolve();
  }
}

export class BrowserStoreRating extends StoreRating {
  promptWhenDue() {}
}

/** The preview receives what a page dispatches as the event "phonepreview:push". */
export class BrowserPushMessages extends PushMessages {
  askPermission = () => (isPhonePreview() ? Promise.resolve() : absent('Push messages'));
  token = () => (isPhonePreview() ? Promise.resolve('phone-preview-token') : absent('Push messages'));

  onMessage(handler: (message: PushMessage) => void) {
    // The listener stays as long as the page does, so handlers of several calls all receive each
    // message.
    addEventListener('phonepreview:push', (event) => handler((event as CustomEvent<PushMessage>).detail));
  }
}

/** The preview opens what a page dispatches as the event "phonepreview:opened". */
export class BrowserPushKit extends PushKit {
  start(
    _appId: string,
    _projectNumber: string,
    on: { readonly opened: (notification: PushKitNotification) => void },
  ) {
    // The rejection comes before the listener is added, so a start that fails leaves nothing
    // behind.
    if (!isPhonePreview()) return absent('Push messages');
    addEventListener('phonepreview:opened', (event) =>
      on.opened((event as CustomEvent<PushKitNotification>).detail),
    );
    return Promise.resolve();
  }

  userId = () => (isPhonePreview() ? Promise.resolve('phone-preview-player') : absent('Push messages'));
}

export class BrowserTracker extends PhoneTracker {
  /**
   * Each of these returns a rejected promise. A caller that does not wait for it still needs a
   * catch, or the browser reports an unhandled rejection.
   */
  start = () => absent('Phone analytics');
  screen = () => absent('Phone analytics');
  user = () => absent('Phone analytics');
  event = () => absent('Phone analytics');
  timing = () => absent('Phone analytics');
}
