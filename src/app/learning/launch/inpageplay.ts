import { inject, Service, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { Windows } from '../../../device';
import { type AttemptOwner, ScormAttempt, type ScormInitializeReply } from '../../../scorm/attempt';
import { sparingly } from '../../../scorm/flood';
import { leftRecords, storeRecord } from '../../../scorm/leftrecords';
import { resumeNewest } from '../../../scorm/places';
import { AppBase } from '../../appbase';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { kept, keptRecords } from '../../appsessionobjects/kept';
import { rowsOf } from '../courses/course';
import { isPackage } from './courseaddress';
import type { LaunchItem } from './launchitem';
import type { CoursePlace } from './coursewindows';
import { PendingAttempts } from './pendingattempts';
import { VorodeSharedDataService } from '../courses/vorodeshareddata';

const SEND_EVERY_MS = 300_000;

/** Plays a course inside the app's own page, which is then the run-time object that a SCORM 1.2 package looks for. */
@Service({ autoProvided: false })
export class InPagePlay implements CoursePlace {
  private readonly base = inject(AppBase);
  private readonly windows = inject(Windows);
  private readonly attempts = inject(PendingAttempts);
  private readonly _vorodeSharedDataService = inject(VorodeSharedDataService);
  private attempt = new ScormAttempt();
  private leave?: () => void;

  /** What the frame shows; empty for no frame. */
  readonly courseURL = signal('');
  readonly course = signal<LaunchItem | undefined>(undefined);

  async show(address: string): Promise<void> {
    const timer = setInterval(() => void this.attempts.sendAttempts(), SEND_EVERY_MS);
    await this.play(address, this.runTime(address, true));
    clearInterval(timer);
  }

  /** For a look at a course: nothing that happens in it is kept. */
  async launchDemoCourse(address: string): Promise<void> {
    this.attempt = new ScormAttempt();
    this.course.set(undefined);
    await this.play(address, this.runTime(address, false));
  }

  /** Shows a page until the course in it is over, which finds the object as `API`. */
  async play(address: string, API: object): Promise<void> {
    Object.assign(window, { API });
    this.courseURL.set(address);
    await new Promise<void>((settle) => (this.leave = settle));
    Reflect.deleteProperty(window, 'API');
  }

  close(): void {}

  /** Opens an attempt. Rejects when the server does not. */
  async initializeUser(course: LaunchItem): Promise<void> {
    const request = {
      studentId: Number(this.base.session(enAppSession.UserAccountID)),
      domainID: Number(this.base.session(enAppSession.domainID)),
      courseId: Number(course.id),
    };
    this.course.set(course);
    // Now: the server may take it after it has said where the learner stands.
    const left = leftRecords(keptRecords, this.owner()).at(-1);
    const reply = await firstValueFrom(this._vorodeSharedDataService.getCommunicationId(request));
    if (this.course() !== course) return; // the learner has gone on to another one
    const [row] = rowsOf<ScormInitializeReply>(reply);
    // Films and recordings need none.
    if (!row || (isPackage(course) && !Number(row.communicationid)))
      throw new Error('The server opened no attempt');
    this.attempt = new ScormAttempt();
    this.attempt.begin(
      this.base.session(enAppSession.UserAccountID),
      this.base.session(enAppSession.full_name),
      row,
    );
    resumeNewest(keptRecords, this.attempt, row, left);
    kept.set('communicationid', String(row.communicationid));
    kept.set('lesson_status', this.attempt.confirmedStatus);
    kept.set('lesson_score', String(this.attempt.confirmedScore));
  }

  /** To be called once the frame is gone: courses report their last values while they go. */
  unloadCoursefromModalWindow(): void {
    this.leave?.();
    this.leave = undefined;
  }

  private owner(): AttemptOwner {
    return {
      domainid: this.base.session(enAppSession.domainID),
      userCode: this.base.session(enAppSession.UserCode),
      courseID: String(this.course()?.id),
    };
  }

  private runTime(address: string, isKept: boolean): object {
    const { attempt } = this;
    const owner = this.owner();
    const save = sparingly(() => storeRecord(keptRecords, attempt.record(owner)));
    return runTimeObject({
      get: (name) => attempt.get(name),
      set: (name, value) => {
        const outcome = attempt.set(name, value);
        if (isKept && outcome !== 'refused') save();
        if (isKept && outcome === 'urgent') void this.attempts.sendAttempts();
      },
      finish: () => this.courseURL.set(''),
      showPDF: (file) => void this.windows.openSystemBrowser(new URL(file, address).href),
    });
  }
}

export interface RunTime {
  readonly get: (name: string) => string;
  readonly set: (name: string, value: string) => void;
  readonly finish: () => void;
  /** Shows a document of the course, which cannot do it itself. */
  readonly showPDF: (file: string) => void;
}

/** What a SCORM 1.2 package looks for. Courses call these functions without their object. */
export const runTimeObject = ({ finish, get, set, showPDF }: RunTime) => ({
  LMSInitialize: () => 'true',
  LMSGetValue: (name: unknown) => get(String(name)),
  LMSSetValue: (name: unknown, value: unknown) => {
    set(String(name), String(value ?? ''));
    return 'true';
  },
  LMSCommit: () => 'true',
  LMSFinish: () => {
    finish();
    return 'true';
  },
  LMSGetLastError: () => '0',
  LMSGetErrorString: () => '',
  LMSGetDiagnostic: () => '',
  showPDF,
});
