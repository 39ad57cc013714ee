import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { ApiService } from '../../api/apiservice';
import { LoggingService } from '../../appservices/logging/loggingservice';
import { enAppSession } from '../../appsessionobjects/enappsession';
import { CommonService } from '../../common/common';
import { EncryptedStorage } from '../../encryptedstorage/encryptedstorage';
import { PhoneUploads } from './phoneuploads';
import { MemoryPhone } from './testing';

it('tells each learning path of a course that it led to off line', async () => {
  const phone = new MemoryPhone();
  const sent: string[] = [];
  TestBed.configureTestingModule({
    providers: [
      phone.providers,
      { provide: ApiService, useValue: { post: (path: string) => (sent.push(path), of(true)) } },
      { provide: CommonService, useValue: { isMobile: () => true, isOnLine: () => true } },
      { provide: LoggingService, useValue: { setEventLogFromLocaljsonToServer: async () => undefined } },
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
  phone.keep('courseList.json', { courses: [course] });

  const uploads = TestBed.inject(PhoneUploads);
  expect([await uploads.syncVorodeLocalData(), await uploads.syncVorodeLocalData()]).toEqual([0, 0]);
  expect(sent.map((path) => new URLSearchParams(path.split('?')[1]).get('Ref_LP_ID'))).toEqual(['32', '35']);
});
