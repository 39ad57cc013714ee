import { Service } from '@angular/core';

/** The six texts of an event log, already translated: log type, section, action, message, alert, status. */
export type EventTexts = [
  LogType: string,
  SectionType: string,
  Action: string,
  Message: string,
  AlertMessage: string,
  ActionStatus: string,
];

/** Tells the server what the learner does and what goes wrong. It never interrupts its callers. */
@Service()
export class LoggingService {
  setEventlog(..._texts: EventTexts): void {}

  /** Sends the event logs that wait on the phone. Settles with a text, also by rejecting. */
  setEventLogFromLocaljsonToServer(): Promise<string> {
    return Promise.resolve('no file find');
  }

  /** Logs an event of the tag manager's table. */
  setEventslog(
    _event: string,
    _status: string,
    _label = '',
    _extra?: Record<string, unknown>,
  ): Promise<true> {
    return Promise.resolve(true);
  }

  setPageEventslog(_event: string): void {}

  /** Begins a log session, or gives the running one. After a sign-in with `force`. */
  saveSession(_force = false): Promise<string> {
    return Promise.resolve('');
  }

  /** A screen has opened. */
  savePageSession(_pageCode: string): void {}

  SendActivityData(
    _pageCode: string,
    _activity: string,
    _form: string,
    _field: string,
    _oldValue: string,
    _newValue: string,
  ): void {}

  triggerEvent(
    _pageCode: string,
    _event: string,
    _status: string,
    _forUser: string,
    _onObject: string,
    _extras: string,
    _isTransactional: boolean,
    _response: unknown,
  ): void {}

  initializeGoogleAnalytics(): void {}

  setGoogleAnalyticsScreenPageView(_title: string, _page: string, _location: string): void {}

  setDeviceInfo(_flag: string): void {}

  /** Registers the device for push messages; then the server learns which device it is. */
  initOneSignal(): void {}
}
