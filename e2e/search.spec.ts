import { expect } from '@playwright/test';
import { signIn, test } from './journey.ts';

test('a word in the header finds courses, paths and documents, by mouse, by keyboard and on a phone', async ({
  page,
  server,
}) => {
  await signIn(page);
  const search = page.getByRole('combobox', { name: 'Search' });
  await search.fill('kitchen');
  await search.press('Enter');
  await expect(page.getByRole('heading', { name: 'Results for “kitchen”' })).toBeVisible();
  await page.getByRole('tab', { name: 'Learning paths' }).click();
  await expect(page.getByText('First 90 days in the kitchen')).toBeVisible();

  // Whoever has opened a document may judge it.
  await search.fill('swap a shift');
  await search.press('Enter');
  const [empty] = await Promise.all([
    page.waitForEvent('popup'),
    page.getByRole('button', { name: 'How to swap a shift' }).click(),
    page.waitForResponse(/GlobalSearch/),
  ]);
  await expect.poll(() => empty.isClosed()).toBe(true); // the browser saves the document
  await page.getByRole('button', { name: '4 of 5' }).click();
  await expect(page.getByRole('button', { name: '4 of 5', pressed: true })).toBeVisible();

  await server.rules({ path: 'v1/GlobalSearch', status: 500, times: 1 });
  await search.fill('naïve 🐟 100%');
  await search.press('Enter');
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByRole('heading', { name: 'Nothing found' })).toBeVisible();

  await page.setViewportSize({ width: 390, height: 844 });
  await page.getByRole('button', { name: 'Search' }).click();
  await search.fill('kit');
  await expect(page.getByRole('option', { name: 'kitchen' })).toBeVisible();
  await search.press('ArrowDown');
  await expect(page.getByRole('option', { selected: true })).toHaveText('kitchen');
  await search.press('Enter');
  await page.getByRole('button', { name: 'Welcome to the kitchen' }).click();
  await expect(page.getByRole('heading', { name: 'Welcome to the kitchen' })).toBeVisible();
});
