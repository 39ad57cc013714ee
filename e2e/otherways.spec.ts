import { expect } from '@playwright/test';
import { signIn, test } from './journey.ts';

test('a work account signs somebody in, also after the way back and a change of mind', async ({
  page,
  port,
}) => {
  await page.goto(`http://northlight.localhost:${port}`);
  const account = page.getByRole('button', { name: 'your work account' });
  await account.click();
  await expect(page.getByRole('button', { name: 'Cancel' })).toBeVisible();
  await page.goBack();
  await account.click();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect(page.getByRole('alert')).toContainText('cancelled');
  await page.getByRole('link', { name: 'Go to sign in' }).click();
  await account.click();
  await page.getByRole('button', { name: 'Continue' }).click();
  await expect(page).toHaveURL(/\/b2b\/vorode$/);
});

for (const account of ['LinkedIn', 'Microsoft'])
  test(`${account} signs somebody in, also after a change of mind`, async ({ page, port }) => {
    await page.goto(`http://northlight.localhost:${port}/login?returnUrl=/b2b/index&q=redirect`);
    for (const choice of ['Cancel', 'Continue']) {
      const opened = page.waitForEvent('popup');
      await page.getByRole('button', { name: account }).click();
      await (await opened).getByRole('button', { name: choice }).click();
      if (choice === 'Cancel') await expect(page.getByRole('alert')).toContainText('cancelled');
    }
    await expect(page).toHaveURL(/\/b2b\/vorode$/);
  });

test('a phone’s app shows the identity service above itself', async ({ page, port }) => {
  await page.goto(`http://northlight.localhost:${port + 1}`);
  for (const choice of ['Cancel', 'Continue']) {
    await page.getByRole('button', { name: 'your organisation' }).click();
    await page.frameLocator('iframe').last().getByRole('button', { name: choice }).click();
    if (choice === 'Cancel') await expect(page.getByRole('alert')).toContainText('could not read');
  }
  await expect(page).toHaveURL(/\/b2b\/vorode$/);
});

test('a link to a course ends at that course, also when the sign-in comes between', async ({
  page,
  port,
  server,
}) => {
  const course = page.getByRole('heading', { name: 'Allergens: the fourteen that matter' });
  await server.rules({ path: 'v1/DomainSettings', status: 503 });
  await page.goto(`http://northlight.localhost:${port}/__dev/arrive/deeplink`);
  const again = page.getByRole('button', { name: 'Refresh' });
  await expect(again).toBeVisible();
  await server.rules();
  await again.click();
  await expect(course).toBeVisible();
  // A link that no longer holds ends nobody's session.
  await page.goto(`http://northlight.localhost:${port}/__dev/arrive/sso-used`);
  await page.getByRole('link', { name: 'Continue' }).click();
  await expect(page).toHaveURL(/\/b2b\//);
  // The link is Nadia's, whoever sits there.
  await signIn(page, 'amara.osei', 'north-pier-08');
  await signIn(page, 'nadia.ferreira', 'quay-side-26', '/__dev/arrive/deeplink-signin');
  await expect(course).toBeVisible();
});

test('a portal’s link ends at the page that it names, and tells the server of the device each time', async ({
  page,
  port,
}) => {
  // The learner may have been on another one in between.
  for (let visit = 1; visit <= 2; visit++) {
    const isTold = page.waitForResponse(/ActivateCommunicationDeviceInfo/);
    await page.goto(`http://harbour.localhost:${port}/__dev/arrive/sso-page`);
    await expect(page).toHaveURL(/\/b2b\/library$/);
    await isTold;
  }
});

test('a link signs somebody in where the organisation wants https', async ({ page, port, server }) => {
  await server.settings({ tenant: 'Northlight', rbtRequestMode: 'HTTPS' });
  await page.route(/^https:/, async (route) => {
    const { host, pathname, search } = new URL(route.request().url());
    const url = `http://127.0.0.1:${port}${pathname}${search}`;
    const headers = { ...route.request().headers(), host, 'x-forwarded-proto': 'https' };
    const response = await route.fetch({ url, headers });
    await route.fulfill({ response });
  });
  await page.goto('http://northlight.example/__dev/arrive/sso');
  await expect(page).toHaveURL('https://northlight.example/b2b/vorode');
  // Requests may still be on their way.
  await page.unrouteAll({ behavior: 'ignoreErrors' });
});

test('a portal’s token makes an account for an advisor whose records it fits', async ({ page, port }) => {
  await page.goto(`http://northlight.localhost:${port}/__dev/arrive/token-advisor`);
  for (const [euin, message] of [
    ['E-1', 'letters and digits'],
    ['E1', 'could not find this EUIN'],
  ]) {
    await page.getByLabel('EUIN').fill(euin);
    await page.getByRole('button', { name: 'Continue' }).click();
    await expect(page.getByText(message)).toBeVisible();
  }
  await page.getByLabel('EUIN').fill('E100201');
  await page.getByRole('button', { name: 'Continue' }).click();
  await expect(page).toHaveURL(/\/b2b\/vorode$/);
});

test('whoever brings no sound proof stays out, learns why, and finds a way on', async ({ page, port }) => {
  for (const [example, message] of [
    ['sso-used', 'already used'],
    ['deeplink-used', 'has been used'],
    ['token-expired', 'has expired'],
    ['token-forged', 'does not come from your portal'],
    ['token-astray', 'another service'],
  ]) {
    await page.goto(`http://northlight.localhost:${port}/__dev/arrive/${example}`);
    await expect(page.getByRole('alert')).toContainText(message);
    expect(new URL(page.url()).pathname.split('/')).toHaveLength(2);
    expect(page.url()).not.toContain('?');
    await page.getByRole('link', { name: 'Go to sign in' }).click();
    await expect(page.getByLabel('User name')).toBeVisible();
  }
  await page.goto('/__dev/arrive/sso-elsewhere');
  await expect(page.getByRole('alert')).toContainText('another website');
});
