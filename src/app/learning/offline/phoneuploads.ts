import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ScormAttempt, type ScormInitializeReply } from '../../../scorm/attempt';
import * as ApiConstant from '../../api/apiconstant';
import { ApiService } from '../../api/apiservice';
import { queryOf } from '../../api/queryof';
import { LoggingService } from '../../appservices/logging/loggingservice';
import { scormSyncRecord } from '../../appservices/logging/offlineupload';
import { LastWork } from '../../appservices/lastwork';
import { AppSessionObject } from '../../appsessionobjects/appsessionobject';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { CommonService } from '../../common/common';
import { NEWS } from '../../common/networkwatch';
import { type Id, rowsOf, sameId, type VorodeCourse } from '../courses/course';
import { LateWork } from '../latework';
import { filled } from './attemptrules';
import { OfflinvOrodeingPathService } from './offlinelearningpath';
import { OfflineVorodeSharedDataService } from './offlinevorodeshareddata';
import { PhoneAttempts } from './phoneattempts';
import {
  ATTEMPTS,
  COURSES,
  type UserCourseStatusRow,
  GAME_RESULTS,
  type GameResult,
  type LPStatusAction,
  PATH_REPORTS,
  PATHS,
  POINTS,
  type PointsTableRow,
  type PhoneStep,
  type ScormTableRow,
  SESSIONS,
  type UserCourseStatusHistoryRow,
  STATUSES,
  STEPS,
  VIEWS,
} from './phonefiles';
import { PhoneRows } from './phonerows';
import { RefusedResults } from './refusedresults';

/**
 * Brings everything that learners did off line to the server: results of courses, steps and games, answers, reports to
 * learning paths, event logs. Each learner's own go out while that learner is signed in.
 */
@Service()
export class PhoneUploads {
  private readonly api = inject(ApiService);
  private readonly attempts = inject(PhoneAttempts);
  private readonly common = inject(CommonService);
  private readonly lastWork = inject(LastWork);
  private readonly lateWork = inject(LateWork).add(() => this.sendLate());
  private readonly courseList = inject(OfflineVorodeSharedDataService);
  private readonly logging = inject(LoggingService);
  private readonly gameData = inject(OfflinvOrodeingPathService);
  private readonly refused = inject(RefusedResults);
  private readonly session = inject(AppSessionObject);

  private readonly table = new PhoneRows(ATTEMPTS);
  private readonly statuses = new PhoneRows(STATUSES);
  private readonly sessions = new PhoneRows(SESSIONS);
  private readonly courses = new PhoneRows(COURSES);
  private readonly reports = new PhoneRows(PATH_REPORTS);
  private readonly steps = new PhoneRows(STEPS);
  private readonly games = new PhoneRows(GAME_RESULTS);
  private readonly paths = new PhoneRows(PATHS);
  private readonly points = new PhoneRows(POINTS);
  private readonly views = new PhoneRows(VIEWS);

  private last: Promise<unknown> = Promise.resolve();
  private next?: Promise<number>;
  /** How much the last pass has left, although there was a network. */
  private left = 0;
  /** Who was signed in when the pass began; undefined once the server cannot be reached. */
  private signer?: string;

  /**
   * Sends what waits, and says how much still does: 0 when the server has everything. Never rejects. One pass runs at a
   * time; what has come too late for it goes with the next.
   */
  syncVorodeLocalData(): Promise<number> {
    this.next ??= this.last.then(() => {
      this.next = undefined;
      const pass = this.pass();
      this.last = pass;
      this.lastWork.add(pass);
      return pass;
    });
    return this.next;
  }

  /** How many of the learner's results the server does not have yet: of one course, or all. */
  async waiting(courseId?: Id): Promise<number> {
    const isMeant = (id: Id) => courseId === undefined || sameId(id, courseId);
    const { rows } = await this.unsentAttempts();
    const sessions = await this.unsentSessions();
    const ids = [...rows.map(({ courseID }) => courseID), ...sessions.map(({ CourseID }) => CourseID)];
    const courses = (await this.courses.waiting()).filter(({ id }) => isMeant(id));
    const own = new Set(ids.filter(isMeant).map(String)).size + courses.length;
    if (courseId !== undefined) return own;
    const queues = [this.reports, this.steps, this.games, this.points, this.views];
    const others = queues.map(async (rows) => (await rows.waiting()).length);
    return (await Promise.all(others)).reduce((sum, count) => sum + count, own);
  }

  /** Those of the last pass. */
  get refusedCourses(): readonly string[] {
    return [...this.refused.names];
  }

  /** A network may be there and not work, and nothing tells when it does. */
  private async sendLate(): Promise<boolean> {
    if (!this.left) return false;
    const left = await this.syncVorodeLocalData();
    if (!left) this.common.eventParam(NEWS);
    return left > 0;
  }

  private async pass(): Promise<number> {
    this.left = 0;
    this.signer = this.common.isOnLine() ? this.userCode : undefined;
    this.refused.names.clear();
    await this.attempts.recover().catch((failure: unknown) => console.error(failure));
    if (!this.signer) return this.waiting();
    const steps: readonly (() => Promise<number>)[] = [
      () => this.sendAttempts(),
      () => this.sendLogs(),
      () =>
        this.courses.upload((course) =>
          this.refused.follow(course.name ?? String(course.id), this.reportCourse(course)),
        ),
      () => this.queueOpenedCourses(),
      () => this.reports.upload((report) => this.reportToPath(report)),
      () => this.steps.upload((step) => this.refused.follow(step.ModuleName, this.reportStep(step))),
      () => this.sendGames(),
      () => this.sendAnswers(),
      () => this.points.upload((row) => this.sendPoints(row)),
      () => this.views.upload(({ documentId }) => this.countView(documentId)),
    ];
    let left = 0;
    for (const step of steps) {
      // A phone that is too full to remember what was sent sends it again with the next pass, not now.
      left += await step().catch((failure: unknown) => (console.error(failure), 1));
    }
    this.left = left;
    if (left) this.lateWork.wait();
    return left;
  }

  /** All attempts travel together. When the server refuses them, each for itself: one may be to blame. */
  private async sendAttempts(): Promise<number> {
    const owner = this.table.owner();
    if (await this.countUnnumbered())
      await this.courseList.getScormData().catch((failure: unknown) => console.error(failure));
    const { rows, statuses, sessions } = await this.unsentAttempts(owner);
    const send = async (some: readonly ScormTableRow[]) => {
      const isOf = ({ CourseID }: UserCourseStatusRow) =>
        some.some(({ courseID }) => sameId(courseID, CourseID));
      const Communication = some.map((row) => attemptRecord(row, statuses, sessions, owner.domain));
      const path = ApiConstant.SynchronizationModule.SynchronizationScormData;
      const sending = this.post(path, { Communication });
      const reply = await (some.length === 1
        ? this.refused.follow(some[0].courseName ?? String(some[0].courseID), sending)
        : sending);
      // Some servers report their own failure like a success.
      if (!Array.isArray(reply)) throw new HttpErrorResponse({ status: 200, error: reply });
      await this.sessions.taken(sessions.filter(isOf));
      await this.statuses.taken(statuses.filter(isOf));
      await this.table.taken(some);
      await this.attempts.takeRows(reply, owner);
    };
    if (rows.length) {
      await send(rows).catch(async (failure: unknown) => {
        if (!this.signer || rows.length === 1 || !(failure instanceof HttpErrorResponse)) throw failure;
        for (const row of rows) await send([row]).catch(() => undefined);
      });
    }
    return (await this.countUnnumbered()) + (await this.unsentAttempts(owner)).rows.length;
  }

  /**
   * A session waits until the server has it, whatever became of its course's row meanwhile. It travels inside the status of
   * its course; one whose status is only being written goes with the next pass.
   */
  private async unsentAttempts(owner = this.table.owner()) {
    const waiting = await this.sessions.waiting(owner);
    const all = await this.statuses.own(owner);
    const isOfOne =
      (rows: readonly UserCourseStatusRow[]) =>
      (id: Id): boolean =>
        rows.some(({ CourseID }) => sameId(CourseID, id));
    const sessions = waiting.filter(({ CourseID }) => isOfOne(all)(CourseID));
    const statuses = all.filter(({ CourseID, IsSyn }) => IsSyn === '0' || isOfOne(sessions)(CourseID));
    const rows = (await this.table.own(owner)).filter(
      (row) => isNumbered(row) && (row.IsSyn === '0' || isOfOne(statuses)(row.courseID)),
    );
    return { rows, statuses, sessions };
  }

  /** Nobody waits for them: a day off line leaves a thousand, and they change nothing that a screen shows. */
  private async sendLogs(): Promise<number> {
    if (this.signer) this.logging.setEventLogFromLocaljsonToServer().catch(() => undefined);
    return 0;
  }

  /** Files, films and recordings. */
  private async reportCourse(course: VorodeCourse): Promise<void> {
    const { id, Ref_Domain_ID, Status, AccessedTime, courseStatus, lastAccessedDate } = course;
    const ids = { DomainID: Ref_Domain_ID, CourseID: id };
    if (Status === 'InProgress') await this.post(ApiConstant.vorode.Launch, { ...ids, Status, AccessedTime });
    await this.post(ApiConstant.vorode.postStatus, {
      ...ids,
      Course_Status: courseStatus,
      // The other one is for the learner to read, but for rows that older apps have left.
      LastAccessedDate: AccessedTime ?? lastAccessedDate,
      TotalAccessTime: course.TotalAccessTime,
      CurrentSessionTime: course.CurrentSessionTime,
    });
  }

  /** Courses to which a learning path led the learner off line. Each of their paths gets a report of its own. */
  private async queueOpenedCourses(): Promise<number> {
    for (const course of await this.courses.own()) {
      if (!course.updatedPersentage) continue;
      await this.gameData.reportOpened(course);
      await this.courses.change(({ id }) => sameId(id, course.id), { updatedPersentage: false });
    }
    return 0;
  }

  private async reportStep(step: PhoneStep): Promise<void> {
    await this.reportCourse({
      id: step.ModuleID,
      topicId: step.ModuleTopicID,
      Ref_Domain_ID: String(step.Ref_Domain_ID),
      Status: step.Status,
      AccessedTime: step.AccessedTime,
      courseStatus: step.ModuleStatus,
      lastAccessedDate: step.lastAccessedDate,
      TotalAccessTime: step.TotalAccessTime,
      CurrentSessionTime: step.CurrentSessionTime,
    });
    const report = { ModuleName: 'VORODEING', Module_ID: step.ModuleID };
    await this.report(step.Ref_LearningPath_ID, 'Percentage', report);
    await this.report(step.Ref_LearningPath_ID, 'LastAccessedDate', report);
  }

  private async report(
    path: Id,
    Action: 'LastAccessedDate' | 'Percentage',
    { ModuleName, Module_ID }: { readonly ModuleName: string; readonly Module_ID: Id },
  ): Promise<void> {
    if (!path) return;
    const Ref_Domain_ID = this.session.text(enAppSession.domainID);
    const query = queryOf({ Ref_Domain_ID, Ref_LP_ID: path, Action, ModuleName, Module_ID });
    await this.post(ApiConstant.learningpath.lpStatus + query, '');
  }

  /** The same, for reports that travel without a result: the learner reads whose they are when the server refuses. */
  private async reportToPath(report: LPStatusAction): Promise<void> {
    const { Action, Ref_LP_ID } = report;
    const path = (await this.paths.own()).find((one) => sameId(one.Ref_LearningPath_ID, Ref_LP_ID));
    const name = path?.LearningPathName ?? String(Ref_LP_ID);
    await this.refused.follow(name, this.report(Ref_LP_ID, Action, report));
  }

  /** The games then ask the phone where the learner stopped. */
  private async sendGames(): Promise<number> {
    const before = await this.games.waiting();
    const left = await this.games.upload((game) => this.sendGame(game));
    if (left < before.length)
      for (const id of new Set(before.map(({ GameID }) => GameID)))
        await this.gameData.initGameData(id).catch(() => undefined);
    return left;
  }

  private async sendGame({ IsSyn: _, Ref_UserId: _user, ...result }: GameResult): Promise<void> {
    await this.post(ApiConstant.learningpath.GameData, result);
  }

  private async sendPoints({ Ref_User_ID, Ref_Domain_ID, IsSyn: _, ...row }: PointsTableRow): Promise<void> {
    await this.post(ApiConstant.UserLibrary.points, {
      Ref_User_ID: Number(Ref_User_ID),
      Ref_Domain_ID: Number(Ref_Domain_ID),
      ...row,
      Massage: 'string',
    });
  }

  private async countView(documentId: Id): Promise<void> {
    const domainId = this.session.text(enAppSession.domainID);
    await this.post('v1/Document/download', { domainId, documentId });
  }

  /**
   * Answers to questions are no part of the attempts above. They go as an attempt of their own that changes nothing
   * else, as if the learner had just opened the course and only answered.
   */
  private async sendAnswers(): Promise<number> {
    for (const session of await this.unsentAnswers()) {
      const isSession = ({ Ref_UserCSDetails_ID: id }: UserCourseStatusHistoryRow) =>
        id === session.Ref_UserCSDetails_ID;
      const row = (await this.table.own()).find(({ courseID }) => sameId(courseID, session.CourseID));
      // Only what the server has just confirmed may be told again.
      if (!row || row.IsSyn === '0') continue;
      try {
        const opened = session.opened ?? (await this.openAttempt(session));
        // The server takes an attempt any number of times, but not two of them.
        if (!session.opened) await this.sessions.change(isSession, { opened });
        await this.post(ApiConstant.vorode.UserKeyValues, this.answerRecord(session, opened, row));
      } catch {
        continue;
      }
      await this.sessions.change(isSession, { answers: undefined, opened: undefined });
    }
    return (await this.unsentAnswers()).length;
  }

  private async unsentAnswers(): Promise<readonly UserCourseStatusHistoryRow[]> {
    return (await this.sessions.own()).filter(({ answers }) => answers);
  }

  /**
   * Sessions travel with the server's row of their course. A clearing of the phone may have taken it, and a course that has
   * just come has none yet. Sessions without one wait, but hold up no others.
   */
  private async countUnnumbered(): Promise<number> {
    const rows = (await this.table.own()).filter(isNumbered);
    const isLost = ({ CourseID }: UserCourseStatusHistoryRow) =>
      !rows.some(({ courseID }) => sameId(courseID, CourseID));
    return (await this.unsentSessions()).filter(isLost).length;
  }

  private async unsentSessions(): Promise<readonly UserCourseStatusHistoryRow[]> {
    return (await this.sessions.own()).filter(({ answers, IsSyn }) => answers || IsSyn === '0');
  }

  private async openAttempt({ CourseID }: UserCourseStatusHistoryRow): Promise<ScormInitializeReply> {
    const request = {
      studentId: Number(this.session.text(enAppSession.UserAccountID)),
      domainID: Number(this.session.text(enAppSession.domainID)),
      courseId: Number(CourseID),
    };
    const reply = await this.post(ApiConstant.vorode.getCommunicationID, request);
    const [opened] = rowsOf<ScormInitializeReply>(reply);
    if (!opened) throw new Error('The server opened no attempt');
    return opened;
  }

  private answerRecord(
    { answers = {} }: UserCourseStatusHistoryRow,
    opened: ScormInitializeReply,
    row: ScormTableRow,
  ): unknown {
    const attempt = new ScormAttempt();
    attempt.begin(this.session.text(enAppSession.UserAccountID), this.session.text(enAppSession.full_name), {
      ...opened,
      lesson_status: filled(row.LessonStatus),
      raw: filled(row.RawScore),
    });
    for (const [name, value] of Object.entries(answers)) attempt.values.set(name, value);
    const owner = { domainid: this.session.text(enAppSession.domainID), userCode: this.userCode };
    return JSON.parse(attempt.record({ ...owner, courseID: String(row.courseID) }));
  }

  /** Once the server cannot be reached, or somebody else has signed in, the rest of the pass sends nothing. */
  private async post(path: string, body: unknown): Promise<unknown> {
    if (!this.signer || this.signer !== this.userCode) throw new Error('Nothing can be sent now');
    try {
      return await firstValueFrom(this.api.post(path, body));
    } catch (failure) {
      if (!(failure instanceof HttpErrorResponse) || !failure.status) this.signer = undefined;
      throw failure;
    }
  }

  private get userCode(): string {
    return this.session.text(enAppSession.UserCode);
  }
}

/** Rows that the phone has made itself lack the number by which the server knows the course. */
const isNumbered = ({ scormItemID }: ScormTableRow) => scormItemID !== undefined;

function attemptRecord(
  attempt: ScormTableRow,
  statuses: readonly UserCourseStatusRow[],
  sessions: readonly UserCourseStatusHistoryRow[],
  domain: string,
) {
  const named = statuses.map((row) => ({
    ...dated(row),
    Course_Status: row.Course_Status === 'In Progress' ? 'InProgress' : row.Course_Status,
  }));
  return scormSyncRecord(attempt, named, sessions.map(dated), domain);
}

/** The server takes no record without a date, and older apps wrote a missing one as a text. */
const dated = <Row extends UserCourseStatusRow>(row: Row): Row => {
  const completed = row.CourseCompletion_Date ?? 'null';
  return { ...row, CourseCompletion_Date: completed === 'null' ? row.LastAccessed_Date : completed };
};
