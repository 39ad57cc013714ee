import { rm } from 'node:fs/promises';
import { expect, type Page } from '@playwright/test';
import { send, test as journey } from './journey.ts';
import { nextVersion, serveBuild } from './webserver.ts';

const BUILD = 'dist/client';

/** The client behind a plain web server, which can get its next version. */
const test = journey.extend<{ site: { address: string; deploy(): Promise<void> } }>({
  site: async ({ port }, use) => {
    const next = `dist/next-${port}`;
    const server = await serveBuild(BUILD, port);
    await use({
      address: server.address,
      deploy: async () => {
        await nextVersion(BUILD, next);
        server.deploy(next);
      },
    });
    server.close();
    await rm(next, { recursive: true, force: true });
  },
});

async function open(page: Page, ...links: readonly string[]): Promise<void> {
  for (const name of links) await page.getByRole('link', { name }).first().click();
}

test('a new version waits for courses, quizzes and half-written texts', async ({ page, context, site }) => {
  await page.goto(site.address);
  await send(page, 'nadia.ferreira', 'quay-side-26');
  await expect(page).toHaveURL(/\/b2b\//);
  await page.waitForFunction(() => navigator.serviceWorker.controller);

  await open(page, 'Food safety', 'Cold chain');
  await page.locator('app-coursetests').getByRole('button', { name: /^Take/ }).click();
  const quiz = page.locator('dialog.quiz');
  await quiz.getByRole('button', { name: 'Start' }).click();

  const learning = await context.newPage();
  await learning.goto(`${site.address}/b2b/vorode`);
  await open(learning, 'Digital tools', 'Careful with data');
  const opened = learning.waitForEvent('popup');
  await learning.getByRole('button', { name: 'Start course' }).click();
  const course = (await opened).frameLocator('#courseHolder');

  const writing = await context.newPage();
  await writing.goto(`${site.address}/b2b/support`);
  await writing.getByRole('tab', { name: 'Raise a ticket' }).click();
  await writing.getByLabel('Subject').fill('The crane stands in the way');

  await site.deploy();
  const later = await context.newPage();
  await later.goto(site.address);
  const noticeOn = (there: Page) => there.getByRole('dialog', { name: 'A New Update Is Available' });
  await expect(noticeOn(later)).toBeVisible();
  const notice = noticeOn(writing);
  await expect(notice).toBeHidden();
  await open(writing, 'Library');
  await expect(notice).toBeVisible();
  const renewed = writing.waitForEvent('load');
  await notice.getByRole('button', { name: 'OK' }).click();
  await renewed;
  await writing.goto(`${site.address}/b2b/support`);
  await writing.getByRole('tab', { name: 'Raise a ticket' }).click();
  await expect(writing.getByLabel('Subject')).toHaveValue('The crane stands in the way');

  await course.getByRole('button', { name: 'Launch Course' }).click();
  await expect(course.getByRole('button', { name: 'Begin the course' })).toBeVisible();
  const held = noticeOn(page);
  await expect(held).toBeHidden();
  await quiz.getByRole('button', { name: 'Close the assessment' }).click();
  await quiz.getByRole('button', { name: 'Submit', exact: true }).click();
  await expect(held).toBeVisible();
});

test('calls without an answer hold up nothing once the page is loaded anew', async ({
  page,
  server,
  site,
}) => {
  await page.goto(site.address);
  await send(page, 'nadia.ferreira', 'quay-side-26');
  const list = page.getByRole('link', { name: 'Food safety' });
  await expect(list).toBeVisible();
  await page.waitForFunction(() => navigator.serviceWorker.controller);
  let lost = 0;
  page.on('request', (request) => (lost += Number(request.url().includes('/api/'))));
  await server.rules({ path: '/api/', delay: 200_000 });
  await page.reload();
  await expect.poll(() => lost).toBeGreaterThan(5);
  await server.rules();
  await page.reload();
  await expect(list).toBeVisible();
});

test.describe('without an update worker', () => {
  test.use({ serviceWorkers: 'block' });

  test('a page of an old version goes on as the new one', async ({ page, site }) => {
    await page.goto(site.address);
    await send(page, 'nadia.ferreira', 'quay-side-26');
    await expect(page.getByRole('link', { name: 'Food safety' })).toBeVisible();
    await site.deploy();
    await page.getByRole('button', { name: 'Nadia Ferreira' }).click();
    await page.getByRole('button', { name: 'Support', exact: true }).click();
    await expect(page.getByRole('heading', { level: 1, name: 'Support' })).toBeVisible();
  });
});
