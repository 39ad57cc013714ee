import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { firstValueFrom, from, TimeoutError } from 'rxjs';
import { environment } from '../../../environments/environment';
import { attemptOf, forgetRecord, leftRecords, setRecordAside } from '../../../scorm/leftrecords';
import { forgetWatched, leftWatched, type WatchedRecord } from '../../../scorm/watchedrecords';
import { escapedMarkup } from '../../../wire/escapes';
import { inTime } from '../../api/intime';
import { AppBase } from '../../appbase';
import { enAppSession, type SessionKey } from '../../appsessionobjects/enappsession';
import { kept, keptRecords } from '../../appsessionobjects/kept';
import { VorodeSharedDataService } from '../courses/vorodeshareddata';

/** How often the end of a course sends an attempt that the server refuses. Any other pass tries it once. */
export const SENDS = 11;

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
  /** The server has read the attempt and does not want it. Anything else may pass: an outage, an old sign-in. */
  readonly isFinal: boolean;
  /** The server did not answer. What else waits would only wait longer. */
  readonly isSilent: boolean;
}

/** Brings what courses left behind to the server. Attempts that it refuses go at least to the support team. */
@Service({ autoProvided: false })
export class PendingAttempts {
  private readonly _base = inject(AppBase);
  private readonly _vorodeSharedDataService = inject(VorodeSharedDataService);
  private sending: Promise<unknown> = Promise.resolve();
  private next?: Promise<readonly Refused[]>;
  private sends = 1;
  private pass?: Promise<void>;

  /**
   * For the start of the app: sends everything that waits, and hands what the server refuses to the support team. Who
   * asks while a pass runs waits for that one. Never rejects.
   */
  checkForPendingAPIs(): Promise<void> {
    this.pass ??= this.sendOrReport().finally(() => (this.pass = undefined));
    return this.pass;
  }

  /** For the time around a course: what the server refuses stays for a later try. Says whether anything does. */
  async sendAttempts(sends = 1): Promise<'sent' | 'refused'> {
    const refused = await this.sendAll(sends);
    return refused.length || this.watched().length ? 'refused' : 'sent';
  }

  private async sendOrReport(): Promise<void> {
    for (const refused of await this.sendAll())
      if (refused.isFinal || !reported().includes(attemptOf(refused.text)))
        await this.sendPendingLogAsEmail(refused);
  }

  /** One pass at a time. What has come too late for the one that runs is sent by the next. */
  private sendAll(sends = 1): Promise<readonly Refused[]> {
    this.sends = Math.max(this.sends, sends);
    this.next ??= this.sending.then(() => {
      const pass = this.sendEach(this.sends);
      this.next = undefined;
      this.sends = 1;
      this.sending = pass;
      return pass;
    });
    return this.next;
  }

  private async sendEach(sends: number): Promise<readonly Refused[]> {
    const userCode = this.session(enAppSession.UserCode);
    const refused: Refused[] = [];
    for (const text of leftRecords(keptRecords)) {
      const attempt = attemptOf(text) ? (JSON.parse(text) as Attempt) : undefined;
      if (!attempt) forgetRecord(keptRecords, text);
      // The server takes an attempt only from its own learner, who may come back to this browser.
      else if (!attempt.userCode || String(attempt.userCode) === userCode) {
        const outcome = await this.deliver(text, attempt, sends);
        if (outcome) refused.push(outcome);
        if (outcome?.isSilent) return refused;
      }
    }
    for (const text of this.watched()) if (!(await this.deliverWatched(text))) break;
    return refused;
  }

  /** Films and recordings of this learner that the server does not know yet. */
  private watched(): readonly string[] {
    const userCode = this.session(enAppSession.UserCode);
    const isOwn = (text: string) => (JSON.parse(text) as WatchedRecord).userCode === userCode;
    return leftWatched(keptRecords).filter(isOwn);
  }

  /** Says whether the server answered. */
  private async deliverWatched(text: string): Promise<boolean> {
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
      if (!isFinal(error)) return !(error instanceof TimeoutError);
    }
    forgetWatched(keptRecords, text);
    return true;
  }

  private async deliver(text: string, attempt: Attempt, sends: number): Promise<Refused | undefined> {
    let failure: unknown;
    for (let send = 0; send < sends && !(failure instanceof TimeoutError); send++) {
      // A course that still runs may have sent this text itself or replaced it.
      if (!leftRecords(keptRecords).includes(text)) return undefined;
      // An answer that comes after the learner has been told to wait counts all the same.
      const taken = firstValueFrom(this._vorodeSharedDataService.sendUserKeyValues(attempt)).then(() =>
        forgetRecord(keptRecords, text),
      );
      try {
        await inTime(from(taken));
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
    return { text, attempt, courseId, isFinal: isFinal(failure), isSilent: failure instanceof TimeoutError };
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
    if (isFinal) forgetRecord(keptRecords, text);
    else if (isUnchanged) setRecordAside(keptRecords);
    const waiting = leftRecords(keptRecords).map(attemptOf);
    const known = [...reported(), attemptOf(text)].filter((id) => waiting.includes(id));
    kept.set('ReportedAttempts', known.join());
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
      .map((line) => `${escapedMarkup(line)}<br>`);
    return (
      'Hello Team,<br><br>Following API data were not submitted properly due to server problem.<br><br>' +
      `${facts.join('')}<u>Data not saved:</u><br><b>${escapedMarkup(text)}</b><br><br>` +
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

/** Attempts that still wait although the support team has heard of them. */
const reported = () => (kept.get('ReportedAttempts') ?? '').split(',').map(Number);

const isFinal = (failure: unknown) =>
  failure instanceof HttpErrorResponse && [400, 404, 409, 410, 413, 422].includes(failure.status);

const messageOf = (error: unknown) => String((Object(error) as Partial<Error>).message ?? error);
