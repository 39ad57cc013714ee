import { expect, type Page } from '@playwright/test';
import { settings } from '../src/environments/settings.ts';
import { encryptStored } from '../src/wire/ciphers.ts';
import { send, signIn, test } from './journey.ts';

const look = (page: Page) =>
  page.evaluate(() => {
    const { dir, lang } = document.documentElement;
    return { dir, lang, brand: getComputedStyle(document.documentElement).getPropertyValue('--brand') };
  });

test('each address leads to its own organisation', async ({ page, server }) => {
  const organisations = [
    { host: 'mina', title: 'ميناء للتعلّم', brand: '#8a3b12', lang: 'ar', dir: 'rtl' },
    { host: 'harbour', title: 'Harbour Academy', brand: '#0f566b', lang: 'en', dir: 'ltr' },
    { host: 'quillmore', title: 'Quillmore', brand: '#5a3d96', lang: 'en', dir: 'ltr' },
    // Its theme knows nothing of this client's properties.
    { host: 'northlight', title: 'Northlight', brand: '#0f566b', lang: 'en', dir: 'ltr' },
  ];
  // The first one's language counts also when the list of languages comes after the sign-in screen.
  await server.rules({ path: 'v1/DomainSettings/GetLanguageDetails', delay: 4000, times: 1 });
  for (const { host, title, ...expected } of organisations) {
    await page.goto(`http://${host}.example/`);
    await expect(page).toHaveURL(/\/login/);
    await expect(page).toHaveTitle(title);
    await expect(page.locator('#mainloader')).toBeHidden();
    await expect.poll(() => look(page)).toEqual(expected);
    await expect(page.getByRole('img', { name: title })).not.toHaveJSProperty('naturalWidth', 0);
  }
});

test('the page asks for its organisation once, and before the application does', async ({ page, server }) => {
  await page.route('**/main*.js', async (route) => {
    await page.waitForResponse(/GetLanguageDetails/);
    await route.continue();
  });
  await page.goto('/');
  await expect(page.getByRole('button', { name: 'Sign in' })).toBeVisible();
  const asked = (await server.log()).filter(({ path }) => path.includes('/v1/DomainSettings/'));
  expect(asked.map(({ status }) => status)).toEqual([200, 200, 200]);
});

test('whoever is quicker than the application goes on in its sign-in form', async ({ browser }) => {
  const open = async () => {
    // Only who has never been here is quicker.
    const page = await (await browser.newContext()).newPage();
    let start = () => {};
    const started = new Promise<void>((resume) => (start = resume));
    await page.route('**/main*.js', (route) => started.then(() => route.continue()));
    await page.goto('/', { waitUntil: 'commit' });
    return { page, start };
  };
  const first = await open();
  const name = first.page.getByLabel('User name');
  await name.fill('nadia');
  const place = await name.boundingBox();
  first.start();
  await expect(first.page.locator('#earlySignIn')).toHaveCount(0);
  await first.page.keyboard.type('.ferreira');
  await expect(name).toHaveValue('nadia.ferreira');
  expect(await name.boundingBox()).toEqual(place);

  const second = await open();
  await second.page.getByLabel('User name').fill('nadia.ferreira');
  await second.page.getByLabel('Password', { exact: true }).fill('quay-side-26');
  // The keyboard's focus stays there.
  await second.page.getByLabel('Remember me').check();
  await second.page.keyboard.press('Enter');
  second.start();
  await expect(second.page).toHaveURL(/\/b2b\//);
});

for (const [host, text] of [
  ['nowhere', 'No academy at this address'],
  ['drydock', 'Back in a moment'],
  ['lockside', 'Access restricted: Please connect via office network / VPN / mobile app'],
]) {
  test(`"${host}" tells why it shows nothing else`, async ({ page }) => {
    await page.goto(`http://${host}.example/`);
    await expect(page.getByText(text)).toBeVisible();
    await expect(page.locator('.maincontainer').filter({ visible: true })).toHaveCount(0);
  });
}

const noNetwork = 'Please check your network connection';
for (const [fault, { told, ...answer }] of Object.entries({
  // Browsers ask once more by themselves, and may be refused for that.
  'cuts the connection': { status: 0, told: 'try again' },
  'is out of order': { status: 503, told: 'on our side' },
  'answers with a page in place of data': { body: '<html>Welcome to this hotel</html>', told: noNetwork },
})) {
  test(`a server that ${fault} is only one Refresh away`, async ({ page, server }) => {
    await server.rules({ path: 'v1/DomainSettings', ...answer });
    await page.goto('/');
    await expect(page.getByRole('alert')).toContainText(told);
    await server.rules();
    await page.getByRole('button', { name: 'Refresh' }).click();
    await expect(page).toHaveURL(/\/login/);
    await expect(page.getByRole('alert')).toBeHidden();
  });
}

test('a look that comes late covers nobody’s sign-in', async ({ page, server }) => {
  await server.rules({ path: '/assets/41/CSS/custom/style.css', delay: 4000 });
  const theme = page.waitForResponse(/style\.css/);
  await page.goto('/', { waitUntil: 'commit' });
  await expect(page.getByLabel('User name')).toBeVisible();
  await theme;
  await send(page, 'nadia.ferreira', 'quay-side-26');
  await expect(page).toHaveURL(/\/b2b\//);
});

test('a session lives as long as one of its pages does', async ({ page, context }) => {
  await signIn(page);
  const second = await context.newPage();
  await second.goto('/');
  await expect(second).toHaveURL(/\/b2b\/vorode/);
  await page.reload();
  await expect(page).toHaveURL(/\/b2b\/vorode/);

  await page.close();
  await second.close();
  const later = await context.newPage();
  await later.addInitScript(() => {
    if (localStorage.getItem('closeTime'))
      localStorage.setItem('closeTime', String(new Date(Date.now() - 11_000)));
  });
  // What stands behind "?" and "#" makes no other page of it.
  await later.goto('/b2b/vorode?x=/logout#/sso');
  await expect(later).toHaveURL(/\/login/);
});

test('a session whose time is over leaves nothing that would sign or name the next learner', async ({
  page,
}) => {
  await signIn(page);
  const longAgo = encryptStored(String(new Date(Date.now() - 3_600_000)), settings.storePassPhrase);
  await page.evaluate((date) => localStorage.setItem('28', date), longAgo);
  await page.goto('/b2b/vorode');
  await expect(page).toHaveURL(/\/login/);
  await page.getByRole('link', { name: 'Forgot password?' }).click();
  await expect(page.getByRole('heading', { name: 'Forgot password?' })).toBeVisible();
  await page.getByLabel('User name').fill('amara.osei');
  await page.getByLabel('User name').press('Enter');
  await expect(page.getByText('We have sent')).toBeVisible();
  await signIn(page, 'amara.osei', 'north-pier-08');
});

test('changed settings count from the next start on, and keep what a sign-out keeps', async ({
  page,
  server,
}) => {
  await page.goto('/');
  await page.getByLabel('Remember me').check();
  await send(page, 'nadia.ferreira', 'quay-side-26');
  await expect(page).toHaveURL(/\/b2b\//);
  await server.settings({ txtTopRightText: 'Training desk: extension 4121' });
  await page.reload();
  await expect(page.getByText('has changed its settings')).toBeVisible();
  await expect(page.getByLabel('User name')).toHaveValue('nadia.ferreira');
  // Once more while the form stands open over night. At its start the page asks by itself.
  await page.waitForFunction(() => performance.getEntries().some(({ name }) => /validate/.test(name)));
  await server.settings({ txtTopRightText: 'Training desk: extension 4122' });
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect(page.getByText('extension 4122').last()).toBeVisible();

  await send(page, 'nadia.ferreira', 'quay-side-26');
  await expect(page).toHaveURL(/\/b2b\//);
  await server.settings({ rbtMaintenanceMode: 'True' });
  await page.reload();
  await expect(page.getByText('Back in a moment')).toBeVisible();
  await server.settings({ rbtMaintenanceMode: 'False' });
  await page.goto('/');
  await expect(page.getByLabel('User name')).toHaveValue('nadia.ferreira');
});

for (const [entry, key] of Object.entries({ "the organisation's settings": 40, 'the password': 27 })) {
  test(`a session that has lost ${entry} leads back to the sign-in`, async ({ page }) => {
    await signIn(page);
    // Any earlier, the open page would notice and mend it.
    await page.addInitScript((name) => localStorage.setItem(name, 'damaged'), String(key));
    await page.reload();
    await expect(page.getByRole('button', { name: 'Sign in' })).toBeVisible();
  });
}

test('the installed client leaves other pages of its address to the server', async ({
  page,
  port,
  server,
}) => {
  // Browsers install nothing from a page that is neither secure nor local.
  await page.goto(`http://localhost:${port}/`);
  await page.evaluate(() => navigator.serviceWorker.ready);
  await page.reload();
  expect(await page.evaluate(() => !!navigator.serviceWorker.controller)).toBe(true);
  await page.goto(`http://localhost:${port}/admin/index`);
  await expect(page.getByRole('heading', { name: 'web portal' })).toBeVisible();
  await server.settings({ rbtMaintenanceMode: 'True' });
  await page.goto(`http://localhost:${port}/`);
  await expect(page.getByText('Back in a moment')).toBeVisible();
});

test('a maintenance page that does not exist leaves the word to the client', async ({ page, server }) => {
  await server.settings({ rbtMaintenanceMode: 'True', txtMaintenanceModeURL: '/closed' });
  await page.goto('/');
  await expect(page.getByText('The academy is closed for a short while')).toBeVisible();
});

test('an address that leads nowhere says so', async ({ page }) => {
  await signIn(page);
  await page.goto('/brochure');
  await expect(page.getByRole('heading', { name: 'This page does not exist' })).toBeVisible();
});
