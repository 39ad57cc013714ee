import { expect, type FrameLocator, type Page } from '@playwright/test';
import { expectAsInNewTab, signIn, test } from './journey.ts';

// Such a device writes the year 2570; the server wants ours.
test.use({ locale: 'th-TH' });

/** From the topics to the page of a course, as a learner goes. */
async function openCourse(page: Page, topic: string, course: string): Promise<void> {
  await page.getByRole('link', { name: topic }).click();
  await page.getByRole('link', { name: course }).click();
  await expect(page.getByRole('heading', { level: 1 })).toHaveText(course);
}

/** The window in which the course plays. */
async function launch(page: Page, button: 'Start course' | 'Continue course'): Promise<Page> {
  const opened = page.waitForEvent('popup');
  await page.getByRole('button', { name: button }).click();
  return opened;
}

const courseIn = (window: Page): FrameLocator => window.frameLocator('#courseHolder');

/** The next call for the course itself, which tells where the learner stands. */
const oneFails = { path: 'v1/courses/Details', status: 503, times: 1 };

test('a course is played, closed and taken up again', async ({ page, server }) => {
  await signIn(page);
  await openCourse(page, 'Digital tools', 'Careful with data');
  const window = await launch(page, 'Start course');
  const course = courseIn(window);
  await course.getByRole('button', { name: 'Launch Course' }).click();
  await course.getByRole('button', { name: 'Begin the course' }).click();
  const film = course.locator('video');
  await expect(film).toHaveJSProperty('paused', false);
  await film.evaluate((film: HTMLVideoElement) => (film.currentTime = film.duration - 0.1));
  await course.getByRole('button', { name: 'Next' }).click();
  await expect(course.getByText('Welcome')).toBeHidden();
  await server.rules(oneFails);
  await window.close();

  await expect(page.getByRole('article').getByText('In progress')).toBeVisible();
  await expect(page.getByText('Time spent')).toBeVisible();
  await expectAsInNewTab(page);
  const again = await launch(page, 'Continue course');
  await courseIn(again).getByRole('button', { name: 'Launch Course' }).click();
  await courseIn(again).getByRole('button', { name: 'YES' }).click();
  await expect(courseIn(again).getByText('Why it matters').first()).toBeVisible();
});

test('a course that ends closes its own window, and is noticed by a page that was loaded anew', async ({
  page,
  context,
}) => {
  await signIn(page);
  await page.getByRole('link', { name: 'Working on the quay' }).click();
  await openCourse(page, 'Weather and water', 'Reading the tide table');
  const tides = await launch(page, 'Start course');
  await courseIn(tides).getByRole('button', { name: 'Next' }).click();
  await page.reload();

  const other = await context.newPage();
  await other.goto('/b2b/vorode');
  await openCourse(other, 'Digital tools', 'Careful with data');
  const data = await launch(other, 'Start course');
  await expect(courseIn(data).getByRole('button', { name: 'Launch Course' })).toBeVisible();
  const closed = tides.waitForEvent('close');
  await tides.evaluate(() => (window as unknown as { API: { LMSFinish(): string } }).API.LMSFinish());
  await closed;
  await expect(page.getByRole('article').getByText('In progress')).toBeVisible();
  expect(data.isClosed()).toBe(false);
});

test('a course that empties the storage begins anew, and signs nobody out', async ({ page }) => {
  await signIn(page);
  await openCourse(page, 'Digital tools', 'Careful with data');
  const window = await launch(page, 'Start course');
  const course = courseIn(window).locator('body');
  await course.evaluate(() => localStorage.setItem('chapter', '7'));
  await course.evaluate(() => localStorage.clear());
  await expect.poll(() => page.evaluate(() => localStorage.getItem('LMSver'))).not.toBeNull();
  expect(await course.evaluate(() => localStorage.getItem('chapter'))).toBeNull();
  await window.close();
  await expect(page.getByRole('article').getByText('In progress')).toBeVisible();
});

test('a course that empties the storage brings back no session that has ended', async ({ page, context }) => {
  await signIn(page);
  await openCourse(page, 'Digital tools', 'Careful with data');
  const window = await launch(page, 'Start course');
  await expect(courseIn(window).locator('body')).toBeVisible();
  const other = await context.newPage();
  await other.goto('/logout');
  await expect(other.getByLabel('User name')).toBeVisible();
  // In the name of the course, whose frame goes soon after the sign-out.
  await window.evaluate(() => localStorage.clear());
  await expect.poll(() => other.evaluate(() => localStorage.getItem('LMSver'))).not.toBeNull();
  await other.goto('/b2b/vorode');
  await expect(other.getByLabel('User name')).toBeVisible();
});

test('a recording that the server was too busy to count is counted later', async ({ page, server }) => {
  await signIn(page);
  await openCourse(page, 'Data protection', 'A guest asks for their data');
  const window = await launch(page, 'Start course');
  const sound = window.locator('audio');
  await expect(sound).toHaveJSProperty('paused', false);
  const path = 'v1/courses/Status';
  await server.rules({ path, status: 503 });
  await sound.evaluate((sound: HTMLAudioElement) => (sound.currentTime = sound.duration - 0.1));
  const calls = async () => (await server.log()).filter((call) => call.path === `/api/${path}`);
  await expect.poll(async () => JSON.stringify(await calls())).toContain('COMPLETED');
  await window.close();
  await expect(page.getByText('Your progress could not be sent yet')).toBeVisible();

  await server.rules();
  await page.reload(); // the app sends what waits whenever a page opens
  await expect.poll(async () => (await calls()).at(-1)?.status).toBe(200);
  await page.reload();
  await expect(page.getByRole('article').getByText('Completed').first()).toBeVisible();
});

test('a course in the page keeps what it reports last', async ({ page }) => {
  await signIn(page, 'amara.osei', 'north-pier-08');
  await openCourse(page, 'Guest service', 'Guests who need a hand');
  const course = page.frameLocator('#webURLHolder iframe');
  await page.getByRole('button', { name: 'Start course' }).click();
  await course.getByRole('button', { name: 'Next' }).click();
  await page.getByRole('button', { name: 'Close' }).click();
  await expect(page.getByRole('article').getByText('In progress')).toBeVisible();
  await expectAsInNewTab(page);
  await page.getByRole('button', { name: 'Continue course' }).click();
  await course.getByRole('button', { name: 'Next' }).click();
  await course.getByRole('button', { name: 'Finish' }).click();
  await expect(page.getByRole('article').getByText('Completed').first()).toBeVisible();
});

test('a phone brings back what a course wrote into its own storage', async ({ page, server }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await signIn(page, undefined, undefined, 'http://harbour.example:8081/');
  await page.getByRole('link', { name: 'Working on the quay' }).click();
  await openCourse(page, 'Weather and water', 'Reading the tide table');
  const course = page.frameLocator('.course-window[open] iframe').frameLocator('#courseHolder');
  await page.getByRole('button', { name: 'Start course' }).click();
  await course.getByRole('button', { name: 'Next' }).click();
  await server.rules(oneFails);
  // This course reports its place only while it closes.
  await page.getByRole('button', { name: 'Close' }).click();
  await expect(page.getByRole('article').getByText('In progress')).toBeVisible();
  await expectAsInNewTab(page);
  await page.getByRole('button', { name: 'Continue course' }).click();
  await expect(course.getByText('2 / 4')).toBeVisible();

  // Passed and closed at once, while nothing can be loaded any more.
  const player = page.frames().find((frame) => frame.url().includes('Launch.html'));
  await page.context().setOffline(true);
  await player?.evaluate(() => {
    const { API } = window as unknown as { API: { LMSSetValue(name: string, value: string): string } };
    API.LMSSetValue('cmi.core.lesson_status', 'passed');
  });
  await page.getByRole('button', { name: 'OK' }).click(); // it is told that it is off line
  await page.getByRole('button', { name: 'Close' }).click();
  await expect(page.getByRole('article').getByText('Completed')).toBeVisible();
});

test('a phone goes on with a film where it stopped, and counts its end once', async ({ page, server }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await signIn(page, undefined, undefined, 'http://harbour.example:8081/');
  await openCourse(page, 'Leading a shift', 'The five-minute briefing');
  const film = page.frameLocator('.course-window[open] iframe').frameLocator('iframe').locator('video');
  const watched = () => page.evaluate(() => localStorage.getItem('TotalAccessTime'));
  await page.getByRole('button', { name: 'Continue course' }).click();
  await expect.poll(watched).toMatch(/^00:/);
  await film.evaluate((film: HTMLVideoElement) => {
    film.pause();
    film.currentTime = 8;
  });
  await expect.poll(watched).toBe('00:00:08');
  await page.getByRole('button', { name: 'Close' }).click();
  await page.getByRole('button', { name: 'Continue course' }).click();
  await expect.poll(watched).toMatch(/^00:00:(0[7-9]|1)/);

  await film.evaluate((film: HTMLVideoElement) => (film.currentTime = film.duration - 0.1));
  await expect(film).toHaveAttribute('controls');
  await page.getByRole('button', { name: 'Close' }).click();
  await expect(page.getByRole('article').getByText('Completed').first()).toBeVisible();
  const reports = (await server.log()).filter(
    ({ method, path }) => method === 'POST' && path.endsWith('v1/courses/Status'),
  );
  expect(reports.map(({ body }) => (body as { Course_Status: string }).Course_Status)).toEqual([
    'InProgress',
    'COMPLETED',
  ]);
});
