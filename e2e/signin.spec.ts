import { expect, type Page } from '@playwright/test';
import { send, test } from './journey.ts';

/** What two courses could not send. */
const UNSENT = { UserKeyValues: '{"communicationid":7}', 'LeftUserKeyValues/6': '{"communicationid":6}' };

const stored = (page: Page, key: string) => page.evaluate((name) => localStorage.getItem(name), key);
const hasSession = async (page: Page) => (await stored(page, '30')) !== null;

test('a learner signs in where the address led, stays signed in, and leaves nothing unsent behind', async ({
  page,
}) => {
  await page.goto('/b2b/vorode');
  await expect(page).toHaveURL(/\/login/);
  await page.getByLabel('Remember me').check();
  await send(page, ' nadia.ferreira@harbour.example ', 'quay-side-26');
  await expect(page).toHaveURL(/\/b2b\/vorode/);
  await page.reload();
  await page.goto('/login');
  await expect(page).toHaveURL(/\/b2b\/vorode/);

  await page.evaluate((records) => Object.assign(localStorage, records), UNSENT);
  await page.goto('/logout');
  await expect(page.getByLabel('User name')).toHaveValue('nadia.ferreira@harbour.example');
  expect(await hasSession(page)).toBe(false);
  for (const [key, records] of Object.entries(UNSENT)) expect(await stored(page, key)).toBe(records);
  await page.getByLabel('Password', { exact: true }).press('Enter');
  await expect(page).toHaveURL(/\/b2b\/vorode/);
});

test('a name beyond ASCII comes through the service worker, also from a sign-on tool', async ({ page }) => {
  await page.goto('/');
  await page.waitForFunction(() => navigator.serviceWorker.controller);
  // Such tools fill in the fields without a word.
  const set = (label: string, text: string) =>
    page.getByLabel(label, { exact: true }).evaluate((field, value) => Object.assign(field, { value }), text);
  await set('User name or e-mail', 'łukasz.żak');
  await set('Password', 'deep-water-29');
  await page.getByRole('button', { name: 'Sign in' }).click();
  await expect(page.getByRole('link', { name: 'Food safety' })).toBeVisible();
});

test('whoever may not enter learns why, and leaves no session', async ({ page }) => {
  await page.goto('/login');
  for (const [userCode, password, message] of [
    ['nadia.ferreira', 'quay-side-27', 'did not match'],
    ['warehouse@harbour.example', 'four-ropes-44', 'share this e-mail address'],
    ['oskar.lind', 'slack-tide-33', 'locked'],
    ['farid.haddad', 'last-ferry-90', 'switched off'],
    ['rosa.marin', 'four-ropes-44', 'too many devices'],
  ]) {
    await send(page, userCode, password);
    await expect(page.getByRole('alert').filter({ visible: true })).toContainText(message);
  }
  for (const [userCode, password] of [
    ['mei.tanaka', 'old-anchor-17'],
    ['piotr.zielinski', 'sunshine'],
    ['ivo.petrov', 'first-day-01'],
  ]) {
    await send(page, userCode, password);
    await expect(page.getByRole('heading', { name: 'Choose a new password' })).toBeVisible();
    expect(await hasSession(page)).toBe(false);
    await page.getByRole('button', { name: 'Cancel' }).click();
    await expect(page.getByRole('heading', { name: 'Sign in' })).toBeVisible();
  }
});

for (const [host, userCode, password] of [
  ['beacon.example', 'hana.novak', 'green-lamp-62'],
  // It has composed its registration.
  ['larkfield.example', 'oliver.crane', 'ripe-plum-36'],
])
  test(`the second factor of ${host} goes to the account whose password was right`, async ({
    page,
    server,
  }) => {
    await server.settings({ tenant: host, rbtTwoFactorAuthentication: 'Yes' });
    await page.goto(`http://${host}/`);
    await send(page, userCode, password);
    await expect(page.getByText(`${userCode}@${host}`)).toBeVisible();
    await page.getByLabel('One-time password').fill('000000');
    await page.keyboard.press('Enter');
    await expect(page.getByText('did not match')).toBeVisible();
    expect(await hasSession(page)).toBe(false);

    const [mail] = await server.mails();
    expect(mail.to).toBe(`${userCode}@${host}`);
    await page.getByLabel('One-time password').fill(mail.subject.slice(0, 6));
    await page.keyboard.press('Enter');
    await expect(page).toHaveURL(/\/b2b\//);
  });

test('two clicks are one attempt, and a fault gives the form back', async ({ page, context, server }) => {
  await page.goto('http://quillmore.example/');
  await server.settings({ tenant: 'Quillmore', txtAuthenticationWebServiceUrl: 'https://intranet.example' });
  // The new page begins with nothing, whatever the old one still writes.
  await page.addInitScript(() => localStorage.clear());
  await page.reload();
  await expect(page.getByLabel('User name')).toBeVisible();
  await context.setOffline(true);
  await send(page, 'edith.marlow', 'blue-pencil-7');
  await expect(page.getByText('cannot reach the academy')).toBeVisible();
  await context.setOffline(false);

  await server.rules({ path: 'bomcal', status: 502 }, { path: 'v1/User/Signin', delay: 500 });
  // By hand the second click would miss: the button moves up with the first, which takes the message away.
  await page.getByRole('button', { name: 'Sign in' }).evaluate((button: HTMLElement) => {
    button.click();
    button.click();
  });
  await expect(page.getByText('cannot reach the academy')).toBeVisible();
  expect((await server.log()).filter(({ path }) => path.endsWith('/Signin'))).toHaveLength(1);

  await server.rules();
  await page.getByRole('button', { name: 'Sign in' }).click();
  await expect(page).toHaveURL(/\/b2b\//);
});
