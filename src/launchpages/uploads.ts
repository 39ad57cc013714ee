import type { ScormAttempt, ScormInitializeReply } from '../scorm/attempt.ts';
import { sparingly } from '../scorm/flood.ts';
import { forgetAttempt, forgetRecord, leftRecords, storeRecord } from '../scorm/leftrecords.ts';
import { pauseAfter } from '../scorm/pauses.ts';
import { noteSent, resumeNewest } from '../scorm/places.ts';
import type { CourseLaunchData } from '../wire/launchdata.ts';
import { withStorage, write } from './page.ts';
import type { Reports } from './reports.ts';
import type { LaunchServer } from './server.ts';

const path = '/v1/Scorm/UserKeyValues';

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
  /** What the server has taken last, as long as nothing has changed since. */
  private taken = '';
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
    withStorage(() => noteSent(localStorage, record));
    const { pendingStatus, pendingScore } = this.attempt;
    this.server.post(path, record).then(
      () => {
        this.failures = 0;
        clearTimeout(this.later);
        // What the course has set meanwhile stands in a newer record, unless the storage was full.
        if (this.stored <= sent)
          withStorage(() => forgetAttempt(localStorage, Number(this.attempt.communicationid)));
        if (this.built === sent) this.taken = record;
        this.attempt.confirm({ pendingStatus, pendingScore });
        write('lesson_status', this.attempt.confirmedStatus);
        write('lesson_score', String(this.attempt.confirmedScore));
      },
      () => this.tryAgain(record),
    );
    return true;
  }

  /** The attempt has begun with this reply. It goes on from what the last one has left here, if that is newer. */
  resumeNewest(reply: ScormInitializeReply): void {
    const { domain_id: domainid, userCode, course_id: courseID, mobileApp, oldStatus } = this.launch;
    withStorage(() => {
      const left = leftRecords(localStorage, { domainid, userCode, courseID });
      // A phone's app has long taken them over. What it knows nothing of, the organisation has set back since.
      const isOnPhone = mobileApp === 'mobileapp';
      const isSetBack = isOnPhone && /^not ?started$/i.test(oldStatus);
      resumeNewest(localStorage, this.attempt, reply, isSetBack ? undefined : left.at(-1));
      if (isOnPhone) for (const record of left) forgetRecord(localStorage, record);
    });
  }

  private save(): string | undefined {
    if (!this.isCourseInitialised || !this.attempt.communicationid) return undefined;
    const { domain_id, userCode, course_id } = this.launch;
    const record = this.attempt.record({ domainid: domain_id, userCode, courseID: course_id });
    // Said again from a window that was left open, it would undo what the learner has done elsewhere since.
    if (record === this.taken) return undefined;
    this.taken = '';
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
