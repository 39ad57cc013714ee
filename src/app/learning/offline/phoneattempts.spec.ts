import { TestBed } from '@angular/core/testing';
import { PhoneAttempts } from './phoneattempts';
import type { ScormTableRow } from './phonefiles';
import { MemoryPhone } from './testing';

it.each([
  [
    'looks',
    { LessonLocation: '4', SuspendData: 'looks=1' },
    { 'cmi.core.lesson_location': '4', 'cmi.suspend_data': 'looks=2' },
    '01/03/2027 09:05',
  ],
  ['begins', { LessonLocation: '4' }, { 'cmi.suspend_data': 'page=1' }, '01/03/2027 09:05'],
  ['moves', { LessonLocation: '4' }, { 'cmi.core.lesson_location': '5' }, '01/04/2027 18:30'],
  ['moves unnamed', { SuspendData: 'page=4' }, { 'cmi.suspend_data': 'page=5' }, '01/04/2027 18:30'],
])('a learner who %s at a course off line is there since …', async (_, place, values, since) => {
  vi.useFakeTimers({ now: Date.UTC(2027, 0, 4, 18, 30), toFake: ['Date'] });
  const phone = new MemoryPhone();
  TestBed.configureTestingModule({ providers: phone.providers });
  phone.signIn('41');
  const row = { courseID: 7, userID: 41, communicationID: 31, cmiID: 1, ...place };
  phone.keep('scormTable.json', [{ ...row, LastAccessed_Date: '01/03/2027 09:05' }]);
  const attempts = TestBed.inject(PhoneAttempts);
  const course = await attempts.begin({ id: 7 });
  for (const [name, value] of Object.entries(values)) course.set(name, value);
  course.set('cmi.core.session_time', '00:00:20');
  await attempts.finish();
  expect(phone.read<ScormTableRow[]>('scormTable.json')).toMatchObject([
    { LastAccessed_Date: since, SessionTime: '00:00:20', IsSyn: '0' },
  ]);
});

it('counts nothing of a course that the organisation has set back, though its learning path still does', async () => {
  const phone = new MemoryPhone();
  TestBed.configureTestingModule({ providers: phone.providers });
  phone.signIn('41');
  const course = { id: 7, topicId: 1, Ref_UserId: '41', Ref_Domain_ID: '12', Active: '1' };
  phone.keep('courseList.json', {
    topics: [],
    courses: [{ ...course, courseStatus: 'NOTSTARTED', Score: '-' }],
  });
  const attempts = TestBed.inject(PhoneAttempts);
  await attempts.begin({ id: 7, pathId: 9, courseStatus: 'Completed', Score: 90 });
  await attempts.finish();
  expect(phone.read('courseList.json')).toMatchObject({
    courses: [{ courseStatus: 'In Progress', Score: '-' }],
  });
});

it.each([
  ['tries the questions again and fails', ['score 90', 'status passed', 'score 30', 'status failed']],
  ['comes to the end of the course', ['score 90', 'status passed', 'status completed']],
  ['had more points the last time', ['status completed', 'status passed', 'score 90']],
])('whoever has passed and %s has passed with 90', async (_, said) => {
  const phone = new MemoryPhone();
  TestBed.configureTestingModule({ providers: phone.providers });
  phone.signIn('41');
  const row = { courseID: 7, userID: 41, communicationID: 31, cmiID: 1 };
  phone.keep('scormTable.json', [{ ...row, LessonStatus: 'completed', RawScore: '95' }]);
  const attempts = TestBed.inject(PhoneAttempts);
  const course = await attempts.begin({ id: 7 });
  const names: Record<string, string> = { score: 'cmi.core.score.raw', status: 'cmi.core.lesson_status' };
  for (const [name, value] of said.map((text) => text.split(' '))) course.set(names[name], value);
  await attempts.finish();
  expect(phone.read('UserCourseStatusDetailsHistory.json')).toMatchObject([
    { Course_Status: 'passed', RawScore: '90', Assessment_Status: 'Passed' },
  ]);
});
