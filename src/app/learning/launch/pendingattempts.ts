import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { delay, filter, firstValueFrom, from, fromEvent, timeout, TimeoutError } from 'rxjs';
import { environment } from '../../../environments/environment';
import type { ScormInitializeReply } from '../../../scorm/attempt';
import { attemptOf, forgetRecord, leftRecords, setRecordAside } from '../../../scorm/leftrecords';
import { noteSent, upToDate } from '../../../scorm/places';
import { forgetWatched, leftWatched, type WatchedRecord } from '../../../scorm/watchedrecords';
import { escapedMarkup } from '../../../wire/escapes';
import type { LaunchKey } from '../../../wire/launchkeys';
import { hhmmssTOsec } from '../../../wire/times';
import { AppBase } from '../../appbase';
import { enAppSession, type SessionKey } from '../../appsessionobjects/enappsession';
import { kept, keptRecords } from '../../appsessionobjects/kept';
import { NEWS } from '../../common/networkwatch';
import { SessionTimeoutService } from '../../pagescripts/sessiontimeout';
import { type Id, rowsOf, sameId, type VorodeCourse } from '../courses/course';
import { isDone } from '../courses/coursestatus';
import type { CourseStatusRequest } from '../courses/requests';
import { VorodeSharedDataService } from '../courses/vorodeshareddata';
import { LateWork } from '../latework';

/** So long the learner waits for a silent server. Her record may take longer. */
const PATIENCE_MS = 30_000;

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

/** A course writes its last values while it goes. */
const LAST_WORDS_MS = 1000;

interface Attempt {
  readonly communicationid?: unknown;
  readonly courseID?: unknown;
  readonly userCode?: unknown;
  readonly obj?: Readonly<Record<string, string>>;
}

interface Waiting {
  readonly text: string;
  readonly courseId: string;
  readonly status: string;
}

interface Refused {
  /** The attempt as it is stored. */
  readonly text: string;
  readonly attempt: Attempt;
  readonly courseId: string;
  /** The server did not answer. What else waits would only wait longer. */
  readonly isSilent: boolean;
}

/**
 * Brings what courses left behind to the server, and does not give up: any refusal may pass, also one that sounds final.
 * Of an attempt that stays refused the support team hears once.
 */
@Service({ autoProvided: false })
export class PendingAttempts {
  private readonly _base = inject(AppBase);
  private readonly _vorodeSharedDataService = inject(VorodeSharedDataService);
  private readonly lateWork = inject(LateWork).add(() => this.checkForPendingAPIs());
  private sending: Promise<unknown> = Promise.resolve();
  private next?: Promise<readonly Refused[]>;
  /** What the last pass has left. */
  private readonly waiting = signal(this.unsent());
  /** Records that have had to wait, whosever they are. */
  private late: readonly string[] = [];

  constructor() {
    // In a window that this page did not open: it was loaded again since, or is another tab.
    const mark: LaunchKey = 'shouldClose';
    const isOver = ({ key, newValue }: StorageEvent) => key === mark && newValue === 'yes';
    fromEvent<StorageEvent>(window, 'storage')
      .pipe(
        filter((event) => isOver(event) && !SessionTimeoutService.isHeldHere()),
        delay(LAST_WORDS_MS),
        takeUntilDestroyed(),
      )
      .subscribe(async () => {
        await this.sendAttempts();
        this._base._commonService.eventParam(NEWS);
      });
  }

  /** Sends everything that waits, and tells the support team what the server refuses. Says whether something still waits. */
  async checkForPendingAPIs(): Promise<boolean> {
    this.late = leftRecords(keptRecords);
    for (const attempt of await this.sendAll())
      if (!reported().includes(attemptOf(attempt.text))) await this.sendPendingLogAsEmail(attempt);
    return !!this.waiting().length;
  }

  /** For the time around a course. What the server refuses stays for a later try. */
  async sendAttempts(): Promise<void> {
    await this.sendAll();
    if (this.waiting().length) this.lateWork.wait();
  }

  /** What this learner did in the course, or in all of them, and the server does not know yet: records as they are stored. */
  recordsOf(id?: Id): readonly string[] {
    const isMeant = ({ courseId }: Waiting) => id === undefined || sameId(courseId, id);
    return this.waiting()
      .filter(isMeant)
      .map(({ text }) => text);
  }

  /** The course as the learner has left it, although the server may not know that yet. */
  asLeft<Course extends Pick<VorodeCourse, 'id' | 'courseStatus'>>(course: Course): Course {
    const own = this.waiting().filter(({ courseId }) => sameId(courseId, course.id));
    if (!own.length || isDone(course.courseStatus)) return course;
    const isCompleted = own.some(({ status }) => /^(completed|passed)$/i.test(status));
    return { ...course, courseStatus: isCompleted ? 'Completed' : 'In Progress' };
  }

  /** One pass at a time. What has come too late for the one that runs is sent by the next. */
  private sendAll(): Promise<readonly Refused[]> {
    this.next ??= this.sending.then(() => {
      const pass = this.sendEach().finally(() => this.compare());
      this.next = undefined;
      this.sending = pass;
      return pass;
    });
    return this.next;
  }

  private compare(): void {
    const before = this.waiting();
    const now = this.unsent();
    this.waiting.set(now);
    this.late = leftRecords(keptRecords);
    if (now.length < before.length) this._base._commonService.eventParam(NEWS);
  }

  private unsent(): readonly Waiting[] {
    const attempts = this.left().map((text) => {
      const { courseID, obj } = JSON.parse(text) as Attempt;
      return { text, courseId: String(courseID), status: obj?.['cmi.core.lesson_status'] ?? '' };
    });
    const films = this.watched().map((text) => {
      const { CourseID, Course_Status } = JSON.parse(text) as WatchedRecord;
      return { text, courseId: String(CourseID), status: Course_Status };
    });
    return [...attempts, ...films];
  }

  private async sendEach(): Promise<readonly Refused[]> {
    for (const text of leftRecords(keptRecords)) if (!attemptOf(text)) forgetRecord(keptRecords, text);
    const refused: Refused[] = [];
    for (const text of this.left()) {
      const outcome = await this.deliver(text);
      if (outcome) refused.push(outcome);
      if (outcome?.isSilent) return refused;
    }
    for (const text of this.watched()) if (!(await this.deliverWatched(text))) break;
    return refused;
  }

  /**
   * Attempts that the server may take: only from their own learner, who may come back to this browser, also under another
   * code.
   */
  private left(): readonly string[] {
    const userCode = this.session(enAppSession.UserCode);
    const account = this.session(enAppSession.UserAccountID);
    return leftRecords(keptRecords).filter((text) => {
      if (!attemptOf(text)) return false;
      const { userCode: owner, obj } = JSON.parse(text) as Attempt;
      return String(owner || userCode) === userCode || obj?.['cmi.core.student_id'] === account;
    });
  }

  /** Films and recordings of this learner that the server does not know yet. */
  private watched(): readonly string[] {
    const userCode = this.session(enAppSession.UserCode);
    const account = this.session(enAppSession.UserAccountID);
    return leftWatched(keptRecords).filter((text) => {
      const film = JSON.parse(text) as WatchedRecord;
      return film.userCode === userCode || film.userId === account;
    });
  }

  /** Says whether the server answered. */
  private async deliverWatched(text: string): Promise<boolean> {
    const { userCode: _, userId: _id, isFirstTime, ...request } = JSON.parse(text) as WatchedRecord;
    try {
      const TotalAccessTime = isFirstTime ? await this.furthest(request) : request.TotalAccessTime;
      if (!this.watched().includes(text)) return true; // somebody else has signed in
      await firstValueFrom(this._vorodeSharedDataService.setStatus({ ...request, TotalAccessTime }));
    } catch (error) {
      this._base._globalErrorHandler.logError(
        error,
        'Vorode',
        'launchmedia',
        'checkForPendingAPIs',
        location.href,
      );
      return !(error instanceof TimeoutError);
    }
    forgetWatched(keptRecords, text);
    return true;
  }

  /** Where the film stands with this report: its window may have been left open while the learner went on elsewhere. */
  private async furthest({ TotalAccessTime, ...film }: CourseStatusRequest): Promise<string> {
    const { DomainID, CourseID, LastAccessedDate: AccessedTime } = film;
    const request = { DomainID, CourseID, Status: 'InProgress', AccessedTime } as const;
    const rows = await firstValueFrom(this._vorodeSharedDataService.nonSCORMLaunchStatus(request));
    const known = rows?.[0]?.AccessedTime || '00:00:00';
    return hhmmssTOsec(known) > hhmmssTOsec(TotalAccessTime) ? known : TotalAccessTime;
  }

  private async deliver(text: string): Promise<Refused | undefined> {
    // A course that still runs may have sent this text itself or replaced it, or somebody else has signed in.
    if (!this.left().includes(text)) return undefined;
    const attempt = JSON.parse(text) as Attempt;
    const courseId = String(attempt.courseID ?? kept.get('courseId'));
    // An answer that comes after the learner has been told to wait counts all the same.
    const taken = this.toSend(text, courseId)
      .then((record) => firstValueFrom(this._vorodeSharedDataService.sendUserKeyValues(record)))
      .then(() => forgetRecord(keptRecords, text));
    const failure = await firstValueFrom(from(taken).pipe(timeout(PATIENCE_MS))).then(
      () => undefined,
      (error: unknown) => error ?? 'refused',
    );
    if (!failure) return undefined;
    try {
      kept.set('APIError', messageOf(failure));
    } catch {
      // In a full storage only the mail to the support team lacks it.
    }
    this._base._globalErrorHandler.logError(
      failure,
      'Vorode',
      'coursedetails',
      `checkForPendingAPIs - Error saving SCORM data for user ${this.session(enAppSession.UserCode)} & courseid ${courseId} & cmiId ${attempt.communicationid}`,
      location.href,
    );
    return { text, attempt, courseId, isSilent: failure instanceof TimeoutError };
  }

  /** Since a record began to wait, the learner may have gone on elsewhere. What has just been written is the newest. */
  private async toSend(text: string, courseId: string): Promise<Attempt> {
    // Before the server is asked: somebody else may have signed in when it answers.
    const userCode = this.session(enAppSession.UserCode);
    const record = JSON.parse(await this.newestOf(text, courseId)) as Attempt;
    return record.userCode ? { ...record, userCode } : record;
  }

  private async newestOf(text: string, courseId: string): Promise<string> {
    noteSent(keptRecords, text);
    if (!this.late.includes(text)) return text;
    const request = {
      studentId: Number(this.session(enAppSession.UserAccountID)),
      domainID: Number(this.session(enAppSession.domainID)),
      courseId: Number(courseId),
    };
    const asked = firstValueFrom(this._vorodeSharedDataService.getCommunicationId(request));
    const reply = await asked.catch((failure: unknown) => {
      // Who may not open the course any more has her result all the same.
      if (failure instanceof HttpErrorResponse && failure.status === 403) return [];
      throw failure;
    });
    const [now] = rowsOf<ScormInitializeReply>(reply);
    return now ? upToDate(keptRecords, text, now) : text;
  }

  /** Hands an attempt that the server refuses to the support team. */
  private async sendPendingLogAsEmail({ text, attempt, courseId }: Refused): Promise<void> {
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
      await firstValueFrom(this._vorodeSharedDataService.sendErrorLogAsEmail(request));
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
    if (isUnchanged) {
      // First: this makes room in a full storage.
      for (const key of LAUNCH_KEYS) kept.set(key, '');
      setRecordAside(keptRecords);
    }
    const waiting = leftRecords(keptRecords).map(attemptOf);
    const known = [...reported(), attemptOf(text)].filter((id) => waiting.includes(id));
    kept.set('ReportedAttempts', known.join());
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

const messageOf = (error: unknown) => String((Object(error) as Partial<Error>).message ?? error);
