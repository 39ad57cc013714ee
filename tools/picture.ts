import { existsSync } from 'node:fs';
import { openBrowser } from './bench/browser.ts';
import { startServer } from './server.ts';

/** `npm run picture`: draws the README's picture anew, with the screens of the last build. */
if (!existsSync('dist/client/index.html'))
  throw new Error('There is no build for the picture yet: npm run build');

const port = Number(process.env['PORT'] ?? 4390);
/** Makes the picture twice as fine as a README shows it. */
const deviceScaleFactor = 1.5;

await startServer('dist/client', port);
const browser = await openBrowser();
const web = await shoot(port, 1000, 720, 'Food safety');
const phone = await shoot(port + 1, 390, 780, 'Learning paths', 'First 90 days in the kitchen');
const page = await browser.newPage({ deviceScaleFactor });
await page.setContent(`
  <style>
    main { display: inline-flex; align-items: start; padding: 4px 20px 28px }
    main > * { overflow: hidden; outline: 1px solid #7c8c95; box-shadow: 0 10px 20px -8px rgb(13 45 58 / .5) }
    img { display: block }
    .web { border-radius: 12px; background: #dbe2e4 }
    .web::before { content: '● ● ●'; padding-inline: 14px; font: 14px/28px sans-serif; color: #7c8c95 }
    .phone { margin: 16px 0 0 -210px; border: 10px solid #14242c; border-radius: 40px }
  </style>
  <main><div class="web">${web}</div><div class="phone">${phone}</div></main>`);
await page
  .locator('main')
  .screenshot({ path: 'docs/picture.webp', type: 'webp', quality: 95, omitBackground: true });
await browser.close();
process.exit();

/** What a learner sees once she has followed the links. */
async function shoot(port: number, width: number, height: number, ...links: string[]): Promise<string> {
  const page = await browser.newPage({
    deviceScaleFactor,
    viewport: { width, height },
    serviceWorkers: 'block',
  });
  await page.goto(`http://localhost:${port}`);
  await page.getByLabel('User name').fill('nadia.ferreira');
  await page.getByLabel('Password', { exact: true }).fill('quay-side-26');
  await page.keyboard.press('Enter');
  for (const name of links) await page.getByRole('link', { name }).first().click();
  await page.mouse.move(0, 0);
  await page.getByRole('heading', { level: 1, name: links.at(-1) }).waitFor();
  await page.locator('.bell__count').waitFor();
  await page.waitForFunction(
    () =>
      !document.querySelector('[aria-busy="true"], .m-page--loading-non-block') &&
      [...document.images].every(({ complete }) => complete),
  );
  // The day on which a path is due is never the same.
  const style = '[app-pathside] .soft { display: none }';
  const shot = await page.screenshot({ animations: 'disabled', style });
  await page.close();
  return `<img width="${width}" src="data:image/png;base64,${shot.toString('base64')}">`;
}
