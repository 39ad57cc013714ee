import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { provideDevice } from '../../../../../device';
import { AppBase } from '../../../../appbase';
import type { CoursePayload, VorodeCourse } from '../../../../learning/courses/course';
import { OfflineVorodeSharedDataService } from '../../../../learning/offline/offlinevorodeshareddata';
import { PhoneUploads } from '../../../../learning/offline/phoneuploads';
import { VorodeSharedDataService } from '../../../../learning/courses/vorodeshareddata';
import { CourseSource } from './coursesource';
import { CourseServer } from '../../../../learning/testing';

const row = (fields: Partial<VorodeCourse>) => ({
  id: 301,
  topicId: 3,
  courseStartDate: '1/1/2026',
  ...fields,
});

it("shows a phone's own list, with what the server adds to it and without it", async () => {
  const server = new CourseServer();
  let file: CoursePayload | undefined = {
    topics: [],
    courses: [row({ name: 'kept' })],
  };
  let isOnLine = true;
  TestBed.configureTestingModule({
    providers: [
      CourseSource,
      VorodeSharedDataService,
      provideDevice(),
      provideTranslateService(),
      server.provider,
      {
        provide: AppBase,
        useValue: {
          domainProtoCol: 'https://',
          _commonService: { isMobile: () => true, isOnLine: () => isOnLine },
          domainId: '41',
          session: () => '41',
        },
      },
      {
        provide: OfflineVorodeSharedDataService,
        useValue: {
          list: async () => file ?? Promise.reject(new Error('There is no file')),
          updateCourseListForDetails: async (id: number) => {
            const reply = await firstValueFrom(
              TestBed.inject(VorodeSharedDataService).getCourseData('41', id),
            );
            const courses = reply.courses.filter(({ IsEnrolled }) => IsEnrolled !== 'NO');
            if (courses.length) file = { topics: [], courses };
            return reply;
          },
        },
      },
      { provide: PhoneUploads, useValue: { syncVorodeLocalData: async () => 0 } },
    ],
  });
  const find = (topic: string, id: number) => firstValueFrom(TestBed.inject(CourseSource).find(topic, id));
  const names = async (id = 301) => (await find('3', id)).rows.map(({ name }) => name);

  expect(await names()).toEqual(['kept']); // the server does not answer
  // A link from the time when the course lay in another topic.
  expect((await find('9', 301)).rows).toHaveLength(1);
  server.answers.set('GET v1/courses/Details', { courses: [row({ name: 'new' })] });
  expect(await names()).toEqual(['new']);
  // The catalogue has courses that the phone's list has not.
  server.answers.set('GET v1/courses/Details', {
    courses: [row({ id: 302, name: 'offered', IsEnrolled: 'NO' })],
  });
  expect(await names(302)).toEqual(['offered']);
  isOnLine = false;
  expect(await names()).toEqual(['new']);
  await expect(names(302)).rejects.toThrow();
  file = undefined;
  server.answers.clear();
  await expect(names()).rejects.toThrow();
});
