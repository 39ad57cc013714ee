/*
 * Sends the server a log of sign-in sessions, opened pages, field changes and events. A page first
 * needs the session's identifier, which saveSession takes from storage or has open register. The
 * chain of pages is carried by lastPage and by the stored logginPageSessionID, which saveActivity
 * reads. Records go out through post, which adds the domain, and a post that fails rejects to the
 * caller.
 */
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { DeviceInfo } from '../../../device';
import * as ApiConstant from '../../api/apiconstant';
import { ApiService } from '../../api/apiservice';
import { AppSessionObject } from '../../appsessionobjects/appsessionobject';
import { enAppSession, type SessionKey } from '../../appsessionobjects/enappsession';
import { EncryptedStorage } from '../../encryptedstorage/encryptedstorage';
import { deviceSpec } from '../../pagescripts/devicespec';

/** A screen that was opened. Identifiers are made, kept, linked and sent as cipher texts. */
interface PageSessionRecord {
  readonly SessionDetailID: string;
  readonly PageID: string;
  readonly PageSession_ID: string;
}

export interface ActivityTexts {
  readonly Activity: string;
  readonly FormID: string;
  readonly FieldID: string;
  readonly OldValue: string;
  readonly NewValue: string;
}

export interface TriggerEvent {
  readonly PageSessionID: string;
  readonly EventStatus: string;
  readonly Event_Identifier: string;
  /** Empty when the event concerns the learner alone. */
  readonly TriggerFor_User: string;
  readonly TriggerOn_Object: string;
  readonly IsTransactionalLog: boolean;
  readonly Response: unknown;
  readonly Extras: string;
}

/** The learner's way through the app: the log session of a sign-in, its chain of pages, clicks and events. */
@Service()
export class SessionLog {
  private readonly _apiService = inject(ApiService);
  private readonly _appSessionObject = inject(AppSessionObject);
  private readonly _encryptedStorage = inject(EncryptedStorage);
  private readonly device = inject(DeviceInfo);
  private opening: { readonly userCode: string; readonly session: Promise<string> } | undefined;
  /**
   * Held in memory alone, so after a reload the first page has no predecessor.
   */
  private lastPage: PageSessionRecord | undefined;

  /** The identifier of the log session. Rejects with null when the server did not take a new one. */
  async saveSession(force: boolean): Promise<string> {
    const stored = this._appSessionObject.text(enAppSession.logginSessionID);
    // With force, a stored identifier is posted again under the same value; open makes a new one
    // only when none is stored.
    if (stored && !force) return stored;
    // One is enough for calls that overlap, unless a visitor has signed in meanwhile.
    const userCode = this._appSessionObject.text(enAppSession.UserCode);
    // Without an opening the left side is undefined, which differs even from an empty user code,
    // so the first call starts a request.
    if (this.opening?.userCode !== userCode) {
      const opening = { userCode, session: this.open(stored, userCode) };
      this.opening = opening;
      const end = () => {
        // A request of an earlier user may end after a newer one began and must not clear it.
        if (this.opening === opening) this.opening = undefined;
      };
      // Both outcomes are handled so that this side branch raises no unhandled rejection; callers
      // get the failure from the promise returned below.
      opening.session.then(end, end);
    }
    return this.opening.session;
  }

  async savePageSession(pageCode: string): Promise<void> {
    const SessionDetailID = await this.saveSession(false);
    // A new sign-in begins a new chain: two users' pages are never linked.
    const previous = this.lastPage?.SessionDetailID === SessionDetailID ? this.lastPage.PageSession_ID : '';
    // Holds the page before this one, or an empty text for the first page. After pages A and B, B
    // is in lastPage and A's identifier is in storage.
    this._encryptedStorage.set(enAppSession.logginPageSessionID, previous);
    const page = {
      SessionDetailID,
      PageID: this.encrypted(pageCode),
      PageSession_ID: this.newIdentifier(),
    };
    // Set before the posts, so a page opened while they run links to this one, even if they fail.
    this.lastPage = page;
    if (previous) {
      await this.post('v2/Log/SavePageTransition?domainID=', {
        SessionDetailID,
        PageSessionID: page.PageSession_ID,
        PreviousPageSessionID: previous,
      });
    }
    await this.post('v2/Log/SavePageSession?domainID=', page);
  }

  /** The record names the page that was left last: the server's reports count on it. */
  async saveActivity(texts: ActivityTexts): Promise<void> {
    await this.post('v2/Log/SaveActivity?domainID=', {
      PageSession_ID: this._appSessionObject.text(enAppSession.logginPageSessionID),
      Activity: this.encrypted(texts.Activity),
      FormID: this.encrypted(texts.FormID),
      FieldID: this.encrypted(texts.FieldID),
      OldValue: this.encrypted(texts.OldValue),
      NewValue: this.encrypted(texts.NewValue),
    });
  }

  async triggerEvent(event: TriggerEvent): Promise<void> {
    const id = this._appSessionObject.text(enAppSession.id);
    // Nothing is encrypted here, unlike in saveActivity, so the caller passes the values in the
    // form in which they are to be sent.
    await this.post('v2/Log/TriggerEvent?domainID=', {
      PageSessionID: event.PageSessionID,
      EventStatus: event.EventStatus,
      Event_Identifier: event.Event_Identifier,
      TriggerBy_User: id,
      TriggerFor_User: event.TriggerFor_User || id,
      TriggerOn_Object: event.TriggerOn_Object,
      IsTransactionalLog: event.IsTransactionalLog,
      Response: event.Response,
      Extras: event.Extras,
      loggedInUserCode: this._appSessionObject.text(enAppSession.UserCode),
      Domain_ID: this._appSessionObject.text(enAppSession.domainID),
    });
  }

  private async open(stored: string, userCode: string): Promise<string> {
    const SessionDetail_ID = stored || this.newIdentifier();
    const encryptedValue = (key: SessionKey) => this.encrypted(this._appSessionObject.text(key));
    try {
      // location.port is empty on a scheme's default port, so '0' is sent then.
      await this.post(ApiConstant.logging.saveSession, {
        SessionDetail_ID,
        Username: this.encrypted(userCode),
        LoginThrough: this.encrypted(''),
        Identity: encryptedValue(enAppSession.UserAccountID),
        DeviceID: this.encrypted(this.device.uuid ?? ''),
        OS: this.encrypted(`${deviceSpec.os} version: ${deviceSpec.osVersion}`),
        Browser: this.encrypted(deviceSpec.browser),
        Port: this.encrypted(location.port || '0'),
        LocalTimeZone: encryptedValue(enAppSession.TimeZoneID),
        Location: this.encrypted(''),
        DomainID: encryptedValue(enAppSession.domainID),
        loggedInUserCode: this.encrypted(userCode),
      });
    } catch {
      return Promise.reject(null);
    }
    // The user may have changed while the post ran. The identifier then stays out of storage,
    // where the next visitor's calls would take it for their own, but the waiting callers still
    // get it.
    if (this._appSessionObject.text(enAppSession.UserCode) === userCode) {
      this._encryptedStorage.set(enAppSession.logginSessionID, SessionDetail_ID);
    }
    return SessionDetail_ID;
  }

  private newIdentifier(): string {
    return this.encrypted(`${Date.now()}${this._apiService.guid()}`);
  }

  private encrypted(text: string): string {
    return this._encryptedStorage.clientServerEncrypt(text, this._appSessionObject.sessionFieldKey());
  }

  private post(path: string, record: object): Promise<unknown> {
    const domainId = this._appSessionObject.text(enAppSession.domainID);
    // A response that completes without a value gives null; firstValueFrom would otherwise reject.
    // The path must end where the domain's id belongs, as in '?domainID='.
    return firstValueFrom(this._apiService.post(path + domainId, record), { defaultValue: null });
  }
}
