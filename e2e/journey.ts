import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { expect, type Frame, type Page, test as base } from '@playwright/test';
import type { Logged, Rule } from '../dev-server/control.ts';
import { harbourAssessments } from '../dev-server/seed/assessments.ts';
import { type Mail, tenantSeeds } from '../dev-server/world.ts';
import { findChromium } from '../tools/chromium.mjs';

/** The development server from the outside, as it is at the start of each journey: with its seed data and no rules. */
export interface Server {
  /** Requests since the journey began. */
  log(): Promise<Logged[]>;
  /** Faults from now on; none ends them. */
  rules(...rules: readonly Rule[]): Promise<unknown>;
  /** The newest first. */
  mails(): Promise<Mail[]>;
  /** Changes settings of `tenant`, a name or a host; of Harbour Academy when there is none. */
  settings(changes: Readonly<Record<string, string>>): Promise<unknown>;
}

/** Browsers allow service workers, locks and much more only by https, as the client is used everywhere else. */
const asHttps = tenantSeeds
  .flatMap(({ hosts }) => hosts)
  .flatMap((host) => [host, `www.${host}`])
  .flatMap((host) => ['', ':8081', ':8082'].map((port) => `http://${host}${port}`));

export const test = base.extend<{ server: Server; policy: void }, { port: number }>({
  /** Where the development server of this worker listens, and on the two ports behind it. */
  port: [
    // eslint-disable-next-line no-empty-pattern -- Playwright reads there what a fixture builds on.
    async ({}, use, { parallelIndex }) => {
      const port = Number(process.env['PORT'] ?? 4290) + 3 * parallelIndex;
      const server = spawn(process.execPath, ['dev-server/main.ts'], {
        env: { ...process.env, PORT: String(port), CLIENT_DIR: 'dist/client' },
        stdio: ['ignore', 'pipe', 'inherit'],
      });
      // It tells its address once it listens, and otherwise why it can't.
      await Promise.race([once(server.stdout, 'data'), once(server, 'exit')]);
      if (server.exitCode !== null) throw new Error('The development server did not start');
      await use(port);
      server.kill();
      await once(server, 'exit');
    },
    { scope: 'worker' },
  ],
  launchOptions: [
    async ({ port }, use) => {
      // The first rule that fits counts.
      const rules = [
        `MAP *.example:8081 127.0.0.1:${port + 1}`,
        `MAP *.example:8082 127.0.0.1:${port + 2}`,
        `MAP *.example 127.0.0.1:${port}`,
      ];
      await use({
        executablePath: findChromium(),
        args: [
          `--host-resolver-rules=${rules}`,
          `--unsafely-treat-insecure-origin-as-secure=${asHttps}`,
          '--autoplay-policy=no-user-gesture-required',
        ],
      });
    },
    { scope: 'worker' },
  ],
  server: [
    async ({ port, request }, use) => {
      const control = `http://127.0.0.1:${port}/__dev`;
      await request.post(`${control}/reset`);
      await use({
        log: async () => (await request.get(`${control}/log`)).json() as Promise<Logged[]>,
        mails: async () => (await request.get(`${control}/mails`)).json() as Promise<Mail[]>,
        rules: (...data) => request.post(`${control}/rules`, { data }),
        settings: (data) => request.post(`${control}/settings`, { data }),
      });
    },
    { auto: true },
  ],
  /** No page may ask for what its own policy forbids. */
  policy: [
    async ({ context }, use) => {
      const forbidden: string[] = [];
      context.on('console', (message) => {
        if (/Content.Security.Policy/.test(message.text())) forbidden.push(message.text());
      });
      await use();
      expect(forbidden).toEqual([]);
    },
    { auto: true },
  ],
});

/** Types name and password into the sign-in form that is open, and sends it. */
export async function send(page: Page | Frame, userCode: string, password: string): Promise<void> {
  await page.getByLabel('User name').fill(userCode);
  await page.getByLabel('Password', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'Sign in' }).last().click();
}

/** From the sign-in screen of the organisation at `address` to the learner's first page. */
export async function signIn(
  page: Page,
  userCode = 'nadia.ferreira',
  password = 'quay-side-26',
  address = '/',
): Promise<void> {
  await page.goto(address);
  await send(page, userCode, password);
  await expect(page).toHaveURL(/\/b2b\//);
}

/**
 * The page shows what the same address shows in a new tab, which has seen nothing of what the learner did here: a screen
 * that keeps its own copy of something forgets to bring it up to date. Wait first for what the action brings, since both may
 * be too early.
 */
export async function expectAsInNewTab(page: Page): Promise<void> {
  const tab = await page.context().newPage();
  await tab.setViewportSize(page.viewportSize()!);
  await expect(async () => {
    // The page may still be on its way.
    if (tab.url() !== page.url()) await tab.goto(page.url(), { waitUntil: 'networkidle' });
    expect(await shownIn(page)).toBe(await shownIn(tab));
  }).toPass({ timeout: 45_000 });
  await tab.close();
}

/** As a screen reader tells it. Addresses hold a token that is new each time. */
const shownIn = async (page: Page): Promise<string> =>
  (await page.getByRole('main').ariaSnapshot()).replace(/^ *- \/url:.*\n/gm, '');

/** Answers all questions of the test that has just been opened rightly, in whichever order they come, and hands it in. */
export async function passTest(page: Page, name: string): Promise<void> {
  const quiz = page.getByRole('dialog', { name });
  const { questions } = harbourAssessments.find((one) => one.name === name)!;
  await quiz.getByRole('button', { name: 'Start' }).click();
  for (let n = 1; n <= questions.length; n++) {
    await expect(quiz).toContainText(`Question ${n} of ${questions.length}`);
    const asked = await quiz.locator('legend').innerText();
    const question = questions.find(({ ask }) => ask === asked)!;
    const right = 'one' in question ? question.one.slice(0, 1) : 'right' in question ? question.right : [];
    for (const option of right) await quiz.getByLabel(String(option)).check();
    if ('typed' in question)
      for (const [field, [answer]] of Object.entries(question.typed))
        await quiz.getByLabel(field).fill(answer);
    await quiz.getByRole('button', { name: /^(Next|Finish)$/ }).click();
  }
  await quiz.getByRole('button', { name: 'Submit', exact: true }).click();
  await expect(quiz.getByRole('heading', { level: 1 })).toHaveText('Passed');
  await quiz.getByRole('button', { name: 'Done' }).click();
}
