import type { Browser } from '@playwright/test';
import { controlOf, median, ratio, withPage, type Measure } from './browser.ts';
import { signIn } from './courses.ts';

const rounds = 7;

/** What the length of a quiz costs whoever opens it. */
export async function measureQuiz(browser: Browser, client: string, control: string): Promise<Measure[]> {
  const tell = controlOf(control);
  const times = { 10: [] as number[], 300: [] as number[] };
  await withPage(browser, async (page) => {
    await signIn(page, client);
    await page.getByRole('link', { name: 'Food safety' }).click();
    await page.getByRole('link', { name: 'Cold chain' }).click();
    await page.locator('app-coursetests button').waitFor();
    for (let round = 0; round <= rounds; round++) {
      for (const count of [10, 300] as const) {
        await tell('rules', [{ path: 'v1/assessment/AssessmentQuestionOption', body: quizOf(count) }]);
        const time = await page.evaluate(timeUntilFirstQuestion);
        // The first round also loads the player.
        if (round) times[count].push(time);
        await page.getByRole('button', { name: 'Close the assessment' }).click();
        await page.getByRole('button', { name: 'Submit', exact: true }).click();
        await page.locator('dialog.quiz').waitFor({ state: 'detached' });
      }
    }
  });
  await tell('reset', {});
  return [
    {
      name: 'Quiz of 300 questions opened, against one of 10',
      value: ratio(median(times[300]) / median(times[10])),
      aim: '1.5',
    },
  ];
}

const quizOf = (count: number) => ({
  id: 901,
  name: 'Everything about the harbour',
  config: { allowBack: true, allowReview: true, shuffleQuestions: true, shuffleOptions: true },
  questions: Array.from({ length: count }, (_, n) => ({
    id: n + 1,
    questionTypeId: 1,
    name: `<p>Which of these signals belongs to berth ${n + 1}?</p>`,
    score: 1,
    options: ['One long', 'Two short', 'One long, one short', 'None'].map((name, place) => ({
      id: 10 * n + place,
      name,
      isAnswer: !place,
    })),
  })),
});

/** Runs in the page: from the learner's press on the test to the first question, its instructions included. */
async function timeUntilFirstQuestion(): Promise<number> {
  const find = async (selector: string) => {
    for (;;) {
      const element = document.querySelector<HTMLElement>(selector);
      if (element) return element;
      await new Promise(requestAnimationFrame);
    }
  };
  const start = performance.now();
  (await find('app-coursetests button')).click();
  (await find('dialog.quiz footer .btn--main')).click();
  await find('dialog.quiz .option');
  await new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)));
  return performance.now() - start;
}
