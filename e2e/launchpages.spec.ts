import { expect, type Page } from '@playwright/test';
import { settings } from '../src/environments/settings.ts';
import { attemptOf } from '../src/scorm/leftrecords.ts';
import { launchQuery, type CourseLaunchValues } from '../src/wire/launchdata.ts';
import { test, type Server } from './journey.ts';

/** The client's page, from which courses are opened; here only its window and its storage count. */
let client: Page;
let server: Server;

const launch: CourseLaunchValues = {
  userId: 5101,
  student_name: 'Nadia Ferreira',
  course_id: 604,
  userCode: 'nadia.ferreira',
  apiSecretKey: 'b7Lw2uQzR9dKx4VhT8mPf3Yc',
  apiId: 'harbour-learning',
  API_BaseURL: 'http://harbour.example/api',
  pass: 'quay-side-26',
  url: 'http://harbour.example/courses/604/index.html',
  coursetype: 'SCORM Course',
  domain_id: 41,
  mobileApp: 'web',
  SessionTimeSendByCourse: 'Yes',
  p_TotalAccessTime: '00:00:00',
  learningPathId: null,
  couponcode: '',
  oldStatus: 'In Progress',
  deviceDetails: '',
};
const scormPage = 'SCORM/Launch.html';
const mediaPage = 'SCORM/LaunchMedia.html';

test.beforeEach(async ({ page, server: development }) => {
  client = page;
  server = development;
  await page.goto('/harbour-guide');
  await page.evaluate(() => localStorage.setItem('30', 'signed in'));
});

async function open(change: Partial<CourseLaunchValues> = {}, path = scormPage): Promise<Page> {
  const query = launchQuery({ ...launch, ...change }, settings.storePassPhrase);
  const opened = client.waitForEvent('popup');
  await client.evaluate((address) => void window.open(address, '_blank'), `/assets/${path}?${query}`);
  return opened;
}

/** What a course in the page does. */
const callApi = (page: Page, name: string, ...values: unknown[]): Promise<unknown> =>
  page.evaluate(
    ([name, values]) => {
      const { API } = window as unknown as { API: Record<string, (...all: unknown[]) => unknown> };
      const call = API[name]; // courses take the functions out of their object
      return call(...values);
    },
    [name, values] as const,
  );

const stored = (key: string) => client.evaluate((name) => localStorage.getItem(name), key);

async function received(path: string) {
  const calls = (await server.log()).filter((call) => call.path === `/api/${path}`);
  return calls as { status: number; body: Record<string, string> & { obj: Record<string, string> } }[];
}

const refuse = (path: string, times?: number) => server.rules({ path, times, status: 503 });

test('a course from elsewhere resumes where its window was closed', async () => {
  const first = await open();
  const course = first.frameLocator('#courseHolder');
  await expect(course.getByText('Welcome, Nadia Ferreira')).toBeVisible();
  await course.getByRole('button', { name: 'Next' }).click();
  await first.close();

  // Its page wrote these while it went away.
  await expect
    .poll(async () => (await received('v1/Scorm/UserKeyValues')).at(-1)?.body.obj)
    .toMatchObject({ 'cmi.core.lesson_location': '1', 'cmi.core.exit': 'suspend' });
  expect(await stored('shouldClose')).toBe('yes');

  const again = await open();
  await expect(again.frameLocator('#courseHolder').getByText('Welcome back')).toBeVisible();
  await expect(again.frameLocator('#courseHolder').getByText('2 / 4')).toBeVisible();
});

test('every value comes back, in this visit and in the next', async () => {
  const check = { course_id: 701, url: 'http://harbour.example/courses/701/index.html' };
  const first = await open(check);
  await expect(first.frameLocator('#courseHolder').getByText('Your course player works')).toBeVisible();
  await expect.poll(() => stored('lesson_status')).toBe('completed');
  await first.close();
  const again = await open(check);
  await expect(again.frameLocator('#courseHolder').getByText('remembers your last visit')).toBeVisible();
});

test('a course may report before it begins, and a late answer takes no newer value away', async () => {
  const course = await open({ url: 'http://harbour.example/harbour-guide' });
  await expect(course.frameLocator('#courseHolder').getByText('Harbour guide')).toBeVisible();
  await server.rules({ path: 'v1/Scorm/UserKeyValues', times: 1, delay: 1000 });
  await callApi(course, 'LMSSetValue', 'cmi.core.lesson_status', 'failed');
  await callApi(course, 'LMSSetValue', 'cmi.core.lesson_location', 'first');
  expect(await stored('UserKeyValues')).toBeNull();
  expect(await callApi(course, 'LMSInitialize', '')).toBe('true');
  await callApi(course, 'LMSSetValue', 'cmi.core.lesson_location', 'newer');
  await expect.poll(() => stored('lesson_status')).toBe('failed');
  expect(await stored('UserKeyValues')).toContain('"newer"');

  await callApi(course, 'LMSSetValue', 'cmi.core.score.raw', 55);
  await expect.poll(() => stored('UserKeyValues')).toBe('');
  expect(await stored('lesson_score')).toBe('55');

  // The learner turns to something else, and may go on with the course on a phone.
  await callApi(course, 'LMSSetValue', 'cmi.core.lesson_location', 'newest');
  await course.evaluate(() => {
    Object.defineProperty(document, 'hidden', { value: true });
    document.dispatchEvent(new Event('visibilitychange'));
  });
  await expect
    .poll(async () => (await received('v1/Scorm/UserKeyValues')).at(-1)?.body.obj)
    .toMatchObject({ 'cmi.core.lesson_location': 'newest' });
});

test('what the server refuses waits in the browser, and the learner goes on from there', async () => {
  const course = await open();
  const next = course.frameLocator('#courseHolder').getByRole('button', { name: 'Next' });
  await next.click();
  await expect.poll(() => stored('lesson_status')).toBe('incomplete');
  await refuse('v1/Scorm/UserKeyValues');
  await next.click();
  await callApi(course, 'LMSSetValue', 'cmi.suspend_data', '<b>"ü'.repeat(13_000));
  await callApi(course, 'LMSSetValue', 'cmi.core.score.raw', 80);
  await expect.poll(async () => (await received('Admin/Logging')).length).toBe(1);
  expect((await received('v1/Scorm/UserKeyValues')).length).toBeLessThan(6);
  await course.close();
  const left = attemptOf(await stored('UserKeyValues'));

  const again = await open();
  await expect(again.frameLocator('#courseHolder').getByText('3 / 4')).toBeVisible();
  expect(await callApi(again, 'LMSGetValue', 'cmi.core.score.raw')).toBe('80');
  expect(await stored('lesson_score')).toBe('');
  await server.rules();
  await again.close();
  const reported = async () =>
    (await received('v1/Scorm/UserKeyValues'))
      .filter(({ status, body }) => status === 200 && Number(body['communicationid']) > left)
      .map(({ body }) => [body['assessmentAttempts'], body.obj['cmi.core.score.raw']]);
  await expect.poll(reported).toContainEqual([1, '80']);
});

test('a course that the organisation has set back begins anew, whatever a phone has left of it', async () => {
  const phone = { mobileApp: 'mobileapp', oldStatus: 'NOTSTARTED' } as const;
  await refuse('v1/Scorm/UserKeyValues');
  const before = await open(phone);
  await before.frameLocator('#courseHolder').getByRole('button', { name: 'Next' }).click();
  await callApi(before, 'LMSSetValue', 'cmi.core.lesson_status', 'completed');
  await before.close();
  await server.rules();
  const anew = await open(phone);
  await expect(anew.frameLocator('#courseHolder').getByText('Welcome, Nadia Ferreira')).toBeVisible();
  await anew.close();
  const reported = async () =>
    (await received('v1/Scorm/UserKeyValues')).filter(({ status }) => status === 200).map(({ body }) => body);
  await expect.poll(async () => (await reported()).at(-1)?.obj['cmi.core.exit']).toBe('suspend');
  expect(JSON.stringify(await reported())).not.toContain('completed');
});

test('a full storage sends nothing old after what is new', async () => {
  const course = await open();
  await expect.poll(() => stored('lesson_status')).toBe('incomplete');
  // The first place goes out at once, and the next one waits.
  await callApi(course, 'LMSSetValue', 'cmi.core.lesson_location', '0');
  await callApi(course, 'LMSSetValue', 'cmi.core.lesson_location', '1');
  expect(await stored('UserKeyValues')).toContain('"cmi.core.lesson_location":"1"');
  await client.evaluate(() => {
    for (let length = 2 ** 23; length >= 1; length /= 2)
      try {
        localStorage.setItem(`filler ${length}`, 'x'.repeat(length));
      } catch {
        // a smaller one may still fit
      }
  });
  await callApi(course, 'LMSSetValue', 'cmi.suspend_data', 'x'.repeat(100));
  expect(await stored('UserKeyValues')).not.toContain('xxx');
  await callApi(course, 'LMSSetValue', 'cmi.core.lesson_status', 'completed');
  await expect.poll(() => stored('UserKeyValues')).toBe('');
});

test('reports what nobody can read, and serves documents and games', async () => {
  const course = await open({
    mobileApp: 'mobileapp',
    course_id: 803,
    url: 'http://harbour.example/courses/803/index.html',
    coursetype: 'Microlearning Course',
  });
  await expect(course.frameLocator('#courseHolder').getByText('Talking about stress').first()).toBeVisible();
  expect(await course.evaluate(() => (window as { mobileApp?: string }).mobileApp)).toBe('mobileapp');
  const api = (name: string, ...values: unknown[]) => callApi(course, name, ...values);
  expect(await api('LMSSetValue', 'cmi.core.session_time', 'PT5M<img>')).toBe('true');
  expect(await api('LMSSetValue', 'cmi.core.exit', null)).toBe('false');
  await expect.poll(async () => (await received('Admin/Logging')).length).toBe(3);
  const [{ body: log }] = await received('Admin/Logging');
  expect(log['CurrentDomainURL']).toBe(`http://harbour.example/assets/${scormPage}`);
  const [{ body: mail }] = await received('Admin/Logging/sendException');
  expect(mail['messageDescription']).toContain('Converted value = PT5M&#60;img&#62;<br>');

  await api('showPDF', 'docs/guide.pdf');
  expect(await stored('pdfurl')).toBe('docs/guide.pdf');
  await api('saveGameData', { GameScore: 0, QuizData: 'level 2', Lives: 3 });
  await expect.poll(() => api('getGameData')).toMatchObject({ GameID: '803', GameScore: null, Lives: 3 });
});

test('signing out ends the course and keeps what it reports last', async () => {
  const course = await open();
  await expect(course.frameLocator('#courseHolder').getByText('Welcome')).toBeVisible();
  await client.evaluate(() => localStorage.removeItem('30'));
  await expect(course.getByText('We noticed that you are logged out')).toBeVisible();
  await expect(course.locator('iframe')).toHaveCount(0);
  await expect
    .poll(async () => (await received('v1/Scorm/UserKeyValues')).at(-1)?.body.obj['cmi.core.exit'])
    .toBe('suspend');
});

test('says so when there is no course to show', async () => {
  const missing = await open({ url: 'http://harbour.example/courses/604/moved.html' });
  await expect(missing.getByText('The course did not load')).toBeVisible();
  await expect(missing.getByRole('button', { name: 'Try again' })).toBeVisible();

  await refuse('v1/Scorm/InitializeUser', 1);
  const busy = await open();
  await busy.getByRole('button', { name: 'Try again' }).click();
  await expect(busy.frameLocator('#courseHolder').getByText('Welcome')).toBeVisible();
  await server.rules({ path: 'v1/Scorm/InitializeUser', times: 1, status: 401 });
  await expect((await open()).getByText('log into the platform again')).toBeVisible();
  await expect((await open({ course_id: 999 })).getByText('This course is not open to you')).toBeVisible();
  await client.goto(`/assets/${scormPage}?t=1&data=damaged`);
  await expect(client.getByText('Nothing to play here')).toBeVisible();
  expect(await received('v1/Scorm/InitializeUser')).toHaveLength(5);
});

test('a film goes on where it stopped, cannot be wound, and is completed once', async () => {
  const briefing = {
    course_id: 503,
    coursetype: 'Video Course',
    url: 'http://harbour.example/video-host/video/briefing',
  };
  const page = await open({ ...briefing, p_TotalAccessTime: '00:00:05' }, mediaPage);
  const film = page.frameLocator('iframe').locator('video');
  await expect.poll(() => stored('TotalAccessTime')).toMatch(/^00:00:(0[5-9]|1)/);
  await expect(film).not.toHaveAttribute('controls');
  await page.getByRole('button', { name: 'Pause' }).click();
  await expect(page.getByRole('button', { name: 'Play' })).toBeVisible();
  await film.evaluate((video: HTMLVideoElement) => (video.currentTime = 14));
  await page.keyboard.press('Enter');

  await expect(film).toHaveAttribute('controls');
  await expect(page.locator('#playpause')).toHaveCount(0);
  expect((await received('v1/courses/Status')).map(({ body }) => body)).toEqual([
    expect.objectContaining({ Course_Status: 'COMPLETED', CurrentSessionTime: '00:00:15' }),
  ]);

  // Whoever has seen it all begins anew, others look something up where they stopped.
  const seen = { ...briefing, oldStatus: 'Completed' };
  const later = await open({ ...seen, p_TotalAccessTime: '00:00:08' }, mediaPage);
  await expect.poll(() => stored('TotalAccessTime')).toMatch(/^00:00:(0[89]|1)/);
  await later.close();
  const again = await open({ ...seen, p_TotalAccessTime: '00:00:15' }, mediaPage);
  await expect.poll(() => stored('TotalAccessTime')).toMatch(/^00:00:0[0-5]/);
  await again.close();
  await expect.poll(() => stored('LeftWatchedRecords')).toContain('InProgress');
});

test('plays files, and no script that poses as one', async () => {
  const audio = {
    course_id: 802,
    coursetype: 'Audio Course',
    url: 'http://harbour.example/media/harbour-night.mp3',
  };
  const page = await open(audio, mediaPage);
  await page.locator('audio').evaluate((sound: HTMLAudioElement) => (sound.currentTime = 39));
  await expect.poll(async () => (await received('v1/courses/Status')).length).toBe(1);

  const file = (type: string, address: string) =>
    client.goto(`/assets/LaunchMedia/Launch.html?_coursetype=${type}&_url=${encodeURIComponent(address)}`);
  await file('Video Course', '/media/reading.mp4');
  await client.locator('video').evaluate((film: HTMLVideoElement) => (film.currentTime = 11));
  await expect.poll(() => stored('singlefilestatus')).toBe('completed');
  await file('Single File Course', '/media/harbour-night.mp3');
  await expect(client.locator('audio')).toBeVisible();
  await file('You Tube Course', 'javascript:parent.document.title="taken"');
  await expect(client.getByText('Nothing to play here')).toBeVisible();
  await expect(client.locator('iframe')).toHaveCount(0);
});
