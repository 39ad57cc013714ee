import { expect, type Locator, type Page } from '@playwright/test';
import { expectAsInNewTab, signIn, test } from './journey.ts';

/** One question of each kind. */
const quiz = {
  id: 901,
  name: 'First day on the quay',
  config: {
    allowBack: true,
    allowReview: true,
    displayResultType: 'Immediate',
    instruction: 'Take%20your%20time.',
  },
  questions: [
    {
      id: 1,
      questionTypeId: 1,
      name: 'Who gives the signal?',
      options: [
        { id: 11, name: 'Anybody' },
        { id: 12, name: 'One person' },
      ],
    },
    {
      id: 2,
      questionTypeId: 2,
      name: 'What do you wear?',
      options: [
        { id: 21, name: 'Vest' },
        { id: 22, name: 'Helmet' },
        { id: 23, name: 'Sandals' },
      ],
    },
    {
      id: 3,
      questionTypeId: 4,
      name: 'Which sign is which?',
      options: [
        { id: 31, name: 'Green', isLeft: true },
        { id: 32, name: 'Red', isLeft: true },
        { id: 33, name: 'Fire', isLeft: false },
        { id: 34, name: 'Way out', isLeft: false },
      ],
    },
    {
      id: 4,
      questionTypeId: '5',
      name: 'What do you hope for?',
      options: [{ id: 41 }],
    },
  ],
};

async function openTest(page: Page): Promise<Locator> {
  await page.getByRole('link', { name: 'Food safety' }).click();
  await page.getByRole('link', { name: 'Cold chain' }).click();
  await takeTest(page);
  return page.locator('dialog.quiz');
}

const takeTest = (page: Page) =>
  page.locator('app-coursetests').getByRole('button', { name: /^Take/ }).click();

/** As large as phones take them. She types on before it has been made smaller. */
const addPhoto = (page: Page, text: string) =>
  page.evaluate(async (text) => {
    const photo = new Image();
    // What follows a picture's last byte is no part of it.
    photo.src = document.createElement('canvas').toDataURL().replace(/=*$/, 'A'.repeat(2_000_000));
    const line = document.activeElement!.firstElementChild!;
    line.append(photo);
    await Promise.resolve();
    line.append(text);
  }, text);

/** What a key for screenshots leaves behind is a file. */
const pasteScreenshot = (page: Page) =>
  page.evaluate(async () => {
    const picture = await new Promise<Blob | null>((done) => document.createElement('canvas').toBlob(done));
    const clipboardData = new DataTransfer();
    clipboardData.items.add(new File([picture!], 'image.png', { type: 'image/png' }));
    document.activeElement!.dispatchEvent(new ClipboardEvent('paste', { clipboardData, cancelable: true }));
  });

/** As somebody does who has no mouse. */
async function tabTo(page: Page, name: string): Promise<void> {
  const nameOfFocused = () =>
    page.evaluate(() => {
      const focused = document.activeElement as HTMLInputElement;
      if (focused === document.body) return '';
      return focused.ariaLabel ?? focused.labels?.[0]?.innerText ?? focused.innerText;
    });
  for (let n = 0; n < 60 && !(await nameOfFocused()).includes(name); n++) await page.keyboard.press('Tab');
  expect(await nameOfFocused()).toContain(name);
}

test('a learner answers every kind of question on a small screen, with the keyboard alone', async ({
  page,
  server,
}) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await server.rules({ path: 'v1/assessment/AssessmentQuestionOption', body: quiz });
  await signIn(page);
  const player = await openTest(page);
  const press = async (name: string) => {
    await tabTo(page, name);
    await page.keyboard.press('Enter');
  };
  await expect(player).toContainText('Take your time.');
  await press('Start');
  await expect(player).toContainText('Who gives the signal?');
  await tabTo(page, 'Anybody');
  await page.keyboard.press('ArrowDown');
  await press('Next');
  for (const name of ['Vest', 'Helmet']) {
    await tabTo(page, name);
    await page.keyboard.press('Space');
  }
  await press('Next');
  await press('Way out');
  await press('Put it here: Green');
  await press('Fire');
  await press('Put it here: Red');
  await press('Next');
  await tabTo(page, 'Your answer');
  await page.keyboard.type('A calm first week');
  await addPhoto(page, ', as here');
  await expect(player.locator('img')).toHaveAttribute('src', /^data:image.jpeg/);
  await pasteScreenshot(page);
  await expect(player.locator('img')).toHaveCount(2);
  await press('Finish');
  await expect(player).toContainText('You have answered 4 of 4 questions.');
  await press('Submit');
  await expect(player).toContainText('Your answers are being looked at');
  await press('Done');
  await expect(player).toBeHidden();

  const [sent] = (await server.log()).filter(({ path }) => path.endsWith('/assessment/Status'));
  const { answers, status } = sent.body as {
    status: string;
    answers: { selectedOptionID: string; option: { otherValue: unknown }[] }[];
  };
  expect(status).toBe('Under evaluation');
  expect(answers.map(({ selectedOptionID }) => selectedOptionID)).toEqual(['12', '21,22', '31,32', '41']);
  expect(answers[2].option.map(({ otherValue }) => otherValue)).toMatchObject([
    [{ selectedId: 34 }],
    [{ selectedId: 33 }],
    undefined,
    undefined,
  ]);
  expect(answers[3].option[0].otherValue).toMatch(
    /^<div>A calm first week<img src="data:image.png[^>]+"><img src="data:image.jpeg[^>]+">, as here<.div>$/,
  );
});

test('a learner closes the page, goes on later, and hands in once although the server fails', async ({
  page,
  context,
  server,
}) => {
  await signIn(page);
  const before = await openTest(page);
  await before.getByRole('button', { name: 'Start' }).click();
  await before.getByText('5 °C').click();
  await before.getByRole('button', { name: 'Next' }).click();
  await expect(before).toContainText('Question 2 of 3');
  await before.locator('.option').first().click();
  const chosen = await before.locator('.option:has(:checked)').innerText();
  const address = page.url();
  await page.close();

  const later = await context.newPage();
  await later.goto(address);
  await takeTest(later);
  const player = later.locator('dialog.quiz');
  await player.getByRole('button', { name: 'Go on' }).click();
  await expect(player).toContainText('Question 2 of 3');
  await expect(player.locator('.option:has(:checked)')).toHaveText(chosen.replace('\n', ''));

  await server.rules(
    { path: 'v1/assessment/UserAttemptTrack', status: 500 },
    { path: 'v1/assessment/Status', times: 1, status: 503 },
  );
  await player.getByRole('button', { name: 'Close the assessment' }).click();
  await player.getByRole('button', { name: 'Submit', exact: true }).click();
  await player.getByRole('button', { name: 'Try again' }).click();
  await expect(player.getByRole('heading', { level: 1 })).toBeVisible();
  await player.getByRole('button', { name: 'Done' }).click();
  const sent = (await server.log()).filter(({ path }) => path.endsWith('/assessment/Status'));
  expect(sent.map(({ status }) => status)).toEqual([503, 200]);
  expect(sent[1].body).toEqual(sent[0].body);

  // What was handed in is not offered again, and what she does not want to go on with only once.
  await takeTest(later);
  await player.getByRole('button', { name: 'Start' }).click();
  await player.locator('.option').first().click();
  await player.getByRole('button', { name: 'Next' }).click();
  await later.reload();
  await takeTest(later);
  await player.getByRole('button', { name: 'Start anew' }).click();
  await player.getByRole('button', { name: 'Start' }).click();
  await expect(player).toContainText('Question 1 of 3');
});

test('what a phone submits off line counts once the network is back, and the page says so', async ({
  page,
  context,
}) => {
  await signIn(page, undefined, undefined, 'http://harbour.example:8081/');
  await page.getByRole('link', { name: 'Assessments' }).first().click();
  await page.getByRole('link', { name: 'Food safety' }).click();
  await page.getByRole('link', { name: 'Kitchen safety check' }).click();
  await page.getByRole('button', { name: 'Start assessment' }).click();
  const player = page.locator('dialog.quiz');
  await player.getByRole('button', { name: 'Start' }).click();
  await expect(player.getByRole('timer')).toBeVisible();
  await context.setOffline(true);
  await player.getByText('Nothing: they know').click(); // no dialog covers it while the clock runs
  await player.getByRole('button', { name: 'Review and submit' }).click();
  await player.getByRole('button', { name: 'Submit', exact: true }).click();
  await expect(player.getByRole('button', { name: 'Try again' })).toBeVisible();
  await player.getByRole('button', { name: 'Close the assessment' }).click();
  await player.getByRole('button', { name: 'Leave' }).click();
  const test = page.getByRole('article');
  await expect(test).toContainText(/Handed in.*follows by itself as soon as the connection is back/);
  await expect(page.getByRole('button', { name: /assessment$/ })).toBeHidden();
  await page.getByRole('button', { name: 'Food safety' }).click();
  const tile = page.getByRole('listitem').filter({ hasText: 'Kitchen safety check' });
  await expect(tile).toContainText('Handed in');
  await tile.getByRole('link').click();
  await context.setOffline(false);
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(test).toContainText('Failed');
  await expectAsInNewTab(page);
});
