import { HttpErrorResponse } from '@angular/common/http';
import { createEnvironmentInjector, EnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { provideDevice } from '../../../device';
import { LoggingService } from '../../appservices/logging/loggingservice';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { CommonService } from '../../common/common';
import { EncryptedStorage } from '../../encryptedstorage/encryptedstorage';
import type { ErrorMailRequest } from '../courses/requests';
import { CourseServer } from '../testing';
import { LateWork } from '../latework';
import { withText } from './answers';
import { ASSESSMENT_KEY, AssessmentSharedDataService } from './assessmentshareddata';
import { AttemptStore } from './attemptstore';
import { LateSubmissions } from './latesubmissions';
import type { AssessmentStatusRequest, AssessmentUserActivity, Quiz, QuizConfig } from './quiz';
import { QuizAttempt } from './quizattempt';
import { QuizLog } from './quizlog';

const STATUS = 'POST v1/assessment/Status';
const TRACK = 'POST v1/assessment/UserAttemptTrack';
const MAIL = 'POST Admin/Logging/sendException';
const ASK = 'GET v2/Shared/ObjectLastActionDetails';
const ID = 911;
const ofPage = [AssessmentSharedDataService, AttemptStore, QuizAttempt, QuizLog];
let server: CourseServer;
/** As the development server tells it. */
let status: string;
let isRunning: boolean;

function useBrowser() {
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [
      provideRouter([]),
      provideTranslateService(),
      provideDevice(),
      server.provider,
      { provide: LoggingService, useValue: { setEventlog() {} } },
      ofPage,
    ],
  });
  const store = TestBed.inject(EncryptedStorage);
  store.set(enAppSession.domainID, '41');
  store.set(enAppSession.UserCode, 'nadia.ferreira');
  store.set(enAppSession.UserAccountID, '5101');
}

/** Opens the page anew: what lies in the browser and on the server stays. */
function openPage() {
  useBrowser();
  TestBed.inject(QuizLog).assessmentID = ID;
  const attempts = TestBed.inject(AttemptStore);
  return { attempt: TestBed.inject(QuizAttempt), find: () => attempts.find(ID) };
}

const quizOf = (config: QuizConfig): Quiz => ({
  id: ID,
  config: { showClock: true, displayResultType: 'Immediate', ...config },
  questions: [1, 2, 3].map((id) => ({
    id,
    questionTypeId: 3,
    Question_time: id * 4,
    options: [{ id: id * 10 }],
  })),
});
function typed(attempt: QuizAttempt, text: string, index = attempt.index()): void {
  const question = attempt.quiz().questions[index];
  attempt.answer(withText(question, question.options[0].id, text, text.length));
}
const submissions = () => server.bodies(STATUS) as AssessmentStatusRequest[];
const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

beforeEach(() => {
  vi.useFakeTimers();
  server = new CourseServer();
  let activity: unknown;
  status = 'Not Started';
  isRunning = false;
  server.answers.set('POST v1/assessment/Attempts', () => {
    if (!TestBed.inject(CommonService).isOnLine()) throw new HttpErrorResponse({ status: 0 });
    isRunning = true;
    activity = undefined;
    return { message: 'Success' };
  });
  server.answers.set('POST v1/assessment/UserActivity', (_: URL, body: unknown) => (activity = body) && 'ok');
  server.answers.set('GET v1/assessment/UserActivity', () => activity);
  server.answers.set(ASK, () => [
    { ObjectStatus: status, ObjectExtraDetails: activity && isRunning ? 'Resume Available' : '-' },
  ]);
  for (const call of [TRACK, MAIL]) server.answers.set(call, 'ok');
  server.answers.set(STATUS, () => {
    isRunning = false;
    status = 'Failed';
  });
});

it('hands in what was typed in the last second, once', async () => {
  const { attempt } = openPage();
  attempt.start(quizOf({ TimeBaseAssessment: 'no', duration: 1 }));
  await wait(60.9);
  expect(attempt.left()).toBe(1);
  typed(attempt, 'lid on');
  await wait(10);
  typed(attempt, 'too late');
  await Promise.all([attempt.submit(), attempt.submit()]);
  expect(submissions()).toMatchObject([{ answers: [{ questionId: 1 }], totalDuration: '00:01:00' }]);
  expect(attempt.quiz().questions[0].options[0].otherValue).toBe('lid on');
  expect([attempt.isSubmitted(), server.bodies(TRACK).length]).toEqual([true, 1]);
});

it('gives each question its own time, and adds up what was used', async () => {
  const { attempt } = openPage();
  attempt.start(quizOf({ TimeBaseAssessment: 'question level', assessmentQuestiontime: 6 }));
  const places: number[] = [];
  // The first question's own 4 seconds stand for none.
  for (const seconds of [6.9, 0.2, 8.8, 0.2]) {
    await wait(seconds);
    places.push(attempt.index());
  }
  expect(places).toEqual([0, 1, 1, 2]);
  await wait(14);
  expect(submissions()).toMatchObject([{ totalDuration: '00:00:26' }]);
});

it('keeps the answers while the server fails, and hands in the same ones when it is back', async () => {
  const { attempt } = openPage();
  server.answers.delete(STATUS);
  attempt.start(quizOf({ showClock: false }));
  typed(attempt, 'lid on');
  const submission = attempt.submit();
  expect(attempt.submit()).toBe(submission);
  await wait(4);
  expect([await submission, attempt.notice(), attempt.isClosed()]).toEqual([false, 'NOTSUBMITTEDYET', true]);
  typed(attempt, 'water');
  server.answers.set(STATUS, 'ok');
  window.dispatchEvent(new Event('online'));
  await wait(4);
  expect(attempt.isSubmitted()).toBe(true);
  const [first, second] = submissions();
  expect(second).toBe(first);
});

it('goes on in another page where the learner stopped, with the time that was left', async () => {
  const before = openPage();
  before.attempt.start(quizOf({ TimeBaseAssessment: 'no', duration: 10 }));
  before.attempt.goTo(1);
  await wait(61);
  server.answers.delete('POST v1/assessment/UserActivity');
  typed(before.attempt, 'closed');
  window.dispatchEvent(new Event('pagehide'));

  const after = openPage();
  const found = (await after.find()) as AssessmentUserActivity;
  after.attempt.start(found.quiz, found);
  expect([after.attempt.index(), after.attempt.left()]).toEqual([1, 540]);
  expect(after.attempt.quiz().questions[1].options[0].otherValue).toBe('closed');
  await wait(1);
  expect(server.bodies('POST v1/assessment/Attempts')).toHaveLength(1);

  // Handed in from another browser, it is no longer offered here.
  server.answers.set(ASK, [{ ObjectExtraDetails: '-' }]);
  expect(await openPage().find()).toBeUndefined();
});

it('goes on without the server, and hands in at once when the time was up meanwhile', async () => {
  const before = openPage();
  server.answers.clear();
  before.attempt.start(quizOf({ TimeBaseAssessment: 'no', duration: 1 }));
  typed(before.attempt, 'lid on');
  await wait(70);
  expect(before.attempt.isSubmitted()).toBe(false);

  const after = openPage();
  const found = (await after.find()) as AssessmentUserActivity;
  server.answers.set(STATUS, 'ok');
  after.attempt.start(found.quiz, found);
  await wait(4);
  expect([after.attempt.isSubmitted(), await after.find()]).toEqual([true, undefined]);
});

it('leaves an attempt to the tab in which the learner went on', async () => {
  const { attempt } = openPage();
  attempt.start(quizOf({ showClock: false }));
  typed(attempt, 'lid on');
  attempt.goTo(1);
  await wait(1);

  const other = openPage();
  const found = (await other.find()) as AssessmentUserActivity;
  other.attempt.start(found.quiz, found);
  expect([await attempt.submit(), attempt.gone(), submissions()]).toEqual([false, 'elsewhere', []]);
  const submission = other.attempt.submit();
  await wait(1);
  expect([await submission, submissions()[0].answers.length]).toEqual([true, 1]);
});

it('waits for a slow count, and sends what was typed where the server refused to keep it', async () => {
  const { attempt } = openPage();
  const late = new Promise((answer) => setTimeout(() => answer({ message: 'Success' }), 20_000));
  server.answers.set('POST v1/assessment/Attempts', () => late);
  server.answers.delete('POST v1/assessment/UserActivity');
  attempt.start(quizOf({ showClock: false }));
  typed(attempt, 'lid on');
  void attempt.submit();
  await wait(19);
  expect(submissions()).toEqual([]);
  await wait(5);
  expect(submissions()).toMatchObject([{ answers: [{ option: [{ otherValue: 'lid on' }] }] }]);
});

it('sends nothing after the submission, though the line is slow', async () => {
  const before = openPage();
  before.attempt.start(quizOf({ showClock: false }));
  await wait(1);
  const after = openPage();
  const found = (await after.find())!;
  for (const call of [ASK, STATUS]) {
    const answer = server.answers.get(call) as () => unknown;
    server.answers.set(call, () => new Promise((tell) => setTimeout(() => tell(answer()), 4000)));
  }
  after.attempt.start(found.quiz, found);
  void after.attempt.submit();
  await wait(10);
  expect(after.attempt.isSubmitted()).toBe(true);
  expect(server.calls.at(-1)!.name).toBe(STATUS);
});

it('goes on when the server says late that it had no answers yet', async () => {
  const { attempt } = openPage();
  status = 'Failed'; // an earlier one
  const answer = server.answers.get(ASK) as () => unknown;
  server.answers.set(ASK, () => {
    server.answers.set(ASK, answer);
    const early = answer();
    return new Promise((tell) => setTimeout(() => tell(early), 5000));
  });
  attempt.start(quizOf({ showClock: false }));
  attempt.goTo(1);
  await wait(6);
  expect(attempt.gone()).toBeUndefined();
});

it('mails the log after many failures in a row, or when answers are at stake', async () => {
  const { attempt } = openPage();
  server.answers.delete(TRACK);
  attempt.start({ ...quizOf({ showClock: false }), name: '<b>Fire</b>' });
  const mails = () => server.bodies(MAIL) as ErrorMailRequest[];
  for (let n = 0; n < 6; n++) attempt.goTo(1);
  await wait(1);
  expect(mails()).toHaveLength(0);
  attempt.goTo(1);
  await wait(1);
  expect(mails()).toHaveLength(1);
  expect(mails()[0].messageDescription).toContain('Assessment Name = &lt;b&gt;Fire&lt;/b&gt;<br>');
  expect(mails()[0].messageDescription.match(/"OnNextSubmitIndex"/g)).toHaveLength(7);
  expect(localStorage.getItem('assess_log_Data')).toBe(`{"${ID}":[]}`);

  server.answers.delete(STATUS);
  void attempt.submit();
  await wait(4);
  expect(mails()[1].domainAbbrevation).toContain('Error_Assessment_Quiz_Submit_Failed');
});

it('asks four times to have an attempt counted, and goes on without', async () => {
  const { attempt } = openPage();
  server.answers.set('POST v1/assessment/Attempts', { message: 'Busy' });
  attempt.start(quizOf({}));
  await wait(1);
  expect(server.bodies('POST v1/assessment/Attempts')).toHaveLength(4);
  expect([attempt.notice(), attempt.isClosed()]).toEqual(['TECHNICALISSUES', false]);
  // What is saved now would count for the attempt before.
  typed(attempt, 'lid on');
  attempt.goTo(1);
  await wait(15);
  expect(server.bodies('POST v1/assessment/UserActivity')).toEqual([]);
});

it('hands in without a connection as soon as there is one, once, also after a reload', async () => {
  const { attempt } = openPage();
  const isOnLine = vi.spyOn(CommonService.prototype, 'isOnLine').mockReturnValue(false);
  attempt.start(quizOf({ showClock: false }));
  await wait(1);
  expect(attempt.notice()).toBe('PROGRESSWAITS');
  typed(attempt, 'lid on');
  expect([await attempt.submit(), attempt.notice()]).toEqual([false, 'NOINTERNETCONNETION']);
  expect([server.bodies(TRACK), submissions()]).toEqual([[], []]);

  isOnLine.mockRestore();
  // The answer is slow, and the learner impatient.
  server.answers.set(STATUS, () => new Promise(() => undefined));
  window.dispatchEvent(new Event('online'));
  await wait(4);
  const after = openPage();
  const found = (await after.find())!;
  server.answers.set(STATUS, 'ok');
  after.attempt.start(found.quiz, found);
  await wait(4);
  expect(after.attempt.isSubmitted()).toBe(true);
  const [first, second] = submissions();
  expect([first.answers.length, second]).toEqual([1, first]);
});

it('hands in later what was closed without a connection, and tells support that the server refuses it', async () => {
  const { attempt } = openPage();
  const isOnLine = vi.spyOn(CommonService.prototype, 'isOnLine').mockReturnValue(false);
  attempt.start(quizOf({ showClock: false }));
  typed(attempt, 'lid on');
  await attempt.submit();
  isOnLine.mockRestore();
  useBrowser();
  // The organisation changes the codes of its learners.
  TestBed.inject(EncryptedStorage).set(enAppSession.UserCode, 'nadia@harbour.example');
  TestBed.inject(LateSubmissions);
  server.answers.set(STATUS, () => {
    throw new HttpErrorResponse({ status: 404 });
  });
  await TestBed.inject(LateWork).send();
  expect(server.bodies(MAIL)).toMatchObject([{ subject: 'A result is refused' }]);
  server.answers.set(STATUS, 'ok');
  await wait(100);
  const [refused, taken, ...more] = submissions();
  expect([refused, more]).toEqual([taken, []]);
  expect(taken).toMatchObject({ answers: [{ option: [{ otherValue: 'lid on' }] }] });
});

it('keeps the attempt of a learner while somebody else is signed in', async () => {
  const { attempt } = openPage();
  attempt.start(quizOf({ showClock: false }));
  await wait(1);
  const store = TestBed.inject(EncryptedStorage);
  store.set(enAppSession.UserCode, '5101'); // the number of the other's account
  store.set(enAppSession.UserAccountID, '5102');
  server.answers.set(ASK, [{ ObjectExtraDetails: '-' }]);
  document.dispatchEvent(new Event('visibilitychange'));
  await wait(1);
  expect(attempt.gone()).toBeUndefined();
});

it('stops at once when no attempts are left', async () => {
  const { attempt, find } = openPage();
  server.answers.set('POST v1/assessment/Attempts', { message: 'Locked' });
  attempt.start(quizOf({}));
  await wait(1);
  expect([attempt.gone(), await find()]).toEqual(['locked', undefined]);
  expect(server.bodies('POST v1/assessment/Attempts')).toHaveLength(1);
});

describe('with a phone and a desk', () => {
  const KEY = 'assess_Activity_Data';
  const SAVE = 'POST v1/assessment/UserActivity';
  type Save = (call: undefined, body: unknown) => unknown;

  /** It has a storage of its own, and one page. */
  class Device {
    private readonly name: string;
    private isOnLine = true;
    private stored = '{}';
    private isFull = false;
    private page?: EnvironmentInjector;

    constructor(name: string) {
      this.name = name;
    }

    private get attempt(): QuizAttempt {
      return this.page!.get(QuizAttempt);
    }

    /** Whose answers the learner has before her, or why there are none. */
    get shown(): string {
      const texts = this.attempt.quiz().questions.map(({ options }) => options[0].otherValue ?? '-');
      return this.attempt.gone() ?? (this.attempt.isSubmitted() ? 'submitted' : texts.join(' '));
    }

    async does(what: string): Promise<void> {
      localStorage.setItem(KEY, this.stored);
      vi.spyOn(CommonService.prototype, 'isOnLine').mockImplementation(() => this.isOnLine);
      const [, question, next] = /^answers (\d)( and goes on)?$/.exec(what) ?? [];
      if (question) typed(this.attempt, this.name, Number(question) - 1);
      else await this.actions[what]();
      if (next) this.attempt.goTo(0);
      await wait(15); // nothing is left to do for its timers
      if (!this.isFull) this.stored = localStorage.getItem(KEY)!;
    }

    private readonly actions: Record<string, () => unknown> = {
      opens: () => this.open(true),
      'begins anew': () => this.open(false),
      closes: () => this.page!.destroy(),
      submits: () => void this.attempt.submit(),
      'runs out of time': () => wait(600),
      'is off line': () => (this.isOnLine = false),
      'is on line': () => (this.isOnLine = true),
      'has no more room': () => (this.isFull = true),
      'is set back': () => (isRunning = false),
      'opens another page': () => {
        TestBed.inject(LateSubmissions);
        void TestBed.inject(LateWork).send();
      },
      'hears no answers': () => {
        const save = server.answers.get(SAVE) as Save;
        server.answers.set(SAVE, (_: unknown, body: unknown) => {
          save(undefined, body);
          throw new Error('The connection was lost');
        });
      },
      'asks in vain': () => {
        const answer = server.answers.get(ASK);
        server.answers.set(ASK, () => {
          server.answers.set(ASK, answer);
          throw new Error('The connection was lost');
        });
      },
      /** They know no marks. */
      'saves as older apps do': () => {
        const storage = TestBed.inject(EncryptedStorage);
        const { activityjson } = server.bodies(SAVE).at(-1) as { activityjson: string };
        const text = storage.clientServerDecrypt(activityjson, ASSESSMENT_KEY);
        const { pager, quiz, durationRemain } = JSON.parse(text) as AssessmentUserActivity;
        const old = JSON.stringify({ pager, quiz, durationRemain });
        (server.answers.get(SAVE) as Save)(undefined, {
          activityjson: storage.clientServerEncrypt(old, ASSESSMENT_KEY),
        });
      },
    };

    private async open(isGoingOn: boolean): Promise<void> {
      this.page = createEnvironmentInjector(ofPage, TestBed.inject(EnvironmentInjector));
      const found = isGoingOn ? await this.page.get(AttemptStore).find(ID) : undefined;
      const quiz = quizOf({ TimeBaseAssessment: 'no', duration: 10 });
      this.attempt.start(found?.quiz ?? quiz, found);
    }
  }

  const OFF_LINE = 'phone opens, phone answers 1, phone is off line, phone answers 2';
  it.each([
    // What is being written is work like any other.
    ['phone opens, phone answers 1, desk opens', 'phone - -', 0],
    ['desk opens, desk answers 1, phone opens, phone answers 1, desk opens', 'phone - -', 0],
    // One place goes on, and the other stops. What was done there meanwhile is not lost.
    ['desk opens, phone opens, phone answers 1, desk answers 2', 'elsewhere', 0],
    ['desk opens, phone opens, phone answers 1, desk answers 2, desk opens', 'phone desk -', 0],
    ['desk opens, phone opens, desk answers 2 and goes on, desk opens', '- desk -', 0],
    ['desk opens, phone opens, phone answers 1, desk asks in vain, desk opens', 'elsewhere', 0],
    [
      'desk opens, phone opens, phone answers 1, desk asks in vain, desk asks in vain, desk opens, desk answers 2, desk opens',
      'phone desk -',
      0,
    ],
    [
      'desk opens, phone opens, phone answers 1, phone saves as older apps do, desk answers 2',
      'elsewhere',
      0,
    ],
    ['desk opens, phone opens, phone hears no answers, phone answers 1, phone answers 2', 'phone phone -', 0],
    // An older app began it.
    [
      'phone opens, phone answers 1, phone saves as older apps do, desk opens, desk answers 2, phone opens',
      'phone desk -',
      0,
    ],
    // What the browser has may be older than what it has sent.
    ['desk opens, desk answers 1, desk has no more room, desk answers 2, desk opens', 'desk desk -', 0],
    // Who only looks at an attempt changes nothing.
    [`${OFF_LINE}, phone closes, desk opens, phone is on line, phone opens`, 'phone phone -', 0],
    [
      `${OFF_LINE}, phone closes, desk opens, desk answers 3, phone is on line, phone opens`,
      'phone phone desk',
      0,
    ],
    // Without a connection she has begun twice. The server knows of one, and that one goes on.
    [
      'phone is off line, phone begins anew, desk begins anew, desk answers 1, phone is on line, phone submits',
      'elsewhere',
      0,
    ],
    // The training desk sets a test back that hangs: that is no reason to take the answers from her.
    ['phone opens, phone answers 1, phone is set back, phone answers 2', 'phone phone -', 0],
    ['phone opens, phone answers 1, phone is set back, phone opens, phone answers 2', 'phone phone -', 0],
    // It is handed in once, and by herself.
    ['desk opens, phone opens, phone submits, desk submits', 'handed in', 1],
    ['desk opens, phone opens, phone answers 1, desk runs out of time', 'elsewhere', 0],
    [`${OFF_LINE}, phone submits, desk opens, phone is on line, phone submits`, 'submitted', 1],
    [`${OFF_LINE}, phone runs out of time, desk opens, phone is on line, phone submits`, 'elsewhere', 0],
    // Another attempt is not the one that was handed in.
    [`${OFF_LINE}, phone submits, desk begins anew, phone is on line, phone submits`, 'elsewhere', 0],
    [
      `${OFF_LINE}, phone submits, phone closes, desk begins anew, phone is on line, phone opens another page, desk answers 3`,
      '- - desk',
      0,
    ],
    [
      'phone is off line, phone begins anew, phone submits, desk begins anew, phone is on line, phone submits',
      'elsewhere',
      0,
    ],
    // Nor does it take the place of that one: the server gets both.
    [
      `${OFF_LINE}, phone submits, desk begins anew, desk submits, phone is on line, phone submits`,
      'submitted',
      2,
    ],
    [`${OFF_LINE}, phone submits, desk opens, desk submits, phone is on line, phone submits`, 'submitted', 2],
    [
      `${OFF_LINE}, phone submits, phone closes, desk begins anew, desk answers 3, phone is on line, phone opens, phone submits, phone opens another page`,
      'submitted',
      2,
    ],
  ])('%s: %s', async (story, shown, submitted) => {
    useBrowser();
    const devices = { phone: new Device('phone'), desk: new Device('desk') };
    let device = devices.phone;
    for (const step of story.split(', ')) {
      const [name, ...what] = step.split(' ');
      device = devices[name as keyof typeof devices];
      await device.does(what.join(' '));
    }
    expect([device.shown, submissions().length]).toEqual([shown, submitted]);
  });
});
