import { expect, type Locator, type Page } from '@playwright/test';
import { expectAsInNewTab, signIn, test } from './journey.ts';

async function follow(page: Page, ...links: readonly string[]): Promise<void> {
  for (const name of links) await page.getByRole('link', { name }).click();
}

/** Something is drawn on the page, and not only its paper. */
const expectDrawn = (page: Locator) =>
  expect
    .poll(() =>
      page.locator('canvas').evaluate((canvas: HTMLCanvasElement) => {
        const { data } = canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height);
        return data.some((value, at) => at % 4 === 0 && value < 100);
      }),
    )
    .toBe(true);

test('documents open as people scan, name and link them', async ({ page, context }) => {
  const pages = page.getByRole('document').locator('> div');
  const close = page.getByRole('button', { name: 'Close' });
  await signIn(page);
  await follow(page, 'Library');
  await page.getByRole('heading', { name: 'Safety' }).click();
  await page.getByRole('button', { name: 'View Rules of the quay' }).click();
  await expectDrawn(pages);
  await close.click();

  await page.getByRole('heading', { name: 'For your first days' }).click();
  await page.getByRole('button', { name: 'View Learner guide' }).click();
  await pages.getByRole('link', { name: 'Your certificate' }).click();
  await expect(pages.nth(2)).toBeInViewport();
  const opened = context.waitForEvent('page');
  await pages.getByRole('link', { name: 'harbour guide' }).click();
  await expect((await opened).getByText('Three things every visitor asks')).toBeVisible();
  await close.click();

  // Its file is called "Plan #2, 50%.pdf".
  await follow(page, 'Courses', 'Fire safety', 'Ways out of the new terminal');
  await page.getByRole('button', { name: 'Start course' }).click();
  await expectDrawn(pages);
  await close.click();
  await expect(page.getByRole('article').getByText('Completed').first()).toBeVisible();
  await expectAsInNewTab(page);
});

test('photos, tables and posters of any size can be seen, and cover nothing', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await signIn(page);
  await follow(page, 'Working on the quay', 'Weather and water', 'Wind limits on the quay');
  await expect(page.getByRole('img', { name: 'Four cranes' })).toBeVisible();
  const widthOf = (element: Locator) => element.evaluate(({ scrollWidth }) => scrollWidth);
  expect(await widthOf(page.locator('html'))).toBe(390);
  // It scrolls, and breaks no words.
  expect(await widthOf(page.getByRole('table'))).toBeGreaterThan(390);

  await page.setViewportSize({ width: 1280, height: 720 });
  await follow(page, 'Assessments', 'Working on the quay', 'Weather and water', 'Tide table');
  await page.getByRole('button', { name: 'Start assessment' }).click();
  const quiz = page.getByRole('dialog', { name: 'Tide table' });
  await quiz.getByRole('button', { name: 'Start' }).click();
  await expect(quiz.getByRole('img', { name: 'The berth' })).toBeVisible();
  await quiz.getByRole('button', { name: '2' }).click();
  await expect(quiz).toContainText('Can it berth?');

  await page.goto('/b2b/vorode');
  await follow(page, 'Working on the quay', 'Lines and loads', 'Arm signals on one poster');
  // Beside a long text it keeps its size.
  expect(await widthOf(page.getByRole('img', { name: 'The poster' }))).toBe(90);
  const opened = page.waitForEvent('popup');
  await page.getByRole('button', { name: 'Start course' }).click();
  const poster = (await opened).getByRole('img');
  await expect.poll(() => poster.evaluate(({ clientWidth }) => clientWidth)).toBeGreaterThan(800);
});
