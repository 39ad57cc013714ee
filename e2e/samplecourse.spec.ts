import { expect, type FrameLocator, type Page } from '@playwright/test';
import { test } from './journey.ts';

test.use({ contextOptions: { reducedMotion: 'reduce' } });

/** What a host keeps of a course, by the names that SCORM 1.2 gives. */
type Kept = Record<string, string | number>;

/** Opens the course in a page that plays its host. */
async function openCourse(page: Page, kept: Kept = {}): Promise<FrameLocator> {
  await page.clock.install();
  await page.goto('/harbour-guide');
  await page.evaluate((kept) => {
    const yes = () => 'true';
    const none = () => '';
    Object.assign(window, {
      kept,
      API: {
        LMSInitialize: yes,
        LMSGetValue: (name: string) => kept[name] ?? null, // as some hosts do for an empty value
        LMSSetValue: (name: string, value: string) => `${(kept[name] = value) === value}`,
        LMSCommit: yes,
        LMSFinish: () => `${(kept['finished'] = 'yes') === 'yes'}`,
        LMSGetLastError: none,
        LMSGetErrorString: none,
      },
    });
  }, kept);
  return showCourse(page);
}

async function showCourse(page: Page): Promise<FrameLocator> {
  await page.evaluate(() => {
    const frame = document.createElement('iframe');
    frame.src = '/assets/courses/Merid/index.html';
    frame.style.cssText = 'position: fixed; inset: 0; width: 100%; height: 100%; border: 0';
    document.body.replaceChildren(frame);
  });
  const course = page.frameLocator('iframe');
  await course.getByRole('button', { name: 'Launch Course' }).click();
  return course;
}

const keptBy = (page: Page) => page.evaluate(() => (window as unknown as { kept: Kept }).kept);

test('a learner leaves after two films and goes on where they stopped', async ({ page }) => {
  const course = await openCourse(page);
  await page.clock.runFor(14_000); // title screens
  await course.getByRole('button', { name: 'Begin the course' }).click();
  const next = course.getByRole('button', { name: 'Next' });
  for (const module of ['Welcome', 'Why it matters']) {
    await expect(course.locator('.module-name')).toHaveText(module);
    await expect(next).toBeDisabled();
    const film = course.locator('video');
    await expect(film).toHaveJSProperty('paused', false);
    // The button of a headset.
    await film.evaluate((film: HTMLVideoElement) => film.pause());
    await expect(course.getByRole('button', { name: 'Play' })).toBeVisible();
    await film.evaluate((film: HTMLVideoElement) => film.play());
    await expect(course.getByRole('button', { name: 'Pause' })).toBeVisible();
    await film.evaluate((film: HTMLVideoElement) => (film.currentTime = film.duration - 0.1));
    await next.click();
  }
  await expect(course.locator('.module-name')).toHaveText('Your workplace');
  await page.evaluate(() => document.body.replaceChildren());
  expect(await keptBy(page)).toMatchObject({ finished: 'yes' });

  const again = await showCourse(page);
  await again.getByRole('button', { name: 'YES' }).click();
  await expect(again.locator('.module-name')).toHaveText('Your workplace');
  await again.getByRole('button', { name: 'Back' }).click();
  await expect(again.locator('.module-name')).toHaveText('Why it matters');
  await expect(again.getByRole('button', { name: 'Next' })).toBeEnabled();
});

test('ten right answers pass the course, after an attempt with a wrong one', async ({ page }) => {
  const course = await openCourse(page, {
    'cmi.suspend_data': '~15,0,0',
    'cmi.core.lesson_status': 'incomplete',
  });
  await course.getByRole('button', { name: 'YES' }).click();
  const begin = course.getByRole('button', { name: 'Begin' });
  for (const [width, height] of [
    [390, 664],
    [1024, 600],
    [1100, 700],
  ]) {
    await page.setViewportSize({ width, height });
    await expect(begin).toBeInViewport({ ratio: 1 });
  }
  await begin.click();

  const attempt = async (wrong: number) => {
    for (let question = 1; question <= 10; question += 1) {
      await expect(course.locator('.footer .curr-page').first()).toHaveText(String(question));
      const right = (await course.locator('#correct_ans').textContent())?.split(',') ?? [];
      const options = course.locator('.question-option');
      for (const option of await options.all()) {
        const value = await option.locator('input').getAttribute('value');
        if (right.includes(value ?? '') !== question <= wrong) await option.locator('label').click();
      }
      await course.getByRole('button', { name: 'Submit' }).click();
      await page.clock.runFor(5_000); // a piece of the picture comes into view
    }
  };
  await attempt(1);
  await expect(course.getByText('90%')).toBeVisible();
  expect(await keptBy(page)).toMatchObject({ 'cmi.core.lesson_status': 'failed', 'cmi.core.score.raw': 90 });

  await course.getByRole('button', { name: 'RE-TAKE TEST' }).click();
  await attempt(0);
  await expect(course.getByText('Congratulations!')).toBeVisible();
  expect(await keptBy(page)).toMatchObject({ 'cmi.core.lesson_status': 'passed', 'cmi.core.score.raw': 100 });
});

test('who has passed finds the test in the menu', async ({ page }) => {
  const course = await openCourse(page, {
    'cmi.suspend_data': '~15,0,0',
    'cmi.core.lesson_status': 'completed', // so the server calls a passed course at its next launch
  });
  await course.getByRole('button', { name: 'NO' }).click();
  await course.getByRole('button', { name: 'Menu' }).click();
  await course.locator('#menu').click();
  await expect(course.getByRole('button', { name: 'Assessment completed' })).toBeEnabled();
});

test('a question about stories, which other courses ask, is judged by all its options', async ({ page }) => {
  const course = await openCourse(page, { 'cmi.suspend_data': '~15,0,0' });
  await course.getByRole('button', { name: 'YES' }).click();
  await expect(course.getByRole('button', { name: 'Begin' })).toBeVisible();
  await course.locator('body').evaluate(() => {
    const text = (_text: string) => [{ _text, _cdata: _text }];
    const option = (name: string) => ({ optionValue: text(name), optionDisplay: text(name) });
    const secondSection = {
      content: [
        { Scenarios: [{ Scenario: [{ information1: text('A call'), information: text('At noon.') }] }] },
      ],
      image: text(''),
      question: [{ options: [{ _type: 'mcms', value: ['Hang up', 'Tell', 'Report'].map(option) }] }],
      submitButton: text('Answer'),
      correctAnswer: text('1,0,1'),
      feedback: [
        {
          feedbackTitle: text('Feedback'),
          feedbackCorrectContent: text('Well done.'),
          feedbackIncorrectContent: text('Not quite.'),
        },
      ],
    };
    const { getTemplateData, hide, makeMCQWithScenarios, show } = window as unknown as Record<
      string,
      (...values: unknown[]) => unknown
    >;
    hide('.BeginScreen');
    show('.template-container .content');
    makeMCQWithScenarios(getTemplateData('makeMCQWithScenarios.html'), {
      background: text(''),
      content: [{ secondSection: [secondSection] }],
    });
  });
  await course.getByRole('button', { name: 'Go to the question' }).click();
  await course.getByLabel('Hang up').check();
  await course.getByLabel('Report').check();
  await course.getByRole('button', { name: 'Answer' }).click();
  await expect(course.getByText('Well done.')).toBeVisible();
});
