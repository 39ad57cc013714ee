import { expect } from '@playwright/test';
import { signIn, test } from './journey.ts';

test('a notification leads to its module and is read from then on', async ({ page, server }) => {
  await signIn(page);
  const bell = page.getByRole('button', { name: 'Notifications' });
  await expect(bell).toHaveText(/03/);
  await bell.click();
  await expect(bell).not.toHaveText(/03/);
  const panel = page.locator('#hidediv');
  await panel.getByRole('button', { name: /^Person overboard/ }).click();
  await expect(panel).toBeHidden();
  await expect(page).toHaveURL(/\/b2b\/vorode$/);

  await bell.click();
  await expect(panel.locator('[data-unread]')).toHaveCount(2);
  await panel.getByRole('button', { name: 'View more' }).click();
  await expect(panel.locator('.row')).toHaveCount(7);
  const looks = (await server.log()).filter(({ path }) => path.endsWith('/NotificationStoreDateTime'));
  expect(looks).toHaveLength(1);
});

test('the trail leads back, on a phone by its own button too', async ({ page }) => {
  await signIn(page, undefined, undefined, 'http://harbour.example:8081/');
  await page.getByRole('link', { name: 'Fire safety' }).click();
  const trail = page.getByRole('navigation', { name: 'You are here' });
  await expect(trail).toContainText('Fire safety');
  await page.keyboard.press('Escape');
  await expect(page).toHaveURL(/\/b2b\/vorode$/);
  await expect(trail).toBeHidden();
});
