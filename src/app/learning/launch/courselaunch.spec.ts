import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { provideDevice, Windows } from '../../../device';
import { environment } from '../../../environments/environment';
import { readLaunchQuery } from '../../../wire/launchdata';
import { AppBase } from '../../appbase';
import { ModalService } from '../../appservices/modal';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { refreshOnNews } from '../freshdata';
import { EncryptedStorage } from '../../encryptedstorage/encryptedstorage';
import { GlobalErrorHandler } from '../../errorhandler/globalerrorhandler';
import { SessionTimeoutService } from '../../pagescripts/sessiontimeout';
import { CourseServer } from '../testing';
import { CourseLaunch } from './courselaunch';
import type { LaunchHost, LaunchItem } from './launchitem';
import { CourseReports } from './coursereports';
import { CourseWindows } from './coursewindows';
import { InPagePlay } from './inpageplay';
import { PendingAttempts } from './pendingattempts';
import { VorodeSharedDataService } from '../courses/vorodeshareddata';

const filmHost = location.host + environment.vimeoPlayerHost;

/** The learner's browser: its windows stay open until somebody closes them. */
class FakeWindows {
  isBlocking = false;
  readonly shown: string[] = [];
  /** What a page in a phone's course window keeps. */
  stored: Readonly<Record<string, string>> = {};
  private readonly pages: (() => void)[] = [];

  open() {
    const read = async (key: string) => this.stored[key] ?? null;
    const on = (handler: (event: { type: string }) => void) => handler({ type: 'loadstop' });
    return { read, on, close: () => this.close() };
  }
  openPage() {
    if (this.isBlocking) return undefined;
    const closed = new Promise<void>((settle) => this.pages.push(settle));
    return { show: (url: string) => this.shown.push(url), close: () => this.close(), closed };
  }
  openSystemBrowser(url: string) {
    if (!this.isBlocking) this.shown.push(url);
    return !this.isBlocking;
  }
  close() {
    for (const settle of this.pages.splice(0)) settle();
  }
}

let server: CourseServer;
let windows: FakeWindows;
let said: string[];
let refreshes: number;

function launch(course: Partial<LaunchItem>) {
  const host = {
    shownPdf: '',
    refresh: async () => void refreshes++,
    showPdf: (address: string) => void (host.shownPdf = address),
    showPointPopup: async () => undefined,
  };
  const item = { id: 7, Course_Time: 2, courseStatus: 'In Progress', ...course };
  TestBed.inject(CourseLaunch).launchCourse(item, host);
  return { item, host };
}

const reported = () =>
  server.bodies('POST v1/courses/Status').map((body) => (body as { Course_Status: string }).Course_Status);

beforeEach(() => {
  vi.useFakeTimers();
  // These courses stay open, and other tests run in the same page.
  vi.spyOn(SessionTimeoutService, 'hold').mockReturnValue();
  vi.stubGlobal('fetch', async () => ({ ok: true }));
  server = new CourseServer();
  server.answers.set('POST v1/courses/Launch', [{ AccessedTime: '00:00:41' }]);
  server.answers.set('POST v1/courses/Status', true);
  windows = new FakeWindows();
  said = [];
  refreshes = 0;
  configure();
});

const forget = (text: string) => (said = said.filter((one) => one !== text));

/** The app starts, in the storage that is there. */
function configure() {
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      provideRouter([]),
      provideTranslateService(),
      provideDevice(),
      server.provider,
      VorodeSharedDataService,
      PendingAttempts,
      CourseLaunch,
      CourseReports,
      CourseWindows,
      InPagePlay,
      { provide: Windows, useValue: windows },
      { provide: GlobalErrorHandler, useValue: { logError() {} } },
      { provide: ModalService, useValue: { error: (text: string) => said.push(text), withdraw: forget } },
    ],
  });
  const store = TestBed.inject(EncryptedStorage);
  store.set(enAppSession.domainUrl, 'https://harbour.example/');
  store.set(enAppSession.domainProtoCol, 'https://');
  store.set(enAppSession.UserCode, 'nadia');
}

it.each([
  [
    'SCORM Course',
    '/courses/7',
    'SCORM/Launch.html',
    'https://harbour.example/courses/7/a.html',
    '00:02:00',
    [],
  ],
  [
    'Audio Course',
    'a.example/a.mp3',
    'SCORM/LaunchMedia.html',
    'https://a.example/a.mp3',
    '00:02:00',
    ['InProgress'],
  ],
  ['Video Course', `${filmHost}1`, 'SCORM/LaunchMedia.html', `http://${filmHost}1`, '00:00:41', []],
  [
    'Single File Course',
    'a.example/a.png',
    'SCORM/LaunchMedia.html',
    'https://a.example/a.png',
    '00:02:00',
    ['Completed'],
  ],
])('plays a "%s" in its launch page', async (type, launchURL, page, url, position, statuses) => {
  launch({ type, launchURL, courseStartFile: 'a.html' });
  await vi.advanceTimersByTimeAsync(1000);
  const [address] = windows.shown;
  expect(address).toContain(`/assets/${page}?`);
  expect(readLaunchQuery(address, environment.storePassPhrase, null)).toMatchObject({
    url,
    coursetype: type,
    course_id: '7',
    p_TotalAccessTime: position,
    oldStatus: 'In Progress',
    mobileApp: 'web',
  });
  expect(reported()).toEqual(statuses);
  const before = refreshes;
  windows.close();
  await vi.advanceTimersByTimeAsync(0);
  expect(refreshes).toBe(before + 1);
});

it.each([
  ['SCORM Course', undefined, 'https://harbour.example/courses/7/a.html'],
  ['Microlearning Course', undefined, '/assets/SCORM/Launch.html?'],
  ['SCORM Course', 21, '/assets/SCORM/Launch.html?'],
])('plays a "%s" of path %s inside the page, with what it needs', async (type, pathId, address) => {
  server.answers.set('POST v1/Scorm/InitializeUser', [{ communicationid: 5, lesson_status: 'incomplete' }]);
  const course = { type, launchURL: '/courses/7', courseStartFile: 'a.html' };
  launch({ ...course, pathId, isLaunchInNewWindow: false });
  await vi.advanceTimersByTimeAsync(0);
  expect(TestBed.inject(InPagePlay).courseURL()).toContain(address);
});

it('opens documents and links where they can be seen, and calls them done', async () => {
  launch({ type: 'Single File Course', launchURL: 'a.example/rota & rest.docx' });
  launch({ type: 'Direct Linked Course', launchURL: 'a.example/guide' });
  const { host } = launch({ type: 'Single File Course', launchURL: 'a.example/plan.pdf' });
  await vi.advanceTimersByTimeAsync(1000);
  expect(windows.shown).toEqual([
    'https://a.example/guide',
    `${environment.documentViewerUrl}/viewer?url=https%3A%2F%2Fa.example%2Frota%2520%26%2520rest.docx`,
  ]);
  expect(host.shownPdf).toBe('https://a.example/plan.pdf');
  expect(reported()).toEqual(['Completed', 'Completed', 'Completed']);
  expect(refreshes).toBe(3);
});

it('hands out a file that nothing here can show, and opens no window while the server is away', async () => {
  launch({ type: 'Single File Course', launchURL: 'a.example/plans.zip' });
  await vi.advanceTimersByTimeAsync(1000);
  vi.stubGlobal('fetch', async () => ({ ok: false }));
  launch({ id: 8, type: 'SCORM Course', launchURL: '/courses/8' });
  await vi.advanceTimersByTimeAsync(1000);
  expect([reported(), windows.shown.length, said]).toEqual([['Completed'], 1, ['COURSEDIDNOTSTART']]);
});

it('calls a document done once the server listens again, though she has signed out meanwhile', async () => {
  const signIn = (userCode: string) => TestBed.inject(EncryptedStorage).set(enAppSession.UserCode, userCode);
  server.answers.set('POST v1/courses/Status', () => {
    signIn('');
    throw new Error('The server is busy');
  });
  launch({ type: 'Single File Course', launchURL: 'a.example/plan.pdf' });
  await vi.advanceTimersByTimeAsync(1000);
  signIn('nadia');
  server.answers.set('POST v1/courses/Status', true);
  await TestBed.inject(PendingAttempts).sendAttempts();
  await TestBed.inject(PendingAttempts).sendAttempts();
  expect(reported()).toEqual(['Completed', 'Completed']);
});

it.each(['Single File Course', 'Direct Linked Course'])(
  'reports no "%s" that the browser blocked',
  async (type) => {
    windows.isBlocking = true;
    launch({ type, launchURL: 'a.example/a.png' });
    await vi.advanceTimersByTimeAsync(2000);
    expect([said, reported()]).toEqual([['COURSEWINDOWBLOCKED'], []]);
  },
);

it('takes a double click for one, and opens nothing on the web without a connection', async () => {
  const item = { type: 'Direct Linked Course', launchURL: 'a.example/guide' };
  const { host } = launch(item);
  TestBed.inject(CourseLaunch).launchCourse({ id: 7, ...item }, host);
  await vi.advanceTimersByTimeAsync(1000);
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  TestBed.inject(CourseLaunch).launchCourse({ id: 7, ...item }, host);
  vi.restoreAllMocks();
  expect([windows.shown.length, said]).toEqual([1, ['Please_check_internet_connectivity']]);
});

it('opens a course again for a learner who has closed it at once', async () => {
  const { host, item } = launch({ type: 'SCORM Course', launchURL: '/courses/7', courseStartFile: 'a.html' });
  await vi.advanceTimersByTimeAsync(100);
  windows.close();
  await vi.advanceTimersByTimeAsync(100);
  TestBed.inject(CourseLaunch).launchCourse(item, host);
  await vi.advanceTimersByTimeAsync(100);
  expect(windows.shown).toHaveLength(2);
});

it('opens nothing for a screen that has gone', async () => {
  const { host } = launch({ type: 'Video Course', launchURL: `${filmHost}1` });
  TestBed.inject(CourseLaunch).release(host);
  await vi.advanceTimersByTimeAsync(2000);
  expect([windows.shown, reported()]).toEqual([[], []]);
});

it('reports how far a film got on a phone whose app was ended in it', async () => {
  const watch = async (id: number) => {
    const { _commonService } = TestBed.inject(AppBase);
    for (const answer of ['isMobile', 'isOnLine'] as const)
      vi.spyOn(_commonService, answer).mockReturnValue(true);
    launch({ id, type: 'Video Course', launchURL: `${filmHost}${id}` });
    await vi.advanceTimersByTimeAsync(1000);
  };
  windows.stored = { CurrentSessionTime: '00:03:00', TotalAccessTime: '00:30:00' };
  await watch(7);
  configure();
  await watch(8);
  expect(server.bodies('POST v1/courses/Status')).toMatchObject([
    { CourseID: 7, Course_Status: 'InProgress', CurrentSessionTime: '00:03:00', TotalAccessTime: '00:30:00' },
  ]);
});

it('brings the results of two courses to a server that refuses for a while', async () => {
  const isLeft = (communicationid: number) =>
    localStorage.setItem(
      'UserKeyValues',
      JSON.stringify({ communicationid, courseID: 7, userCode: 'nadia' }),
    );
  let host: LaunchHost | undefined;
  for (const attempt of [31, 32, undefined]) {
    host = launch({ type: 'SCORM Course', launchURL: '/courses/7' }).host;
    await vi.advanceTimersByTimeAsync(0);
    if (attempt) isLeft(attempt);
    windows.close();
    await vi.advanceTimersByTimeAsync(0);
  }
  // The third visit has sent everything itself.
  expect(said.filter((text) => text === 'PROGRESSWAITS')).toHaveLength(2);
  const refused = server.bodies('POST v1/Scorm/UserKeyValues').length;
  TestBed.runInInjectionContext(() => refreshOnNews(() => host!.refresh()));
  const before = refreshes;
  server.answers.set('POST v1/Scorm/InitializeUser', []).set('POST v1/Scorm/UserKeyValues', true);
  await vi.advanceTimersByTimeAsync(30_000);
  expect(server.bodies('POST v1/Scorm/UserKeyValues').slice(refused)).toMatchObject([
    { communicationid: 31 },
    { communicationid: 32 },
  ]);
  expect([said, refreshes]).toEqual([[], before + 1]);
});

it('goes on in the page where the learner stopped, though the server refused to hear of it', async () => {
  const owner = { domainid: '', userCode: 'nadia', courseID: '7' };
  const left = { ...owner, communicationid: 31, obj: { 'cmi.core.lesson_location': 'slide 7' } };
  localStorage.setItem('UserKeyValues', JSON.stringify(left));
  const opened = { communicationid: 32, lesson_status: 'incomplete', lesson_location: 'slide 1', raw: '' };
  server.answers.set('POST v1/Scorm/InitializeUser', [opened]);
  launch({ type: 'SCORM Course', launchURL: '/courses/7', isLaunchInNewWindow: false });
  await vi.advanceTimersByTimeAsync(0);
  const { API } = window as unknown as { API: { LMSGetValue(name: string): string } };
  expect(API.LMSGetValue('cmi.core.lesson_location')).toBe('slide 7');
  TestBed.inject(InPagePlay).unloadCoursefromModalWindow();
  await vi.advanceTimersByTimeAsync(0);
});

it('keeps the attempts at two courses apart that are played in the page', async () => {
  const api = () => (window as unknown as { API: Record<string, (...values: string[]) => string> }).API;
  const play = async (communicationid: number, lesson_status: string) => {
    server.answers.set('POST v1/Scorm/InitializeUser', [{ communicationid, lesson_status, raw: '' }]);
    launch({ type: 'SCORM Course', launchURL: '/courses/7', isLaunchInNewWindow: false });
    await vi.advanceTimersByTimeAsync(0);
    expect(TestBed.inject(InPagePlay).courseURL()).toContain('/courses/7/');
  };
  const leave = async () => {
    api()['LMSFinish']('');
    TestBed.inject(InPagePlay).unloadCoursefromModalWindow();
    await vi.advanceTimersByTimeAsync(0);
  };
  server.answers.set('POST v1/Scorm/UserKeyValues', true);

  await play(31, 'not attempted');
  const { LMSSetValue } = api();
  LMSSetValue('cmi.core.lesson_status', 'completed');
  LMSSetValue('cmi.core.lesson_status', 'incomplete');
  LMSSetValue('cmi.interactions.0.id', 'q1');
  await leave();
  await play(32, 'not attempted');
  api()['LMSSetValue']('cmi.core.lesson_status', 'incomplete');
  await leave();

  const records = server.bodies('POST v1/Scorm/UserKeyValues') as { obj: Record<string, string> }[];
  expect(records.at(-1)).toMatchObject({
    communicationid: 32,
    obj: { 'cmi.core.lesson_status': 'incomplete' },
  });
  expect(records.at(-1)?.obj).not.toHaveProperty(['cmi.interactions.0.id']);
  expect(records.at(-2)).toMatchObject({
    communicationid: 31,
    obj: { 'cmi.core.lesson_status': 'completed', 'cmi.interactions.0.id': 'q1' },
  });
  expect(api()).toBeUndefined();
});
