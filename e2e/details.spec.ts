import { expect, type Page } from '@playwright/test';
import { signIn, test } from './journey.ts';

async function openCourse(page: Page, topic: string, course: string): Promise<void> {
  await page.getByRole('link', { name: topic }).click();
  await page.getByRole('link', { name: course }).click();
  await expect(page.getByRole('heading', { level: 1 })).toHaveText(course);
}

test('a learner looks back on a course and goes on along the learning path', async ({ page, server }) => {
  await signIn(page);
  await openCourse(page, 'Food safety', 'Hand hygiene that holds up');
  const path = page.getByRole('complementary').filter({ hasText: 'First 90 days in the kitchen' });
  await expect(path.getByRole('listitem')).toHaveCount(5);

  await page.getByRole('button', { name: '4 of 5' }).click();
  await expect(page.getByRole('button', { name: '4 of 5' })).toHaveAttribute('aria-pressed', 'true');

  await path.getByRole('button', { name: 'Next step' }).click();
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('Cold chain: from delivery to plate');
  await page.reload();
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('Cold chain: from delivery to plate');
  await expect(path).toContainText('To open the next step, complete this course.');
  await expect(page.getByRole('button', { name: 'Certificate' })).toBeDisabled();

  // Related courses lead on too, and the trail follows.
  await page.getByRole('button', { name: 'Allergens' }).click();
  await expect(page.getByRole('heading', { level: 1 })).toContainText('Allergens');
  await expect(page.getByRole('navigation', { name: 'You are here' })).toHaveText(/Food safety.*Allergens/);
  const opened = page.waitForEvent('popup');
  await page.getByRole('button', { name: 'Certificate' }).click();
  const certificate = await opened;
  const calls = async (start: string) =>
    (await server.log()).filter(({ path, status }) => path.startsWith(start) && status === 200).length;
  const removals = () => calls('/api/v1/Certificate/Remove');
  // Not by the window's address: some browsers have no PDF viewer and save the file.
  await expect.poll(() => calls('/certificates/')).toBeGreaterThan(0);
  expect(await removals()).toBe(0);
  await certificate.close();
  await expect.poll(removals).toBe(1);
});

test('a learner joins a course that the search has found, and has it among hers', async ({
  page,
  server,
}) => {
  await signIn(page);
  const search = page.getByRole('combobox', { name: 'Search' });
  await search.fill('swimming');
  await search.press('Enter');
  await page.getByRole('button', { name: 'Swimming after work' }).click();
  await server.rules({ method: 'POST', path: '/api/v1/Catalogue/Enroll', times: 1, status: 503 });
  const join = page.getByRole('button', { name: 'Join course' });
  await join.click();
  await page
    .getByRole('dialog')
    .filter({ hasText: 'did not work' })
    .getByRole('button', { name: 'OK' })
    .click();
  await join.click();
  const joined = page.getByRole('dialog').filter({ hasText: 'You have joined the course.' });
  await joined.getByRole('button', { name: 'OK' }).click();
  await expect(join).toBeHidden();
  await page.getByRole('button', { name: 'Wellbeing at work' }).click();
  await expect(page.getByRole('link', { name: 'Swimming after work' })).toBeVisible();
});

test('a phone shows a certificate above the page, keeps it when asked, and removes it when it is closed', async ({
  page,
  server,
}) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await signIn(page, undefined, undefined, 'http://harbour.example:8081/');
  await openCourse(page, 'Food safety', 'Allergens: the fourteen that matter');
  await page.getByRole('button', { name: 'Certificate' }).click();
  const certificate = page.getByRole('dialog', { name: 'Certificate' });
  await expect(certificate.locator('canvas')).toBeVisible();
  const name = certificate.getByText('Nadia Ferreira');
  const heightOfName = async () => (await name.boundingBox())!.height;
  const before = await heightOfName();
  await certificate.getByRole('button', { name: 'Larger' }).click();
  await expect.poll(heightOfName).toBeGreaterThan(before * 1.4);
  const saved = page.waitForEvent('download');
  await certificate.getByRole('button', { name: 'Download' }).click();
  expect((await saved).suggestedFilename()).toMatch(/\.pdf$/);
  await page.getByRole('dialog').getByRole('button', { name: 'OK' }).click();
  await certificate.getByRole('button', { name: 'Close' }).click();
  await expect(certificate).toBeHidden();
  await expect
    .poll(async () => (await server.log()).filter(({ path }) => path === '/api/v1/Certificate/Remove').length)
    .toBe(1);
});
