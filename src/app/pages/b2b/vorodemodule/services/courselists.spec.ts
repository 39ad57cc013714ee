import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { type Observable, of, Subject, throwError } from 'rxjs';
import { AppBase } from '../../../../appbase';
import { CommonService } from '../../../../common/common';
import { NEWS } from '../../../../common/networkwatch';
import type { CoursePayload } from '../../../../learning/courses/course';
import { PendingAttempts } from '../../../../learning/launch/pendingattempts';
import { CourseFilters } from './coursefilters';
import { CourseLists } from './courselists';
import { OfflineVorodeSharedDataService } from '../../../../learning/offline/offlinevorodeshareddata';
import { PhoneUploads } from '../../../../learning/offline/phoneuploads';
import { VorodeSharedDataService } from '../../../../learning/courses/vorodeshareddata';

const course = (id: number) => ({ id, topicId: 3, courseStartDate: '12/05/2026' });
const list = (length: number, first = 1) => Array.from({ length }, (_, n) => course(first + n));
const reply = { topics: [{ Topic_ID: 3 }, { Topic_ID: 4 }], courses: list(2) };

let server: Record<'getVorodeData' | 'catalougeCourseList', (...call: unknown[]) => Observable<unknown>>;
let shared: { data?: CoursePayload };
let lists: CourseLists;
let announced: Subject<string>;
/** What the phone keeps; the client runs in a browser while there is nothing. */
let file: CoursePayload | undefined;

beforeEach(() => {
  file = undefined;
  announced = new Subject();
  server = { getVorodeData: () => of(reply), catalougeCourseList: () => of(null) };
  shared = Object.assign(server, { data: undefined });
  const base = {
    domainProtoCol: 'https://',
    domainId: '41',
    session: () => '41',
    _commonService: {
      isAppInitialized: () => Promise.resolve('41'),
      getQueryStringValue: (name: string) => new URLSearchParams(location.search).get(name),
      isMobile: () => !!file,
      isOnLine: () => true,
    },
    _globalErrorHandler: { logError: () => undefined },
  };
  TestBed.configureTestingModule({
    providers: [
      CourseLists,
      CourseFilters,
      {
        provide: OfflineVorodeSharedDataService,
        useValue: {
          list: () => Promise.resolve(file),
          getfirttimeVorodeData: () =>
            new Promise((tell) => setTimeout(() => tell({ ...reply, courses: list(2) }), 4000)),
        },
      },
      { provide: PhoneUploads, useValue: { waiting: () => Promise.resolve(1) } },
      { provide: AppBase, useValue: base },
      { provide: CommonService, useValue: { eventAnnouced$: announced } },
      { provide: PendingAttempts, useValue: { asLeft: (course: unknown) => course } },
      { provide: TranslateService, useValue: {} },
      { provide: VorodeSharedDataService, useValue: shared },
    ],
  });
  lists = TestBed.inject(CourseLists);
});

const ended = () => vi.waitFor(() => expect(lists.state()).not.toBe('loading'));

it.each([
  ['fails', () => throwError(() => new Error('No connection'))],
  ['answers nonsense', () => of({ Message: 'Maintenance' })],
  ['answers nothing', () => of(null)],
])('says so when the server %s, and loads when asked again', async (_, answer) => {
  const { getVorodeData } = server;
  server.getVorodeData = answer;
  lists.open();
  await ended();
  expect([lists.state(), shared.data]).toEqual(['failed', undefined]);

  server.getVorodeData = getVorodeData;
  lists.open();
  await ended();
  expect([lists.state(), shared.data?.courses.length]).toEqual(['ready', 2]);
});

it('keeps nothing for the next learner, not even what arrives late', async () => {
  const late = new Subject<unknown>();
  server.getVorodeData = () => late;
  lists.open();
  await vi.waitFor(() => expect(late.observed).toBe(true));
  history.replaceState(null, '', '/b2b/vorode/subtopic/x');
  lists.leave();
  expect(late.observed).toBe(true);
  history.replaceState(null, '', '/login?returnUrl=/b2b/vorode');
  lists.leave();
  late.next(reply);
  expect(shared.data).toBeUndefined();
});

it("asks for the learner's own courses after a look at what others are offered", async () => {
  const asked: unknown[] = [];
  server.getVorodeData = (...call) => (asked.push(call[2]), of(reply));
  for (const query of ['?isLXPItemEnrolled=false', '?isLXPItemEnrolled=false', '?', '?']) {
    history.replaceState(null, '', query);
    lists.open();
    await ended();
  }
  expect(asked).toEqual([false, true]);
});

it('asks anew when the learner takes the app up the next day', async () => {
  lists.open();
  await ended();
  server.getVorodeData = () => of({ ...reply, courses: list(3) });
  const turn = (hidden: boolean, at: string) => {
    vi.useFakeTimers({ now: Date.parse(at), toFake: ['Date'] });
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(hidden);
    document.dispatchEvent(new Event('visibilitychange'));
  };
  turn(true, '2027-01-04T18:30');
  turn(false, '2027-01-04T18:31');
  expect(lists.state()).toBe('ready');
  turn(true, '2027-01-04T18:32');
  turn(false, '2027-01-05T07:45');
  await vi.waitFor(() => expect(shared.data?.courses.length).toBe(3));
});

it('shows what a phone keeps for this learner while the server is slow, and then what it says', async () => {
  vi.useFakeTimers();
  file = { topics: [], courses: list(1) };
  lists.open();
  await vi.advanceTimersByTimeAsync(3000);
  await vi.waitFor(() => expect([lists.state(), lists.showSyncbtn()]).toEqual(['ready', true]));
  expect(shared.data?.courses).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(4000);
  expect(shared.data?.courses).toHaveLength(2);
});

it('adds further courses of the catalogue once, as they are now, and offers more only after a full page', async () => {
  const seen = [];
  for (const page of [list(50), list(50, 26), list(50, 26), list(49, 76), null]) {
    const courses = page?.map((one) => ({ ...one, name: `Reply ${seen.length}` }));
    server.catalougeCourseList = () => of({ courses });
    lists.openCatalogueTopic('3');
    await ended();
    const all = shared.data?.courses ?? [];
    seen.push([all.length, lists.isDataMore(), all.find(({ id }) => id === 26)?.name]);
  }
  expect(seen).toEqual([
    [50, true, 'Reply 0'],
    [75, true, 'Reply 1'],
    [75, false, 'Reply 2'],
    [124, false, 'Reply 2'],
    [124, false, 'Reply 2'],
  ]);
});

it('tells that a topic did not load, unless some of its courses are there', async () => {
  shared.data = { topics: [{ Topic_ID: 3 }], courses: [] };
  server.catalougeCourseList = () => throwError(() => new Error('No connection'));
  lists.openCatalogueTopic('3');
  await ended();
  expect([lists.stateOfTopic('3', 0), lists.stateOfTopic('3', 2)]).toEqual(['failed', 'ready']);
});

it('keeps the filters until the store is emptied, and survives a damaged record', () => {
  const filters = TestBed.inject(CourseFilters);
  filters.setFilterPassed('Completed', 'Equivalent Completed');
  filters.change({ expired_filter: false });
  const chosen = filters.choice();
  filters.restore();
  expect(filters.choice()).toEqual(chosen);
  expect(chosen).toMatchObject({
    isCompleted: true,
    equivalent: 'Equivalent Completed',
    expired_filter: false,
  });

  localStorage.setItem('vorode_save_filter_obj', 'cut off');
  filters.restore();
  expect(filters.choice()).toMatchObject({ isCompleted: false, expired_filter: true });
});

it('asks anew once the server has a result that had to wait', async () => {
  lists.open();
  await ended();
  server.getVorodeData = () => of({ ...reply, courses: list(3) });
  announced.next(NEWS);
  await vi.waitFor(() => expect(shared.data?.courses).toHaveLength(3));
});
