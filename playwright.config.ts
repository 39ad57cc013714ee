import { defineConfig } from '@playwright/test';
import { findChromium } from './tools/chromium.mjs';

const port = Number(process.env['PORT'] ?? 4290);

/** Journeys in a real browser against the development server, which serves the production build. */
export default defineConfig({
  testDir: 'e2e',
  fullyParallel: false,
  workers: 1,
  forbidOnly: !!process.env['CI'],
  timeout: 60_000,
  expect: { timeout: 15_000 },
  reporter: [['list']],
  use: {
    baseURL: `http://harbour.example`,
    trace: 'retain-on-failure',
    launchOptions: {
      executablePath: findChromium(),
      args: [
        // The first rule that fits counts.
        `--host-resolver-rules=MAP *.example:8081 127.0.0.1:${port + 1}, MAP *.example:8082 127.0.0.1:${port + 2}, MAP *.example 127.0.0.1:${port}`,
        '--autoplay-policy=no-user-gesture-required',
      ],
    },
  },
  webServer: {
    command: `node dev-server/main.ts`,
    env: { PORT: String(port), CLIENT_DIR: 'dist/client' },
    url: `http://127.0.0.1:${port}/__dev/learners`,
    reuseExistingServer: !process.env['CI'],
  },
});
