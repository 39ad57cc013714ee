import { randomBytes } from 'node:crypto';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Browser, Page } from '@playwright/test';
import { zipSync } from 'fflate';
import { controlOf, median, ratio, type Measure } from './browser.ts';
import { signInField } from './start.ts';

const rounds = 5;
const megabyte = 2 ** 20;
const largestFile = 10 * megabyte;

/** What a phone's own copies cost: many courses at the start, and a large package on its way. */
export async function measurePhone(browser: Browser, phone: string, control: string): Promise<Measure[]> {
  const page = await signIn(browser, phone);
  const context = page.context();
  const starts = { 10: [] as number[], 500: [] as number[] };
  // The server would take away again what it has not given.
  await context.setOffline(true);
  for (let round = 0; round < rounds; round++) {
    for (const count of [500, 10] as const) {
      await page.evaluate(keepCourses, count);
      await page.reload();
      await page.locator('.tile__name').first().waitFor();
      starts[count].push(await page.evaluate(() => performance.now()));
    }
  }
  await context.close();
  // That phone would go on with courses which the server does not know.
  const other = await signIn(browser, phone);
  const longest = await unpack(other, control, 0, longestTask);
  const memory = await unpack(other, control, 1, mostMemory);
  await other.context().close();
  return [
    {
      name: 'Start off line with 500 stored courses, against 10',
      value: ratio(median(starts[500]) / median(starts[10])),
      aim: '1.5',
    },
    { name: 'Longest task while 100 MB are unpacked, in ms', value: longest.toFixed(), aim: '200' },
    { name: 'Most memory for it, against its largest file', value: ratio(memory / largestFile), aim: '3' },
  ];
}

/** From then on the phone has the app on board, and the learner's list. */
async function signIn(browser: Browser, phone: string): Promise<Page> {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await page.goto(phone);
  await page.locator(signInField).fill('nadia.ferreira');
  await page.locator('input[type="password"]').fill('quay-side-26');
  await page.keyboard.press('Enter');
  await page.locator('.tile__name').first().waitFor();
  await page.waitForFunction(async () => {
    const list = await fetch('/device-files/courseList.json');
    const program = (await (await fetch('/__dev/program')).json()) as string[];
    const board = await caches.open('on board');
    return list.ok && (await board.keys()).length >= program.length;
  });
  return page;
}

/** Runs in the page. */
async function keepCourses(count: number): Promise<void> {
  const database = await new Promise<IDBDatabase>((resolve) => {
    const opening = indexedDB.open('device');
    opening.onsuccess = () => resolve(opening.result);
  });
  await new Promise<void>((done) => {
    const change = database.transaction('files', 'readwrite');
    const files = change.objectStore('files');
    const reading = files.get('courseList.json');
    reading.onsuccess = () => {
      const list = JSON.parse(reading.result as string);
      const courses = Array.from({ length: count }, (_, at) => ({ ...list.courses[at % 10], id: 9000 + at }));
      files.put(JSON.stringify({ ...list, courses }), 'courseList.json');
    };
    change.oncomplete = () => done();
  });
  database.close();
}

/** Measures the page while it downloads a package with files of all sizes as one of the learner's courses. */
async function unpack(
  page: Page,
  control: string,
  course: number,
  measure: (page: Page, isOver: () => Promise<boolean>) => Promise<number>,
): Promise<number> {
  const files = Object.fromEntries(
    [...Array<number>(6).fill(largestFile), ...Array<number>(400).fill(megabyte / 10)].map((size, at) => [
      `${at}.bin`,
      randomBytes(size),
    ]),
  );
  const zip = Buffer.from(zipSync(files, { level: 1 }));
  let isAsked = false;
  const server = createServer((_request, response) => {
    isAsked = true;
    response.writeHead(200, { 'access-control-allow-origin': '*', 'content-length': zip.length }).end(zip);
  }).listen(0);
  const { port } = server.address() as AddressInfo;

  await page.goto(new URL('/', page.url()).href);
  await page.locator('.tile__name').first().click();
  const reply = page.waitForResponse(/courses\/Details/);
  await page.locator('.tile__name').nth(course).click();
  const details = (await (await reply).json()) as { courses: object[] };
  const downloadURL = `localhost:${port}/large-${course}/course.zip`;
  const courses = details.courses.map((row) => ({ ...row, type: 'SCORM Course', downloadURL }));
  const tell = controlOf(control);
  await tell('rules', [
    { path: 'v1/courses/Details', body: { ...details, courses } },
    // What has changed since arrives beside it, and the last one counts.
    { path: 'v1/courses/GetLatest', body: { courses } },
  ]);
  await page.reload();
  await page.getByRole('button', { name: 'Download for offline use' }).click();
  const result = await measure(page, () => page.getByText('This course is on your phone').isVisible());
  server.close();
  await tell('rules', []);
  if (!isAsked) throw new Error('The phone has taken another package than the large one');
  return result;
}

async function longestTask(page: Page, isOver: () => Promise<boolean>): Promise<number> {
  await page.evaluate(() => {
    const tasks: number[] = [];
    Object.assign(window, { tasks });
    const observer = new PerformanceObserver((list) =>
      tasks.push(...list.getEntries().map(({ duration }) => duration)),
    );
    observer.observe({ entryTypes: ['longtask'] });
  });
  while (!(await isOver())) await page.waitForTimeout(200);
  const tasks = await page.evaluate(() => (window as unknown as { tasks: number[] }).tasks);
  return Math.max(0, ...tasks);
}

/** Beyond what the page held at first. */
async function mostMemory(page: Page, isOver: () => Promise<boolean>): Promise<number> {
  const devtools = await page.context().newCDPSession(page);
  const held = async () => {
    await devtools.send('HeapProfiler.collectGarbage');
    const usage = await devtools.send('Runtime.getHeapUsage');
    return usage.usedSize + usage.backingStorageSize;
  };
  const before = await held();
  let most = before;
  while (!(await isOver())) most = Math.max(most, await held());
  return most - before;
}
