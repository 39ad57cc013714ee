import { expect } from '@playwright/test';
import { signIn, test } from './journey.ts';

test('a finished course brings points and a badge, and takes stars and feedback once', async ({
  page,
  server,
}) => {
  await signIn(page, 'edith.marlow', 'blue-pencil-7', 'http://quillmore.example/');
  const due = page.getByRole('dialog', { name: 'What did you think?' });
  await due.getByRole('button', { name: 'Close' }).click();
  await page.getByRole('link', { name: 'Editing' }).click();
  await page.getByRole('link', { name: 'Cutting without blood' }).click();
  const opened = page.waitForEvent('popup');
  await page.getByRole('button', { name: 'Start course' }).click();
  const window = await opened;
  const course = window.frameLocator('#courseHolder');
  await course.getByRole('button', { name: 'Next' }).click();
  await course.getByRole('button', { name: 'Finish' }).click();
  await expect(page.getByText('50 Points')).toBeVisible();
  await expect(page.getByRole('dialog', { name: 'First finish' })).toBeVisible();
  await page.keyboard.press('Escape');

  await page.getByRole('button', { name: '4 of 5' }).dblclick();
  await expect(page.getByText('Rated by 107')).toBeVisible();
  await page.getByRole('button', { name: 'Give feedback' }).click();
  await page.getByLabel('Did it help you').selectOption('Mostly');
  await page.getByLabel('Was its length').selectOption('Mostly');
  await page.getByLabel('What will you do').fill('Cut #1 | the last sentence');
  await page.reload();
  await expect(page.getByLabel('What will you do')).toHaveValue('Cut #1 | the last sentence');
  await page.getByRole('button', { name: 'Submit' }).dblclick();
  await expect(page.getByText('Thank you')).toBeVisible();
  await page.getByRole('button', { name: 'Back' }).click();
  await page.getByRole('link', { name: 'Editing' }).click();
  await page.getByRole('link', { name: 'Cutting without blood' }).click();
  await expect(page.getByRole('button', { name: 'Open course again' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Give feedback' })).toBeHidden();
  const sent = (await server.log()).filter(
    ({ method, path }) => method === 'POST' && path.includes('FeedBack'),
  );
  expect(sent.map(({ body }) => (body as { moduleType?: string }).moduleType)).toEqual([undefined, 'VORODE']);
});

test('a course is paid once, also by a learner who has its page open twice', async ({ page, context }) => {
  // The gateway ends where the client can read what it says.
  await signIn(page, 'tess.holloway', 'fresh-catch-19', 'http://www.saltmarket.example/');
  await page.getByRole('link', { name: 'Wellbeing at work' }).click();
  await page.getByRole('link', { name: 'Lifting without regret' }).click();
  await page.getByRole('button', { name: 'Swimming after work' }).click();
  const buy = page.getByRole('button', { name: 'Buy now' });
  await expect(buy).toBeVisible();
  const other = await context.newPage();
  await other.goto(page.url());
  await expect(other.getByRole('button', { name: 'Buy now' })).toBeVisible();

  for (const end of ['Cancel', 'Pay now']) {
    const opened = page.waitForEvent('popup');
    await buy.click();
    await (await opened).getByRole('link', { name: end, exact: true }).click();
    await page.getByRole('button', { name: 'OK' }).click();
  }
  await expect(page.getByRole('button', { name: 'Start course' })).toBeVisible();
  await other.getByRole('button', { name: 'Buy now' }).click();
  await expect(other.getByText('You have this already')).toBeVisible();
});
