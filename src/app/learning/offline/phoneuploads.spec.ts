import { TestBed } from '@angular/core/testing';
import { of, throwError, TimeoutError } from 'rxjs';
import { Network } from '../../../device';
import { ApiService } from '../../api/apiservice';
import { LoggingService } from '../../appservices/logging/loggingservice';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { CommonService } from '../../common/common';
import { EncryptedStorage } from '../../encryptedstorage/encryptedstorage';
import { PhoneUploads } from './phoneuploads';
import { MemoryPhone } from './testing';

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
