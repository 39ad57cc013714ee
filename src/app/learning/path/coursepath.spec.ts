import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { defer } from 'rxjs';
import { provideDevice } from '../../../device';
import { AppBase } from '../../appbase';
import { LocalBackendService } from '../../appservices/localbackend';
import { LearningPathService } from './learningpathservice';
import type { VorodeCourse } from '../courses/course';
import { OfflinvOrodeingPathService } from '../offline/offlinelearningpath';
import { PhoneList } from '../offline/phonelist';
import { CoursePath } from './coursepath';
import { CourseServer } from '../testing';

const course: VorodeCourse = { id: 301, topicId: 3, courseStatus: 'In Progress' };
const steps = (pathId: number, status: string) => [
  {
    REF_LP_ID: pathId,
    Percentage: 0,
    LP_STEP: 'VORODEING',
    LP_STEP_NO: 1,
    CONDITION: 'COMPLETED',
    LP_COURSEID: 301,
    StepDetails: JSON.stringify([{ CourseID: 301, Course_Status: status }]),
  },
];

it('reports the step from a phone, off line too, but never for the path of another visit', async () => {
  const server = new CourseServer();
  server.answers.set('GET v1/LearningPath/Assigned', [
    { REF_LP_ID: 21, percentage: 0 },
    { REF_LP_ID: 22, percentage: 0 },
  ]);
  server.answers.set('GET v1/LearningPath/21', steps(21, 'Completed'));
  server.answers.set('GET v1/LearningPath/22', steps(22, 'In Progress'));
  server.answers.set('GET v1/LearningPath/23', [{ ...steps(23, 'In Progress')[0], IsEnrolled: 'YES' }]);
  server.answers.set('POST v1/LearningPath/Status', true);
  const files = new Map<string, unknown>();
  const kept: unknown[][] = [];
  const said: string[] = [];
  const done: VorodeCourse[] = [];
  let isOnLine = true;
  let user = '41';
  const base = {
    _commonService: { isMobile: () => true, isOnLine: () => isOnLine },
    domainId: '41',
    session: () => user,
    _modalService: { error: (text: string) => said.push(text) },
  };
  TestBed.configureTestingModule({
    providers: [
      CoursePath,
      LearningPathService,
      provideTranslateService(),
      provideDevice(),
      server.provider,
      { provide: AppBase, useValue: base },
      {
        provide: PhoneList,
        useValue: {
          stored: async () => ({ courses: done.map((one) => ({ ...one, courseStatus: 'Completed' })) }),
        },
      },
      {
        provide: LocalBackendService,
        useValue: {
          get: (name: string) => defer(async () => files.get(name)),
          update: async (name: string, change: (old: unknown) => unknown) =>
            files.set(name, change(files.get(name))),
        },
      },
      {
        provide: OfflinvOrodeingPathService,
        useValue: { offileStorvOrodeingpathIDStatus: async (...report: unknown[]) => kept.push(report) },
      },
    ],
  });
  const path = TestBed.inject(CoursePath);

  await path.getLearningPathDetails(course, 21);
  expect(path.panel()).toMatchObject({ pathId: 21, nextLPNo: 1 });
  const [report] = server.calls.filter(({ name }) => name === 'POST v1/LearningPath/Status');
  expect(Object.fromEntries(report.query)).toEqual({
    Ref_Domain_ID: '41',
    Ref_LP_ID: '21',
    Action: 'Percentage',
    ModuleName: 'Vorodeing',
    Module_ID: '301',
  });

  // Each path that was opened once opens off line too.
  await path.getLearningPathDetails(course, 22);
  isOnLine = false;
  await path.getLearningPathDetails(course, 21);
  done.push(course);
  await path.getLearningPathDetails(course, 22);
  expect(path.panel()).toMatchObject({ percent: 100, nextLPNo: 1 });
  const reports = [21, 22].map((id) => ['41', id, 'Percentage', 'Vorodeing', 301]);
  await vi.waitFor(() => expect(kept).toEqual(reports));
  expect(said).toEqual([]);

  // The next learner on the phone gets neither list nor steps of the last one.
  user = '42';
  await path.getLearningPathDetails(course, 22);
  expect(said).toEqual(['Please_check_internet_connectivity']);
  user = '41';

  isOnLine = true;
  server.answers.set('GET v1/LearningPath/Assigned', [{ REF_LP_ID: 21, percentage: 33, IsEnrolled: 'NO' }]);
  for (const [id, from, mustJoin, shown] of [
    [301, 21, true, { percent: 0 }], // offered in the list
    [301, 22, true, { percent: 0 }], // offered elsewhere
    [301, 23, false, { percent: 0 }], // part of another path
    [301, null, false, undefined],
    [302, 21, false, undefined], // the path does not hold this course
  ] as const) {
    await path.getLearningPathDetails({ id, LearningPathIDs: '21' }, from);
    expect([path.enrollForLearningPath(), path.panel()]).toEqual([
      mustJoin,
      shown && expect.objectContaining(shown),
    ]);
  }
  isOnLine = false;

  // Whose paths are unknown need not join one again.
  files.clear();
  await path.getLearningPathDetails(course, 22);
  expect(path.enrollForLearningPath()).toBe(false);
});
