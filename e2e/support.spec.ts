import { expect } from '@playwright/test';
import { expectAsInNewTab, send, signIn, test } from './journey.ts';

test('a page that goes wrong becomes a ticket, which is answered, reopened and closed', async ({ page }) => {
  await signIn(page);
  await page.getByRole('link', { name: 'Food safety' }).click();
  await page.getByRole('button', { name: 'Nadia Ferreira' }).click();
  await page.getByRole('button', { name: 'Send a picture of this page to support' }).click();
  await expect(page.getByRole('img', { name: 'Your screenshot' })).toBeVisible();
  await page.getByLabel('Subject').fill('These courses are in the wrong order');
  await page.getByRole('button', { name: 'Send ticket' }).click();
  await expect(page.getByText('Your ticket is on its way')).toBeVisible();
  await expect(page).toHaveURL(/\/vorode$/);

  await page.getByRole('button', { name: 'Nadia Ferreira' }).click();
  await page.getByRole('button', { name: 'Support', exact: true }).click();
  const ticket = page.getByRole('row', { name: 'These courses are in the wrong order' });
  await ticket.getByRole('link', { name: 'Open' }).click();
  await expect(page.getByText('One of us looks into it')).toBeVisible();
  const [picture] = await Promise.all([
    page.waitForEvent('popup'),
    page.getByRole('link', { name: 'Attachment' }).click(),
  ]);
  await expect(picture.getByRole('img')).toBeVisible();
  await page.getByLabel('Your reply').fill('It works now');
  await page.getByRole('button', { name: 'Send reply' }).click();
  await expect(page.getByText('Thanks for the details')).toBeVisible();

  await page
    .getByRole('navigation', { name: 'You are here' })
    .getByRole('button', { name: 'Support' })
    .click();
  await ticket.getByRole('button', { name: 'Close ticket' }).click();
  await expect(ticket).toBeHidden();
  await page.getByRole('tab', { name: 'Closed' }).click();
  await ticket.getByRole('link', { name: 'Reopen' }).click();
  await page.getByLabel('What is still wrong?').fill('Today it is wrong again');
  await page.getByRole('button', { name: 'Reopen', exact: true }).click();
  await expect(page.getByText('Your ticket is open again')).toBeVisible();
  await ticket.getByRole('button', { name: 'Close ticket' }).click();
  await expect(ticket).toBeHidden();
  await expectAsInNewTab(page);
});

test('what is typed stays until it is sent, and a late answer leaves the learner where she is', async ({
  page,
  server,
}) => {
  const menu = page.getByRole('navigation', { name: 'Main menu' });
  const openReply = async () => {
    await page.getByRole('button', { name: 'Nadia Ferreira' }).click();
    await page.getByRole('button', { name: 'Support', exact: true }).click();
    await page.getByRole('tab', { name: 'Closed' }).click();
    await page.getByRole('link', { name: 'Reopen' }).first().click();
    return page.getByLabel('What is still wrong?');
  };
  await page.clock.install();
  await signIn(page);
  await (await openReply()).fill('Today it is wrong again');
  await page.clock.fastForward('08:00:00');
  await expect(page.getByText('You were away for a while')).toBeVisible();
  await send(page, 'nadia.ferreira', 'quay-side-26');
  await expect(await openReply()).toHaveValue('Today it is wrong again');

  await server.rules({ path: 'v1/Ticket/Manage', delay: 1500 });
  const answer = page.waitForResponse((response) => /Ticket.Manage/.test(response.url()));
  await page.getByRole('button', { name: 'Reopen', exact: true }).click();
  await menu.getByRole('link', { name: 'Courses' }).click();
  await answer;
  await page.getByRole('link', { name: 'Food safety' }).click();
  await expect(page.getByRole('heading', { name: 'Food safety' })).toBeVisible();
});
