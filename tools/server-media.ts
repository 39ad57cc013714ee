/**
 * Draws the films, sounds and documents of the development server's courses into dev-server/media.
 * They are committed, so only who changes them runs this. Needs Chromium, ffmpeg and espeak-ng.
 */
import { execFileSync } from 'node:child_process';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Page } from '@playwright/test';
import { strToU8, zipSync } from 'fflate';
import { findChromium } from './chromium.mjs';

const out = join(import.meta.dirname, '../dev-server/media');
const work = mkdtempSync(join(tmpdir(), 'media-'));
const run = (program: string, ...options: string[]) =>
  execFileSync(program, options, { stdio: ['ignore', 'ignore', 'inherit'] });
/** Each option with its value in one text. */
const ffmpeg = (...options: string[]) =>
  run('ffmpeg', '-y', '-loglevel', 'error', ...options.flatMap((option) => option.split(/(?<=^-\S+) /)));

const films: Record<string, { colour: string; cards: string[] }> = {
  extinguishers: {
    colour: '#b0533d',
    cards: [
      'Which extinguisher, which fire',
      'Paper and wood: water',
      'Oil on the floor: foam',
      'Anything with a plug: powder or CO₂',
      'A pan of fat: lid or blanket. Never water.',
    ],
  },
  'first-impressions': {
    colour: '#2c7489',
    cards: [
      'First impressions',
      'Look up before they speak',
      'Say good morning first',
      'Use the name on the ticket',
      'Point with your whole hand',
    ],
  },
  lashing: {
    colour: '#47689b',
    cards: [
      'Lashing a container',
      'Rod into the corner, hook up',
      'Turnbuckle by hand until it holds',
      'Two turns with the bar',
      'Lock it. Look back once.',
    ],
  },
  briefing: {
    colour: '#705b8c',
    cards: [
      'The five-minute briefing',
      'One: who is here',
      'Two: what must leave today',
      'Three: what could go wrong',
      'Four: one thing that went well yesterday',
    ],
  },
  greetings: {
    colour: '#b98a37',
    cards: [
      'Welcome in six languages',
      'Welcome · Bem-vindos',
      'Tervetuloa · Välkommen',
      'أهلًا وسهلًا · Willkommen',
    ],
  },
  reading: {
    colour: '#5a3d96',
    cards: [
      'A reading, step by step',
      'A lamp for the page, not for the room',
      'Water, without ice',
      'Twenty minutes of text, ten of questions',
    ],
  },
};

const card = (text: string, colour: string, index: number) => `<!doctype html><meta charset="utf-8">
<body style="margin:0;width:640px;height:360px;overflow:hidden;background:${colour};color:#fff;font:700 40px/1.2 Inter,'Noto Sans Arabic',sans-serif">
<svg style="position:absolute" width="640" height="360" fill="none" stroke="#fff" stroke-width="26">${[
  70, 130, 190, 250,
]
  .map(
    (radius, ring) =>
      `<circle cx="560" cy="330" r="${radius}" opacity="${ring === index % 4 ? 0.34 : 0.1}"/>`,
  )
  .join('')}</svg>
<p style="position:absolute;inset:auto 48px 48px;margin:0;max-width:480px">${text}</p>`;

const secondsPerCard = 3;
async function film(page: Page, name: string) {
  const { colour, cards } = films[name]!;
  await page.setViewportSize({ width: 640, height: 360 });
  for (const [index, text] of cards.entries()) {
    await page.setContent(card(text, colour, index));
    await page.screenshot({ path: join(work, `${name}${index}.png`) });
  }
  const length = cards.length * secondsPerCard;
  const chord = [220, 277.2, 329.6].map((tone) => `0.05*sin(${tone}*2*PI*t)`).join('+');
  ffmpeg(
    `-framerate 1/${secondsPerCard}`,
    `-i ${join(work, `${name}%d.png`)}`,
    '-f lavfi',
    `-i aevalsrc=(${chord})*(0.6+0.4*sin(t)):d=${length}`,
    '-vf fps=10,format=yuv420p',
    `-af afade=in:d=1,afade=out:st=${length - 2}:d=2`,
    '-c:v libx264',
    '-preset veryslow',
    '-tune stillimage',
    '-crf 30',
    '-g 10',
    '-c:a aac',
    '-b:a 32k',
    '-ac 1',
    `-t ${String(length)}`,
    '-movflags +faststart',
    join(out, `${name}.mp4`),
  );
}

const call = `A guest calls. She asks: which data do you keep about me?
First, thank her. It is her right to ask.
Second, check who she is. Ask for the booking number, and call back on the number in the booking.
Third, say when she will hear from us: within thirty days, usually within one week.
Then write it into the data log, with today's date. That is all.`;

function sounds() {
  const speech = join(work, 'call.wav');
  run('espeak-ng', '-v', 'en-gb', '-s', '145', '-g', '4', '-w', speech, call);
  ffmpeg(`-i ${speech}`, '-b:a 32k', '-ac 1', join(out, 'guest-data-call.mp3'));
  const sea = 'anoisesrc=color=brown:amplitude=0.5:d=40,tremolo=f=0.12:d=0.8';
  const bell =
    'aevalsrc=0.16*sin(660*2*PI*t)*exp(-2.2*mod(t\\,10))+0.08*sin(1571*2*PI*t)*exp(-4*mod(t\\,10)):d=40';
  ffmpeg(
    '-f lavfi',
    `-i ${sea}`,
    '-f lavfi',
    `-i ${bell}`,
    '-filter_complex amix=inputs=2:normalize=0,lowpass=f=3000,afade=in:d=3,afade=out:st=35:d=5',
    '-b:a 40k',
    '-ac 1',
    join(out, 'harbour-night.mp3'),
  );
}

const sheet = (
  title: string,
  content: string,
) => `<!doctype html><meta charset="utf-8"><title>${title}</title>
<style>body{font:12pt/1.55 Inter,sans-serif;color:#14242c}h1{color:#0f566b;font-size:22pt}h2{font-size:14pt;margin-top:24pt}</style><h1>${title}</h1>${content}`;

const documents: Record<string, string> = {
  'privacy-notice': sheet(
    'Privacy notice for staff',
    `<p>What Harbour Academy knows about you, why, and for how long.</p>
<h2>What we keep</h2><p>Your name, your work address, your courses with their results, and the times you signed in.</p>
<h2>Who sees it</h2><p>You, your shift lead and the training desk. Nobody sees the answers you gave, only whether you completed a course.</p>
<h2>How long</h2><p>Certificates for ten years, because the harbour authority asks for them. Everything else goes two years after you leave.</p>
<h2>Your rights</h2><p>Ask for a copy, have mistakes mended, or object. Write to the data desk, extension 4188.</p>`,
  ),
  'house-style': sheet(
    'House style in ten rules',
    `<ol><li>Numbers up to twelve in words.</li><li>Dashes with blanks – like this.</li><li>Single quotes inside double quotes.</li><li>Titles of books in italics.</li><li>Names as their owners write them.</li><li>No full stop after a heading.</li><li>One blank after a full stop.</li><li>Dates as 12 May 2026.</li><li>“Percent” in text, % in tables.</li><li>When a rule hurts a sentence, save the sentence.</li></ol>`,
  ),
  'learner-guide': sheet(
    'Your courses, step by step',
    `<h2>Find a course</h2><p>Open a topic, choose a course, press “Start course”. A ring shows how far you are.</p>
<h2>Stop and go on</h2><p>Close the window whenever you like. The course opens where you left it.</p>
<h2>Your certificate</h2><p>It waits on the page of the course once you have completed it.</p>
<h2>Something does not work</h2><p>Training desk, extension 4120, weekdays 8 to 17.</p>`,
  ),
};

const map = `<!doctype html><body style="margin:0"><svg width="900" height="600" viewBox="0 0 900 600" font-family="Inter" font-size="20" font-weight="600">
<rect width="900" height="600" fill="#e1eff2"/><path d="M0 380h560l60-90h280v310H0z" fill="#5d97a8"/><path d="M60 90h300v210H60zM420 60h210v150H420zM690 80h150v150H690z" fill="#fff" stroke="#7c8c95"/>
<g fill="#14242c" text-anchor="middle"><text x="210" y="200">Main building</text><text x="525" y="140">Kitchen</text><text x="765" y="160">Ferry terminal</text><text x="300" y="480" fill="#fff">Harbour basin</text></g>
${[
  ['A', 390, 330],
  ['B', 660, 250],
  ['C', 860, 260],
  ['D', 40, 340],
]
  .map(
    ([name, x, y]) =>
      `<circle cx="${x}" cy="${y}" r="24" fill="#17633b"/><text x="${x}" y="${Number(y) + 7}" fill="#fff" text-anchor="middle">${name}</text>`,
  )
  .join('')}
<text x="40" y="50" font-size="26" fill="#0f566b">Assembly points: A main building, B kitchen, C terminal, D car park</text></svg>`;

function wordDocument() {
  const paragraph = (text: string, size = 22) =>
    `<w:p><w:r><w:rPr><w:sz w:val="${size}"/></w:rPr><w:t>${text}</w:t></w:r></w:p>`;
  const texts = [
    'Both of you agree, and tell the shift lead one day before.',
    'Between two shifts there are 11 hours. No swap changes that.',
    'Write both names, both shifts and the date below.',
    'I give: ____________  I take: ____________  Date: ________',
  ];
  const type = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml';
  const files = {
    '[Content_Types].xml': `<?xml version="1.0"?><Types xmlns="http://schemas.openxmlformats.org/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/word/document.xml" ContentType="${type}"/></Types>`,
    '_rels/.rels': `<?xml version="1.0"?><Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships"><Relationship Id="r1" Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/officeDocument" Target="word/document.xml"/></Relationships>`,
    'word/document.xml': `<?xml version="1.0"?><w:document xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main"><w:body>${paragraph('Rota swaps and rest times', 40)}${texts.map((text) => paragraph(text)).join('')}</w:body></w:document>`,
  };
  const content = Object.fromEntries(Object.entries(files).map(([name, text]) => [name, strToU8(text)]));
  writeFileSync(join(out, 'rota-swaps.docx'), zipSync(content));
}

const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage();
for (const name of Object.keys(films)) await film(page, name);
for (const [name, html] of Object.entries(documents)) {
  await page.setContent(html);
  await page.pdf({
    path: join(out, `${name}.pdf`),
    format: 'A4',
    margin: { top: '2cm', bottom: '2cm', left: '2cm', right: '2cm' },
  });
}
await page.setViewportSize({ width: 900, height: 600 });
await page.setContent(map);
await page.screenshot({ path: join(out, 'assembly-points.png') });
await browser.close();
sounds();
wordDocument();
rmSync(work, { recursive: true });
