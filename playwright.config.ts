import { existsSync } from 'node:fs';
import { defineConfig } from '@playwright/test';

if (!existsSync('dist/client/index.html'))
  throw new Error('There is no build for the journeys yet: npm run build');

/** Journeys in a real browser against the development server, which serves the production build. */
export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  // Each has a server and a browser of its own: see e2e/journey.ts.
  workers: Number(process.env['WORKERS'] ?? 4),
  forbidOnly: !!process.env['CI'],
  // Generous: only what never comes may fail, however busy the machine is.
  timeout: 240_000,
  expect: { timeout: 45_000 },
  // What fails once is told, and is a race to be found; what fails twice is broken.
  retries: 1,
  reporter: [['list']],
  use: {
    baseURL: `http://harbour.example`,
    // Recording every run makes browsers hang now and then when they are closed.
    trace: 'on-first-retry',
  },
});
