import { inject, injectAsync, Service } from '@angular/core';
import { AppSessionObject } from '../../appsessionobjects/appsessionobject';
import { idle } from '../../idle';
import { DeviceRegistration } from './deviceregistration';
import { EventLog, type EventTexts } from './eventlog';
import { type ActivityTexts, SessionLog } from './sessionlog';

const analyticsDelay = 1000;

/**
 * Tells the server what the learner does and what goes wrong. It never interrupts its callers: what fails
 * here is lost without a word, except for event logs made on a phone without connection, which wait.
 */
@Service()
export class LoggingService {
  private readonly _appSessionObject = inject(AppSessionObject);
  private readonly eventLog = inject(EventLog);
  private readonly sessionLog = inject(SessionLog);
  private readonly deviceRegistration = inject(DeviceRegistration);
  private readonly analytics = injectAsync(() => import('./analytics').then((file) => file.AnalyticsService));
  private readonly taggedEvents = injectAsync(() =>
    import('./taggedevents').then((file) => file.TaggedEvents),
  );
  private readonly pushRegistration = injectAsync(() =>
    import('./pushregistration').then((file) => file.PushRegistration),
  );
  private IsGoogleAnalyticsInitialized = false;

  /** Takes texts that are already translated. */
  setEventlog(...texts: EventTexts): void {
    quietly(this.eventLog.addEventLog(...texts));
    setTimeout(
      () => quietly(this.analytics().then((service) => service.setGoogleAnalyticsEventLog(texts))),
      analyticsDelay,
    );
  }

  /** Sends the event logs that wait on the phone. Settles with a text, also when it rejects. */
  setEventLogFromLocaljsonToServer(): Promise<string> {
    return quietly(this.eventLog.setEventLogFromLocaljsonToServer());
  }

  /** Logs an event of the tag manager's table; the extra fields go to the tag manager alone. */
  async setEventslog(event: string, status: string, label = '', extra = {}): Promise<true> {
    const sent = this.taggedEvents().then((service) => service.setEventslog(event, status, label, extra));
    await sent.catch(() => undefined);
    return true;
  }

  setPageEventslog(event: string): void {
    quietly(this.taggedEvents().then((service) => service.setPageEventslog(event)));
  }

  /**
   * Gives the identifier of the log session and begins one when there is none. Call it with `force` after a
   * sign-in. Rejects with null when the server did not take it.
   */
  saveSession(force = false): Promise<string> {
    return quietly(this.sessionLog.saveSession(force));
  }

  /** A screen has opened. */
  savePageSession(pageCode: string): void {
    quietly(idle().then(() => this.sessionLog.savePageSession(pageCode)));
  }

  /** The page code is for the reader of the call: the server knows the page by its page session. */
  SendActivityData(
    _pageCode: string,
    Activity: string,
    FormID: string,
    FieldID: string,
    OldValue: string,
    NewValue: string,
  ): void {
    this.SaveActivityData({ Activity, FormID, FieldID, OldValue, NewValue });
  }

  SaveActivityData(texts: ActivityTexts): void {
    quietly(this.sessionLog.saveActivity(texts));
  }

  /** An event of the server's table `EventCodes`. `forUser` may be empty when it concerns the learner alone. */
  triggerEvent(
    pageCode: string,
    event: string,
    status: string,
    forUser: string,
    onObject: string,
    extras: string,
    isTransactional: boolean,
    response: unknown,
  ): void {
    quietly(
      this.sessionLog.triggerEvent({
        PageSessionID: pageCode,
        EventStatus: status,
        Event_Identifier: event,
        TriggerFor_User: forUser,
        TriggerOn_Object: onObject,
        IsTransactionalLog: isTransactional,
        Response: response,
        Extras: extras,
      }),
    );
  }

  /** Only the first call of a run counts. */
  initializeGoogleAnalytics(): void {
    if (this.IsGoogleAnalyticsInitialized) return;
    this.IsGoogleAnalyticsInitialized = true;
    quietly(
      idle()
        .then(() => this.analytics())
        .then((service) => service.initializeGoogleAnalytics()),
    );
  }

  setGoogleAnalyticsScreenPageView(title: string, page: string, location: string): void {
    quietly(
      this.analytics().then((service) => service.setGoogleAnalyticsScreenPageView(title, page, location)),
    );
  }

  /** Tells the server that the learner signs in ("LOGIN") or out ("LOGOUT") on this device. */
  setDeviceInfo(flag: string): void {
    quietly(this.deviceRegistration.setDeviceInfo(flag));
  }

  /** Registers the device for push messages, then tells the server of it. */
  initOneSignal(): void {
    quietly(this.registerForPush());
  }

  /** Most visitors of the sign-in screen need nothing of it, so it is not even loaded for them. */
  private async registerForPush(): Promise<void> {
    const push = await this._appSessionObject.settingValue('rbtOneSignal');
    if (!this._appSessionObject.isSignedIn() && push.toLowerCase() !== 'yes') return;
    await (await this.pushRegistration()).initOneSignal();
  }
}

/** Whoever does not look at the result is not bothered by its failure. */
function quietly<T>(step: Promise<T>): Promise<T> {
  step.catch(() => undefined);
  return step;
}
