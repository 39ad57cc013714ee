import type { Browser, Page } from '@playwright/test';
import { controlOf, median, ratio, withPage, type Measure } from './browser.ts';
import { signInField } from './start.ts';

const rounds = 7;
/** What a server that is neither near nor idle takes for an answer. */
const answerTime = 300;

/** The way to the topics, and what a large catalogue costs there. */
export async function measureCourses(browser: Browser, client: string, control: string): Promise<Measure[]> {
  const tell = controlOf(control);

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
      many.push(await timesOf(page));
      await tell('rules', [{ path: 'v1/courses/CourseListWithTopic', body: catalogueOf(60, 60) }]);
      few.push(await timesOf(page));
    }
  });

  const inTopic = { 60: [] as number[], 2000: [] as number[] };
  await withPage(browser, async (page) => {
    await page.addInitScript(watchTiles);
    await tell('rules', [{ path: 'v1/courses/CourseListWithTopic', body: catalogueOf(1, 60) }]);
    await signIn(page, client);
    await page.locator('.tile__name').click();
    await page.locator('.tile__name').nth(59).waitFor();
    for (let round = 0; round < rounds; round++) {
      for (const count of [60, 2000] as const) {
        await tell('rules', [{ path: 'v1/courses/CourseListWithTopic', body: catalogueOf(1, count) }]);
        await page.reload();
        await page.waitForFunction(() => performance.getEntriesByName('tiles').length);
        inTopic[count].push(await page.evaluate(shownAfterReply));
      }
    }
  });
  await tell('reset', {});

  const against = (name: keyof Times) =>
    ratio(median(many.map((times) => times[name])) / median(few.map((times) => times[name])));
  return [
    {
      name: 'From "Sign in" to the topics, against the server\'s answers',
      value: ratio(median(ways)),
      aim: '1.3',
    },
    { name: '2,000 courses shown after the reply, against 60 tiles', value: against('shown'), aim: '3' },
    { name: '2,000 courses filtered, against 60 tiles', value: against('filtered'), aim: '3' },
    {
      name: 'First courses of a topic of 2,000, against one of 60',
      value: ratio(median(inTopic[2000]) / median(inTopic[60])),
      aim: '1.5',
    },
  ];
}

const catalogueOf = (topics: number, courses: number) => ({
  topics: Array.from({ length: topics }, (_, n) => ({
    Topic_ID: n + 1,
    Topic_Name: `Berth ${n + 1}`,
    Topic_Description: 'What everybody who works here should know.',
    ParentID: 0,
    IsContentAvailable: 1,
  })),
  courses: Array.from({ length: courses }, (_, n) => ({
    id: n + 1,
    topicId: (n % topics) + 1,
    name: `Forklift basics ${n + 1}`,
    longDescription: 'A short course with a question at the end.',
    courseStatus: 'NOTSTARTED',
    courseLevel: 'Beginner',
    courseMandatory: 1,
    courseStartDate: '12/05/2026',
  })),
});

/** How long it takes until the topics are there, as a ratio to the time in which the server was being waited for. */
export async function signIn(page: Page, client: string): Promise<number> {
  await page.goto(client);
  await page.locator(signInField).fill('nadia.ferreira');
  await page.locator('input[type="password"]').fill('quay-side-26');
  // The page tells the time itself: the answer to a question from outside comes a tenth of a second late.
  const start = await page.evaluate(() => {
    const look = () => {
      if (document.querySelector('.tile__name')?.getClientRects().length) performance.mark('topics');
      else requestAnimationFrame(look);
    };
    look();
    return performance.now();
  });
  await page.keyboard.press('Enter');
  await page.locator('.tile__name').first().waitFor();
  return page.evaluate((start) => {
    const end = performance.getEntriesByName('topics')[0]?.startTime ?? NaN;
    const answers = performance
      .getEntriesByType('resource')
      .filter(({ name, startTime }) => startTime > start && /\/api\/v\d\/(?!Log)/.test(name));
    let waited = 0;
    let reached = start;
    for (const { startTime, duration } of answers) {
      const from = Math.max(startTime, reached);
      reached = Math.max(reached, Math.min(startTime + duration, end));
      waited += Math.max(reached - from, 0);
    }
    return (end - start) / waited;
  }, start);
}

type Times = { readonly shown: number; readonly filtered: number };

/** From the end of the reply until the tiles are painted, and the same after a filter that hid them is taken away. */
async function timesOf(page: Page): Promise<Times> {
  await page.reload();
  await page.waitForFunction(() => performance.getEntriesByName('tiles').length);
  const shown = await page.evaluate(shownAfterReply);
  await page.locator('#complete').check();
  await page.waitForFunction(() => document.querySelectorAll('.tile__name').length < 60);
  const filtered = await page.evaluate(async () => {
    const start = performance.now();
    document.querySelector<HTMLInputElement>('#complete')?.click();
    await (window as unknown as { markTiles: () => Promise<void> }).markTiles();
    return performance.now() - start;
  });
  return { shown, filtered };
}

/** Runs in the page. */
function shownAfterReply(): number {
  const reply = performance
    .getEntriesByType('resource')
    .find(({ name }) => name.includes('CourseListWithTopic')) as PerformanceResourceTiming;
  return (performance.getEntriesByName('tiles')[0]?.startTime ?? NaN) - reply.responseEnd;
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
