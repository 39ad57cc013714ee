import { expect } from '@playwright/test';
import { signIn, test } from './journey.ts';

test('a learner finds the course that is still open, also after a reload', async ({ page }) => {
  await signIn(page);
  const tiles = page.getByRole('listitem').getByRole('link');
  await expect(page.getByRole('checkbox', { name: '5 In progress' })).toBeVisible();
  await expect(tiles).toHaveCount(8);

  await page.getByRole('button', { name: 'More filters' }).click();
  await page.getByRole('checkbox', { name: 'Advanced' }).uncheck();
  await page.getByRole('button', { name: 'Show courses' }).click();
  await page.getByRole('checkbox', { name: '4 In progress' }).check();
  await expect(tiles).toHaveText(['Digital tools', 'Food safety', 'Guest service', 'Leading a shift']);

  await page.getByRole('link', { name: 'Food safety' }).click();
  const moreFilters = page.getByRole('button', { name: 'More filters' });
  for (const visit of ['first', 'after a reload']) {
    await expect(moreFilters, visit).toHaveText('More filters 1 in use');
    await expect(page.getByRole('heading', { level: 1 }), visit).toHaveText('Food safety');
    await expect(tiles, visit).toHaveText(['Cold chain: from delivery to plate']);
    await page.reload();
  }

  await tiles.click();
  const heading = page.getByRole('heading', { level: 1 });
  await expect(heading).toHaveText('Cold chain: from delivery to plate');
  // A screen reader says where the learner is.
  await expect(heading).toBeFocused();
  const trail = page.getByRole('navigation', { name: 'You are here' });
  await trail.getByRole('button', { name: 'Food safety' }).click();
  await expect(tiles).toHaveCount(1);
  await page.getByRole('button', { name: 'Reset' }).click();
  await expect(tiles).toHaveCount(7);
  await expect(page.getByRole('button', { name: 'Reset' })).toBeHidden();
});

test('a long list grows while the learner scrolls, and the trail leads back to the same place', async ({
  page,
  server,
}) => {
  await server.settings({ catalogue: 'large' });
  await signIn(page);
  const tiles = page.getByRole('listitem').getByRole('link');
  await expect(tiles).toHaveCount(60);
  for (const count of [120, 150]) {
    await tiles.last().scrollIntoViewIfNeeded();
    await expect(tiles).toHaveCount(count);
  }
  const name = await tiles.last().innerText();
  await tiles.last().click();
  await expect(page.getByRole('heading', { level: 1 })).toHaveText(name);
  await expect(page.getByRole('heading', { level: 1 })).toBeInViewport();
  await page.getByRole('navigation', { name: 'You are here' }).getByRole('button', { name: 'Back' }).click();
  await expect(page.getByRole('link', { name, exact: true })).toBeInViewport();
});

test('courses that do not load can be asked for again, and a damaged address leads to a way on', async ({
  page,
  server,
}) => {
  // The sign-in asks ahead, and the page once more when that has failed.
  await server.rules({ path: 'v1/courses/CourseListWithTopic', times: 2, status: 500 });
  await signIn(page);
  await expect(page.getByRole('alert')).toContainText('Courses did not load');
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.getByRole('link', { name: 'Working on the quay' }).click();
  await page.getByRole('link', { name: 'Lines and loads' }).click();
  await expect(page).toHaveURL(/\/subtopic\/.+\/courses\/./);

  await page.goto(page.url().slice(0, -12));
  await page.getByRole('button', { name: 'All topics' }).click();
  await expect(page.getByRole('link', { name: 'Working on the quay' })).toBeVisible();

  // The browser sends a call again when its connection breaks, and the server refuses what it has had before.
  await server.rules({ path: 'v1/LearningPath/Assigned', status: 0, times: 1 });
  await page.getByRole('link', { name: 'Learning paths' }).click();
  await expect(page.getByRole('link', { name: 'First 90 days in the kitchen' })).toBeVisible();

  await page.goto('/b2b/vorode/courses/cut/details/off');
  await page.getByRole('button', { name: 'Go to your start page' }).click();
  await expect(page.getByRole('link', { name: 'Working on the quay' })).toBeVisible();
});

test('an organisation with one course and no menu opens it at once', async ({ page, server }) => {
  await server.settings({
    rbtCompleteVersionOfLMS: 'No',
    ddlChooseRequiringModule: 'Vorode',
    ddlTopicStructure: 'Single Topic Single LI',
  });
  await signIn(page);
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('What counts as personal data');
});
