import { expect } from '@playwright/test';
import { expectAsInNewTab, passTest, signIn, test } from './journey.ts';

test('a day of learning in one tab: each screen knows what was done on the one before', async ({
  page,
  server,
}) => {
  // They may cover the page at any time.
  const rewards = ['v1/User/PointAnimation', 'v1/BadgeManagement/UserAssignedBadge'];
  await server.rules(...rewards.map((path) => ({ path, body: [] })));
  await signIn(page);
  await page.getByRole('link', { name: 'Food safety' }).click();
  await page.getByRole('link', { name: 'Cold chain' }).click();
  const opened = page.waitForEvent('popup');
  await page.getByRole('button', { name: 'Continue course' }).click();
  const course = (await opened).frameLocator('#courseHolder');
  for (const button of ['Next', 'Next', 'It is thrown away', 'Finish'])
    await course.getByRole('button', { name: button }).click();
  const item = page.getByRole('article');
  await expect(item).toContainText('Completed');
  await expectAsInNewTab(page);

  await page.getByRole('button', { name: 'Take the test' }).click();
  await passTest(page, 'Cold chain final test');
  await expect(page.getByRole('main')).toContainText('Passed. Highest Score 100%');
  await expectAsInNewTab(page);

  const path = page.getByRole('complementary').filter({ hasText: 'First 90 days in the kitchen' });
  await path.getByRole('button', { name: 'Next step' }).click();
  await page.getByRole('button', { name: 'Start assessment' }).click();
  await passTest(page, 'Kitchen safety check');
  await expect(item).toContainText('100%');
  await expectAsInNewTab(page);

  await path.getByRole('button', { name: 'Back to learning path' }).click();
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('First 90 days in the kitchen');
  await expectAsInNewTab(page);
  const trail = page.getByRole('navigation', { name: 'You are here' });
  await trail.getByRole('button', { name: 'Learning paths' }).click();
  await expect(page.getByText('80%')).toBeVisible();
  await expectAsInNewTab(page);
  for (const link of ['Assessments', 'Food safety', 'Courses', 'Food safety']) {
    await page.getByRole('link', { name: link }).click();
    await expectAsInNewTab(page);
  }
});
