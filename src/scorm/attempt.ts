/** What the server knows of the course when an attempt opens. */
export interface ScormInitializeReply {
  readonly communicationid: number | string;
  readonly userCourseDetailsID: number | string;
  readonly suspend_data: CmiValue;
  readonly raw: CmiValue;
  readonly lesson_status: string;
  readonly lesson_location: CmiValue;
  readonly credit: CmiValue;
  readonly assessmentAttempts: number | string | null;
  readonly templateFileUrl: string | null;
}

/** Courses write texts; the server's own values may be of other kinds. */
export type CmiValue = string | number | null | undefined;

/** Whose attempt it is, as the record names them. */
export interface AttemptOwner {
  readonly domainid: string;
  readonly userCode: string;
  readonly courseID: string;
}

interface AttemptRecord {
  readonly obj: Readonly<Record<string, CmiValue>>;
  readonly assessmentAttempts: number;
}

/** The changes that an upload carries, to be confirmed once the server has it. */
export type Pending = Pick<ScormAttempt, 'pendingStatus' | 'pendingScore'>;

const status = 'cmi.core.lesson_status';
const score = 'cmi.core.score.raw';

/** Whether it tells where the learner stands: the page, or what the course remembers. */
export const isPlace = (name: string): boolean =>
  name === 'cmi.core.lesson_location' || name === 'cmi.suspend_data';

/**
 * One attempt at a SCORM 1.2 course: its data-model values and what the server must hear of them at once.
 * Whoever plays the course stores and sends the record.
 */
export class ScormAttempt {
  /** Absent until the server has opened the attempt; nothing is stored or sent before. */
  communicationid: number | string | undefined;
  /** What the server is known to hold. */
  confirmedStatus = '';
  confirmedScore: CmiValue = '';
  /** A change that the server may not have yet. */
  pendingStatus = '';
  pendingScore: CmiValue;
  assessmentAttempts = 0;
  readonly values = new Map<string, CmiValue>(
    [
      'cmi.suspend_data',
      'cmi.core.student_id',
      'cmi.core.student_name',
      score,
      status,
      'cmi.core.lesson_mode',
      'cmi.core.credit',
      'cmi.core.lesson_location',
    ].map((name) => [name, '']),
  );

  private userCourseDetailsID: number | string = '';
  private statusAtLaunch = '';
  private scoreAtLaunch: CmiValue = '';
  private countReads = 0;

  begin(studentId: string, studentName: string, reply: ScormInitializeReply): void {
    this.communicationid = reply.communicationid;
    this.userCourseDetailsID = reply.userCourseDetailsID;
    this.assessmentAttempts = Number(reply.assessmentAttempts) || 0;
    this.statusAtLaunch = this.confirmedStatus = reply.lesson_status;
    this.scoreAtLaunch = this.confirmedScore = reply.raw ?? '';
    this.values
      .set('cmi.core.student_id', studentId)
      .set('cmi.core.student_name', studentName)
      .set('cmi.suspend_data', reply.suspend_data)
      .set(score, this.confirmedScore)
      .set(status, reply.lesson_status)
      .set('cmi.core.lesson_location', reply.lesson_location)
      .set('cmi.core.credit', reply.credit);
  }

  /**
   * Goes on from the record of an earlier attempt, which the server does not have yet. Where the server has learned of
   * a completion in the meantime, it knows more than the record.
   */
  resume(record: string): void {
    const { obj = {}, assessmentAttempts } = JSON.parse(record) as Partial<AttemptRecord>;
    const left = String(obj[status] ?? '');
    if (checkIfValueCompletedOrPassed(this.confirmedStatus) && !checkIfValueCompletedOrPassed(left)) return;
    for (const name of ['cmi.suspend_data', 'cmi.core.lesson_location', status, score])
      if (name in obj) this.values.set(name, obj[name]);
    if (left !== this.confirmedStatus) this.pendingStatus = left;
    if (!isSame(obj[score] ?? '', this.confirmedScore)) this.pendingScore = obj[score];
    this.assessmentAttempts = Math.max(this.assessmentAttempts, Number(assessmentAttempts) || 0);
  }

  get(name: string): string {
    if (name === 'cmi.interactions._count') return String(++this.countReads);
    return String(this.values.get(name) ?? '');
  }

  /**
   * No name is refused and none is read-only; but a status stays once it is completed or passed.
   * "urgent" asks for an upload at once.
   */
  set(name: string, value: string): 'refused' | 'kept' | 'urgent' {
    // A look at the course on another device is to find it begun.
    let isUrgent = isPlace(name) && !this.get(name) && !!value;
    if (name === status) {
      if ([this.confirmedStatus, this.pendingStatus].some(checkIfValueCompletedOrPassed)) return 'refused';
      isUrgent = value !== this.confirmedStatus;
      if (isUrgent) this.pendingStatus = value;
    }
    if (name === score) {
      isUrgent = !isSame(value, this.confirmedScore) && !isSame(value, this.pendingScore);
      if (isUrgent) {
        this.pendingScore = value;
        this.assessmentAttempts++;
      }
    }
    this.values.set(name, value);
    return isUrgent ? 'urgent' : 'kept';
  }

  /** The server has a record that carried these changes. Answers may overtake each other: newer changes stay open. */
  confirm({ pendingStatus, pendingScore }: Pending): void {
    if (pendingStatus && pendingStatus === this.pendingStatus) {
      this.confirmedStatus = pendingStatus;
      this.pendingStatus = '';
    }
    if (pendingScore && pendingScore === this.pendingScore) {
      this.confirmedScore = pendingScore;
      this.pendingScore = 0;
    }
  }

  /** The attempt record `UserKeyValues`: its JSON text is stored and is the body of the upload. */
  record({ domainid, userCode, courseID }: AttemptOwner): string {
    return JSON.stringify({
      domainid,
      userCode,
      courseID,
      communicationid: this.communicationid,
      userCourseDetailsID: this.userCourseDetailsID,
      score: this.scoreAtLaunch,
      assessmentAttempts: this.assessmentAttempts,
      oldCourseStatus: this.statusAtLaunch,
      obj: Object.fromEntries(this.values),
      interactionid: '',
    });
  }
}

/** "completed", "Passed", "complete": a status that nothing replaces. */
export const checkIfValueCompletedOrPassed = (value: string): boolean => /^[cp][a-z\d.,$;]+$/i.test(value);

/** A number is the same as its text; the server gives the one, courses the other. */
const isSame = (one: CmiValue, other: CmiValue): boolean => one == other;
