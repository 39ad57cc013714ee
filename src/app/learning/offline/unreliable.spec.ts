import {
  HttpBackend,
  HttpErrorResponse,
  type HttpRequest,
  HttpResponse,
  provideHttpClient,
} from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { firstValueFrom, from, lastValueFrom } from 'rxjs';
import { type Calls, Fields, type LearnerCall, Refusal } from '../../../../dev-server/calls';
import { courseCalls } from '../../../../dev-server/learning/courses';
import { checkSignature } from '../../../../dev-server/identity';
import { learningPathCalls } from '../../../../dev-server/learning/learningpaths';
import { libraryCalls } from '../../../../dev-server/learning/library';
import { scormCalls } from '../../../../dev-server/learning/scorm';
import { catalogueOf, type Learner, newWorld, progressOf, type World } from '../../../../dev-server/world';
import { Downloads, Files, Platform } from '../../../device';
import { secTOhhmmss } from '../../../wire/times';
import { ApiService } from '../../api/apiservice';
import { LastWork } from '../../appservices/lastwork';
import { LoggingService } from '../../appservices/logging/loggingservice';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { CommonService } from '../../common/common';
import { EncryptedStorage } from '../../encryptedstorage/encryptedstorage';
import { LateWork } from '../latework';
import { OfflinvOrodeingPathService } from './offlinelearningpath';
import { OfflineLibrarySharedDataService } from './offlinelibrary';
import { OfflineVorodeSharedDataService } from './offlinevorodeshareddata';
import { type AttemptValues, PhoneAttempts } from './phoneattempts';
import { PhoneData } from './phonedata';
import { PhoneUploads } from './phoneuploads';

const calls: Calls = { ...courseCalls, ...scormCalls, ...learningPathCalls, ...libraryCalls };
const pause = () => new Promise<void>((resume) => setImmediate(resume));
const ALMOST_A_DAY = 23 * 3_600_000;
const never = new Promise<never>(() => undefined);

/** The same numbers for the same seed. */
function randomFrom(seed: number) {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

/** What a learner did in a course. */
interface Done {
  seconds: number;
  score: number;
  isCompleted: boolean;
  answers: string[];
}

/** Two learners share a phone on which nothing can be relied on, in front of the development server's own calls. */
class UnreliableWorld {
  readonly server: World = newWorld();
  readonly learners: readonly Learner[] = this.server.learners.slice(0, 2);
  readonly done = new Map<string, Done>();
  /** What the server was told in answers, by learner and attempt. */
  readonly answers = new Map<string, string>();
  /** Learners who have earned points for documents. */
  readonly points = new Set<string>();
  /** Last results of games, and what learning paths are to hear and have heard. */
  readonly games = new Map<string, string>();
  readonly reports = new Set<string>();
  readonly heard = new Set<string>();
  /** Calls that no honest client sends. */
  readonly faults: string[] = [];
  readonly files = new Map<string, string>();
  /** By the server's clock; the phone has one of its own. */
  readonly now = Date.now();
  isOnline = true;
  isFull = false;
  mood: 'sound' | 'refuses' | 'fails with 200' | 'loses answers' | 'late' = 'sound';
  /** Counts the starts of the app. What an older one still waits for never comes. */
  life = 0;
  private signedIn = this.learners[0];

  constructor(readonly random: () => number) {}

  chance = (percent: number) => this.random() * 100 < percent;
  oneOf = <T>(list: readonly T[]) => list[Math.floor(this.random() * list.length)];

  /** Something that the device or the server does for one life of the app, which may be killed before and after it. */
  private async step<T>(life: number, work: () => Promise<T>): Promise<T> {
    await pause();
    if (life !== this.life) return never;
    const [outcome] = await Promise.allSettled([work()]);
    await pause();
    if (life !== this.life) return never;
    if (outcome.status === 'rejected') throw outcome.reason;
    return outcome.value;
  }

  async start(learner = this.signedIn): Promise<void> {
    const life = ++this.life;
    const step = <T>(work: () => Promise<T>) => this.step(life, work);
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideTranslateService(),
        {
          provide: HttpBackend,
          useValue: { handle: (request: HttpRequest<unknown>) => from(this.ask(life, request)) },
        },
        { provide: CommonService, useValue: { isMobile: () => true, isOnLine: () => this.isOnline } },
        { provide: LateWork, useValue: { add: () => ({ wait: () => undefined }) } },
        {
          provide: LoggingService,
          useValue: { setEventlog() {}, setEventLogFromLocaljsonToServer: async () => '' },
        },
        { provide: Platform, useValue: { system: 'android', clearWebCache: async () => undefined } },
        {
          provide: Downloads,
          useValue: {
            download: (url: string, path: string) =>
              step(async () => {
                if (!this.isOnline || this.isFull || this.chance(20)) throw new Error('Broken off');
                this.files.set(path, url);
              }),
            unzip: (_path: string, folder: string) =>
              step(async () => {
                const isWhole = this.chance(80);
                if (isWhole) this.files.set(`${folder}/index.html`, '');
                else this.files.delete(`${folder}/index.html`);
                return isWhole;
              }),
          },
        },
        {
          provide: Files,
          useValue: {
            read: (path: string) => step(async () => this.files.get(path)),
            write: (path: string, text: string) =>
              step(async () => {
                if (this.isFull) throw new Error('The phone is full');
                this.files.set(path, text);
              }),
            remove: (path: string) =>
              step(async () => {
                for (const name of this.files.keys())
                  if (name === path || name.startsWith(`${path}/`)) this.files.delete(name);
              }),
            list: async () => [],
          },
        },
      ],
    });
    await this.signIn(learner);
  }

  async signIn(learner: Learner): Promise<void> {
    const tenant = this.server.tenants.find(({ id }) => id === learner.tenant)!;
    const store = TestBed.inject(EncryptedStorage);
    const values = {
      domainID: tenant.id,
      apiId: tenant.settings['txtAPPID'],
      apiSecretKey: tenant.settings['txtAPPKEY'],
      UserAccountID: learner.id,
      UserCode: learner.userCode,
      UserPassWord: learner.password,
      full_name: learner.firstName,
      hasLoggedIn: true,
    };
    for (const [name, value] of Object.entries(values))
      store.set(enAppSession[name as keyof typeof values], value);
    this.signedIn = learner;
    await TestBed.inject(ApiService).SwitchEnvoirement(false);
  }

  async changeLearner(): Promise<void> {
    await TestBed.inject(LastWork).done();
    TestBed.inject(EncryptedStorage).clear('sign-out');
    await this.signIn(this.learners.find((learner) => learner !== this.signedIn)!);
  }

  /** A course from the phone's files. The app may be killed at any moment. */
  async play(): Promise<void> {
    const learner = this.signedIn;
    const course = this.oneOf(this.coursesOf('SCORM Course', 'Microlearning Course'));
    const path = this.pathsOf(course.id).find(() => this.chance(50));
    const { life } = this;
    let values: AttemptValues;
    try {
      const item = { id: course.id, name: course.name, ...(path && { pathId: path.id }) };
      values = await TestBed.inject(PhoneAttempts).begin(item);
    } catch {
      return; // the learner was told that the phone is full
    }
    const done = this.doneBy(learner, course.id);
    const wasCompleted = done.isCompleted;
    const act = async (name: string, value: string, note: () => void) => {
      if (life !== this.life) return never;
      values.set(name, value);
      note();
      if (this.chance(20)) await pause();
    };
    let seconds = 0;
    for (let moves = this.random() * 5; moves > 0; moves--) {
      const now = seconds + 1 + Math.floor(this.random() * 300);
      await act('cmi.core.session_time', secTOhhmmss(now), () => (done.seconds += now - seconds));
      seconds = now;
    }
    if (this.chance(10)) await act('cmi.core.session_time', 'no time', () => undefined);
    if (this.chance(40)) {
      const score = Math.floor(this.random() * 101);
      await act('cmi.core.score.raw', String(score), () => (done.score = Math.max(done.score, score)));
    }
    if (this.chance(30)) {
      const answer = `${learner.id}/${course.id}/${this.random()}`;
      await act('cmi.interactions.0.id', answer, () => done.answers.push(answer));
    }
    const status = this.oneOf(['incomplete', 'completed', 'passed', 'failed']);
    await act('cmi.core.lesson_status', status, () => {
      done.isCompleted = wasCompleted || status === 'completed' || status === 'passed';
    });
    if (life !== this.life) return;
    await TestBed.inject(PhoneAttempts)
      .finish()
      .catch(() => undefined);
  }

  /** A film of the phone, a game and the report to a learning path: each is kept at once or refused at once. */
  async openOthers(): Promise<void> {
    if (this.isFull) return;
    const learner = this.signedIn;
    const film = this.oneOf(this.coursesOf('Video Course', 'Audio Course'));
    const list = await TestBed.inject(OfflineVorodeSharedDataService)
      .list()
      .catch(() => undefined);
    if (list?.courses.some(({ id }) => id === film.id)) {
      await TestBed.inject(PhoneAttempts).setProgressfornonscormfile({ id: film.id });
      this.doneBy(learner, film.id).isCompleted = true;
    }

    const paths = TestBed.inject(OfflinvOrodeingPathService);
    const { id } = this.oneOf(this.coursesOf('SCORM Course'));
    const GameScore = String(this.random());
    const saved: Promise<void>[] = [];
    const result = { GameScore, Lives: GameScore };
    (await paths.gameOf({ id }, (kept) => saved.push(kept))).saveGameData(result);
    await Promise.all(saved);
    this.games.set(`game/${learner.id}/${id}`, GameScore);

    const { id: path } = this.oneOf(catalogueOf(this.server.tenants[0]).paths);
    await paths.reportOpened({ id, LearningPathIDs: `${path}` });
    this.reports.add(`${learner.id}/${path}/${id}`);
  }

  /** A course and a document at once. */
  async download(): Promise<void> {
    const learner = this.signedIn;
    const courses = TestBed.inject(OfflineVorodeSharedDataService);
    const library = TestBed.inject(OfflineLibrarySharedDataService);
    const own = (await courses.list()).courses.filter((row) => String(row.Ref_UserId) === `${learner.id}`);
    const document = this.oneOf((await firstValueFrom(library.setOfflineLibraryData())).documentList);
    if (learner !== this.signedIn) return;
    const [, outcome] = await Promise.all([
      courses.downloadFileQueue(this.oneOf(own.slice(0, 9))),
      library.downloadFileQueue(document),
    ]);
    if (outcome === 'done') this.points.add(`${learner.id}/${document.id}`);
  }

  /** What is said to be here is here, and what ended with the app can be started again. */
  async expectSoundDownloads(): Promise<void> {
    const { courses } = await TestBed.inject(OfflineVorodeSharedDataService).list();
    const { documentList } = await firstValueFrom(
      TestBed.inject(OfflineLibrarySharedDataService).setOfflineLibraryData(),
    );
    const states = [
      ...courses.map((row) => ({ ...row, state: row.IsDownloaded })),
      ...documentList.map((row) => ({ ...row, state: row.IsDownloadedOffline })),
    ];
    const names = [...this.files.keys()].join();
    const isUnsound = ({ newUpdatedPath, state }: (typeof states)[number]) =>
      state === 'pending' || (state === '1' && !names.includes(newUpdatedPath || 'nowhere'));
    expect(states.filter(isUnsound)).toEqual([]);
  }

  pathsOf(course: number) {
    return catalogueOf(this.server.tenants[0]).paths.filter(({ steps }) =>
      steps.some((step) => 'course' in step && step.course === course),
    );
  }

  coursesOf(...types: readonly string[]) {
    return catalogueOf(this.server.tenants[0])
      .courses.filter(({ offered, play }) => !offered && types.includes(play.type))
      .slice(0, 3);
  }

  doneBy(learner: Learner, course: number): Done {
    const key = `${learner.id}/${course}`;
    const { sessions, score, status } = progressOf(this.server, learner.id, course);
    const before = {
      seconds: [...sessions.values()].reduce((sum, one) => sum + one, 0),
      score: Number(score) || 0,
      isCompleted: status.endsWith('Completed'),
      answers: [],
    };
    const done = this.done.get(key) ?? before;
    this.done.set(key, done);
    return done;
  }

  private async ask(life: number, request: HttpRequest<unknown>): Promise<HttpResponse<unknown>> {
    const lost = new HttpErrorResponse({ status: 0, url: request.url });
    const { mood } = this;
    return this.step(life, async () => {
      if (!this.isOnline) throw lost;
      if (mood === 'refuses') throw new HttpErrorResponse({ status: 503 });
      const isList = request.method === 'GET' || request.url.endsWith('Synchronization/ScormCourse');
      if (mood === 'fails with 200' && isList)
        return new HttpResponse({ body: { Message: 'An error has occurred.' } });
      const body = this.answer(request);
      if (mood === 'late') for (let turns = 20; turns > 0; turns--) await pause();
      if (mood === 'loses answers' || !this.isOnline) throw lost;
      return new HttpResponse({ status: 200, body });
    });
  }

  private answer({ body, headers, method, urlWithParams }: HttpRequest<unknown>): unknown {
    const { pathname, searchParams } = new URL(urlWithParams);
    const path = pathname.replace('/api/', '');
    const phoneTime = Date.now();
    vi.setSystemTime(this.now);
    try {
      const { learner, tenant } = checkSignature(this.server, {
        method,
        address: urlWithParams,
        path: pathname,
        header: headers.get('authorization') ?? undefined,
        body: JSON.stringify(body ?? ''),
      });
      const entry = calls[`${method} ${path}`];
      if (!entry || !learner || !tenant) throw new Refusal(404, `${method} ${path} by ${learner?.userCode}`);
      const call: LearnerCall = {
        world: this.server,
        tenant,
        learner,
        host: 'harbour.example',
        playHost: 'harbour.example',
        headers: {},
        fromLaunchPage: false,
        query: new Fields(Object.fromEntries(searchParams), 'query'),
        body: new Fields(body, 'body'),
      };
      if (path === 'v1/Scorm/UserKeyValues') {
        const { communicationid, obj } = body as { communicationid: number; obj: Record<string, string> };
        this.answers.set(`${learner.id}/${communicationid}`, obj['cmi.interactions.0.id']);
      }
      if (path === 'v1/LearningPath/Status') {
        this.heard.add(`${learner.id}/${searchParams.get('Ref_LP_ID')}/${searchParams.get('Module_ID')}`);
      }
      return structuredClone(entry.answer(call) ?? true);
    } catch (failure) {
      if (!(failure instanceof Refusal)) throw failure;
      this.faults.push(failure.message);
      throw new HttpErrorResponse({ status: failure.status, error: failure.message });
    } finally {
      vi.setSystemTime(phoneTime);
    }
  }
}

const seeds = (process.env['SEEDS'] ?? '7,18,30').split(',').flatMap((text) => {
  const [first, last = first] = text.split('-').map(Number);
  return Array.from({ length: last - first + 1 }, (_, at) => first + at);
});

it.each(seeds)(
  'brings each result to the server once and under the right name, whatever happens (seed %i)',
  async (seed) => {
    vi.useFakeTimers({ toFake: ['Date'] });
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    const world = new UnreliableWorld(randomFrom(seed));
    const { chance, oneOf } = world;
    for (const learner of world.learners) {
      await world.start(learner);
      await TestBed.inject(OfflineVorodeSharedDataService).getfirttimeVorodeData();
    }
    const events: Record<string, () => unknown> = {
      play: () => world.play(),
      'play more': () => world.play(),
      'open others': () => world.openOthers(),
      download: () => world.download().catch(() => undefined),
      sync: () => TestBed.inject(PhoneUploads).syncVorodeLocalData(),
      list: () =>
        TestBed.inject(OfflineVorodeSharedDataService)
          .getfirttimeVorodeData()
          .catch(() => undefined),
      path: () =>
        lastValueFrom(
          TestBed.inject(OfflinvOrodeingPathService).sycronizationLPDetails(
            oneOf(catalogueOf(world.server.tenants[0]).paths).id,
          ),
        ).catch(() => undefined),
      network: () => (world.isOnline = !world.isOnline),
      server: () => (world.mood = oneOf(['sound', 'refuses', 'fails with 200', 'loses answers', 'late'])),
      room: () => (world.isFull = chance(30)),
      clock: () => vi.setSystemTime(world.now + oneOf([-1, 0, 1]) * ALMOST_A_DAY),
      learner: () => world.changeLearner(),
      clear: () =>
        TestBed.inject(PhoneData)
          .clear()
          .catch(() => undefined),
      kill: () => world.start(),
    };
    const happened: string[] = [];
    for (let turn = 0; turn < 60; turn++) {
      const name = oneOf(Object.keys(events));
      happened.push(name);
      const { life } = world;
      let isOver = false;
      const event = Promise.resolve(events[name]()).then(() => (isOver = true));
      // Some events overtake each other. A learner plays one course at a time, and signs in alone.
      const isAwaited = /play|open|learner|clear|kill/.test(name) || chance(50);
      for (let turns = isAwaited ? Infinity : 5; turns > 0 && !isOver && life <= world.life; turns--) {
        await pause();
        if (name.startsWith('play') && chance(1)) await world.start();
        if (name !== 'kill' && life !== world.life) break;
      }
      void event;
    }

    Object.assign(world, { isOnline: true, isFull: false, mood: 'sound' });
    for (const learner of world.learners) {
      await world.start(learner);
      expect(await TestBed.inject(PhoneUploads).syncVorodeLocalData(), happened.join()).toBe(0);
      await TestBed.inject(OfflineVorodeSharedDataService).getfirttimeVorodeData();
    }
    const [got, expected] = [new Map<string, object>(), new Map<string, object>()];
    for (const [key, { seconds, score, isCompleted, answers }] of world.done) {
      const [learner, course] = key.split('/').map(Number);
      const progress = progressOf(world.server, learner, course);
      const told = [...world.answers.values()].filter((answer) => answer?.startsWith(`${key}/`));
      expected.set(key, { seconds, score, isCompleted, answers: answers.toSorted() });
      got.set(key, {
        seconds: [...progress.sessions.values()].reduce((sum, one) => sum + one, 0),
        score: Number(progress.score) || 0,
        isCompleted: progress.status.endsWith('Completed'),
        answers: told.toSorted(),
      });
    }
    expect(got, happened.join()).toEqual(expected);
    expect(world.heard).toEqual(world.reports);
    const points = [...((world.server.notes.get('library points') as Set<string> | undefined) ?? [])];
    const earned = points.map((key) => key.split('/').slice(0, 2).join('/'));
    expect([...world.points].filter((key) => !earned.includes(key))).toEqual([]);
    await vi.waitFor(() => world.expectSoundDownloads());
    for (const [key, GameScore] of world.games)
      expect(world.server.notes.get(key)).toMatchObject({ GameScore, Lives: GameScore });
    expect(world.faults).toEqual([]);
    vi.useRealTimers();
  },
  60_000,
);
