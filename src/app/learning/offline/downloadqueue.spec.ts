import { TestBed } from '@angular/core/testing';
import { sameId, type VorodeCourse } from '../courses/course';
import { type DownloadArea, type DownloadManagerRow, DownloadQueue } from './downloadqueue';
import { packagePlace } from './packageplace';
import { PhoneRows } from './phonerows';
import { MemoryPhone } from './testing';

const owner = { Ref_UserId: '41', Ref_Domain_ID: '12' };
let phone: MemoryPhone;
let area: DownloadArea<VorodeCourse>;

/** Its first use is the start of the app. */
const queue = () => TestBed.inject(DownloadQueue);
const item = (id: number, isPackage: boolean) => {
  const address = `harbour.example/courses/${id}/${isPackage ? 'a.zip' : 'film.mp4'}`;
  return { ...packagePlace(address, 'https://', id, 'android'), id, name: `Course ${id}`, isPackage };
};
const states = () =>
  phone.read<{ courses: VorodeCourse[] }>('courseList.json').courses.map(({ IsDownloaded }) => IsDownloaded);
const manager = () => phone.read<DownloadManagerRow[]>('downloadManager.json');
const transfers = (count: number) => vi.waitFor(() => expect(phone.transfers).toHaveLength(count));

beforeEach(() => {
  phone = new MemoryPhone();
  TestBed.configureTestingModule({ providers: phone.providers });
  phone.signIn('41');
  phone.keep('courseList.json', {
    courses: [7, 8].map((id) => ({ id, topicId: 1, IsDownloaded: '0', ...owner })),
  });
  area = {
    rows: TestBed.runInInjectionContext(
      () => new PhoneRows<VorodeCourse>({ file: 'courseList.json', member: 'courses', key: ['id'] }),
    ),
    isMeant: (course, { id }) => sameId(course.id, id),
    state: 'IsDownloaded',
    module: 'Vorode',
    log: ['VORODE', 'DOWNLOADCOURSEFOROFFLINE', 'DOWNLOADOFFLINECOURSE'],
  };
});

it('brings several at once, each for the learner who asked, and none twice', async () => {
  const both = [item(7, true), item(8, false)].map((download) => queue().enqueue(area, download));
  expect(await queue().enqueue(area, item(7, true))).toBe('running');
  await transfers(2);
  expect(states()).toEqual(['pending', 'pending']);
  phone.transfers[0].progress({ loaded: 50, total: 200 });
  expect(
    queue()
      .running()
      .map(({ percent }) => percent),
  ).toEqual([25, undefined]);

  phone.signIn('42');
  for (const { end } of phone.transfers) end();
  expect(await Promise.all(both)).toEqual(['done', 'done']);
  expect(phone.read('courseList.json')).toMatchObject({
    courses: [
      { IsDownloaded: '1', newUpdatedPath: 'downloadedpackeged/7' },
      { IsDownloaded: '1', newUpdatedPath: 'downloadedpackeged/8/film.mp4' },
    ],
  });
  expect(manager()).toMatchObject([
    { courseid: 7, DownloadStatus: 'Done', IsDownloaded: 1, size: 200, ...owner },
    { courseid: 8, DownloadStatus: 'Done', IsDownloaded: 1, size: '', ...owner },
  ]);
  expect([...phone.files.keys()].filter((path) => path.includes('/'))).toEqual([
    'downloadedpackeged/8/film.mp4',
    'downloadedpackeged/7/index.html',
  ]);
  expect(queue().running()).toEqual([]);
});

it.each([
  ['is broken off', () => phone.transfers[0].fail()],
  ['brings a damaged package', () => ((phone.isPackageDamaged = true), phone.transfers[0].end())],
])('can be started again after a download that %s', async (_case, go) => {
  const download = queue().enqueue(area, item(7, true));
  await transfers(1);
  go();
  expect(await download).toBe('failed');
  expect([states(), manager()[0].IsDeleted]).toEqual([['0', '0'], 1]);
  expect([...phone.files.keys()].filter((path) => path.includes('/'))).toEqual([]);
  expect(phone.logs[0].slice(-2)).toEqual(['DOWNLOADFAILED', 'FAILED']);

  phone.isPackageDamaged = false;
  const again = queue().enqueue(area, item(7, true));
  await transfers(2);
  phone.transfers[1].end();
  expect(await again).toBe('done');
  expect(manager()).toMatchObject([{ IsDownloaded: 1, IsDeleted: 0 }]);
});

it('gives folders of one name a place each, and one copy to all who want the same', async () => {
  const files = ['a/en/a.zip', 'b/en/b.zip', 'a/en/a.zip'].map((path, at) => {
    const id = [7, 8, 7][at];
    return {
      ...packagePlace(`harbour.example/${path}`, 'https://', id, 'ios'),
      id,
      name: '',
      isPackage: true,
    };
  });
  phone.keep('courseList.json', {
    courses: [7, 8, 7].map((id, at) => ({
      id,
      topicId: 1,
      IsDownloaded: '0',
      ...owner,
      Ref_UserId: [41, 41, 42][at],
    })),
  });
  const first = files.slice(0, 2).map((file) => queue().enqueue(area, file));
  await transfers(2);
  phone.signIn('42');
  expect(queue().running()).toEqual([]);
  const joined = queue().enqueue(area, files[2]);
  await vi.waitFor(() => expect(states()).toEqual(['pending', 'pending', 'pending']));
  for (const { end } of phone.transfers) end();
  expect(await Promise.all([...first, joined])).toEqual(['done', 'done', 'done']);
  expect(phone.transfers).toHaveLength(2);
  const { courses } = phone.read<{ courses: VorodeCourse[] }>('courseList.json');
  expect(courses.map(({ newUpdatedPath }) => newUpdatedPath)).toEqual(['en', 'en-8', 'en']);

  await queue().delete((await queue().entries())[0]);
  expect(states()).toEqual(['0', '1', '0']);
  expect([...phone.files.keys()].filter((path) => path.includes('/'))).toEqual(['en-8/index.html']);
});

it('frees what a closed app was loading, and leaves alone what runs', async () => {
  const lost = { IsDownloaded: 'pending', localPath: 'downloadedpackeged/7', fileName: 'a.zip' };
  phone.keep('courseList.json', {
    courses: [
      { id: 7, topicId: 1, ...lost, ...owner },
      { id: 8, topicId: 1, ...owner },
    ],
  });
  phone.files.set('downloadedpackeged/7/half.js', '');
  void queue().enqueue(area, item(8, false));
  phone.signIn('42');
  await vi.waitFor(() => expect(states()).toEqual(['0', 'pending']));
  expect(phone.files.has('downloadedpackeged/7/half.js')).toBe(false);
});
