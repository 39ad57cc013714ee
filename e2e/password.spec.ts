import { expect, type Page } from '@playwright/test';
import { signIn, test, type Server } from './journey.ts';

async function confirm(page: Page, server: Server): Promise<void> {
  const [mail] = await server.mails();
  // As phones write it in Arabic.
  const code = mail.subject.slice(0, 6).replace(/\d/g, (digit) => '٠١٢٣٤٥٦٧٨٩'[Number(digit)]);
  await page.getByLabel('One-time password').fill(code);
  await page.keyboard.press('Enter');
}

async function choose(page: Page, password: string, repeated = password): Promise<void> {
  await page.getByLabel('New password', { exact: true }).fill(password);
  await page.getByLabel('New password again').fill(repeated);
  await page.keyboard.press('Enter');
}

const message = (page: Page) => page.getByRole('alert').filter({ visible: true });

test('a learner whose password has expired chooses a new one, here and at the organisation, and signs in with it', async ({
  page,
  server,
}) => {
  await server.settings({ txtAuthenticationWebServiceUrl: 'https://intranet.example' });
  const begin = async () => {
    await page.goto('/');
    await page.getByLabel('User name').fill('mei.tanaka');
    await page.getByLabel('Password', { exact: true }).fill('old-anchor-17');
    await page.keyboard.press('Enter');
    await expect(page.getByRole('heading', { name: 'Choose a new password' })).toBeVisible();
    await expect(message(page)).toContainText('has expired');
    await expect(page.getByLabel('User name')).toHaveValue('mei.tanaka');
    await page.getByLabel('User name').press('Enter');
    await expect(page.getByLabel('One-time password')).toBeFocused();
    await confirm(page, server);
  };
  await begin();
  await server.rules({ path: 'v1/User/PasswordManagement', times: 1, status: 500 });
  await choose(page, 'brave-gull-31');
  await expect(message(page)).toContainText('Your organisation has taken the new password');
  // Whoever leaves now must not be locked out of both.
  await begin();
  await choose(page, 'brave-gull-31');
  await expect(page.getByText('Your password is changed')).toBeVisible();
  await expect(page).toHaveURL(/\/login/);
  await expect(message(page)).toContainText('Your password is changed');
  await expect(page.getByLabel('User name')).toHaveValue('mei.tanaka');
  await page.getByLabel('Password', { exact: true }).fill('brave-gull-31');
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/\/b2b\//);
});

test('a forgotten password: mistakes and faults on the way leave every form usable', async ({
  browser,
  page,
  server,
}) => {
  const elsewhere = await browser.newPage();
  await signIn(elsewhere);
  await page.goto('/');
  await page.getByRole('link', { name: 'Forgot password?' }).click();
  // The sign-in form has a field of that name too.
  await expect(page.getByRole('heading', { name: 'Forgot password?' })).toBeVisible();
  const name = page.getByLabel('User name');
  for (const [typed, answer] of [
    ['nobody', 'know nobody by that name'],
    ['warehouse@harbour.example', 'share this e-mail address'],
  ]) {
    await name.fill(typed);
    await page.keyboard.press('Enter');
    await expect(message(page)).toContainText(answer);
  }
  await server.rules({ path: 'v1/User/RequestOTP', times: 1, status: 500 });
  await name.fill('nadia.ferreira');
  await page.keyboard.press('Enter');
  await expect(message(page)).toContainText('did not work');
  await page.keyboard.press('Enter');

  const code = page.getByLabel('One-time password');
  await code.fill('000000');
  await page.keyboard.press('Enter');
  await expect(message(page)).toContainText('did not match');
  await server.rules({ path: 'v1/User/checkrequestedotp', times: 1, body: '"The maximum is reached."' });
  await page.keyboard.press('Enter');
  await expect(message(page)).toContainText('Too many tries');
  await page.getByRole('button', { name: 'Send a new one' }).click();
  await expect(message(page)).toContainText('We have sent');
  await confirm(page, server);

  await choose(page, 'too easy');
  await expect(page.getByText('too easy to guess')).toBeVisible();
  await choose(page, 'brave-gull-31', 'brave-gull-32');
  await expect(page.getByText('passwords differ')).toBeVisible();
  await choose(page, 'quay-side-26');
  await expect(message(page)).toContainText('used this password before');
  await choose(page, ' brave-gull-31 ');
  await expect(page).toHaveURL(/\/login/);
  await signIn(page, 'nadia.ferreira', 'brave-gull-31');

  // The page there may have noticed by itself.
  await elsewhere.getByRole('link', { name: 'Food safety' }).or(message(elsewhere)).first().click();
  await expect(elsewhere).toHaveURL(/\/login/);
  await expect(message(elsewhere)).toContainText('Your password or the settings');
});

test('accounts known by their fields: forgotten by mobile number, then changed from the profile', async ({
  page,
  server,
}) => {
  const enter = async (name: string, password: string) => {
    await page.getByLabel('User name').fill(name);
    await page.getByLabel('Password', { exact: true }).fill(password);
    await page.keyboard.press('Enter');
    await expect(page).toHaveURL(/\/b2b\//);
  };
  await page.goto('http://larkfield.example/');
  await page.getByRole('link', { name: 'Forgot password?' }).click();
  const name = page.getByLabel('User name');
  await expect(page.getByRole('heading', { name: 'Forgot password?' })).toBeVisible();
  await name.fill('912555036');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('alert')).toContainText('country code');
  await name.fill('+351912555036');
  await page.keyboard.press('Enter');
  await expect(page.getByLabel('One-time password')).toBeFocused();
  await confirm(page, server);
  await choose(page, 'plum36');
  await expect(page).toHaveURL(/\/login/);
  await enter('oliver.crane', 'plum36');

  await page.goto('http://larkfield.example/b2b/user/profile');
  await page.getByRole('button', { name: 'Choose a new password' }).click();
  await page.getByLabel('Current password').fill('plum37');
  await choose(page, 'ripe-fig-90');
  await expect(page.getByRole('alert')).toContainText('current password is another one');
  await page.getByLabel('Current password').fill('plum36');
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/\/login/);
  await enter('oliver.crane', 'ripe-fig-90');
});
