/*
 * Turns an event's name into a record for the tag manager and, for events found in
 * analyticsEvents, also into an entry of the server's event log. setEventslog builds the record
 * from the table row, the caller's extras and the session before it waits, then sends it.
 * setPageEventslog does the like for virtual pages, without the server's log or the learner's
 * data.
 */
import { inject, Service } from '@angular/core';
import { AppSessionObject } from '../../appsessionobjects/appsessionobject';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { AnalyticsService, type DataLayerRecord } from './analytics';
import { type AnalyticsEvent, analyticsEvents, virtualPages } from './analyticsevents';
import { EventLog, type EventTexts } from './eventlog';

/** The learner as the tag manager knows them; unknown values are empty. */
export interface AnalyticsUser {
  readonly arn: string;
  readonly euin: string;
  readonly bxn_user_type: string;
  readonly bxn_user_id: string;
  readonly bxn_email: string;
  readonly bxn_mobile: string;
}

const delay = 1000;

/** Named events of tenants with a tag manager. The server's event log hears of them too. */
@Service()
export class TaggedEvents {
  private readonly _appSessionObject = inject(AppSessionObject);
  private readonly _analyticsService = inject(AnalyticsService);
  private readonly eventLog = inject(EventLog);

  async setEventslog(event: string, status: string, label: string, extra: DataLayerRecord): Promise<true> {
    const row = analyticsEvents.find((known) => known.event === event);
    // Built before the delay, so the record tells of the learner at the moment of the event, even
    // if they sign out within that second.
    const record = dataLayerRecord(row, label, extra, this.user());
    const { category, module, comments, message } = record;
    // The texts are passed on by position, so their order matters. The name comes from the
    // argument: an unknown event is still named here, although its record has an empty event
    // field.
    const texts = [category, module, event, comments, message, status].map(String) as EventTexts;
    await new Promise((resume) => setTimeout(resume, delay));
    if (row) void this.eventLog.addEventLog(...texts);
    return this._analyticsService.setGoogleAnalyticsEventLog(texts, record);
  }

  setPageEventslog(event: string): void {
    const vpv = virtualPages.get(event);
    // An unknown name still pushes a record, with empty fields.
    const record = vpv
      ? { event: 'evt_vpv_tracking', vpv, url: location.href }
      : { event: '', vpv: '', url: '' };
    setTimeout(() => void this._analyticsService.pushOnDataLayer(record), delay);
  }

  private user(): AnalyticsUser {
    const session = this._appSessionObject;
    return {
      arn: session.text(enAppSession.arn),
      euin: session.text(enAppSession.euin),
      bxn_user_type: session.text(enAppSession.UserTypeMaster),
      bxn_user_id: session.text(enAppSession.UserAccountID),
      bxn_email: session.text(enAppSession.Email),
      bxn_mobile: session.text(enAppSession.MobileNumber),
    };
  }
}

/**
 * The caller's extra fields replace those of the event. What the session knows of the learner wins over
 * both; what nobody knows is left out. An unknown event gives empty fields.
 */
export function dataLayerRecord(
  event: AnalyticsEvent | undefined,
  label: string,
  extra: DataLayerRecord,
  user: AnalyticsUser,
): DataLayerRecord {
  const empty = {
    arn: '',
    euin: '',
    trigger: '',
    event: '',
    module: '',
    category: '',
    action: '',
    label: '',
    message: '',
    comments: '',
    bxn_user_type: '',
    bxn_user_id: '',
    bxn_email: '',
    bxn_mobile: '',
  };
  if (!event) return empty;
  const { bxn_user_type, bxn_user_id, ...details } = user;
  // Later entries win: a label in extra beats the argument, which beats the row's own label.
  const record: DataLayerRecord = { ...empty, ...event, label: label || event.label, ...extra };
  for (const [field, value] of Object.entries(details)) {
    record[field] = value || record[field];
    if (!record[field]) delete record[field];
  }
  // These two replace extra's values even when the session has none. With id '1201' and no type,
  // the type is null; with both empty, both are deleted below.
  record['bxn_user_type'] = bxn_user_type || null;
  record['bxn_user_id'] = bxn_user_id || null;
  if (!bxn_user_type && !bxn_user_id) {
    delete record['bxn_user_type'];
    delete record['bxn_user_id'];
  }
  return record;
}
