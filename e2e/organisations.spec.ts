import { expect, type Page } from '@playwright/test';
import { send, test } from './journey.ts';

const brand = (page: Page) =>
  page.evaluate(() => getComputedStyle(document.documentElement).getPropertyValue('--brand'));

test('an app of several organisations asks once for the learner’s, and shows its look', async ({
  page,
  port,
  server,
}) => {
  await server.settings({ brParentDomainLogo: '/organisations/41/logo.svg' });
  await page.setViewportSize({ width: 390, height: 844 });
  await page.goto(`http://localhost:${port + 1}/?app=name`);
  await expect(page.locator('app-organisation-picker img')).toHaveAttribute('src', /logo/);
  const name = page.getByLabel('Name of your organisation');
  await name.fill('Nobody');
  await page.getByRole('button', { name: 'Continue' }).click();
  await expect(page.getByText('The LMS Name does no exists.')).toBeVisible();
  await page.getByRole('dialog').getByRole('button').last().click();

  await name.fill('Saltmarsh Guild');
  await page.getByRole('button', { name: 'Continue' }).click();
  await expect(page.getByLabel('Password', { exact: true })).toBeVisible();
  await expect(name).toBeHidden();
  await expect.poll(() => brand(page)).toBe('#2f5d50');

  await page.reload();
  await expect(page.getByLabel('Password', { exact: true })).toBeVisible();
  await expect.poll(() => brand(page)).toBe('#2f5d50');
  const zips = (await server.log()).filter(({ path }) => path.endsWith('.zip'));
  expect(zips.length).toBeLessThan(2);

  await page.getByRole('button', { name: 'Choose another organisation' }).click();
  await name.fill('Quillmore');
  await page.getByRole('button', { name: 'Continue' }).click();
  await expect(name).toBeHidden();
  await expect.poll(() => brand(page).catch(() => '')).toBe('#5a3d96');
});

test('an app that lists its organisations offers them again, also after a sign-out', async ({
  page,
  port,
}) => {
  const app = `http://localhost:${port + 1}`;
  await page.goto(`${app}/?app=list`);
  await page.getByRole('button', { name: 'saltmarsh.example' }).click();
  await send(page, 'greta.holm', 'reed-boat-14');
  await expect(page).toHaveURL(/\/b2b\//);
  await page.goto(`${app}/logout`);
  await page.getByRole('button', { name: 'Choose another organisation' }).click();
  await page.getByRole('button', { name: 'juniors.example' }).click();
  await expect(page).toHaveTitle('Saltmarsh Juniors');
  await send(page, 'nils.holm', '2468');
  await expect(page).toHaveURL(/\/b2b\//);
});

test('the sign-in page leads to the organisation’s children and back', async ({ page }) => {
  await page.goto('http://saltmarsh.example/login');
  await page.getByLabel('Remember me').check();
  await send(page, 'greta.holm', 'reed-boat-14');
  await expect(page).toHaveURL(/\/b2b\//);
  await page.goto('http://saltmarsh.example/logout');
  const password = page.getByLabel('Password', { exact: true });
  await expect(password).toHaveValue('reed-boat-14');
  const choice = page.getByLabel('Organisation');
  await choice.selectOption('juniors.example');
  await expect(page).toHaveTitle('Saltmarsh Juniors');
  await expect(password).toHaveValue('');
  await expect(page.getByLabel('User name')).toHaveValue('');
  await send(page, 'nils.holm', '2468');
  await expect(page).toHaveURL(/\/b2b\//);
  await page.goto('http://saltmarsh.example/logout');
  await expect(page).toHaveTitle('Saltmarsh Guild');
  await page.getByLabel('User name').fill('nils.holm');
  await choice.selectOption('juniors.example');
  await expect(page).toHaveTitle('Saltmarsh Juniors');
  await expect(choice).toHaveValue('juniors.example');
  await expect(page.getByLabel('User name')).toHaveValue('nils.holm');
  await choice.selectOption('saltmarsh.example');
  await expect(page).toHaveTitle('Saltmarsh Guild');
});
