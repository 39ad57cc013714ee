import { type Provider, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { EMPTY, of } from 'rxjs';
import { provideTranslateService } from '@ngx-translate/core';
import { provideDevice } from '../../../../../device';
import { LoggingService } from '../../../../appservices/logging/loggingservice';
import { ModalService } from '../../../../appservices/modal';
import { NavigationService } from '../../../../appservices/navigation';
import { enAppSession } from '../../../../appsessionobjects/enappsession';
import { CommonService } from '../../../../common/common';
import { EncryptedStorage } from '../../../../encryptedstorage/encryptedstorage';
import { GlobalErrorHandler } from '../../../../errorhandler/globalerrorhandler';
import { PaymentService } from '../../../../learning/cart/payment';
import type { DomainSetting } from '../../../../model/domain';
import { CourseLaunch } from '../../../../learning/launch/courselaunch';
import type { LaunchHost } from '../../../../learning/launch/launchitem';
import { PendingAttempts } from '../../../../learning/launch/pendingattempts';
import { CourseLists } from '../services/courselists';
import { VorodeSharedDataService } from '../../../../learning/courses/vorodeshareddata';
import { CourseDetailsComponent } from './coursedetails';
import { CourseServer } from '../../../../learning/testing';

let server: CourseServer;
let launched: LaunchHost[];
let said: string[];
let settings: Partial<DomainSetting>[][];

const courseRow = (id: number, fields: object = {}) => ({
  id,
  topicId: 3,
  name: `Course ${id}`,
  courseStartDate: '12/05/2026',
  courseStatus: 'In Progress',
  ...fields,
});
const details = (fields: object = {}) => ({
  topics: [],
  courses: [courseRow(301, fields)],
  competency: [],
});
const step = (LP_STEP_NO: number, course: number, status: string) => ({
  REF_LP_ID: 21,
  LP_STEP: 'VORODEING',
  LP_STEP_NO,
  CONDITION: 'COMPLETED',
  LP_COURSEID: course,
  LP_CATEGORYID: 3,
  StepDetails: JSON.stringify([{ CourseID: course, Course_Name: `Course ${course}`, Course_Status: status }]),
});

/** Opens course 301 of topic 3. */
async function open(from = '/', ...providers: Provider[]) {
  TestBed.configureTestingModule({
    providers: [
      provideRouter([
        {
          path: 'b2b',
          children: [
            { path: 'vorode/:topicID/:courseID', component: CourseDetailsComponent },
            { path: '**', children: [] },
          ],
        },
      ]),
      provideTranslateService(),
      provideDevice(),
      server.provider,
      VorodeSharedDataService,
      CourseLists,
      { provide: PendingAttempts, useValue: { arrived: EMPTY, asLeft: (course: unknown) => course } },
      { provide: GlobalErrorHandler, useValue: { logError() {} } },
      {
        provide: LoggingService,
        useValue: { setEventlog() {}, savePageSession() {}, SendActivityData() {} },
      },
      {
        provide: CourseLaunch,
        useValue: {
          launchCourse: (_: unknown, host: LaunchHost) => launched.push(host),
          release() {},
          follow() {},
          asLeft: (course: unknown) => course,
          inPage: { course: () => undefined, courseURL: signal(''), unloadCoursefromModalWindow() {} },
        },
      },
      providers,
    ],
  });
  const store = TestBed.inject(EncryptedStorage);
  store.set(enAppSession.DomainObject, JSON.stringify(settings));
  store.set(enAppSession.domainID, '41');
  store.set(enAppSession.domainUrl, 'https://harbour.example/');
  store.set(enAppSession.full_name, 'Nadia Ferreira');
  store.set(enAppSession.hasLoggedIn, 'true');
  TestBed.inject(ModalService)
    .getMessage()
    .subscribe(({ text }) => said.push(String(text)));
  TestBed.inject(NavigationService);
  const harness = await RouterTestingHarness.create(from);
  const screen = await harness.navigateByUrl(
    `/b2b/vorode/${store.encrypt(3)}/${store.encrypt(301)}`,
    CourseDetailsComponent,
  );
  const page = harness.routeNativeElement?.parentElement as HTMLElement;
  return { screen, harness, page };
}

const button = (page: HTMLElement, text: string) =>
  [...page.querySelectorAll('button')].find((one) => one.textContent?.includes(text)) as HTMLButtonElement;

beforeEach(() => {
  launched = [];
  said = [];
  settings = [];
  server = new CourseServer();
  server.answers.set('GET v1/courses/Details', details());
  server.answers.set('GET v1/Home/Related', []);
  server.answers.set('GET v1/LearningPath/Assigned', []);
});

it('shows a refusal, a failure with a way on, and a course of which hardly anything is known', async () => {
  server.answers.set('GET v1/courses/Details', { courses: [] });
  const { page, screen } = await open();
  await vi.waitFor(() => expect(page.textContent).toContain('COURSENOTFORYOU'));

  server.answers.delete('GET v1/courses/Details');
  await screen.getCourseDetails();
  await vi.waitFor(() => expect(page.textContent).toContain('COURSEDIDNOTLOAD'));

  server.answers.set('GET v1/courses/Details', {
    courses: [{ id: 301, topicId: '3', courseStartDate: '-' }],
  });
  button(page, 'TRYAGAIN').click();
  await vi.waitFor(() => expect(page.querySelector('h1')?.textContent).toBe('COURSEWITHOUTNAME'));
  expect(page.textContent).not.toMatch(/undefined|NaN|null/);

  // Once there is something to see, a refresh that fails takes nothing away.
  server.answers.delete('GET v1/courses/Details');
  await screen.getCourseDetails();
  expect(page.querySelector('h1')).not.toBeNull();
});

it('has the certificate made once, and opens the next course of the path under its own address', async () => {
  server.answers.set('GET v1/LearningPath/Assigned', [
    { REF_LP_ID: 21, LearningPath_Name: 'First 90 days', percentage: 50 },
  ]);
  server.answers.set('GET v1/LearningPath/21', [step(1, 301, 'Completed'), step(2, 302, 'Not Started')]);
  server.answers.set(
    'GET v1/courses/Details',
    details({ LearningPathIDs: '20, 21', courseStatus: 'Completed', IsCertificate: true, Score: 90 }),
  );
  server.answers.set('POST Admin/V2/CertificateFile/CertificateUrl', '/c.pdf');
  const { page, screen } = await open();
  await vi.waitFor(() => expect(button(page, 'NEXTSTEP')).toBeTruthy());
  await screen.getCourseDetails();
  expect(server.bodies('POST Admin/V2/CertificateFile/CertificateUrl')).toMatchObject([
    { ModuleID: 301, ModuleScore: '90' },
  ]);

  button(page, 'NEXTSTEP').click();
  const router = TestBed.inject(Router);
  await vi.waitFor(() => expect(router.url).toMatch(/^\/b2b\/vorode\/courses\/.+\/details\//));
  const [token] = router.url.split('/').slice(-1);
  expect(TestBed.inject(EncryptedStorage).decrypt(decodeURIComponent(token))).toBe('302');
});

it('shows what a course has left behind as soon as it closes, and the test that it opens', async () => {
  const test = { Post_Assestment_ID: 902, PostAssessmentName: 'Final test' };
  server.answers.set('GET v1/courses/Details', details({ ...test, PostAssess_Availibility: 'Locked' }));
  const { page } = await open();
  await vi.waitFor(() => button(page, 'CONTINUECOURSE').click());
  server.answers.set('GET v2/Shared/ObjectLastActionDetails', [
    { ObjectStatus: 'Completed', ObjectScore: '80', ObjectTotalAccessTime: '00:12:00' },
  ]);
  server.answers.set('GET v1/courses/Details', details({ ...test, PostAssess_Availibility: 'Launch' }));
  await launched[0].refresh();
  await vi.waitFor(() => expect(page.querySelector('.chip')?.textContent).toContain('COMPLETED'));
  expect(page.querySelector('.facts')?.textContent).toMatch(/12 min.*80/);
  expect(button(page, 'TAKETEST')).toBeTruthy();
});

it('joins the learning path from which a course was opened before it launches the course, unless nobody can', async () => {
  localStorage.setItem('launchedFromLP', '33');
  server.answers.set('GET v1/courses/Details', details({ LearningPathIDs: '33', IsEnrolled: 'NO' }));
  const { page, screen } = await open();
  await vi.waitFor(() => expect(screen['path'].enrollForLearningPath()).toBe(true));

  button(page, 'JOINCOURSE').click();
  await vi.waitFor(() => expect(said).toEqual(['ENROLLFAILED']));
  expect(launched).toEqual([]);

  const isOnLine = vi.spyOn(TestBed.inject(CommonService), 'isOnLine').mockReturnValue(false);
  button(page, 'JOINCOURSE').click();
  await vi.waitFor(() => expect(launched).toHaveLength(1));
  isOnLine.mockRestore();

  server.answers.set('POST v1/Catalogue/Enroll', 'MODULEENROLLED');
  server.answers.set('GET v1/courses/Details', details({ LearningPathIDs: '33' }));
  button(page, 'JOINCOURSE').click();
  await vi.waitFor(() => expect(launched).toHaveLength(2));
  await vi.waitFor(() => expect(button(page, 'CONTINUECOURSE')).toBeTruthy());
  expect(server.bodies('POST v1/Catalogue/Enroll').at(-1)).toMatchObject({
    Module_ID: '33',
    ModuleType: 'LearningPath',
  });

  // A phone's list of paths may be older, and the server lets nobody in twice.
  server.answers.set('POST v1/Catalogue/Enroll', 'ENROLLATTEMPTSEXCEEDED');
  await vi.waitFor(() => expect(screen['path'].enrollForLearningPath()).toBe(true));
  button(page, 'CONTINUECOURSE').click();
  await vi.waitFor(() => expect(launched).toHaveLength(3));
});

it.each([
  ['/b2b/learningpath/details/x', '21'],
  ['/b2b/vorode/subtopic/a/courses/b?isLXPItemEnrolled=true', null],
])('coming from %s the learner is in learning path %s', async (from, path) => {
  localStorage.setItem('launchedFromLP', '21');
  await open(from);
  expect(localStorage.getItem('launchedFromLP')).toBe(path);
});

it('does not report a refused enrolment as success', async () => {
  server.answers.set('GET v1/courses/Details', details({ IsEnrolled: 'NO' }));
  server.answers.set('POST v1/Catalogue/Enroll', 'ENROLLATTEMPTSEXCEEDED');
  const { page } = await open();
  await vi.waitFor(() => button(page, 'JOINCOURSE').click());
  await vi.waitFor(() => expect(said).toEqual(['ENROLLATTEMPTSEXCEEDED']));
});

it('takes stars only once nothing is left to do', async () => {
  const { page, screen } = await open();
  const third = () => page.querySelectorAll<HTMLElement>('.star')[2];
  await vi.waitFor(() => third().click());
  expect(page.textContent).toContain('ISCOMPLETED');

  server.answers.set('GET v1/courses/Details', details({ courseStatus: 'Completed' }));
  server.answers.set('POST v1/FeedBack/Rating', []);
  await screen.getCourseDetails();
  await vi.waitFor(() => expect(button(page, 'OPENCOURSEAGAIN')).toBeTruthy());
  third().click();
  await vi.waitFor(() =>
    expect(server.bodies('POST v1/FeedBack/Rating')).toMatchObject([{ ModuleID: 301, OptionID: 3 }]),
  );
});

it('puts a course that has a price into the cart instead of joining it, or says that it could not', async () => {
  settings = [[{ SwitchKey: 'chkModules', SwitchValue: 'Shopping Cart' }]];
  server.answers.set('GET v1/courses/Details', details({ IsEnrolled: 'NO', price: 'EUR | 25' }));
  const dialog = vi.spyOn(HTMLDialogElement.prototype, 'showModal');
  let order = () => Promise.reject<string>(new Error('fail'));
  const payment = { getOrderID: () => order(), getOrderlist: () => of([]) };
  const { page } = await open('/', { provide: PaymentService, useValue: payment });
  const announced: string[] = [];
  TestBed.inject(CommonService).eventAnnouced$.subscribe((text) => announced.push(text));

  await vi.waitFor(() => button(page, 'ADDTOCART').click());
  expect(button(page, 'JOINCOURSE')).toBeUndefined();
  await vi.waitFor(() => expect(said).toEqual(['unable to add to Card']));
  order = () => Promise.resolve('HA-1');
  button(page, 'ADDTOCART').click();
  await vi.waitFor(() => expect(page.querySelector('app-coursecart')?.textContent).toContain('ADDEDTOCART'));
  expect([announced, dialog.mock.calls.length]).toEqual([['reset addtocart count'], 1]);
});
