import { spawnSync } from 'node:child_process';
import { openBrowser, type Measure } from './bench/browser.ts';
import { measureCourses } from './bench/courses.ts';
import { measureLaunchPage } from './bench/launchpage.ts';
import { measureLists } from './bench/lists.ts';
import { measureQuiz } from './bench/quiz.ts';
import { measurePhone } from './bench/phone.ts';
import { measureStart } from './bench/start.ts';
import { buildPages, completeWorker } from './build.ts';
import { startServer } from './server.ts';

/** `npm run bench`: sizes, and times as ratios measured in one run, so that a slower machine changes nothing. */
const port = 4390;
const emptyPort = port + 3;

await buildPages();
for (const configuration of ['production', 'emptypage']) {
  const { status } = spawnSync('ng', ['build', '--configuration', configuration], {
    stdio: ['ignore', 'ignore', 'inherit'],
    shell: process.platform === 'win32',
  });
  if (status) process.exit(status);
}
await completeWorker();

await Promise.all([startServer('dist/client', port), startServer('dist/emptypage', emptyPort)]);
const browser = await openBrowser();
/** As on a real site: only there and over https do browsers ask for the best compression. */
const host = 'http://localhost';
try {
  print(await measureStart(browser, `${host}:${port}/`, `${host}:${emptyPort}/`));
  print(await measureCourses(browser, `${host}:${port}/`, `http://127.0.0.1:${port}`));
  print(await measureQuiz(browser, `${host}:${port}/`, `http://127.0.0.1:${port}`));
  print(await measurePhone(browser, `${host}:${port + 1}/`, `http://127.0.0.1:${port}`));
  print(await measureLists(browser, `${host}:${port}/`, `http://127.0.0.1:${port}`));
  print(await measureLaunchPage(browser));
} finally {
  await browser.close();
}
process.exit();

function print(measures: readonly Measure[]): void {
  for (const { name, value, aim } of measures)
    console.log(`${name.padEnd(68)}${value.padStart(10)}${aim ? `   aim: at most ${aim}` : ''}`);
}
