import { expect } from '@playwright/test';
import { send, test } from './journey.ts';

test('a visitor sees the cart, and signs in above the page', async ({ page, server }) => {
  await server.rules({
    path: 'v1/UserAuthentication/Order',
    body: [{ orderStatus: '', orderObjects: [{}, {}] }],
  });
  await page.goto('http://saltmarket.example/approot');
  await expect(page.getByRole('button', { name: 'cart' })).toContainText('2');
  const order = (await server.log()).find(({ path }) => path.endsWith('/Order'));
  expect(order?.headers).toMatchObject({ authorization: expect.stringMatching(/:null$/) });

  const login = page.getByRole('button', { name: 'Sign in' }).first();
  await login.click();
  await send(page, 'tess.holloway', 'wrong-side-26');
  await expect(page.getByRole('alert')).toBeVisible();
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Close' }).first().click();
  await login.click();
  await expect(page.getByLabel('User name')).toHaveValue('');
  await expect(page.getByRole('alert')).toBeHidden();
  await send(page, 'tess.holloway', 'fresh-catch-19');
  await expect(page).toHaveURL(/\/b2b\//);
});
