import type { Browser, Page } from '@playwright/test';
import { controlOf, median, ratio, withPage, type Measure } from './browser.ts';
import { signIn } from './courses.ts';

const rounds = 7;

/** What long lists of documents and steps cost whoever opens them. */
export async function measureLists(browser: Browser, client: string, control: string): Promise<Measure[]> {
  const tell = controlOf(control);
  const compare = async (page: Page, path: string, few: unknown, many: unknown, first: string) => {
    const times = { few: [] as number[], many: [] as number[] };
    for (let round = 0; round < rounds; round++) {
      for (const [size, body] of [['few', few] as const, ['many', many] as const]) {
        await tell('rules', [{ path, body }]);
        await page.reload();
        await page.locator(first).first().waitFor();
        times[size].push(await page.evaluate(shownAfterReply, path));
      }
    }
    return ratio(median(times.many) / median(times.few));
  };

  await tell('settings', { rbtBehaviourofLP: '100% View' });
  const [steps, documents] = await withPage(browser, async (page) => {
    await page.addInitScript(watchRows);
    await signIn(page, client);
    await page.getByRole('link', { name: 'Learning path' }).click();
    await page.getByRole('link', { name: 'Safe on the quay' }).click();
    await page.locator('.step').first().waitFor();
    const steps = await compare(page, 'v1/LearningPath/StepDetails', pathOf(10), pathOf(200), '.step');
    await page.getByRole('link', { name: 'Library' }).click();
    await page.locator('.topic').first().waitFor();
    const path = 'v1/Document/DocumentWithTopic';
    return [steps, await compare(page, path, libraryOf(60), libraryOf(2000), '.topic')];
  });
  await tell('reset', {});
  return [
    { name: 'Learning path of 200 steps, against one of 10', value: steps ?? '', aim: '1.5' },
    { name: 'Library of 2,000 documents, against one of 60', value: documents ?? '', aim: '1.5' },
  ];
}

const pathOf = (count: number) => [
  {
    Ref_LearningPath_ID: 22,
    LearningPathName: 'Everything about the harbour',
    IsEnrolled: 'YES',
    IsExpired: 'NO',
    Percentage: 0,
    RatingOption: [],
    StepDetails: Array.from({ length: count }, (_, n) => ({
      Step: 'VORODEING',
      StepNo: n + 1,
      ModuleID: n + 1,
      ModuleName: `Berth ${n + 1}`,
      ModuleDescription: 'A short course with a question at the end.',
      ModuleStatus: 'Not Started',
      Condition: 'COMPLETED',
      Availability: 'Launch',
      ModuleExpiry: 'NA',
    })),
  },
];

const libraryOf = (count: number) => ({
  topicList: Array.from({ length: 12 }, (_, n) => ({ Topic_ID: n + 1, Topic_Name: `Berth ${n + 1}` })),
  documentList: Array.from({ length: count }, (_, n) => ({
    id: n + 1,
    name: `Plan ${n + 1}`,
    type: 'pdf',
    downloadurl: `harbour.example/plan-${n + 1}.pdf`,
    Topic_ID: (n % 12) + 1,
    LastVersionDate: '12/05/2026',
  })),
});

/** Runs in the page: from the end of the reply until the first rows are painted. */
function shownAfterReply(path: string): number {
  const reply = performance
    .getEntriesByType('resource')
    .find(({ name }) => name.includes(path)) as PerformanceResourceTiming;
  return (performance.getEntriesByName('rows')[0]?.startTime ?? NaN) - reply.responseEnd;
}

/** Leaves a mark once the first rows are there and their frame has been painted. */
function watchRows(): void {
  const look = () => {
    if (document.querySelector('.step, .topic')) setTimeout(() => performance.mark('rows'));
    else requestAnimationFrame(look);
  };
  look();
}
