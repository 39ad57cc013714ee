import { chromium, type Browser, type Page } from '@playwright/test';
import { findChromium } from '../chromium.mjs';

/** One line of the result: what was measured, and what it should not exceed. */
export type Measure = { readonly name: string; readonly value: string; readonly aim?: string };

export const median = (values: readonly number[]): number =>
  [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)] ?? NaN;

export const ratio = (value: number): string => value.toFixed(2);

export const openBrowser = (): Promise<Browser> =>
  chromium.launch({
    executablePath: findChromium(),
    args: ['--host-resolver-rules=MAP *.example 127.0.0.1'],
  });

/** A new learner's browser: nothing stored, nothing cached. */
export async function withPage<T>(browser: Browser, use: (page: Page) => Promise<T>): Promise<T> {
  const context = await browser.newContext({
    viewport: { width: 1280, height: 800 },
    serviceWorkers: 'block',
  });
  try {
    return await use(await context.newPage());
  } finally {
    await context.close();
  }
}

/** Posts to the development server's control interface, see `dev-server/control.ts`. */
export const controlOf =
  (server: string) =>
  (name: 'reset' | 'rules' | 'settings', body: unknown): Promise<Response> =>
    fetch(`${server}/__dev/${name}`, { method: 'POST', body: JSON.stringify(body) });
