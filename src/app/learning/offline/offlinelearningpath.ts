import { inject, Service } from '@angular/core';
import { from, type Observable, switchMap } from 'rxjs';
import { Platform } from '../../../device';
import { localMoment } from '../../../wire/times';
import * as ApiConstant from '../../api/apiconstant';
import { ApiService } from '../../api/apiservice';
import { queryOf } from '../../api/queryof';
import { AppSessionObject } from '../../appsessionobjects/appsessionobject';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { CommonService } from '../../common/common';
import { type Id, idsIn, rowsOf, sameId } from '../courses/course';
import { isPackage } from '../launch/courseaddress';
import type { LaunchItem } from '../launch/launchitem';
import type { GameDataRecord, MasterLearningPath } from '../path/learningpath';
import { type Download, type DownloadArea, DownloadQueue } from './downloadqueue';
import { newerRows } from './newerrows';
import { newest } from './newest';
import { OfflineVorodeSharedDataService } from './offlinevorodeshareddata';
import { packagePlace } from './packageplace';
import { PhoneAttempts } from './phoneattempts';
import {
  ATTEMPTS,
  GAME_RESULTS,
  GAME_STATES,
  type GameState,
  isStepOf,
  type LPStatusAction,
  PATH_REPORTS,
  PATHS,
  type PhonePath,
  type PhoneStep,
  STEPS,
} from './phonefiles';
import { type Owner, PhoneRows } from './phonerows';

interface StepDownload extends Download {
  readonly pathId: Id;
}

/** What a course that is a game calls, beside the functions of SCORM. */
export interface GameFunctions {
  /** Where the learner stopped; undefined at the first time. */
  getGameData(): GameState | undefined;
  saveGameData(result: Partial<GameDataRecord>): void;
}

/**
 * The phone's own copy of learning paths, with the packages of their steps.
 *
 * ```ts
 * const path = await firstValueFrom(this.offline.sycronizationLPDetails(21)); // undefined: not for this learner
 * const outcome = await this.offline.downloadFileQueue(path.StepDetails[0]);
 * this.launch.launchCourse(this.offline.launchItemOf(step), this);      // plays the copy, if there is one
 * ```
 *
 * While steps download, `DownloadQueue.running` has their progress. What learners do in them is sent by
 * `PhoneUploads.syncVorodeLocalData`.
 */
@Service()
export class OfflinvOrodeingPathService {
  private readonly api = inject(ApiService);
  private readonly common = inject(CommonService);
  private readonly courses = inject(OfflineVorodeSharedDataService);
  private readonly downloads = inject(DownloadQueue);
  private readonly platform = inject(Platform);
  private readonly session = inject(AppSessionObject);
  private readonly sessions = inject(PhoneAttempts);
  private readonly paths = new PhoneRows(PATHS);
  private readonly steps = new PhoneRows(STEPS);
  private readonly attempts = new PhoneRows(ATTEMPTS);
  private readonly reports = new PhoneRows(PATH_REPORTS);
  private readonly results = new PhoneRows(GAME_RESULTS);
  private readonly states = new PhoneRows(GAME_STATES);

  private readonly area: DownloadArea<PhoneStep, StepDownload> = {
    rows: this.steps,
    isMeant: (step, { id, pathId }) => isStepOf(id)(step) && sameId(step.Ref_LearningPath_ID, pathId),
    state: 'IsDownloadedOffline',
    module: 'Vorode',
    log: ['LEARNINGPATH', 'DOWNLOADCOURSEFOROFFLINE', 'DOWNLOADOFFLINECOURSE'],
  };

  /**
   * The learning path with its steps, brought up to date where the network works: on a slow one that comes after what the
   * phone has. Undefined when the learner may not see it; fails when neither server nor phone can tell. The server is asked
   * once it has been `sent` what waits.
   */
  sycronizationLPDetails(pathId: Id, sent?: Promise<unknown>): Observable<PhonePath | undefined> {
    const owner = this.paths.owner();
    const stored = async () => {
      const path = (await this.paths.own(owner)).find((one) => sameId(one.Ref_LearningPath_ID, pathId));
      const steps = rowsOf<PhoneStep>(path?.StepDetails).filter(({ Active }) => Active !== '0');
      return path && { ...path, StepDetails: steps.toSorted((one, other) => one.StepNo - other.StepNo) };
    };
    const update = async () => {
      if (!this.common.isOnLine()) throw new Error('There is no connection');
      await sent;
      const query = queryOf({ Domain_ID: owner.domain, LearningPathID: pathId });
      const request = this.api.get(ApiConstant.learningpath.getLPWithCourseDetails + query);
      const reply = await this.paths.ask(request, owner);
      if (!Array.isArray(reply)) throw new Error('The reply is no list');
      const [path] = rowsOf<MasterLearningPath>(reply);
      if (path) await this.take(path, owner);
      // Steps may have gone on at another device.
      void this.courses.getScormData().catch(() => undefined);
      return stored();
    };
    const own = async () =>
      (await stored()) ?? Promise.reject(new Error('The phone does not have this path'));
    const recovered = this.sessions.recover().catch(console.error);
    return from(recovered).pipe(switchMap(() => newest(update(), own)));
  }

  /** Brings the step's package to the phone. Its row tells how it went, also when the screen has gone. */
  async downloadFileQueue(step: PhoneStep): Promise<'done' | 'failed' | 'running'> {
    const { ModuleDownloadUrl, ModuleID: id, ModuleName: name, ModuleType: type } = step;
    const protocol = this.session.text(enAppSession.domainProtoCol);
    const place = packagePlace(ModuleDownloadUrl, protocol, id, this.platform.system);
    const item = { ...place, id, name, isPackage: isPackage({ type }), pathId: step.Ref_LearningPath_ID };
    const outcome = await this.downloads.enqueue(this.area, item);
    if (outcome === 'done' && item.isPackage) await this.initGameData(id).catch(() => undefined);
    return outcome;
  }

  /** The step as `CourseLaunch.launchCourse` takes it. */
  launchItemOf(step: PhoneStep): LaunchItem {
    return {
      id: step.ModuleID,
      pathId: step.Ref_LearningPath_ID,
      name: step.ModuleName,
      type: step.ModuleType,
      launchURL: step.ModuleLaunchUrl,
      courseStartFile: step.ModuleStartFile,
      courseStatus: step.ModuleStatus,
      Score: step.ModuleScore,
      Course_Time: step.ModuleTimeBase === 'fixed' ? step.ModuleDuration / 60 : step.ModuleDuration,
      CourseOrientations: step.ModuleOrientations,
      Course_Width: step.ModuleLaunchWidth,
      Course_Height: step.ModuleLaunchHeight,
      isLaunchInNewWindow: !['', '0', 'false'].includes(String(step.LaunchInNewWindow ?? '').toLowerCase()),
      SessionTimeSendByCourse: step.SessionTimeSendByCourse,
      IsDownloaded: step.IsDownloadedOffline,
      newUpdatedPath: step.newUpdatedPath,
      localPath: step.localPath,
      fileName: step.fileName,
    };
  }

  /** Keeps a report to a learning path until it can be sent. Rejects when the phone did not take it. */
  async offileStorvOrodeingpathIDStatus(
    _domainId: Id,
    pathId: Id,
    Action: LPStatusAction['Action'],
    ModuleName: string,
    moduleId: Id,
  ): Promise<void> {
    await this.reports.add({ Ref_LP_ID: pathId, Action, ModuleName, Module_ID: moduleId });
  }

  /** A downloaded course was opened: its learning paths are to hear of it. */
  async reportOpened({ id, LearningPathIDs, pathId }: LaunchItem): Promise<void> {
    for (const path of idsIn(pathId ?? LearningPathIDs)) {
      const name = pathId ? 'VORODEING' : 'Vorodeing';
      await this.offileStorvOrodeingpathIDStatus('', path, 'LastAccessedDate', name, id);
    }
  }

  /** Learns from the server where the learner stopped in a game. */
  async initGameData(courseId: Id): Promise<void> {
    const owner = this.states.owner();
    const query = queryOf({ DomainID: owner.domain, GameID: courseId });
    const reply = await this.states.ask(this.api.get(ApiConstant.learningpath.GameData + query), owner);
    const [state] = rowsOf<GameDataRecord>(reply);
    // What waits is newer.
    const isNewer = (await this.results.waiting(owner)).some(({ GameID }) => sameId(GameID, courseId));
    if (state && !isNewer) await this.states.save({ ...state, courseID: courseId }, owner);
  }

  /** `saved` is called with each result that the game reports. */
  async gameOf({ id }: LaunchItem, saved: (kept: Promise<void>) => void): Promise<GameFunctions> {
    let state = (await this.states.own()).find(({ courseID }) => sameId(courseID, id));
    return {
      getGameData: () => state,
      saveGameData: (result) => {
        const record = {
          // Games keep more than these, as on the web.
          ...result,
          GameStatus: result.GameStatus || '',
          GameScore: result.GameScore || '',
          QuizData: result.QuizData || '',
          TotalAccessTime: result.TotalAccessTime || '',
          LastAccessedDate: localMoment(),
        };
        state = { ...record, courseID: id };
        saved(this.keepGame(id, record, state));
      },
    };
  }

  private async keepGame(
    id: Id,
    record: Omit<GameDataRecord, 'DomainID' | 'GameID'>,
    state: GameState,
  ): Promise<void> {
    await this.results.add({ ...record, GameID: String(id), IsSyn: '0' });
    await this.states.save(state);
  }

  private async take(path: MasterLearningPath, owner: Owner): Promise<void> {
    const id = path.Ref_LearningPath_ID;
    const now = rowsOf<PhoneStep>(path.StepDetails).map((step) => ({ ...step, Ref_LearningPath_ID: id }));
    const isOfPath = (step: PhoneStep) => sameId(step.Ref_LearningPath_ID, id);
    const isThere = (old: PhoneStep) =>
      now.some(({ ModuleID, StepNo }) => sameId(ModuleID, old.ModuleID) && sameId(StepNo, old.StepNo));
    const unsent = await this.attempts.waiting(owner);
    const { join, outdated } = newerRows<PhoneStep>({
      idOf: ({ ModuleID, Ref_LearningPath_ID, Step }) => [Ref_LearningPath_ID, Step, ModuleID].join('/'),
      updated: ({ ModuleUpdatedDate }) => ModuleUpdatedDate,
      state: 'IsDownloadedOffline',
      openPlace: this.downloads.openPlace,
      isPlayed: ({ ModuleID }) => unsent.some(({ courseID }) => sameId(courseID, ModuleID)),
      played: PLAYED,
    });
    const gone = (old: PhoneStep) => (isOfPath(old) && !isThere(old) ? { ...old, Active: '0' } : old);
    await this.paths.merge(
      [{ ...path, Active: '1', StepDetails: [] }],
      { join: (old, next) => ({ ...old, ...next, StepDetails: old?.StepDetails ?? [] }) },
      owner,
    );
    await this.steps.merge(now, { join, gone }, owner);
    for (const place of outdated) await this.downloads.discard(place);
  }
}

/** What the end of a session changes in its step. */
const PLAYED = [
  'ModuleStatus',
  'CompletionDate',
  'ModuleScore',
  'LastAccessedDate',
  'lastAccessedDate',
  'TotalAccessTime',
] as const satisfies readonly (keyof PhoneStep)[];
