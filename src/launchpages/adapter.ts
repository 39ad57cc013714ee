import type { ScormAttempt } from '../scorm/attempt.ts';
import { sessionTime } from '../scorm/sessiontime.ts';
import type { Game } from './game.ts';
import { write } from './page.ts';
import type { Reports } from './reports.ts';
import type { Uploads } from './uploads.ts';

const uploadEvery = 420_000;

/** The window around the course. */
interface Surroundings {
  showPDF(address: string): void;
  /** The course is over. */
  close(): void;
}

/**
 * The run-time object of SCORM 1.2. Courses take its functions apart and call them alone, so none needs `this`
 * from its caller. Arguments may be of any kind.
 */
export class clAPIAdapter {
  readonly getGameData: Game['getGameData'];
  readonly saveGameData: Game['saveGameData'];
  readonly showPDF: Surroundings['showPDF'];
  private readonly attempt: ScormAttempt;
  private readonly uploads: Uploads;
  private readonly reports: Reports;
  private readonly close: Surroundings['close'];
  private uploadTimer: ReturnType<typeof setInterval> | undefined;
  private isFinished = false;
  /** A change that nobody could send yet. */
  private isUploadDue = false;

  constructor(
    attempt: ScormAttempt,
    uploads: Uploads,
    reports: Reports,
    game: Game,
    { showPDF, close }: Surroundings,
  ) {
    this.attempt = attempt;
    this.uploads = uploads;
    this.reports = reports;
    this.getGameData = game.getGameData;
    this.saveGameData = game.saveGameData;
    this.showPDF = showPDF;
    this.close = close;
  }

  readonly LMSInitialize = (): string => {
    this.uploads.isCourseInitialised = true;
    // A course that reports no time was open for a moment at least.
    this.LMSSetValue('cmi.core.session_time', `00:00:0${Math.round(3 * Math.random()) + 1}`);
    return String(!!this.attempt.communicationid);
  };

  readonly LMSGetValue = (name: unknown): string => this.attempt.get(String(name));

  readonly LMSSetValue = (element: unknown, given: unknown): string => {
    const name = String(element);
    if (given === undefined || given === null) {
      this.reports.sendLog(`${name}=null`);
      return 'false';
    }
    const text = String(given);
    const value = name === 'cmi.core.session_time' && text ? this.readableTime(name, text) : text;
    const outcome = this.attempt.set(name, value);
    if (outcome === 'refused') return 'true';
    this.isUploadDue ||= outcome === 'urgent';
    if (this.isUploadDue) this.isUploadDue = !this.uploads.sendUserKeyValues();
    else this.uploads.saveUserKeyValuesInLocalStorage();
    if (!this.isFinished)
      this.uploadTimer ??= setInterval(() => this.uploads.sendUserKeyValues(), uploadEvery);
    return 'true';
  };

  readonly LMSCommit = (): string => 'true';

  /** The client sees the mark and sends what the server does not have yet. */
  readonly LMSFinish = (): string => {
    this.isFinished = true;
    clearInterval(this.uploadTimer);
    write('shouldClose', 'yes');
    this.close();
    return 'true';
  };

  readonly LMSGetLastError = (): string => '0';
  readonly LMSGetErrorString = (): string => '';
  readonly LMSGetDiagnostic = (): string => '';

  private readableTime(name: string, text: string): string {
    const { value, isShort, isValid } = sessionTime(text);
    const found = `${name}=${text}`;
    if (isShort) this.reports.sendLog(found);
    if (!isValid) {
      this.reports.sendLog(found);
      this.reports.sendLogAsEmail(found, value);
    }
    return value;
  }
}
