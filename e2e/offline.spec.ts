import { expect, type Page } from '@playwright/test';
import type { clAPIAdapter } from '../src/launchpages/adapter.ts';
import { expectAsInNewTab, signIn, test } from './journey.ts';

test.use({ viewport: { width: 390, height: 844 } });

/** From the topics to the page of the course. */
async function openCourse(page: Page): Promise<void> {
  await page.getByRole('link', { name: 'Working on the quay' }).click();
  await page.getByRole('link', { name: 'Weather and water' }).click();
  await page.getByRole('link', { name: 'Reading the tide table' }).click();
}

async function download(page: Page): Promise<void> {
  await openCourse(page);
  await page.getByRole('button', { name: 'Download for offline use' }).click();
  await expect(page.getByText('This course is on your phone')).toBeVisible();
  await page.getByRole('button', { name: 'Close' }).click();
}

async function pass(page: Page): Promise<void> {
  await page
    .getByRole('button', { name: /course/ })
    .last()
    .click();
  const course = page.frameLocator('#webURLHolder iframe');
  for (let pages = 3; pages > 0; pages--) await course.getByRole('button', { name: 'Next' }).click();
  await course.getByRole('button', { name: 'No' }).click();
  // Some courses begin anew by emptying the browser's storage, and it is the app's too.
  await course.locator('body').evaluate(() => addEventListener('unload', () => localStorage.clear()));
  await page.getByRole('button', { name: 'Close' }).click();
  await expect(page.getByRole('article').getByText('Completed').first()).toBeVisible();
}

async function signOut(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Account' }).click();
  await page.getByRole('button', { name: 'Sign out' }).click();
  await expect(page.getByLabel('User name')).toBeVisible();
}

test('two learners share a phone without a network, and each gets their own results', async ({
  context,
  port,
  server,
}) => {
  test.slow(); // four sign-ins and three courses
  const phone = `http://localhost:${port + 1}/`;
  const result = 'v1/Synchronization/ScormCourse';
  const arrived = async () => {
    const calls = (await server.log()).filter(({ path, status }) => path.endsWith(result) && status === 200);
    return calls.map(({ body }) => (body as { Communication: { UserID: number }[] }).Communication[0].UserID);
  };
  // A reward may show at any time, also over the menu.
  const rewards = ['v1/User/PointAnimation', 'v1/BadgeManagement/UserAssignedBadge'];
  const noRewards = rewards.map((path) => ({ path, body: [] }));
  await server.rules(...noRewards);
  let page = await context.newPage();
  await signIn(page, undefined, undefined, phone);
  await download(page);
  await context.setOffline(true);
  await page.getByRole('button', { name: 'OK' }).click();
  await pass(page);

  // A new version of the app is installed, still without a network; when it returns, the server is busy.
  await page.evaluate(() => localStorage.setItem('currentVersion', '0.9.0'));
  await page.close();
  page = await context.newPage();
  await page.goto(phone);
  const logo = page.getByRole('banner').locator('.logo');
  await expect.poll(() => logo.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0);
  await openCourse(page);
  await expect(page.getByRole('article').getByText('Completed').first()).toBeVisible();
  await server.rules({ path: result, status: 503 }, ...noRewards);
  await context.setOffline(false);
  await page.reload();
  await expect(page.getByText('The app was updated')).toBeVisible();
  await server.rules(...noRewards);

  await signIn(page, 'amara.osei', 'north-pier-08', phone);
  await download(page);
  await pass(page);
  await expect.poll(arrived).toEqual([5102]);
  await expectAsInNewTab(page);
  await signOut(page);
  await signIn(page, undefined, undefined, phone);
  await expect.poll(arrived).toEqual([5102, 5101]);

  const web = await context.newPage();
  await signIn(web);
  await openCourse(web);
  await expect(web.getByRole('article').getByText('Completed').first()).toBeVisible();
});

test('a path counts off line what was done on the phone, and its list once the phone is back', async ({
  page,
  context,
  port,
  server,
}) => {
  await signIn(page, undefined, undefined, `http://localhost:${port + 1}/`);
  await page.getByRole('link', { name: 'Learning paths' }).first().click();
  await page.getByRole('link', { name: 'Safe on the quay' }).click();
  await page.getByRole('button', { name: 'Start Mooring lines' }).click();
  const download = page.getByRole('button', { name: 'Download for offline use' });
  await expect(download).toBeVisible();
  // She is off line before the server says anything more of the course.
  const game = { QuizData: 'level 3' };
  const late = { path: 'v1/courses/Details', delay: 2500 };
  await server.rules(late, { path: 'v2/Game/Status', body: [game] });
  await download.click();
  await expect(page.getByText('This course is on your phone')).toBeVisible();
  await page.getByRole('button', { name: 'Close' }).click();
  await expect.poll(async () => (await server.log()).map(({ path }) => path).join()).toContain('Game/Status');
  await context.setOffline(true);
  await page.getByRole('button', { name: 'OK' }).click();
  await page.getByRole('button', { name: 'Start course' }).click();
  const course = page.frameLocator('#webURLHolder iframe');
  const resumed = () => (parent as unknown as { API: clAPIAdapter }).API.getGameData();
  expect(await course.locator('body').evaluate(resumed)).toMatchObject(game);
  for (const button of ['Next', 'Next', 'Next', 'Outside the marked zone', 'Finish'])
    await course.getByRole('button', { name: button }).click();
  await page.getByRole('button', { name: 'Back to learning path' }).click();
  await expect(page.getByText('1 of 3 steps done')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Continue Wind limits' })).toBeVisible();

  await page.getByRole('link', { name: 'Learning paths' }).first().click();
  await context.setOffline(false);
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(page.getByText('33%')).toBeVisible();
  await expectAsInNewTab(page);
  await page.getByRole('link', { name: 'Safe on the quay' }).click();
  await expect(page.getByText('1 of 3 steps done')).toBeVisible();
  await expectAsInNewTab(page);
});

test('a phone keeps an archive of the library, and opens what is in it off line', async ({
  page,
  context,
  port,
  server,
}) => {
  await signIn(page, undefined, undefined, `http://localhost:${port + 1}/`);
  await page.getByRole('link', { name: 'Library' }).click();
  await page.getByRole('heading', { name: 'Safety' }).click();
  const notices = page.getByRole('row', { name: 'Notices for the break room' });
  const actions = notices.getByRole('cell').last().getByRole('button');
  await actions.click();
  await expect(actions).toHaveText(['Assembly points.png', 'Rota swaps.docx']);

  await context.setOffline(true);
  await page.reload();
  await page.getByRole('heading', { name: 'Safety' }).click();
  await actions.first().click();
  const picture = page.getByRole('dialog').getByRole('img');
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(900);
  await page.getByRole('button', { name: 'Close' }).click();
  await context.setOffline(false);
  await expect
    .poll(async () => (await server.log()).filter(({ path }) => path.endsWith('v1/Document/download')).length)
    .toBe(1);
  await expect(notices).toContainText('13');
});
