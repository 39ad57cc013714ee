import { inject, Service } from '@angular/core';
import { firstValueFrom, type Observable, timeout } from 'rxjs';
import { DeviceInfo } from '../../../device';
import { toBase64 } from '../../../wire/base64';
import { ApiService } from '../../api/apiservice';
import { AppSessionObject } from '../../appsessionobjects/appsessionobject';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { CommonService } from '../../common/common';
import { deviceSpec } from '../../pagescripts/devicespec';
import { Events } from '../events';
import { LocalBackendService } from '../localbackend';

/** The six texts of an event log, already translated by the caller. */
export type EventTexts = [
  LogType: string,
  SectionType: string,
  Action: string,
  Message: string,
  AlertMessage: string,
  ActionStatus: string,
];

/** The body of an event log, its fields in the order of the wire. */
export interface EventLogRecord {
  readonly LogType: string;
  readonly SectionType: string;
  readonly SelectedLanguage: string;
  readonly CurrentDomainID: string;
  readonly CurrentDomainURL: string;
  readonly CurrentBrowser: string;
  readonly MachineUser: string;
  readonly UserCode: string;
  readonly UserName: string;
  readonly UserType: string;
  readonly Action: string;
  readonly Message: string;
  readonly AlertMessage: string;
  /** Base64 three times over on the wire, plain in the queue. */
  readonly ClientIPAddress: string;
  readonly ActionStatus: string;
}

interface QueuedEventLog extends EventLogRecord {
  readonly IsSyn: '0' | '1';
}

const queueFile = 'localLogData.json';
const replayed = 'all offline logs post to server';
const postDelay = 1500;
/** Both say that the page ends. Browsers lose many calls made at the second, and some phones leave out the first. */
const farewells = ['beforeunload', 'pagehide'] as const;
/** A blocked look-up must not hold up the logs. */
const lookUpLimit = 5000;

/** Records of what the learner did and what went wrong. A phone without connection keeps them for later. */
@Service()
export class EventLog {
  private readonly _apiService = inject(ApiService);
  private readonly _appSessionObject = inject(AppSessionObject);
  private readonly _commonService = inject(CommonService);
  private readonly _localBackendService = inject(LocalBackendService);
  private readonly device = inject(DeviceInfo);
  private lookUp: Promise<void> | undefined;
  private replay: Promise<string> | undefined;

  constructor() {
    // The app may have been closed off line and started anew on line.
    for (const event of ['network:online', 'signIn'] as const) {
      inject(Events).subscribe(event, () => {
        this.setEventLogFromLocaljsonToServer().catch(() => undefined);
      });
    }
  }

  /** Completes an event log, then posts or keeps it. */
  async addEventLog(...texts: EventTexts): Promise<void> {
    const now = this.record(texts); // before anything is waited for: a sign-out may clear the session
    const complete = () => ({ ...now, ClientIPAddress: this.clientAddress() });
    if (this.isOfflinePhone()) return this.keep(complete());
    const sent = new AbortController();
    const send = (leaving?: Event) => {
      sent.abort();
      if (this.isOfflinePhone()) void this.keep(complete());
      else this.setEventLog(onTheWire(complete()), !!leaving).subscribe({ error: () => undefined });
    };
    for (const farewell of farewells) addEventListener(farewell, send, { signal: sent.signal });
    await Promise.all([
      (this.lookUp ??= this.findAddress()),
      new Promise((resume) => setTimeout(resume, postDelay)),
    ]);
    if (!sent.signal.aborted) send();
  }

  setEventLog(record: EventLogRecord, isLeaving = false): Observable<unknown> {
    return this._apiService.post('Admin/Logging', record, isLeaving);
  }

  /** Sends what waits on the phone. Rejects with a text when some of it still has to wait. */
  setEventLogFromLocaljsonToServer(): Promise<string> {
    this.replay ??= this.sendQueue().finally(() => (this.replay = undefined));
    return this.replay;
  }

  private async sendQueue(): Promise<string> {
    let rows: readonly QueuedEventLog[];
    try {
      rows = (await firstValueFrom(this._localBackendService.get<QueuedEventLog[]>(queueFile))) ?? [];
    } catch {
      return 'no file find';
    }
    const waiting = rows.filter((row) => row.IsSyn === '0');
    // One after the other: a day off line leaves a thousand, and the learner's own pages must not wait behind them.
    const refused: QueuedEventLog[] = [];
    for (const row of waiting) if (this.isOfflinePhone() || !(await this.isAccepted(row))) refused.push(row);
    if (refused.length < waiting.length) {
      const left = this._localBackendService.update<QueuedEventLog[]>(queueFile, (now) => [
        ...refused,
        ...(now ?? []).slice(rows.length), // written while the posts were under way
      ]);
      await left.catch(() => Promise.reject(replayed));
    }
    return refused.length ? Promise.reject(replayed) : replayed;
  }

  private async isAccepted({ IsSyn, ...record }: QueuedEventLog): Promise<boolean> {
    try {
      await firstValueFrom(this.setEventLog(onTheWire(record)), { defaultValue: null });
      return true;
    } catch {
      return false;
    }
  }

  /** A log that a full phone does not take is nothing to disturb the learner with. */
  private async keep(record: EventLogRecord): Promise<void> {
    const row = { ...record, IsSyn: '0' } as const;
    await this._localBackendService
      .update<QueuedEventLog[]>(queueFile, (rows) => [...(rows ?? []), row])
      .catch((failure: unknown) => console.error(failure));
  }

  private record(texts: EventTexts): EventLogRecord {
    const [LogType, SectionType, Action, Message, AlertMessage, ActionStatus] = texts;
    const session = this._appSessionObject;
    return {
      LogType,
      SectionType,
      SelectedLanguage: session.text(enAppSession.defaultLanguage),
      CurrentDomainID: session.text(enAppSession.domainID),
      CurrentDomainURL: session.text(enAppSession.domainUrl),
      CurrentBrowser: this.device.model || this._commonService.platform(),
      MachineUser: this.device.containerVersion || `${deviceSpec.os} version: ${deviceSpec.osVersion}`,
      UserCode: session.text(enAppSession.UserCode),
      UserName: session.text(enAppSession.full_name),
      UserType: session.text(enAppSession.UserType),
      Action,
      Message,
      AlertMessage,
      ClientIPAddress: '',
      ActionStatus,
    };
  }

  /** Empty before the look-up has an answer, and where it fails. A run makes one look-up. */
  private clientAddress(): string {
    const { ipAddress } = this._commonService;
    return typeof ipAddress === 'string' ? '' : ipAddress.ip;
  }

  private async findAddress(): Promise<void> {
    const common = this._commonService;
    try {
      const reply = await firstValueFrom(common.getIpAddress().pipe(timeout(lookUpLimit)));
      // Content blockers answer with nothing.
      common.ipAddress = typeof reply?.ip === 'string' ? { ip: reply.ip } : '-';
    } catch {
      common.ipAddress = '-';
    }
  }

  private isOfflinePhone(): boolean {
    return this._commonService.isMobile() && !this._commonService.isOnLine();
  }
}

function onTheWire(record: EventLogRecord): EventLogRecord {
  return { ...record, ClientIPAddress: toBase64(toBase64(toBase64(record.ClientIPAddress))) };
}
