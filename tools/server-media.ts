/**
 * Draws the films and sounds of the development server's courses into dev-server/media. They are committed, so only who
 * changes them runs this. Needs Chromium, ffmpeg and espeak-ng. Their documents come from `server-documents.ts`.
 */
import { execFileSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Page } from '@playwright/test';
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

const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage();
for (const name of Object.keys(films)) await film(page, name);
await browser.close();
sounds();
rmSync(work, { recursive: true });
