import { TestBed } from '@angular/core/testing';
import { defer, type Observable, of } from 'rxjs';
import { ScormAttempt } from '../../../scorm/attempt';
import { leftRecords, setRecordAside, valuesOf } from '../../../scorm/leftrecords';
import { resumeNewest } from '../../../scorm/places';
import { leaveWatched, leftWatched } from '../../../scorm/watchedrecords';
import { provideDevice } from '../../../device';
import { AppBase } from '../../appbase';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { EncryptedStorage } from '../../encryptedstorage/encryptedstorage';
import { LateWork } from '../latework';
import { PendingAttempts } from './pendingattempts';
import { VorodeSharedDataService } from '../courses/vorodeshareddata';

const attempt = (communicationid: string, courseID = 7, userCode = 'nadia') =>
  JSON.stringify({ userCode, courseID, communicationid, obj: { 'cmi.comments': '1 < 2 & "so"' } });

function signedIn(takes: (record?: { communicationid: string }) => boolean, takesMail = true, delay = 0) {
  const received: string[] = [];
  const mails: string[] = [];
  const watched: object[] = [];
  const logged: string[] = [];
  const news: string[] = [];
  const reply = (isTaken: () => boolean): Observable<void> =>
    defer(async () => {
      await (delay ? new Promise((resume) => setTimeout(resume, delay)) : Promise.resolve());
      if (!isTaken()) throw new Error('The server is not well');
    });
  const server = {
    getCommunicationId: () => of([{ communicationid: 40, lesson_location: 'page 9', suspend_data: '' }]),
    nonSCORMLaunchStatus: () => of([{ AccessedTime: '00:05:00' }]),
    sendUserKeyValues: (record: { communicationid: string }) => {
      received.push(record.communicationid);
      return reply(() => takes(record));
    },
    setStatus: (request: object) => {
      watched.push(request);
      return reply(() => takes());
    },
    sendErrorLogAsEmail: ({ messageDescription }: { messageDescription: string }) => {
      mails.push(messageDescription);
      return reply(() => takesMail);
    },
  };
  const store = new EncryptedStorage();
  store.set(enAppSession.UserCode, 'nadia');
  store.set(enAppSession.UserAccountID, '5101');
  TestBed.configureTestingModule({
    providers: [
      provideDevice(),
      PendingAttempts,
      { provide: VorodeSharedDataService, useValue: server },
      {
        provide: AppBase,
        useValue: {
          _commonService: { isMobile: () => false, eventParam: (text: string) => news.push(text) },
          _encryptedStorage: store,
          _globalErrorHandler: { logError: (...texts: unknown[]) => logged.push(String(texts[3])) },
        },
      },
    ],
  });
  return { attempts: TestBed.inject(PendingAttempts), received, mails, logged, news, watched };
}

it('sends what two courses left behind, once each, though two screens ask', async () => {
  localStorage.setItem('UserKeyValues', attempt('31'));
  setRecordAside(localStorage);
  localStorage.setItem('UserKeyValues', attempt('32'));
  const { attempts, received } = signedIn(() => true);
  await Promise.all([attempts.checkForPendingAPIs(), attempts.checkForPendingAPIs()]);
  expect(received).toEqual(['31', '32']);
  expect(leftRecords(localStorage)).toEqual([]);
});

it('keeps what a course writes while its older attempt is on the way', async () => {
  localStorage.setItem('UserKeyValues', attempt('31'));
  const { attempts } = signedIn(() => {
    localStorage.setItem('UserKeyValues', attempt('33'));
    return true;
  });
  await attempts.checkForPendingAPIs();
  expect(leftRecords(localStorage)).toEqual([attempt('33')]);
});

it('tells the support team once about a refused attempt, and keeps it', async () => {
  localStorage.setItem('courseId', '7');
  localStorage.setItem('lesson_status', 'passed');
  localStorage.setItem('UserKeyValues', attempt('31'));
  const { attempts, received, mails, logged } = signedIn(() => false);
  await attempts.sendAttempts();
  expect([received.length, logged.length]).toEqual([1, 1]);
  await attempts.checkForPendingAPIs();
  expect(mails[0]).toContain('CourseId = 7<br>Communicationid = 31<br>');
  expect(mails[0]).toContain('API Error = The server is not well<br><u>Data not saved:</u>');
  expect(mails[0]).toContain('1 &lt; 2 &amp; \\"so\\"');
  expect(mails[0]).not.toContain('Mobile App Version');
  expect([localStorage.getItem('UserKeyValues'), localStorage.getItem('lesson_status')]).toEqual(['', '']);

  TestBed.resetTestingModule(); // the page is loaded again
  const again = signedIn(() => false);
  await again.attempts.checkForPendingAPIs();
  expect([received.length, again.received.length, mails.length, again.mails.length]).toEqual([2, 1, 1, 0]);
  expect(leftRecords(localStorage)).toEqual([attempt('31')]);
});

it('does not let the learner wait for a silent server, whose late answer counts', async () => {
  vi.useFakeTimers();
  for (const id of ['31', '32']) {
    localStorage.setItem('UserKeyValues', attempt(id));
    setRecordAside(localStorage);
  }
  const { attempts, received } = signedIn(() => true, true, 35_000);
  const sent = attempts.sendAttempts();
  await vi.advanceTimersByTimeAsync(30_000);
  await sent;
  expect([attempts.recordsOf(7).length, received]).toEqual([2, ['31']]);
  await vi.advanceTimersByTimeAsync(5000);
  expect(leftRecords(localStorage)).toEqual([attempt('32')]);
});

it('goes on by itself, less and less often, until the server has everything', async () => {
  vi.useFakeTimers();
  const film = JSON.stringify({ userCode: 'nadia', CourseID: 503, Course_Status: 'COMPLETED' });
  localStorage.setItem('UserKeyValues', attempt('31'));
  leaveWatched(localStorage, film);
  let isWell = false;
  const { attempts, received, mails, news } = signedIn(() => isWell);
  await TestBed.inject(LateWork).send();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(received.length).toBeGreaterThan(2);
  await vi.advanceTimersByTimeAsync(3_600_000);
  expect(received.length).toBeLessThan(25);
  expect([mails.length, news.length, attempts.recordsOf()]).toEqual([1, 0, [attempt('31'), film]]);
  isWell = true;
  await vi.advanceTimersByTimeAsync(600_000);
  expect([leftRecords(localStorage), leftWatched(localStorage), news.length]).toEqual([[], [], 1]);
});

it('goes on in a full storage, too', async () => {
  vi.useFakeTimers();
  resumeNewest(localStorage, new ScormAttempt(), {
    communicationid: 31,
    lesson_location: '',
    suspend_data: '',
  });
  localStorage.setItem('UserKeyValues', attempt('31'));
  let isWell = false;
  const { received } = signedIn(() => isWell);
  const size = () => Object.entries(localStorage).join().length;
  const full = size();
  const store = Storage.prototype.setItem;
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, key, value) {
    if (size() + value.length - (this.getItem(key)?.length ?? -key.length) > full)
      throw new DOMException('full', 'QuotaExceededError');
    store.call(this, key, value);
  });
  await TestBed.inject(LateWork).send();
  isWell = true;
  await vi.advanceTimersByTimeAsync(600_000);
  expect([received.at(-1), leftRecords(localStorage)]).toEqual(['31', []]);
});

it('sends nothing in the name of who signs in on the same phone meanwhile', async () => {
  for (const id of ['31', '32']) {
    localStorage.setItem('UserKeyValues', attempt(id));
    setRecordAside(localStorage);
  }
  const { attempts, received } = signedIn(() => {
    const store = TestBed.inject(AppBase)._encryptedStorage;
    store.set(enAppSession.UserCode, 'amara');
    store.set(enAppSession.UserAccountID, '5102');
    return true;
  });
  await attempts.sendAttempts();
  expect([received, leftRecords(localStorage)]).toEqual([['31'], [attempt('32')]]);
});

it('asks where the learner stands once a record has had to wait', async () => {
  const opened = { communicationid: 31, lesson_location: 'page 1', suspend_data: '' };
  resumeNewest(localStorage, new ScormAttempt(), opened);
  localStorage.setItem('UserKeyValues', attempt('31'));
  const pages: unknown[] = [];
  const { attempts } = signedIn((record) => {
    pages.push(valuesOf(JSON.stringify(record))['cmi.core.lesson_location']);
    return pages.length > 1;
  });
  await attempts.sendAttempts();
  await attempts.sendAttempts();
  expect(pages).toEqual([undefined, 'page 9']);
});

it('keeps the attempt when not even the mail gets through', async () => {
  localStorage.setItem('UserKeyValues', attempt('31'));
  const { attempts } = signedIn(() => false, false);
  await attempts.checkForPendingAPIs();
  expect(leftRecords(localStorage)).toEqual([attempt('31')]);
});

it('reports a film once the server takes it again, also under the code that the learner had before', async () => {
  const film = { CourseID: 503, Course_Status: 'COMPLETED' };
  const owners = [
    { userCode: 'nadia.ferreira', userId: '5101' },
    { userCode: 'amara', userId: '5102' },
  ];
  const ownAndOther = owners.map((owner) => JSON.stringify({ ...owner, ...film }));
  for (const record of ownAndOther) leaveWatched(localStorage, record);
  let isWell = false;
  const { attempts, watched, mails } = signedIn(() => isWell);
  await attempts.sendAttempts();
  isWell = true;
  await attempts.sendAttempts();
  expect([watched, mails]).toEqual([[film, film], []]);
  expect(leftWatched(localStorage)).toEqual([ownAndOther[1]]);
});

it.each([
  ['stays where the learner came to elsewhere', { isFirstTime: true }, '00:01:00', '00:05:00'],
  ['moves on', { isFirstTime: true }, '00:07:00', '00:07:00'],
  ['that can be wound goes back', {}, '00:01:00', '00:01:00'],
])('a film %s', async (_, kind, TotalAccessTime, expected) => {
  const film = { userCode: 'nadia', CourseID: 503, Course_Status: 'InProgress', TotalAccessTime };
  leaveWatched(localStorage, JSON.stringify({ ...film, ...kind }));
  const { attempts, watched } = signedIn(() => true);
  await attempts.sendAttempts();
  expect(watched).toMatchObject([{ TotalAccessTime: expected }]);
});

it.each([
  ['without an identifier', attempt('0'), []],
  ['that is no record', 'null', []],
  ['that is broken', '{"communicationid":', []],
  ['of another learner', attempt('31', 7, 'amara'), [attempt('31', 7, 'amara')]],
])('does not send an attempt %s', async (_, text, left) => {
  localStorage.setItem('UserKeyValues', text);
  const { attempts, received } = signedIn(() => true);
  await attempts.checkForPendingAPIs();
  expect(received).toEqual([]);
  expect(leftRecords(localStorage)).toEqual(left);
});
