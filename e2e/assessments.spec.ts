import { expect } from '@playwright/test';
import { harbourAssessments } from '../dev-server/seed/assessments.ts';
import { signIn, test } from './journey.ts';

const kitchen = harbourAssessments.find(({ name }) => name === 'Kitchen safety check')!;

test('a new result stands in details, list and topics without a reload', async ({ page, server }) => {
  await signIn(page);
  await page.getByRole('link', { name: 'Assessments' }).click();
  await expect(page.getByRole('checkbox', { name: '2 Passed' })).toBeVisible();
  await page.getByRole('link', { name: 'Food safety' }).click();
  await page.getByRole('checkbox', { name: '2 Not started' }).check();
  const tiles = page.getByRole('listitem').filter({ has: page.getByRole('heading') });
  await expect(tiles).toHaveCount(2);
  await page.getByRole('link', { name: kitchen.name }).click();
  await expect(page.getByRole('button', { name: 'Certificate' })).toBeDisabled();

  await page.getByRole('button', { name: 'Start assessment' }).click();
  const quiz = page.getByRole('dialog', { name: kitchen.name });
  await quiz.getByRole('button', { name: 'Start' }).click();
  for (const question of kitchen.questions) {
    const group = quiz.getByRole('group', { name: question.ask });
    await group.getByRole('radio', { name: 'one' in question ? String(question.one[0]) : '' }).check();
    await quiz.getByRole('button', { name: /Next|Finish/ }).click();
  }
  // Nothing leads away from a quiz that runs.
  await page.evaluate(() => history.back());
  await quiz.getByRole('button', { name: 'Submit', exact: true }).click();
  await expect(quiz.getByRole('heading', { level: 1 })).toHaveText('Passed');
  await quiz.getByRole('button', { name: 'Done' }).click();

  await expect(page.getByRole('main')).toContainText('100%');
  await page.getByRole('button', { name: 'Show attempts' }).click();
  await expect(page.getByRole('row')).toHaveCount(2);
  await expect(page.getByRole('button', { name: 'Certificate' })).toBeEnabled();
  const path = page.getByRole('complementary').filter({ hasText: 'First 90 days in the kitchen' });
  await expect(path).toContainText('60%');
  const log = await server.log();
  expect(log.filter(({ path }) => path === '/api/v1/assessment/Status')).toHaveLength(1);
  const messages = log.map(({ body }) => (body as { Message?: string } | null)?.Message);
  const opened = messages.filter((text) => text?.startsWith('The learner opened an assessment'));
  expect(opened).toEqual([`The learner opened an assessment: ${kitchen.name}`]);

  const trail = page.getByRole('navigation', { name: 'You are here' });
  await trail.getByRole('button', { name: 'Food safety' }).click();
  await expect(tiles.filter({ hasText: kitchen.name })).toContainText('Passed');
  await trail.getByRole('button', { name: 'Assessments' }).click();
  await expect(page.getByRole('checkbox', { name: '3 Passed' })).toBeVisible();

  // Beside the step to take now, too, the finished one behind it stays open.
  await page.getByRole('link', { name: 'Courses' }).click();
  await page.getByRole('link', { name: 'Food safety' }).click();
  await page.getByRole('link', { name: 'Cold chain' }).click();
  await path.getByRole('button', { name: kitchen.name }).click();
  await expect(page.getByRole('heading', { level: 1 })).toHaveText(kitchen.name);
});
