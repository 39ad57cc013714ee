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
import { withText } from './answers';
import { AssessmentSharedDataService } from './assessmentshareddata';
import { AttemptStore } from './attemptstore';
import { LateSubmissions } from './latesubmissions';
import type { AssessmentStatusRequest, AssessmentUserActivity, Quiz, QuizConfig } from './quiz';
import { QuizAttempt } from './quizattempt';
import { QuizLog } from './quizlog';

const STATUS = 'POST v1/assessment/Status';
const TRACK = 'POST v1/assessment/UserAttemptTrack';
const MAIL = 'POST Admin/Logging/sendException';
const ID = 911;
let server: CourseServer;

/** Opens the page anew: what lies in the browser and on the server stays. */
function openPage() {
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [
      provideRouter([]),
      provideTranslateService(),
      provideDevice(),
      server.provider,
      { provide: LoggingService, useValue: { setEventlog() {} } },
      [AssessmentSharedDataService, AttemptStore, QuizAttempt, QuizLog],
    ],
  });
  const store = TestBed.inject(EncryptedStorage);
  store.set(enAppSession.domainID, '41');
  store.set(enAppSession.UserCode, 'nadia.ferreira');
  const attempt = TestBed.inject(QuizAttempt);
  TestBed.inject(QuizLog).assessmentID = ID;
  const attempts = TestBed.inject(AttemptStore);
  return { attempt, find: () => attempts.find(ID), latest: attempts.latest.bind(attempts, ID) };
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
const typed = (attempt: QuizAttempt, text: string) =>
  attempt.answer(
    withText(
      attempt.quiz().questions[attempt.index()],
      attempt.quiz().questions[attempt.index()].options[0].id,
      text,
      text.length,
    ),
  );
const submissions = () => server.bodies(STATUS) as AssessmentStatusRequest[];
const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

beforeEach(() => {
  vi.useFakeTimers();
  server = new CourseServer();
  server.answers.set('POST v1/assessment/Attempts', { message: 'Success' });
  let activity: unknown;
  let isHandedIn = false;
  server.answers.set('POST v1/assessment/UserActivity', (_: URL, body: unknown) => (activity = body) && 'ok');
  server.answers.set('GET v1/assessment/UserActivity', () => activity);
  server.answers.set('GET v2/Shared/ObjectLastActionDetails', () => [
    { ObjectExtraDetails: activity && !isHandedIn ? 'Resume Available' : '-' },
  ]);
  for (const call of [TRACK, MAIL]) server.answers.set(call, 'ok');
  server.answers.set(STATUS, () => (isHandedIn = true));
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
  server.answers.set('GET v2/Shared/ObjectLastActionDetails', [{ ObjectExtraDetails: '-' }]);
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
  // Asked there, the learner first went on here.
  typed(attempt, 'heat off');
  await wait(4);
  const latest = other.latest(found)!;
  other.attempt.start(latest.quiz, latest);
  expect([await attempt.submit(), attempt.gone(), submissions()]).toEqual([false, 'elsewhere', []]);
  const submission = other.attempt.submit();
  await wait(1);
  expect([await submission, submissions()[0].answers.length]).toEqual([true, 2]);
  expect(other.latest(found)).toBeUndefined();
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
  server.answers.set('POST v1/assessment/Attempts', { message: 'Locked' });
  attempt.start(quizOf({}));
  await wait(1);
  expect(server.bodies('POST v1/assessment/Attempts')).toHaveLength(4);
  expect([attempt.notice(), attempt.isClosed()]).toEqual(['TECHNICALISSUES', false]);
});

it('hands in without a connection as soon as there is one, once, also after a reload', async () => {
  const { attempt } = openPage();
  const isOnLine = vi.spyOn(CommonService.prototype, 'isOnLine').mockReturnValue(false);
  attempt.start(quizOf({ showClock: false }));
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

it('hands in later what was closed without a connection', async () => {
  const { attempt } = openPage();
  const isOnLine = vi.spyOn(CommonService.prototype, 'isOnLine').mockReturnValue(false);
  attempt.start(quizOf({ showClock: false }));
  typed(attempt, 'lid on');
  await attempt.submit();
  isOnLine.mockRestore();
  openPage();
  for (const sent of [0, 1]) {
    expect(submissions()).toHaveLength(sent);
    void TestBed.inject(LateSubmissions).send();
    await wait(1);
  }
  expect(submissions()).toMatchObject([{ answers: [{ option: [{ otherValue: 'lid on' }] }] }]);
});

it('keeps the attempt of a learner while somebody else is signed in', async () => {
  const { attempt } = openPage();
  attempt.start(quizOf({ showClock: false }));
  await wait(1);
  const store = TestBed.inject(EncryptedStorage);
  store.set(enAppSession.UserCode, 'amara.osei');
  server.answers.set('GET v2/Shared/ObjectLastActionDetails', [{ ObjectExtraDetails: '-' }]);
  document.dispatchEvent(new Event('visibilitychange'));
  await wait(1);
  expect(attempt.gone()).toBeUndefined();
});

describe('with a phone and a computer', () => {
  const KEY = 'assess_Activity_Data';
  /** Both have a storage of their own. */
  let other = '{}';
  const changeDevice = () => {
    TestBed.resetTestingModule();
    const own = localStorage.getItem(KEY)!;
    localStorage.setItem(KEY, other);
    other = own;
  };
  /** Begun at the computer, and taken up on the phone. */
  const begin = async () => {
    other = '{}';
    const computer = openPage();
    computer.attempt.start(quizOf({ showClock: false }));
    typed(computer.attempt, 'lid on');
    await wait(1);
    computer.attempt.goTo(1);
    await wait(1);
    changeDevice();
    const phone = openPage();
    const found = (await phone.find())!;
    phone.attempt.start(found.quiz, found);
    typed(phone.attempt, 'heat off');
    return { computer, phone };
  };

  it('hands in what the learner handed in on the one no second time on the other', async () => {
    const { computer, phone } = await begin();
    void phone.attempt.submit();
    await wait(1);
    expect(phone.attempt.isSubmitted()).toBe(true);
    changeDevice();
    void computer.attempt.submit();
    await wait(1);
    expect([computer.attempt.gone(), submissions().length]).toEqual(['handed in', 1]);
  });

  it('hands in nothing where the time runs out after the learner has left', async () => {
    const { computer } = await begin();
    await wait(1);
    changeDevice();
    void computer.attempt.submit();
    await wait(4);
    expect([computer.attempt.gone(), submissions()]).toEqual(['elsewhere', []]);
  });

  it('goes on with the answers of the one that was used last', async () => {
    const { computer, phone } = await begin();
    phone.attempt.goTo(2);
    await wait(1);
    changeDevice();
    typed(computer.attempt, 'water');
    computer.attempt.goTo(2);
    await wait(1);
    expect(computer.attempt.gone()).toBe('elsewhere');
    const found = (await openPage().find())!;
    expect(found.quiz.questions[1].options[0].otherValue).toBe('heat off');
  });

  it.each([
    ['handed it in', 1, [undefined, 1]],
    ['ran out of time', 70, ['elsewhere', 0]],
  ])('follows a learner who %s off line, and then looked at it elsewhere', async (_, seconds, outcome) => {
    other = '{}';
    const phone = openPage();
    phone.attempt.start(quizOf({ TimeBaseAssessment: 'no', duration: 1 }));
    await wait(1);
    const isOnLine = vi.spyOn(CommonService.prototype, 'isOnLine').mockReturnValue(false);
    typed(phone.attempt, 'lid on');
    await wait(seconds);
    void phone.attempt.submit();
    await wait(4);
    isOnLine.mockRestore();
    changeDevice();
    const computer = openPage();
    const found = (await computer.find())!;
    computer.attempt.start(found.quiz, found);
    await wait(1);
    changeDevice();
    void phone.attempt.submit();
    await wait(4);
    expect([phone.attempt.gone(), submissions().length]).toEqual(outcome);
  });

  it('does not take a save whose answer was lost for somebody else', async () => {
    const { phone } = await begin();
    const save = server.answers.get('POST v1/assessment/UserActivity') as (...call: unknown[]) => unknown;
    server.answers.set('POST v1/assessment/UserActivity', (...call: unknown[]) => {
      save(...call);
      throw new Error('The connection was lost');
    });
    phone.attempt.goTo(2);
    await wait(1);
    phone.attempt.goTo(1);
    await wait(1);
    expect(phone.attempt.gone()).toBeUndefined();
  });
});
