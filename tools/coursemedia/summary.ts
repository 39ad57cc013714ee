import { writeFileSync } from 'node:fs';
import { chromium } from '@playwright/test';
import { findChromium } from '../chromium.mjs';
import { at, colour } from './draw.ts';
import { gull } from './people.ts';

const habits: [title: string, ...lines: string[]][] = [
  [
    'At your desk',
    'Lock your screen whenever you get up.',
    'Put papers and keys away in the evening.',
    'Walk people without a badge to reception.',
  ],
  [
    'Signing in',
    'Use four random words, or a password manager.',
    'Never tell anybody a password or a code.',
    'Are you asked to sign in, and did not? Tap no and report it.',
  ],
  [
    'Messages and calls',
    'Hurry and secrets are signs of a trick.',
    'Check the sender, the link and the attachment.',
    'Call back on a number that you already know.',
  ],
  [
    'Sharing',
    'Read the whole address before you send.',
    'Share one file by name in place of many copies.',
    'Collect only what you need, and delete it afterwards.',
  ],
  [
    'On the road',
    'Use the hotspot of your own phone.',
    'Put a privacy screen on your display.',
    'Make confidential calls where nobody listens.',
  ],
  [
    'When something goes wrong',
    'Call the service desk at once.',
    'Say what, when and on which device.',
    'Early is what counts. Nobody blames you.',
  ],
];

/** The whole course on one sheet of paper. */
export async function printSummary(file: string): Promise<void> {
  const browser = await chromium.launch({ executablePath: findChromium(), args: ['--no-sandbox'] });
  const page = await browser.newPage();
  await page.setContent(`<!doctype html><html lang="en"><title>Careful with data, on one page</title><style>
    @page { size: A4; margin: 0 }
    body { margin: 0; font: 11.5pt/1.4 Inter, sans-serif; color: ${colour.ink} }
    header { display: flex; justify-content: space-between; align-items: end; padding: 16mm 18mm 0; background: ${colour.teal}; color: #fff }
    h1 { margin: 0 0 12mm; font-size: 30pt; line-height: 1.1; letter-spacing: -.02em }
    svg { width: 50mm }
    main { display: grid; grid-template-columns: 1fr 1fr; gap: 9mm 10mm; padding: 12mm 18mm }
    h2 { margin: 0 0 2mm; font-size: 14pt; color: ${colour.teal} }
    ul { margin: 0; padding: 3mm 0 0 5mm; border-top: .7mm solid ${colour.sun} }
    li { margin-bottom: 1.6mm }
    footer { padding: 0 18mm; color: ${colour.soft} }
  </style>
  <header><h1>Careful with data,<br>on one page</h1><svg viewBox="0 0 200 96">${at({ x: 100, y: 94, scale: 1.2 }, gull(1.4))}</svg></header>
  <main>${habits
    .map(
      ([title, ...lines]) =>
        `<section><h2>${title}</h2><ul>${lines.map((line) => `<li>${line}</li>`).join('')}</ul></section>`,
    )
    .join('')}</main>
  <footer>Not sure? Stop for three seconds, and ask. A question costs nothing.</footer></html>`);
  writeFileSync(file, await page.pdf({ preferCSSPageSize: true, printBackground: true, tagged: true }));
  await browser.close();
}
