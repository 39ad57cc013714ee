import { expect } from '@playwright/test';
import { signIn, test } from './journey.ts';

test('what a learner does off line waits on the phone and reaches the server once', async ({
  page,
  context,
  server,
}) => {
  const topics = ['Data protection', 'Fire safety', 'Food safety'];
  const reported = async () => {
    const logs = (await server.log()).filter(({ path }) => path.endsWith('/Admin/Logging'));
    const messages = logs.map(({ body }) => (body as { Message: string }).Message).join();
    return topics.map((topic) => messages.split(topic).length - 1);
  };
  const visit = async (topic: string) => {
    await page.getByRole('link', { name: topic }).click();
    await expect(page.getByRole('heading', { name: topic, level: 1 })).toBeVisible();
    await page.getByRole('button', { name: 'Courses', exact: true }).click();
  };

  await signIn(page, 'nadia.ferreira', 'quay-side-26', 'http://harbour.example:8081/');
  await visit('Guest service'); // A real phone has every screen on board, the preview those it has shown.
  await expect(page.getByRole('link', { name: topics[0] })).toBeVisible();
  await context.setOffline(true);
  await page.getByRole('button', { name: 'OK' }).click();
  for (const topic of topics) await visit(topic);
  expect(await reported()).toEqual([0, 0, 0]);

  await context.setOffline(false);
  await expect.poll(reported).toEqual([1, 1, 1]);
});
