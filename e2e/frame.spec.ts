import { expect, type Page } from '@playwright/test';
import { expectAsInNewTab, send, signIn, test } from './journey.ts';

async function openTest(page: Page): Promise<void> {
  for (const name of ['Assessments', 'Food safety', 'Kitchen safety check'])
    await page.getByRole('link', { name }).click();
  await page.getByRole('button', { name: 'Start assessment' }).click();
  await expect(page.getByRole('button', { name: 'Start', exact: true })).toBeVisible();
}

test('header and menu lead about, by mouse, by keyboard and on a phone', async ({ page, server }) => {
  await signIn(page);
  const bell = page.getByRole('button', { name: 'Notifications' });
  await expect(bell).toContainText('03');
  await bell.click();
  await expect(bell).not.toContainText('03');
  const panel = page.locator('#hidediv');
  await panel.getByRole('button', { name: /^Person overboard/ }).click();
  await expect(panel).toBeHidden();
  await expect(page).toHaveURL(/\/b2b\/vorode$/);
  await bell.click();
  await expect(panel.locator('[data-unread]')).toHaveCount(2);
  await panel.getByRole('button', { name: 'View more' }).click();
  await expect(panel.locator('.row')).toHaveCount(7);
  await expect(panel.getByRole('button', { name: /^You joined Safe/ })).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(panel).toBeHidden();
  await expect(bell).toBeFocused();
  const looks = (await server.log()).filter(({ path }) => path.endsWith('/NotificationStoreDateTime'));
  expect(looks.map(({ status }) => status)).toEqual([200]);

  await page.goto('/b2b/harbour/map');
  await expect(page.getByRole('heading', { name: 'This page does not exist' })).toBeVisible();
  await page.setViewportSize({ width: 390, height: 844 });
  await page.getByRole('button', { name: 'Open menu' }).press('Enter');
  const menu = page.getByRole('dialog', { name: 'Main menu' });
  await menu.getByRole('link', { name: 'Courses' }).press('Enter');
  await expect(page).toHaveURL(/\/b2b\/vorode$/);
  await expect(menu).toBeHidden();
  await page.getByRole('link', { name: 'Food safety' }).click();
  await expect(page).toHaveURL(/\/courses\//);
  await page.getByRole('navigation', { name: 'Main areas' }).getByRole('link', { name: 'Courses' }).click();
  await expect(page).toHaveURL(/\/b2b\/vorode$/);
});

test('the trail leads back, on a phone by its own button too', async ({ page }) => {
  await signIn(page, undefined, undefined, 'http://harbour.example:8081/');
  await page.getByRole('link', { name: 'Working on the quay' }).click();
  await page.getByRole('link', { name: 'Weather and water' }).click();
  const trail = page.getByRole('navigation', { name: 'You are here' });
  await expect(trail.getByRole('listitem')).toHaveText([
    'Courses',
    'Working on the quay',
    'Weather and water',
  ]);
  await page.keyboard.press('Escape');
  await expect(page).toHaveURL(/\/subtopic\//);
  await page.keyboard.press('Escape');
  await expect(page).toHaveURL(/\/b2b\/vorode$/);
  await expect(trail).toBeHidden();
});

test('an organisation without a menu leads back to its one module', async ({ page, server }) => {
  await server.settings({ rbtCompleteVersionOfLMS: 'No', ddlChooseRequiringModule: 'LearningPath' });
  await signIn(page);
  await page.getByRole('button', { name: 'Account' }).click();
  await page.getByRole('button', { name: 'Profile' }).click();
  await page.getByRole('link', { name: 'Home' }).click();
  await expect(page).toHaveURL(/\/b2b\/learningpath$/);
  await page.goto('/');
  await expect(page).toHaveURL(/\/b2b\/learningpath$/);
});

test('learners find their way inside the pages of the administration portal too', async ({ page }) => {
  await page.goto('/Admin/admin_home.aspx');
  await page.evaluate(() => {
    document.body.innerHTML = '<iframe src="/" style="width: 1200px; height: 700px"></iframe>';
  });
  const [, frame] = page.frames();
  await send(frame, 'nadia.ferreira', 'quay-side-26');
  await expect(frame.getByRole('heading', { name: 'Courses' })).toBeVisible();
  const search = frame.getByRole('combobox', { name: 'Search' });
  await search.fill('kitchen');
  await search.press('Enter');
  await expect(frame.getByRole('heading', { name: 'Results for “kitchen”' })).toBeVisible();
});

test('all tabs belong to the learner who signed in last, and to nobody after the sign-out', async ({
  page,
  context,
}) => {
  await signIn(page);
  // Its instructions are nothing to stay for.
  await openTest(page);
  page.on('dialog', (dialog) => dialog.dismiss());
  const other = await context.newPage();
  await other.goto('/logout');
  await expect(page).toHaveURL(/\/login/);
  await signIn(other, 'amara.osei', 'north-pier-08');
  await page.reload();
  await expect(page.getByRole('button', { name: 'Amara Osei' })).toBeVisible();
  // Somebody may take the place without a sign-out.
  await other.evaluate(() => localStorage.removeItem('30'));
  await signIn(other);
  await expect(page.getByRole('button', { name: 'Nadia Ferreira' })).toBeVisible();
  await expectAsInNewTab(page);
});

test('where learners have one device at a time, they may stay on that of the last sign-in', async ({
  page,
  context,
  server,
}) => {
  const notice = 'signed in on another device';
  const enter = (on: Page, address: string) => signIn(on, 'tess.holloway', 'fresh-catch-19', address);
  const open = async (on: Page, name: string) => {
    const isChecked = on.waitForResponse(/CheckDeviceValidity/);
    await on.getByRole('link', { name }).click();
    await isChecked;
  };
  await enter(page, 'http://saltmarket.example/');
  await server.rules({ path: 'v1/Communication/ActivateCommunicationDeviceInfo', delay: 2000 });
  const phone = await context.newPage();
  await enter(phone, 'http://saltmarket.example:8081/');
  // The server has not heard of the phone yet.
  const isTold = phone.waitForResponse(/ActivateCommunicationDeviceInfo/);
  await phone.reload();
  await (await isTold).finished();
  await open(phone, 'Learning paths');
  await open(page, 'Learning paths');
  await expect(page.getByText(notice)).toBeVisible();
  await expect(phone.getByText(notice)).toBeHidden();
});

test('what a course could not send waits for the next sign-in of its learner', async ({
  page,
  context,
  server,
}) => {
  const attempts = async () =>
    (await server.log()).filter(({ path, status }) => path.endsWith('/UserKeyValues') && status === 200);
  const attempt = {
    userCode: 'nadia.ferreira',
    courseID: '101',
    communicationid: 90001,
    assessmentAttempts: 1,
    obj: {},
  };
  const stored = () => page.evaluate(() => localStorage.getItem('UserKeyValues'));

  await signIn(page);
  await server.rules({ path: 'v1/Scorm/UserKeyValues', status: 503 }, { path: 'Admin/Logging', status: 503 });
  await page.evaluate((record) => localStorage.setItem('UserKeyValues', record), JSON.stringify(attempt));
  await page.getByRole('button', { name: 'Nadia Ferreira' }).click();
  // The session ends here, whether or not another page can be had.
  await page.waitForLoadState('networkidle');
  await context.setOffline(true);
  await page.getByRole('button', { name: 'Sign out' }).click();
  await expect(page).not.toHaveURL(/\/b2b\//);
  await context.setOffline(false);
  await server.rules();

  await signIn(page, 'amara.osei', 'north-pier-08');
  await expect(page.getByRole('heading', { name: 'Courses' })).toBeVisible();
  expect(JSON.parse((await stored()) ?? '')).toEqual(attempt);
  await page.goto('/logout');
  await expect(page).toHaveURL(/\/login/);
  await signIn(page);
  await expect.poll(stored).toBe('');
  expect((await attempts()).map(({ body }) => body)).toEqual([attempt]);
});

test('a session warns before it ends, and one answer counts for all tabs', async ({
  page,
  context,
  server,
}) => {
  await server.settings({ txtSessionTimeout: '5.05' });
  await signIn(page);
  const other = await context.newPage();
  await other.goto('/');
  const [warning, same] = [page, other].map((tab) =>
    tab.getByRole('alertdialog', { name: 'Stay signed in?' }),
  );
  await expect(warning).toBeVisible();
  await expect(same).toBeVisible();
  // It asks again three seconds later, so a slow machine may never see that it was gone.
  await warning.evaluate((dialog) =>
    dialog.addEventListener('close', () => dialog.setAttribute('data-answered', '')),
  );
  await same.getByRole('button', { name: 'Stay signed in' }).click();
  await expect(warning).toHaveAttribute('data-answered');
  await warning.getByRole('link', { name: 'Sign out' }).click();
  await expect(page).toHaveURL(/\/login/);
});

test('what somebody has left open does not keep the session', async ({ page }) => {
  await page.clock.install();
  await signIn(page);
  await page.getByRole('link', { name: 'Data protection' }).click();
  await page.getByRole('link', { name: 'Privacy notice for staff' }).click();
  await page.getByRole('button', { name: 'Open course again' }).click();
  await expect(page.getByRole('dialog', { name: 'Privacy notice for staff' })).toBeVisible();
  await page.clock.fastForward('31:00');
  await expect(page).toHaveURL(/\/login/);

  await signIn(page);
  await openTest(page);
  await page.clock.fastForward('31:00');
  await expect(page).toHaveURL(/\/login/);
});

test('a notice that would end the session waits for a test, and then comes again', async ({
  page,
  server,
}) => {
  await page.clock.install();
  await signIn(page);
  await openTest(page);
  await page.getByRole('button', { name: 'Start', exact: true }).click();
  await page.clock.runFor(5000); // this page has asked already
  await server.rules(
    { path: 'v1/User/CheckDeviceValidity', body: { IsDeviceActive: 0 } },
    { path: 'v2/Shared/ObjectLastActionDetails', status: 401, times: 2 },
  );
  await page.getByRole('button', { name: 'Next' }).click();
  const notice = page.getByRole('dialog', { name: 'you have signed in on another device' });
  await notice.getByRole('button', { name: 'OK' }).click();
  await page.getByRole('button', { name: 'Review and submit' }).click();
  await page.getByRole('button', { name: 'Submit', exact: true }).click();
  await page.getByRole('button', { name: 'Done' }).click();
  await page.getByRole('link', { name: 'Library' }).first().click();
  await notice.getByRole('button', { name: 'OK' }).click();
  await expect(page).toHaveURL(/\/login/);
});

for (const [device, port] of Object.entries({ browser: '', phone: ':8081' }))
  test(`on a ${device} a text leads to other sites beside the academy, and to its own places nowhere`, async ({
    page,
    context,
    server,
  }) => {
    await server.settings({
      tfAboutUs: '<a href="#_Toc42">Rights</a> <a target="_self" href="http://quillmore.example/">Port</a>',
    });
    await signIn(page, undefined, undefined, `http://harbour.example${port}/`);
    await page.goto(`http://harbour.example${port}/b2b/aboutus`);
    await page.getByRole('link', { name: 'Rights' }).click();
    const opened = context.waitForEvent('page');
    await page.getByRole('link', { name: 'Port', exact: true }).click();
    await expect(await opened).toHaveURL(/quillmore/);
    await expect(page).toHaveURL(/\/aboutus$/);
  });

test('the organisation’s log knows of each sign-out', async ({ page, server }) => {
  const logged = async () =>
    (await server.log()).filter(
      ({ path, body }) => /Logging$/.test(path) && /Sign-out/.test(JSON.stringify(body)),
    );
  // A browser forgets only now and then what a page says as it goes.
  for (let times = 1; times <= 6; times++) {
    await signIn(page);
    await page.waitForFunction(() => navigator.serviceWorker.controller);
    await page.getByRole('button', { name: 'Nadia Ferreira' }).click();
    await page.getByRole('button', { name: 'Sign out' }).click();
    await expect(page).toHaveURL(/\/login/);
    await expect.poll(async () => (await logged()).length).toBe(times);
  }
});
