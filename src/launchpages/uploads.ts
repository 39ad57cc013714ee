import type { ScormAttempt } from '../scorm/attempt.ts';
import { sparingly } from '../scorm/flood.ts';
import {
  forgetAttempt,
  forgetRecord,
  leftRecords,
  setRecordAside,
  storeRecord,
} from '../scorm/leftrecords.ts';
import { pauseAfter } from '../scorm/pauses.ts';
import type { CourseLaunchData } from '../wire/launchdata.ts';
import { withStorage, write } from './page.ts';
import type { Reports } from './reports.ts';
import type { LaunchServer } from './server.ts';

const path = '/v1/Scorm/UserKeyValues';
/** Longer than that nobody waits for a course because an earlier one is still being sent. */
const patience = 5000;

/** Keeps the attempt record in the browser until the server has it. */
export class Uploads {
  /** Before the course says that it begins, there is no record. */
  isCourseInitialised = false;
  /** In a row. */
  private failures = 0;
  private later: ReturnType<typeof setTimeout> | undefined;
  /** How many records there have been, and which of them the storage has taken last. */
  private built = 0;
  private stored = 0;
  /** Of this course, when the server does not have it yet. */
  private leftRecord: string | undefined;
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
    const sent = this.built;
    const { pendingStatus, pendingScore } = this.attempt;
    this.server.post(path, record).then(
      () => {
        this.failures = 0;
        clearTimeout(this.later);
        // What the course has set meanwhile stands in a newer record, unless the storage was full.
        if (this.stored <= sent)
          withStorage(() => forgetAttempt(localStorage, Number(this.attempt.communicationid)));
        this.attempt.confirm({ pendingStatus, pendingScore });
        write('lesson_status', this.attempt.confirmedStatus);
        write('lesson_score', String(this.attempt.confirmedScore));
      },
      () => this.tryAgain(record),
    );
    return true;
  }

  /**
   * An earlier attempt whose window closed without network comes first: the new one builds on it. What fails or takes
   * long waits for the next launch or for the client.
   */
  async sendLeftRecords(): Promise<void> {
    withStorage(() => setRecordAside(localStorage));
    const sent = this.left().map((record) =>
      this.server.post(path, record).then(() => forgetRecord(localStorage, record)),
    );
    await Promise.race([Promise.allSettled(sent), new Promise((goOn) => setTimeout(goOn, patience))]);
    // Now: the server may take it after it has said where the learner stands.
    this.leftRecord = this.left({ courseID: this.launch.course_id }).at(-1);
  }

  /** The attempt has begun with what the server knows. What this learner's last one has left here is newer. */
  resumeLeftRecord(): void {
    if (this.leftRecord) this.attempt.resume(this.leftRecord);
  }

  private left(course: { readonly courseID?: string } = {}): readonly string[] {
    const { domain_id: domainid, userCode } = this.launch;
    let records: readonly string[] = [];
    withStorage(() => (records = leftRecords(localStorage, { domainid, userCode, ...course })));
    return records;
  }

  private save(): string | undefined {
    if (!this.isCourseInitialised || !this.attempt.communicationid) return undefined;
    const { domain_id, userCode, course_id } = this.launch;
    const record = this.attempt.record({ domainid: domain_id, userCode, courseID: course_id });
    this.built++;
    withStorage(() => {
      storeRecord(localStorage, record);
      this.stored = this.built;
    });
    return record;
  }

  private tryAgain(record: string): void {
    clearTimeout(this.later);
    this.later = setTimeout(() => this.sendUserKeyValues(), pauseAfter(++this.failures));
    // One failure may pass; of an outage the log hears once.
    if (this.failures === 2) this.reports.sendLog(record);
  }
}
