import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { of, throwError, TimeoutError } from 'rxjs';
import { Network } from '../../../device';
import { ApiService } from '../../api/apiservice';
import { LoggingService } from '../../appservices/logging/loggingservice';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { CommonService } from '../../common/common';
import { EncryptedStorage } from '../../encryptedstorage/encryptedstorage';
import { LateWork } from '../latework';
import { PhoneUploads } from './phoneuploads';
import { MemoryPhone } from './testing';

it('sends results, but none before the phone has the number by which the server knows its course', async () => {
  const phone = new MemoryPhone();
  const sent: number[][] = [];
  const table = [1, 2].map((courseID) => ({ courseID, scormItemID: 90 + courseID, userID: 41 }));
  const api = {
    get: () => throwError(() => new HttpErrorResponse({ status: 500 })),
    post: (_path: string, body: { Communication: { ScormItemID: number }[] }) => {
      sent.push(body.Communication.map(({ ScormItemID }) => ScormItemID));
      return of(table);
    },
  };
  TestBed.configureTestingModule({
    providers: [
      phone.providers,
      { provide: ApiService, useValue: api },
      { provide: CommonService, useValue: { isMobile: () => true, isOnLine: () => true } },
      { provide: LoggingService, useValue: { setEventLogFromLocaljsonToServer: async () => undefined } },
      { provide: LateWork, useValue: { add: () => ({ wait: () => undefined }) } },
    ],
  });
  phone.signIn('41');
  TestBed.inject(EncryptedStorage).set(enAppSession.UserCode, 'nadia.ferreira');
  phone.keep('scormTable.json', [table[0], { courseID: 2, userID: 41, IsSyn: '0' }]);
  const results = [1, 2].map((CourseID) => ({ CourseID, UserID: 41, DomainID: 12, IsSyn: '0' }));
  phone.keep('UserCourseStatusDetails.json', results);
  phone.keep(
    'UserCourseStatusDetailsHistory.json',
    results.map((row) => ({ ...row, Ref_UserCSDetails_ID: row.CourseID })),
  );

  const uploads = TestBed.inject(PhoneUploads);
  expect(await uploads.syncVorodeLocalData()).toBe(1);
  expect(await uploads.syncVorodeLocalData()).toBe(0);
  expect(sent).toEqual([[91], [92]]);
});

it('tells each learning path of a course that it led to off line, as soon as the server is there', async () => {
  vi.useFakeTimers();
  const phone = new MemoryPhone();
  const sent: string[] = [];
  const announced: string[] = [];
  let isServerThere = false;
  const post = (path: string) => {
    if (!isServerThere) return throwError(() => new TimeoutError());
    sent.push(path);
    return of(true);
  };
  const eventParam = (text: string) => announced.push(text);
  TestBed.configureTestingModule({
    providers: [
      phone.providers,
      { provide: ApiService, useValue: { post } },
      { provide: CommonService, useValue: { eventParam, isMobile: () => true, isOnLine: () => true } },
      { provide: LoggingService, useValue: { setEventLogFromLocaljsonToServer: async () => undefined } },
      { provide: Network, useValue: { onChange: () => undefined } },
    ],
  });
  phone.signIn('41');
  TestBed.inject(EncryptedStorage).set(enAppSession.UserCode, 'nadia.ferreira');
  const course = {
    id: 7,
    LearningPathIDs: '32, 35',
    updatedPersentage: true,
    Ref_UserId: '41',
    Ref_Domain_ID: '12',
  };
  const alone = { ...course, id: 8, LearningPathIDs: 'null' };
  phone.keep('courseList.json', { courses: [course, alone] });

  const uploads = TestBed.inject(PhoneUploads);
  expect(await uploads.syncVorodeLocalData()).toBe(2);
  isServerThere = true;
  await vi.advanceTimersByTimeAsync(600_000);
  expect(sent.map((path) => new URLSearchParams(path.split('?')[1]).get('Ref_LP_ID'))).toEqual(['32', '35']);
  expect(announced).toHaveLength(1);
  expect(vi.getTimerCount()).toBe(0);
  vi.useRealTimers();
});
