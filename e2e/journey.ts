import { expect, type Page, test as base } from '@playwright/test';
import type { Logged, Rule } from '../dev-server/control.ts';
import type { Mail } from '../dev-server/world.ts';

const control = `http://127.0.0.1:${process.env['PORT'] ?? 4290}/__dev`;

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

export const test = base.extend<{ server: Server }>({
  server: [
    async ({ request }, use) => {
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
});

/** From the sign-in screen of the organisation at `address` to the learner's first page. */
export async function signIn(
  page: Page,
  userCode = 'nadia.ferreira',
  password = 'quay-side-26',
  address = '/',
): Promise<void> {
  await page.goto(address);
  await page.getByLabel('User name').fill(userCode);
  await page.getByLabel('Password', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'Sign in' }).click();
  await expect(page).toHaveURL(/\/b2b\//);
}
