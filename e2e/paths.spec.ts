import { expect } from '@playwright/test';
import type { clAPIAdapter } from '../src/launchpages/adapter.ts';
import { expectAsInNewTab, signIn, test } from './journey.ts';

// They may cover the page at any time.
test.beforeEach(({ server }) =>
  server.rules(
    { path: 'v1/User/PointAnimation', body: [] },
    { path: 'v1/BadgeManagement/UserAssignedBadge', body: [] },
  ),
);

test('a path that holds other paths leads step by step to its certificate, and reports each change once', async ({
  page,
  server,
}) => {
  await signIn(page, 'edith.marlow', 'blue-pencil-7', 'http://quillmore.example/');
  const close = page.getByRole('dialog').getByRole('button', { name: 'Close', exact: true });
  await close.click(); // the feedback that Edith owes
  await page.getByRole('link', { name: 'Learning paths' }).click();
  await page.getByRole('link', { name: 'From manuscript to book' }).click();
  const next = page.locator('[aria-current=step]');
  const start = (step: string) => next.getByRole('button', { name: `Continue ${step}` }).click();
  for (const step of ['Learner guide', 'House style in ten rules', 'Privacy notice']) {
    await start(step);
    await expect(page.getByRole('dialog', { name: step })).toBeVisible();
    await close.click();
  }
  const opened = page.waitForEvent('popup');
  await start('Pictures and their owners');
  const course = (await opened).frameLocator('[title="Pictures and their owners"]');
  for (const button of ['Next', 'Next', 'Finish']) await course.getByRole('button', { name: button }).click();
  await start('How was it so far?');
  await close.click();
  await expect(next).toHaveCount(0);

  const log = await server.log();
  const read = log.find(({ path }) => path.endsWith('/courses/Status'));
  expect(read?.body).toMatchObject({ CourseID: 1102, TotalAccessTime: '00:05:00' });
  const sent = log.filter(({ path }) => path.endsWith('/LearningPath/Status'));
  const reports = sent.map(({ query }) => query as Record<string, string>);
  const changes = reports.filter(({ Action }) => Action === 'Percentage');
  expect(changes.map(({ ModuleName, Module_ID, Ref_LP_ID }) => [ModuleName, Module_ID, Ref_LP_ID])).toEqual([
    // Nobody has to take the last and the third step.
    ['VORODEING', '1301', '32'],
    ['VORODEING', '1203', '32'],
    ['LIBRARY', '1201', '32'],
    ['VORODEING', '1102', '33'],
    ['LIBRARY', '1205', '34'],
    ['LEARNINGPATH', '34', '33'],
    ['LEARNINGPATH', '33', '32'],
    ['VORODEING', '1202', '32'],
    ['SURVEY', '32', '32'],
  ]);

  // Of the step that is a path itself, and of the whole.
  for (const path of [33, 32]) {
    const certificates = page.getByRole('main').getByRole('button', { name: 'Certificate', exact: true });
    const shown = page.waitForEvent('popup');
    await (path === 33 ? certificates.first() : certificates.last()).click();
    await (await shown).waitForURL(/\/certificates\//);
    const made = (await server.log()).findLast((call) => call.path.endsWith('/CertificateFile/View'));
    expect(made?.body).toMatchObject({ ModuleType: 'LearningPath', ModuleID: path });
  }
});

test('a step that plays inside the page has all that its launch page offers, and ends by itself', async ({
  page,
}) => {
  await signIn(page, 'edith.marlow', 'blue-pencil-7', 'http://quillmore.example/');
  await page.getByRole('dialog').getByRole('button', { name: 'Close', exact: true }).click();
  await page.getByRole('link', { name: 'Learning paths' }).click();
  await page.getByRole('link', { name: 'Between two books' }).click();
  await page.getByRole('button', { name: 'Join this path Careful with data' }).click();
  const course = page.frameLocator('#webURLHolder iframe').frameLocator('#courseHolder');
  await course.getByRole('button', { name: 'Launch Course' }).click();
  const saved = await course.locator('body').evaluate(async () => {
    const { API } = window.parent as unknown as { API: clAPIAdapter };
    API.saveGameData({ QuizData: 'level 2' });
    while (!API.getGameData()) await new Promise((look) => setTimeout(look, 100));
    API.LMSFinish();
    return API.getGameData();
  });
  expect(saved).toMatchObject({ GameID: '1203', QuizData: 'level 2' });
  await expect(page.getByRole('listitem').filter({ hasText: 'Careful with data' })).toContainText(
    'In progress',
  );
  await expectAsInNewTab(page);
});

test('a path that is a journey begins at the stage of the learner, also on narrow screens', async ({
  page,
}) => {
  await page.setViewportSize({ width: 390, height: 780 });
  await signIn(page, 'tess.holloway', 'fresh-catch-19', 'http://saltmarket.example/');
  await page.getByRole('link', { name: 'Learning paths' }).click();
  await page.getByRole('link', { name: 'Safe on the quay' }).click();
  await page.getByRole('button', { name: 'Next' }).click();
  await page.getByRole('button', { name: 'Next' }).click();
  await expect(page.getByText('You are here')).toBeInViewport();
});
