import { expect, type Page } from '@playwright/test';
import { test } from './journey.ts';

const fill = async (page: Page, fields: Readonly<Record<string, string>>) => {
  for (const [label, text] of Object.entries(fields))
    await page.getByLabel(label, { exact: true }).fill(text);
};
const choose = async (page: Page, lists: Readonly<Record<string, string>>) => {
  for (const [label, entry] of Object.entries(lists))
    await page.getByRole('combobox', { name: label }).selectOption(entry);
};

test('somebody new registers, confirms the address, chooses a password and is signed in', async ({
  page,
  server,
}) => {
  await page.goto('http://saltmarsh.example/');
  await page.getByRole('link', { name: 'Create an account' }).click();
  await fill(page, {
    'First name': 'Jonas',
    'Last name': 'Berg',
    'E-mail address': 'jonas.berg@gmail.com',
    'Mobile number': '+46 70-555 0101',
    Company: 'Reed & Sons',
  });
  await choose(page, {
    Occupation: 'Salt worker',
    Country: 'Sweden',
    State: 'Uppland',
    City: 'Uppsala',
  });
  const send = page.getByRole('button', { name: 'Create an account' });
  await send.click();
  await expect(page.getByText('address at work')).toBeVisible();
  await fill(page, { 'E-mail address': 'lena.fisk@saltmarsh.example', 'Mobile number': '0046705550127' });
  await page.getByRole('button', { name: 'I have a company code' }).click();
  await fill(page, { 'Company code': 'REED-09' });
  await send.click();
  await expect(page.getByRole('alert')).toContainText('until the end of last year');
  // A country without states has nothing more to ask.
  await choose(page, { Country: 'Singapore' });
  await expect(page.getByRole('combobox', { name: 'State' })).toBeHidden();
  await fill(page, { 'Company code': 'quay-10', 'E-mail address': 'jonas.berg@reed.example' });
  await send.click();

  const code = page.getByLabel('One-time password');
  await code.fill('000000');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('alert')).toContainText('did not match');
  const [mail] = await server.mails();
  await code.fill(mail.subject.slice(0, 6));
  await page.keyboard.press('Enter');
  await fill(page, { 'New password': 'tall-reed-55', 'New password again': 'tall-reed-55' });
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/\/b2b\/vorode/);
  // The company code counts from the first session on.
  await expect.poll(async () => JSON.stringify(await server.log())).toContain('"couponcode":"QUAY-10"');
});

test('who leaves the form for new accounts signs in with the old one, and gives the answers still owed', async ({
  page,
}) => {
  await page.goto('http://saltmarsh.example/');
  await page.getByRole('link', { name: 'Create an account' }).click();
  await fill(page, { 'First name': 'Greta', 'E-mail address': 'greta@reed.example' });
  await page.getByRole('link', { name: 'Sign in' }).click();
  await fill(page, { 'User name or e-mail': 'greta.holm', Password: 'reed-boat-14' });
  await page.keyboard.press('Enter');

  const dialog = page.getByRole('dialog', { name: 'A few details about you' });
  await dialog.getByLabel('Department').fill('Deck');
  await page.keyboard.press('Enter');
  await expect(dialog.getByText('Fill this in')).toBeVisible();
  await dialog.getByLabel('Mobile Number').fill('+46 70 555 0101');
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/\/b2b\/vorode/);
  await page.goto('http://saltmarsh.example/b2b/masterdata');
  await expect(page).toHaveURL(/\/b2b\/vorode/);
});

test('where the organisation has composed the form, the mailed code and password end the registration', async ({
  page,
  server,
}) => {
  await page.goto('http://larkfield.example/');
  await page.getByRole('link', { name: 'Create an account' }).click();
  await fill(page, { 'Full Name': 'Rui Costa', 'Email ID': 'oliver.crane@larkfield.example' });
  await expect(page.getByRole('alert')).toContainText('already registered');
  await fill(page, { 'Email ID': 'rui@mail.example', 'Mobile Number': '55 501 7788' });
  await expect(page.getByRole('alert')).toBeHidden();
  await choose(page, { 'Country code': '+358', State: 'Norte', City: 'Porto' });
  await page.getByRole('checkbox').check();
  await page.getByRole('button', { name: 'Send my code' }).click();
  await expect(page.getByLabel('Email OTP')).toBeFocused();
  const [code, password] = await server.mails();
  await page.keyboard.type(code.subject.slice(0, 6));
  await expect(page.getByLabel('Password')).toBeFocused();
  await page.keyboard.type(password.text.match(/\d{6}/)![0]);
  await page.keyboard.press('Enter');
  await page.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
  await expect(page).toHaveURL(/\/b2b\/vorode/);
});
