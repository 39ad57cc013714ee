import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { ApiService } from '../../api/apiservice';
import type { VorodeCourse } from '../courses/course';
import { DownloadQueue } from './downloadqueue';
import { OfflineVorodeSharedDataService } from './offlinevorodeshareddata';
import { MemoryPhone } from './testing';

const nadia = { Ref_UserId: '41', Ref_Domain_ID: '12' };
const course = (id: number, fields: Partial<VorodeCourse> = {}) => ({ id, topicId: 1, ...fields });

it("merges the server's changes into the learner's own list, and frees packages that are out of date", async () => {
  const phone = new MemoryPhone();
  const asked: string[] = [];
  const latest = {
    topics: [{ Topic_ID: 1 }],
    courses: [
      course(1, { name: 'New', courseStatus: 'NOTSTARTED', courseUpdatedDate: '01/05/2027' }),
      course(4),
      // Changed, and hers no more.
      course(3),
      // Now in two topics. What only the phone knows comes with nothing in it.
      course(5, { IsDownloaded: null, newUpdatedPath: null } as unknown as VorodeCourse),
      course(5, { topicId: 2 }),
    ],
    activeIds: [1, 2, 4, 5].map((courseID) => ({ courseID })),
  };
  const api = { get: (path: string) => (asked.push(path), of(latest)), post: () => of(true) };
  TestBed.configureTestingModule({ providers: [phone.providers, { provide: ApiService, useValue: api }] });
  phone.signIn('41');
  const copy = { IsDownloaded: '1', newUpdatedPath: 'downloadedpackeged/1', courseUpdatedDate: '12/30/2026' };
  const copyOf5 = { IsDownloaded: '1', newUpdatedPath: 'downloadedpackeged/5' };
  const others = course(1, { ...nadia, ...copy, Ref_UserId: '42', Active: '1' });
  phone.keep('courseList.json', {
    topics: [
      { Topic_ID: 1, ...nadia },
      { Topic_ID: 9, ...nadia, Ref_UserId: '42' },
    ],
    courses: [
      course(1, { ...nadia, ...copy, courseStatus: 'Completed', Active: '1' }),
      course(2, { ...nadia, Active: '1' }),
      course(3, { ...nadia, Active: '1' }),
      others,
      // She has joined it elsewhere since.
      course(5, { ...nadia, ...copyOf5, IsEnrolled: 'NO', Active: '1' }),
    ],
    merges: [{ LastSyncData: '01/03/2026 09:05', ...nadia }],
  });
  phone.keep('scormTable.json', [{ courseID: 1, userID: 41, IsSyn: '0' }]);
  phone.files.set('downloadedpackeged/1/index.html', '');

  const offline = TestBed.inject(OfflineVorodeSharedDataService);
  const downloads = TestBed.inject(DownloadQueue);
  downloads.openPlace = 'downloadedpackeged/1';
  await offline.getfirttimeVorodeData();
  expect(phone.files.has('downloadedpackeged/1/index.html')).toBe(true);
  downloads.openPlace = '';
  const { courses, topics } = await offline.getfirttimeVorodeData();
  // The phone's clock may be a day wrong.
  expect(asked[0]).toContain('LastSyncDate=01-01-2026');
  expect([topics.length, courses.map(({ id }) => id)]).toEqual([1, [1, 2, 5, 4, 5]]);
  // What was done off line is newer than what the server says.
  expect(courses[0]).toMatchObject({ name: 'New', courseStatus: 'Completed', IsDownloaded: '0' });
  expect(phone.files.has('downloadedpackeged/1/index.html')).toBe(false);
  expect(courses.filter(({ id }) => id === 5)).toMatchObject(
    [1, 2].map((topicId) => ({ ...copyOf5, topicId, IsEnrolled: 'YES' })),
  );
  const kept = phone.read<{ courses: VorodeCourse[]; topics: unknown[] }>('courseList.json');
  expect(kept.courses[3]).toEqual({ ...others, IsDownloaded: '0', newUpdatedPath: '' });
  expect(kept.topics).toHaveLength(2);

  // Nobody knows what has changed since: the phone's clock was ahead, or the account was locked meanwhile.
  for (const LastSyncData of ['01/03/2999 09:05', '']) {
    phone.keep('courseList.json', { ...kept, merges: [{ LastSyncData, ...nadia }] });
    asked.length = 0;
    await offline.getfirttimeVorodeData();
    expect(asked[0]).toContain('v1/courses/Assigned');
  }
});

it('notes the result of a test in the courses that it belongs to, wherever it was taken', async () => {
  const phone = new MemoryPhone();
  const asked: string[] = [];
  // It has moved to another topic meanwhile.
  const reply = { courses: [course(2, { topicId: 7, PostAssessmentStatus: 'Passed' })] };
  const api = { get: (path: string) => (asked.push(path), of(reply)) };
  TestBed.configureTestingModule({ providers: [phone.providers, { provide: ApiService, useValue: api }] });
  phone.signIn('41');
  const tested = course(2, { ...nadia, Post_Assestment_ID: 902, Active: '1' });
  const others = { ...tested, Ref_UserId: '42' };
  phone.keep('courseList.json', { courses: [course(1, { ...nadia, Active: '1' }), tested, others] });

  await TestBed.inject(OfflineVorodeSharedDataService).updateCoursedata(902);
  expect(asked.filter((path) => path.includes('Details'))).toEqual([expect.stringContaining('CourseID=2')]);
  const { courses } = phone.read<{ courses: VorodeCourse[] }>('courseList.json');
  expect(courses.map(({ Active, PostAssessmentStatus }) => [Active, PostAssessmentStatus])).toEqual([
    ['1', undefined],
    ['0', undefined],
    ['1', undefined],
    ['1', 'Passed'],
  ]);
});

it('has no list until the server has given one, and then has it also when it is empty', async () => {
  const phone = new MemoryPhone();
  const api = { get: () => of({ topics: [], courses: [] }), post: () => of(true) };
  TestBed.configureTestingModule({ providers: [phone.providers, { provide: ApiService, useValue: api }] });
  phone.signIn('41');
  // A result that waits has outlasted the clearing of the phone.
  phone.keep('courseList.json', { courses: [course(1, { ...nadia, IsSyn: '0', Active: '1' })] });
  const offline = TestBed.inject(OfflineVorodeSharedDataService);
  await expect(offline.list()).rejects.toThrow('no courses');

  phone.keep('courseList.json', {});
  expect(await offline.getfirttimeVorodeData()).toEqual({ topics: [], courses: [] });
});
