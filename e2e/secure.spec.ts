import { expect, type Page } from '@playwright/test';
import { getCertificate } from '@vitejs/plugin-basic-ssl';
import { send, test as journey } from './journey.ts';
import { serveBuild } from './webserver.ts';

/** The client at "https://www.…". The server's records name neither. */
const test = journey.extend<object, { front: number }>({
  front: [
    async ({ port }, use) => {
      const certificate = await getCertificate(`node_modules/.cache/https-${port}`, 'journeys', [
        '*.example',
      ]);
      const server = await serveBuild('dist/client', port, certificate);
      await use(server.port);
      server.close();
    },
    { scope: 'worker' },
  ],
  launchOptions: [
    async ({ launchOptions, front }, use) => {
      const rules = '--host-resolver-rules=';
      const args = launchOptions
        // It would let in by http what browsers keep out of such a page.
        .args!.filter((arg) => !arg.includes('insecure-origin'))
        .map((arg) => arg.replace(rules, `${rules}MAP *.example:443 127.0.0.1:${front},`));
      await use({ ...launchOptions, args: [...args, '--ignore-certificate-errors'] });
    },
    { scope: 'worker' },
  ],
});
test.use({ baseURL: 'https://www.harbour.example' });

test.beforeEach(async ({ page, server }) => {
  await server.settings({ rbtRequestMode: 'HTTPS' });
  await page.goto('http://www.harbour.example');
  await expect(page).toHaveURL(/^https:/);
  await send(page, 'amara.osei', 'north-pier-08');
  await expect(page).toHaveURL(/\/b2b\//);
});

async function openCourse(page: Page, topic: string, course: string): Promise<void> {
  await page.goto('/b2b/vorode');
  await page.getByRole('link', { name: topic }).click();
  await page.getByRole('link', { name: course }).click();
}

test('courses keep their progress, in the page and beside it', async ({ page }) => {
  await openCourse(page, 'Guest service', 'Guests who need a hand');
  const course = page.frameLocator('#webURLHolder iframe');
  await page.getByRole('button', { name: 'Start course' }).click();
  await course.getByRole('button', { name: 'Next' }).click();
  await page.getByRole('button', { name: 'Close' }).click();
  await page.getByRole('button', { name: 'Continue course' }).click();
  await expect(course.getByText('The ramp takes 300 kg.')).toBeVisible();

  await openCourse(page, 'Guest service', 'The phone, the desk and the queue');
  for (const button of ['Start course', 'Continue course']) {
    const opened = page.waitForEvent('popup');
    await page.getByRole('button', { name: button }).click();
    const window = await opened;
    const card = window.frameLocator('#courseHolder');
    if (button === 'Start course') await card.getByRole('button', { name: 'Next' }).click();
    await expect(card.getByText('On the phone: name, number')).toBeVisible();
    await window.close();
  }
});

test('documents and films are shown', async ({ page }) => {
  await openCourse(page, 'Data protection', 'Privacy notice for staff');
  await page.getByRole('button', { name: 'Start course' }).click();
  await expect(page.locator('app-viewer canvas').first()).toBeVisible();

  await openCourse(page, 'Guest service', 'First impressions');
  await page.getByRole('button', { name: 'Start course' }).click();
  const film = page.frameLocator('#webURLHolder iframe').locator('video');
  await expect(film).toHaveJSProperty('paused', false);
  await expect.poll(() => film.evaluate((film: HTMLVideoElement) => film.currentTime)).toBeGreaterThan(0);
});

test('films of other hosts are asked for by https, too', async ({ page }) => {
  const film = 'http://films.example/embed/tide';
  await page.goto(`/assets/LaunchMedia/Launch.html?_coursetype=You Tube Course&_url=${film}`);
  await expect(page.locator('iframe')).toHaveAttribute('src', 'https://films.example/embed/tide');
});
