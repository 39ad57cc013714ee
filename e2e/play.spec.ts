import { expect, type FrameLocator, type Page } from '@playwright/test';
import { signIn, test } from './journey.ts';

/** From the topics to the page of a course, as a learner goes. */
async function openCourse(page: Page, topic: string, course: string): Promise<void> {
  await page.getByRole('link', { name: topic }).click();
  await page.getByRole('link', { name: course }).click();
  await expect(page.getByRole('heading', { level: 1 })).toHaveText(course);
}

/** The window in which the course plays. */
async function launch(page: Page, button: 'Start course' | 'Continue course'): Promise<Page> {
  const opened = page.waitForEvent('popup');
  await page.getByRole('button', { name: button }).click();
  return opened;
}

const courseIn = (window: Page): FrameLocator => window.frameLocator('#courseHolder');

test('a course is played, closed and taken up again', async ({ page }) => {
  await signIn(page);
  await openCourse(page, 'Digital tools', 'Merid, an interactive course');
  const window = await launch(page, 'Start course');
  const course = courseIn(window);
  await course.getByRole('button', { name: 'Launch Course' }).click();
  await course.getByRole('button', { name: 'Begin the course' }).click();
  const film = course.locator('video');
  await expect(film).toHaveJSProperty('paused', false);
  await film.evaluate((film: HTMLVideoElement) => (film.currentTime = film.duration - 0.1));
  await course.getByRole('button', { name: 'Next' }).click();
  await expect(course.getByText('Welcome')).toBeHidden();
  await window.close();

  await expect(page.getByRole('article').getByText('In progress')).toBeVisible();
  await expect(page.getByText('Time spent')).toBeVisible();
  const again = await launch(page, 'Continue course');
  await courseIn(again).getByRole('button', { name: 'Launch Course' }).click();
  await courseIn(again).getByRole('button', { name: 'YES' }).click();
  await expect(courseIn(again).getByText('Why it matters').first()).toBeVisible();
});
