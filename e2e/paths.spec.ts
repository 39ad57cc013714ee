import { expect } from '@playwright/test';
import { signIn, test } from './journey.ts';

test('a path that holds other paths leads step by step to its certificate', async ({ page }) => {
  await signIn(page, 'edith.marlow', 'blue-pencil-7', 'http://quillmore.example/');
  const close = page.getByRole('dialog').getByRole('button', { name: 'Close', exact: true });
  await close.click(); // the feedback that Edith owes
  await page.getByRole('link', { name: 'Learning paths' }).click();
  await page.getByRole('link', { name: 'From manuscript to book' }).click();
  const next = page.locator('[aria-current=step]');
  const steps = ['Learner guide', 'House style in ten rules', 'Privacy notice', 'How was it so far?'];
  for (const step of steps) {
    await next.getByRole('button', { name: `Continue ${step}` }).click();
    await close.click();
  }
  await expect(next).toHaveCount(0);
  const opened = page.waitForEvent('popup');
  await page.getByRole('main').getByRole('button', { name: 'Certificate', exact: true }).click();
  await expect(await opened).toHaveURL(/certificate/i);
});
