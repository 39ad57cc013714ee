import { TestBed } from '@angular/core/testing';
import { defer } from 'rxjs';
import type { VorodeCourse } from '../courses/course';
import { PhoneRows, type RowsPlace } from './phonerows';
import { MemoryPhone } from './testing';

const nadia = { Ref_UserId: '41', Ref_Domain_ID: '12' };
const omar = { Ref_UserId: '42', Ref_Domain_ID: '12' };
let phone: MemoryPhone;
const rowsAt = <Row extends object>(place: RowsPlace<Row>) =>
  TestBed.runInInjectionContext(() => new PhoneRows<Row>(place));
const courses = () =>
  rowsAt<VorodeCourse>({
    file: 'courseList.json',
    member: 'courses',
    key: ['id'],
    learnersOwn: ['courseStatus', 'Score'],
  });

beforeEach(() => {
  phone = new MemoryPhone();
  TestBed.configureTestingModule({ providers: phone.providers });
  phone.signIn('41');
});

it("takes over the server's rows, but neither other learners' nor what still waits", async () => {
  const waiting = { id: 1, topicId: 1, name: 'Old', courseStatus: 'Completed', IsSyn: '0', ...nadia };
  const others = { id: 2, topicId: 1, name: 'Old', ...omar };
  const [gone, goneWaiting] = [
    { id: 3, topicId: 1, ...nadia },
    { id: 4, topicId: 1, IsSyn: '0', ...nadia },
  ];
  phone.keep('courseList.json', { topics: [{ Topic_ID: 1 }], courses: [waiting, others, gone, goneWaiting] });

  const reply = ['1', '2'].map((id) => ({ id, topicId: 1, name: 'New', courseStatus: 'InProgress' }));
  await courses().merge(reply, { gone: () => undefined });
  expect(phone.read('courseList.json')).toEqual({
    topics: [{ Topic_ID: 1 }],
    courses: [{ ...waiting, id: '1', name: 'New' }, others, goneWaiting, { ...reply[1], ...nadia }],
  });
});

it('asks again where the server took a result while it answered', async () => {
  phone.keep('courseList.json', { courses: [{ id: 1, topicId: 1, IsSyn: '0', ...nadia }] });
  const list = courses();
  const answers = ['Not started', 'Completed'];
  const request = defer(async () => {
    const answer = answers.shift();
    await list.taken(await list.waiting());
    return answer;
  });
  expect(await list.ask(request, list.owner())).toBe('Completed');
});

it('marks exactly what the server took, also when the learner goes on meanwhile', async () => {
  const row = (id: number, owner = nadia) => ({ id, topicId: 1, Score: 1, IsSyn: '0', ...owner });
  phone.keep('courseList.json', { courses: [row(1), row(2), row(3), row(1, omar)] });
  const list = courses();
  const marks = () =>
    phone.read<{ courses: VorodeCourse[] }>('courseList.json').courses.map(({ IsSyn }) => IsSyn);

  const left = await list.upload(async ({ id }) => {
    if (id === 1) await list.change((course) => course.id === 1, { Score: 2 });
    if (id === 2) throw new Error('refused');
  });
  expect([left, marks()]).toEqual([2, ['0', '0', '1', '0']]);

  const sent: unknown[] = [];
  await list.upload(async ({ id, Score }) => {
    sent.push([id, Score]);
    phone.signIn('42');
  });
  expect([sent, marks()]).toEqual([[[1, 2]], ['1', '0', '1', '0']]);

  phone.isFull = true;
  const send = vi.fn(() => Promise.resolve());
  await expect(list.upload(send)).rejects.toThrow('full');
  expect(send).toHaveBeenCalledTimes(1);
});

it('empties a queue row by row, with what older apps left and what is added meanwhile', async () => {
  type Points = { Ref_Module_ID: number; Ref_UserId?: string; Ref_Domain_ID?: string };
  const queue = rowsAt<Points>({ file: 'points.json', key: ['Ref_Module_ID'], isQueue: true });
  phone.keep('points.json', [
    { Ref_Module_ID: 1, Ref_Domain_ID: '12' },
    { Ref_Module_ID: 9, ...omar },
  ]);
  for (const id of [7, 7, 8]) await queue.add({ Ref_Module_ID: id });

  const sent: number[] = [];
  const left = await queue.upload(async ({ Ref_Module_ID }) => {
    if (Ref_Module_ID === 8) throw new Error('refused');
    if (Ref_Module_ID === 1) await queue.add({ Ref_Module_ID: 10 });
    sent.push(Ref_Module_ID);
  });
  expect([sent, left]).toEqual([[1, 7, 7], 2]);
  expect(phone.read<Points[]>('points.json').map((row) => row.Ref_Module_ID)).toEqual([9, 8, 10]);
});

it("changes a path's step in its place, and marks the path while the step waits", async () => {
  type Step = {
    ModuleID: number;
    Ref_LearningPath_ID?: number;
    IsDownloadedOffline?: string;
    IsSyn?: string;
  };
  const step = { ModuleID: 5, ...nadia };
  const paths = [1, 2].map((id) => ({ Ref_LearningPath_ID: id, ...nadia, StepDetails: [step] }));
  phone.keep('paths.json', [
    ...paths,
    { Ref_LearningPath_ID: 2, ...omar, StepDetails: [{ ...step, ...omar }] },
  ]);
  const steps = rowsAt<Step>({
    file: 'paths.json',
    within: { member: 'StepDetails', by: 'Ref_LearningPath_ID' },
    key: ['Ref_LearningPath_ID', 'ModuleID'],
  });
  const changes = { IsDownloadedOffline: '1', IsSyn: '0' };
  await steps.change((row) => row.Ref_LearningPath_ID === 2, changes);
  expect(phone.read('paths.json')).toMatchObject([
    { IsSyn: '1', StepDetails: [{ ModuleID: 5 }] },
    { IsSyn: '0', StepDetails: [{ ModuleID: 5, ...changes }] },
    { IsSyn: '1', StepDetails: [{ ModuleID: 5, ...omar }] },
  ]);
  expect((await steps.own()).map((row) => row.IsDownloadedOffline)).toEqual([undefined, '1']);
});
