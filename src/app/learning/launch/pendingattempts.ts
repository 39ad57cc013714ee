import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { environment } from '../../../environments/environment';
import {
  attemptOf,
  forgetRecord,
  leftRecords,
  setRecordAside,
  type WatchedRecord,
} from '../../../scorm/leftrecords';
import { inTime } from '../../api/intime';
import { AppBase } from '../../appbase';
import { enAppSession, type SessionKey } from '../../appsessionobjects/enappsession';
import { kept, keptRecords } from '../../appsessionobjects/kept';
import { VorodeSharedDataService } from '../courses/vorodeshareddata';

const SENDS = 11;

/** What the launch of a course leaves in the local storage beside its attempt. */
const LAUNCH_KEYS = [
  'pending_SCORM_data',
  'courseId',
  'courseName',
  'APIError',
  'lesson_status',
  'lesson_score',
  'communicationid',
] as const;

interface Attempt {
  readonly communicationid?: unknown;
  readonly courseID?: unknown;
  readonly userCode?: unknown;
}

interface Refused {
  /** The attempt as it is stored. */
  readonly text: string;
  readonly attempt: Attempt;
  readonly courseId: string;
  readonly isFinal: boolean;
}

/** Brings what courses left behind to the server. Attempts that it refuses go at least to the support team. */
@Service({ autoProvided: false })
export class PendingAttempts {
  private readonly _base = inject(AppBase);
  private readonly _vorodeSharedDataService = inject(VorodeSharedDataService);
  private sending: Promise<unknown> = Promise.resolve();
  private next?: Promise<readonly Refused[]>;
  private pass?: Promise<void>;
  private readonly reported = new Set<string>();

  /**
   * For the start of the app: sends everything that waits, and hands what the server refuses to the support team. Who
   * asks while a pass runs waits for that one. Never rejects.
   */
  checkForPendingAPIs(): Promise<void> {
    this.pass ??= this.sendOrReport().finally(() => (this.pass = undefined));
    return this.pass;
  }

  /** For the time around a course: what the server refuses stays for a later try. Says whether anything does. */
  async sendAttempts(): Promise<'sent' | 'refused'> {
    const refused = await this.sendAll();
    return refused.length || this.watched().length ? 'refused' : 'sent';
  }

  private async sendOrReport(): Promise<void> {
    for (const refused of await this.sendAll())
      if (!this.reported.has(refused.text)) await this.sendPendingLogAsEmail(refused);
  }

  /** One pass at a time. What has come too late for the one that runs is sent by the next. */
  private sendAll(): Promise<readonly Refused[]> {
    this.next ??= this.sending.then(() => {
      this.next = undefined;
      const pass = this.sendEach();
      this.sending = pass;
      return pass;
    });
    return this.next;
  }

  private async sendEach(): Promise<readonly Refused[]> {
    const userCode = this.session(enAppSession.UserCode);
    const refused: Refused[] = [];
    for (const text of unsent()) {
      const attempt = attemptOf(text) ? (JSON.parse(text) as Attempt) : undefined;
      if (!attempt) drop(text);
      // The server takes an attempt only from its own learner, who may come back to this browser.
      else if (!attempt.userCode || String(attempt.userCode) === userCode) {
        const outcome = await this.deliver(text, attempt);
        if (outcome) refused.push(outcome);
      }
    }
    for (const text of this.watched()) await this.deliverWatched(text);
    return refused;
  }

  /** Films and recordings of this learner that the server does not know yet. */
  private watched(): readonly string[] {
    const userCode = this.session(enAppSession.UserCode);
    const isOwn = (text: string) => (JSON.parse(text) as WatchedRecord).userCode === userCode;
    return leftRecords(keptRecords, 'LeftWatchedRecords').filter(isOwn);
  }

  private async deliverWatched(text: string): Promise<void> {
    const { userCode: _, ...request } = JSON.parse(text) as WatchedRecord;
    try {
      await inTime(this._vorodeSharedDataService.setStatus(request));
    } catch (error) {
      this._base._globalErrorHandler.logError(
        error,
        'Vorode',
        'launchmedia',
        'checkForPendingAPIs',
        location.href,
      );
      if (!isFinal(error)) return;
    }
    forgetRecord(keptRecords, text, 'LeftWatchedRecords');
  }

  private async deliver(text: string, attempt: Attempt): Promise<Refused | undefined> {
    let failure: unknown;
    for (let sends = 0; sends < SENDS; sends++) {
      // A course that still runs may have sent this text itself or replaced it.
      if (!unsent().includes(text)) return undefined;
      try {
        await inTime(this._vorodeSharedDataService.sendUserKeyValues(attempt));
        drop(text);
        return undefined;
      } catch (error) {
        failure = error;
      }
    }
    const courseId = String(attempt.courseID ?? kept.get('courseId'));
    kept.set('APIError', messageOf(failure));
    this._base._globalErrorHandler.logError(
      failure,
      'Vorode',
      'coursedetails',
      `checkForPendingAPIs - Error saving SCORM data for user ${this.session(enAppSession.UserCode)} & courseid ${courseId} & cmiId ${attempt.communicationid}`,
      location.href,
    );
    return { text, attempt, courseId, isFinal: isFinal(failure) };
  }

  /** Hands an attempt that the server keeps refusing to the support team. */
  private async sendPendingLogAsEmail({ text, attempt, courseId, isFinal }: Refused): Promise<void> {
    const isLastLaunch = kept.get('courseId') === courseId;
    const request = {
      domainID: Number(this.session(enAppSession.domainID)),
      subject: 'Error saving SCORM data',
      messageDescription: this.report(text, attempt, courseId, isLastLaunch),
      domainAbbrevation: this.session(enAppSession.domainUrl),
      moduleName: 'Vorode',
      logType: 'Error',
      errorSeverity: 'CRITICAL',
    };
    try {
      await inTime(this._vorodeSharedDataService.sendErrorLogAsEmail(request));
    } catch (error) {
      this._base._globalErrorHandler.logError(
        error,
        'Home',
        'Home',
        'checkNonSubmittedAPIData',
        location.href,
      );
      return;
    }
    const isUnchanged = kept.get('UserKeyValues') === text;
    this.reported.add(text);
    if (isFinal) drop(text);
    else if (isUnchanged) setRecordAside(keptRecords);
    if (isUnchanged) for (const key of LAUNCH_KEYS) kept.set(key, '');
  }

  private report(text: string, attempt: Attempt, courseId: string, isLastLaunch: boolean): string {
    const { _commonService } = this._base;
    const isMobile = _commonService.isMobile();
    const apiError = kept.get('APIError');
    const lines = [
      `Version = ${environment.version}`,
      `isMobile = ${isMobile}`,
      isMobile && `Mobile App Version = ${_commonService.getVersion()}`,
      `Domain Url = ${this.session(enAppSession.domainUrl)}`,
      `DomainId = ${this.session(enAppSession.domainID)}`,
      `UserId   = ${this.session(enAppSession.UserAccountID)}`,
      `UserCode = ${this.session(enAppSession.UserCode)}`,
      `CourseId = ${courseId}`,
      `Communicationid = ${attempt.communicationid}`,
      `Course = ${isLastLaunch ? this.courseName() : null}`,
      apiError && `API Error = ${apiError}`,
    ];
    const facts = lines
      .filter((line) => typeof line === 'string' && line)
      .map((line) => `${escaped(line)}<br>`);
    return (
      'Hello Team,<br><br>Following API data were not submitted properly due to server problem.<br><br>' +
      `${facts.join('')}<u>Data not saved:</u><br><b>${escaped(text)}</b><br><br>` +
      `Please coordinate with tech team to solve this.<br>Log submitted at: ${new Date().toUTCString()}`
    );
  }

  private courseName(): string | null {
    const name = kept.get('courseName');
    return name && this._base._encryptedStorage.decrypt(name);
  }

  /** A missing value reads "null", as the support team knows it. */
  private session(key: SessionKey): string {
    return String(this._base._encryptedStorage.read(key));
  }
}

/** The records of all attempts that the server does not have yet. The oldest comes first. */
function unsent(): string[] {
  const newest = kept.get('UserKeyValues');
  return [...leftRecords(keptRecords), ...(newest ? [newest] : [])];
}

/** What a course has written meanwhile stays. */
function drop(record: string): void {
  if (kept.get('UserKeyValues') === record) kept.set('UserKeyValues', '');
  forgetRecord(keptRecords, record);
}

/** The server has read the attempt and does not want it. Anything else may pass: an outage, an old sign-in. */
const isFinal = (failure: unknown) =>
  failure instanceof HttpErrorResponse && [400, 404, 409, 410, 413, 422].includes(failure.status);

const messageOf = (error: unknown) => String((Object(error) as Partial<Error>).message ?? error);

const escaped = (text: unknown) =>
  String(text).replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;');
