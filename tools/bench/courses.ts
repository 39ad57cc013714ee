import type { Browser, Page } from '@playwright/test';
import { median, ratio, withPage, type Measure } from './browser.ts';
import { signInField } from './start.ts';

const rounds = 7;
/** What a server that is neither near nor idle takes for an answer. */
const answerTime = 300;

/** The way to the topics, and what a large catalogue costs there. */
export async function measureCourses(browser: Browser, client: string, control: string): Promise<Measure[]> {
  const tell = (name: string, body: unknown) =>
    fetch(`${control}/__dev/${name}`, { method: 'POST', body: JSON.stringify(body) });

  const ways: number[] = [];
  for (let round = 0; round < rounds; round++) {
    await tell('rules', [{ path: 'v', delay: answerTime }]);
    ways.push(await withPage(browser, (page) => signIn(page, client)));
  }

  const many: Times[] = [];
  const few: Times[] = [];
  await tell('settings', { catalogue: 'large' });
  await withPage(browser, async (page) => {
    await page.addInitScript(watchTiles);
    await signIn(page, client);
    for (let round = 0; round < rounds; round++) {
      await tell('rules', []);
      many.push(await timesOf(page, 150));
      await tell('rules', [{ path: 'v1/courses/CourseListWithTopic', body: smallCatalogue }]);
      few.push(await timesOf(page, 60));
    }
  });
  await tell('reset', {});

  const against = (name: keyof Times) =>
    ratio(median(many.map((times) => times[name])) / median(few.map((times) => times[name])));
  return [
    {
      name: 'From "Sign in" to the topics, against the server\'s answers',
      value: ratio(median(ways)),
      aim: '2',
    },
    { name: '2,000 courses shown after the reply, against 60 tiles', value: against('shown'), aim: '3' },
    { name: '2,000 courses filtered, against 60 tiles', value: against('filtered'), aim: '3' },
  ];
}

/** 60 topics with one course each; the large catalogue has 150 topics. */
const smallCatalogue = {
  topics: Array.from({ length: 60 }, (_, n) => ({
    Topic_ID: n + 1,
    Topic_Name: `Berth ${n + 1}`,
    Topic_Description: 'What everybody who works here should know.',
    ParentID: 0,
    IsContentAvailable: 1,
  })),
  courses: Array.from({ length: 60 }, (_, n) => ({
    id: n + 1,
    topicId: n + 1,
    courseStatus: 'NOTSTARTED',
    courseLevel: 'Beginner',
    courseMandatory: 1,
    courseStartDate: '12/05/2026',
  })),
};

/** How long it takes until the topics are there, as a ratio to the time in which the server was being waited for. */
async function signIn(page: Page, client: string): Promise<number> {
  await page.goto(client);
  await page.locator(signInField).fill('nadia.ferreira');
  await page.locator('input[type="password"]').fill('quay-side-26');
  const start = await page.evaluate(() => performance.now());
  await page.keyboard.press('Enter');
  await page.locator('.tile__name').first().waitFor();
  return page.evaluate((start) => {
    const end = performance.now();
    const answers = performance
      .getEntriesByType('resource')
      .filter(({ name, startTime }) => startTime > start && /\/api\/v\d\/(?!Log)/.test(name));
    let waited = 0;
    let reached = start;
    for (const { startTime, duration } of answers) {
      const from = Math.max(startTime, reached);
      reached = Math.max(reached, startTime + duration);
      waited += Math.max(reached - from, 0);
    }
    return (end - start) / waited;
  }, start);
}

type Times = { readonly shown: number; readonly filtered: number };

/** From the end of the reply until the tiles are painted, and the same after a filter that hid them is taken away. */
async function timesOf(page: Page, tiles: number): Promise<Times> {
  await page.reload();
  await page.waitForFunction((count) => document.querySelectorAll('.tile__name').length === count, tiles);
  await page.locator('#complete').check();
  await page.waitForFunction(() => document.querySelectorAll('.tile__name').length < 60);
  return page.evaluate(async () => {
    const reply = performance
      .getEntriesByType('resource')
      .find(({ name }) => name.includes('CourseListWithTopic')) as PerformanceResourceTiming;
    const shown = (performance.getEntriesByName('tiles')[0]?.startTime ?? NaN) - reply.responseEnd;
    const start = performance.now();
    document.querySelector<HTMLInputElement>('#complete')?.click();
    await (window as unknown as { markTiles: () => Promise<void> }).markTiles();
    return { shown, filtered: performance.now() - start };
  });
}

/** Resolves and leaves a mark once the tiles are there and their frame has been painted. */
function watchTiles(): void {
  const markTiles = () =>
    new Promise<void>((done) => {
      const look = () => {
        if (document.querySelectorAll('.tile__name').length < 60) requestAnimationFrame(look);
        else
          setTimeout(() => {
            performance.mark('tiles');
            done();
          });
      };
      look();
    });
  Object.assign(window, { markTiles });
  void markTiles();
}
