import type { ScormAttempt } from '../scorm/attempt.ts';
import { sparingly } from '../scorm/flood.ts';
import { forgetRecord, leftRecords, setRecordAside } from '../scorm/leftrecords.ts';
import type { CourseLaunchData } from '../wire/launchdata.ts';
import { read, withStorage, write } from './page.ts';
import type { Reports } from './reports.ts';
import type { LaunchServer } from './server.ts';

const path = '/v1/Scorm/UserKeyValues';
const maxRetries = 10;

/** Keeps the attempt record in the browser until the server has it. */
export class Uploads {
  /** Before the course says that it begins, there is no record. */
  isCourseInitialised = false;
  private retryCount = 0;
  private readonly launch: CourseLaunchData;
  private readonly attempt: ScormAttempt;
  private readonly server: LaunchServer;
  private readonly reports: Reports;

  constructor(launch: CourseLaunchData, attempt: ScormAttempt, server: LaunchServer, reports: Reports) {
    this.launch = launch;
    this.attempt = attempt;
    this.server = server;
    this.reports = reports;
  }

  readonly saveUserKeyValuesInLocalStorage = sparingly(() => this.save());

  /** Says whether there was a record to send; the result comes later. */
  sendUserKeyValues(): boolean {
    const record = this.save();
    if (!record) return false;
    const { pendingStatus, pendingScore } = this.attempt;
    this.server.post(path, record).then(
      () => {
        this.retryCount = 0;
        // What the course has set meanwhile stands in a newer record, which stays.
        if (read('UserKeyValues') === record) write('UserKeyValues', '');
        this.attempt.confirm({ pendingStatus, pendingScore });
        write('lesson_status', this.attempt.confirmedStatus);
        write('lesson_score', String(this.attempt.confirmedScore));
      },
      () => this.tryAgain(record),
    );
    return true;
  }

  /** An earlier attempt whose window closed without network comes first: the new one builds on it. */
  async sendLeftRecords(): Promise<void> {
    let own: readonly string[] = [];
    withStorage(() => {
      setRecordAside(localStorage);
      own = leftRecords(localStorage).filter((record) => this.isOwn(record));
    });
    const sent = own.map((record) =>
      this.server.post(path, record).then(() => forgetRecord(localStorage, record)),
    );
    await Promise.allSettled(sent); // what fails waits for the next launch or for the client
  }

  private save(): string | undefined {
    if (!this.isCourseInitialised || !this.attempt.communicationid) return undefined;
    const { domain_id, userCode, course_id } = this.launch;
    const record = this.attempt.record({ domainid: domain_id, userCode, courseID: course_id });
    write('UserKeyValues', record);
    return record;
  }

  private tryAgain(record: string): void {
    if (++this.retryCount <= maxRetries) {
      this.sendUserKeyValues();
      return;
    }
    this.retryCount = 0;
    if (this.attempt.assessmentAttempts > 0) this.attempt.assessmentAttempts--;
    this.reports.sendLog(record);
  }

  private isOwn(record: string): boolean {
    const { domainid, userCode } = JSON.parse(record) as { domainid?: unknown; userCode?: unknown };
    return String(domainid) === this.launch.domain_id && userCode === this.launch.userCode;
  }
}
