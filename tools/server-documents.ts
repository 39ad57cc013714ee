/**
 * Draws the documents and pictures of the development server's organisations into dev-server/media: some as people make
 * them for a screen, some as they lie around in every office. They are committed, so only who changes them runs this.
 * Needs Chromium and ffmpeg.
 */
import { execFileSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from '@playwright/test';
import { strToU8, zipSync } from 'fflate';
import { pdfFile } from '../dev-server/learning/pdffile.ts';
import { findChromium } from './chromium.mjs';

const out = join(import.meta.dirname, '../dev-server/media');
const work = mkdtempSync(join(tmpdir(), 'documents-'));

const sheet = (
  title: string,
  content: string,
) => `<!doctype html><html lang="en"><meta charset="utf-8"><title>${title}</title>
<style>body{font:12pt/1.55 Inter,sans-serif;color:#14242c}h1{color:#0f566b;font-size:22pt}h2{font-size:14pt;margin-top:24pt}a{color:#0f566b}.page{break-before:page}</style><h1>${title}</h1>${content}`;

const chapters: readonly (readonly [id: string, name: string, text: string])[] = [
  [
    'find',
    'Find a course',
    'Open a topic, choose a course, press “Start course”. A ring shows how far you are. What you must have done by a certain day says so.',
  ],
  [
    'go-on',
    'Stop and go on',
    'Close the window whenever you like. The course opens where you left it, on any computer and on your phone.',
  ],
  [
    'certificate',
    'Your certificate',
    'It waits on the page of the course once you have completed it. Print it, or send it to your shift lead.',
  ],
  [
    'help',
    'Something does not work',
    'Training desk, extension 4120, weekdays 8 to 17. Or write: <a href="mailto:training@harbour.example">training@harbour.example</a>.',
  ],
];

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
    `<ol>${chapters.map(([id, name]) => `<li><a href="#${id}">${name}</a></li>`).join('')}</ol>
<p>What visitors ask stands in the <a href="http://harbour.example/harbour-guide">harbour guide</a>.</p>
${chapters.map(([id, name, text], n) => `<h2 id="${id}"${n % 2 ? '' : ' class="page"'}>${name}</h2><p>${text}</p>`).join('')}`,
  ),
};

const drawing = (width: number, height: number, content: string, background = '#fff') =>
  `<!doctype html><body style="margin:0"><svg width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" font-family="Inter" font-weight="600" style="display:block;background:${background}">${content}</svg>`;

const map = drawing(
  900,
  600,
  `<path d="M0 380h560l60-90h280v310H0z" fill="#5d97a8"/><path d="M60 90h300v210H60zM420 60h210v150H420zM690 80h150v150H690z" fill="#fff" stroke="#7c8c95"/>
<g font-size="20" fill="#14242c" text-anchor="middle"><text x="210" y="200">Main building</text><text x="525" y="140">Kitchen</text><text x="765" y="160">Ferry terminal</text><text x="300" y="480" fill="#fff">Harbour basin</text></g>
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
<text x="40" y="50" font-size="26" fill="#0f566b">Assembly points: A main building, B kitchen, C terminal, D car park</text>`,
  '#e1eff2',
);

/** As builders name and number their sheets. */
const plan = drawing(
  1120,
  790,
  `<g fill="none" stroke="#14242c" stroke-width="6"><path d="M80 90h960v520H80z"/><path d="M80 350h300m80 0h200m80 0h300M420 90v260M740 90v260M560 350v260" stroke-width="4"/></g>
<g font-size="22" fill="#14242c" text-anchor="middle"><text x="250" y="220">Waiting room</text><text x="580" y="220">Café</text><text x="890" y="220">Ticket desk</text><text x="320" y="490">Gate 1</text><text x="800" y="490">Gate 2</text></g>
${[
  [80, 440],
  [1040, 440],
  [580, 90],
]
  .map(
    ([x, y]) =>
      `<circle cx="${x}" cy="${y}" r="26" fill="#17633b"/><path d="M${x! - 11} ${y}h20m-8-8 8 8-8 8" fill="none" stroke="#fff" stroke-width="4"/>`,
  )
  .join('')}
<g font-size="20" fill="#14242c"><text x="80" y="680">New ferry terminal, upper floor</text><text x="80" y="712" font-weight="400">Sheet 2, scale 50 %. Green: the ways out.</text></g>`,
);

/** Which way the arms point, in degrees from straight down, seen from the driver. */
const signals: readonly (readonly [name: string, left: number, right: number])[] = [
  ['Stop', 90, 90],
  ['Emergency stop', 135, 135],
  ['Lift', 10, 180],
  ['Lower', 10, 45],
  ['To your left', 90, 10],
  ['To your right', 10, 90],
  ['Come closer', 160, 160],
  ['Finished', 40, 40],
];

const signalPoster = drawing(
  900,
  2560,
  `<rect width="900" height="260" fill="#0f566b"/><text x="60" y="120" font-size="64" fill="#fff">Arm signals</text><text x="60" y="190" font-size="30" font-weight="400" fill="#fff">One person signals. “Stop” may come from anybody.</text>
${signals
  .map(([name, left, right], n) => {
    const arm = (side: number, angle: number) => {
      const turn = (angle * Math.PI) / 180;
      return `M${side * 34} 120l${Math.round(side * 130 * Math.sin(turn))} ${Math.round(130 * Math.cos(turn))}`;
    };
    return `<g transform="translate(${n % 2 ? 670 : 230} ${330 + Math.floor(n / 2) * 560})" stroke-linecap="round"><circle cy="50" r="40" fill="#b98a37"/><path d="M-34 120h68v150h-68z" fill="#e0701c" stroke="#e0701c" stroke-width="24" stroke-linejoin="round"/><path d="${arm(-1, left)}${arm(1, right)}" stroke="#e0701c" stroke-width="34"/><path d="M-20 300v110M20 300v110" stroke="#14242c" stroke-width="34"/><text y="480" font-size="34" fill="#14242c" text-anchor="middle">${name}</text></g>`;
  })
  .join('')}`,
);

/** As wide as phones take them. */
const photo = drawing(
  3000,
  1125,
  `<defs><linearGradient id="sky" x2="0" y2="1"><stop stop-color="#27496d"/><stop offset=".7" stop-color="#e9a06b"/><stop offset="1" stop-color="#f6d7a8"/></linearGradient><linearGradient id="sea" x2="0" y2="1"><stop stop-color="#c98d64"/><stop offset="1" stop-color="#16324a"/></linearGradient></defs>
<rect width="3000" height="800" fill="url(#sky)"/><circle cx="2100" cy="700" r="120" fill="#fff0cf"/><rect y="780" width="3000" height="345" fill="url(#sea)"/>
<path d="M0 800V700h260v40h340v-80h420v70h700v-50h380v60h900v60z" fill="#2c3a45"/>
${[420, 1180, 1560, 2500].map((x, n) => `<path d="M${x} 790V${300 + 40 * n}m150 ${490 - 40 * n}V${300 + 40 * n}m-330 0h720M${x} ${300 + 40 * n}l75-140 75 140m-75-140 395 140M${x} 560h150" fill="none" stroke="#1c262e" stroke-width="20"/>`).join('')}`,
);

/** Typed, signed and stamped long ago, and laid on the glass a little askew. */
const byLaws = `<!doctype html><html lang="en"><meta charset="utf-8"><body style="margin:0;width:1240px;height:1754px;overflow:hidden;background:#eee">
<div style="position:relative;padding:150px 150px 0 190px;rotate:.8deg;color:#333;font:27px/1.75 'Liberation Mono',monospace"><p>HARBOUR OFFICE<br>Main quay 4</p><p style="margin:70px 0 40px;text-decoration:underline">RULES OF THE QUAY</p>
<ol style="padding:0 0 0 50px">${[
  'Whoever works beside a ship wears a helmet.',
  'Nobody stands in a loop of rope, or steps over one that moves.',
  'The crane has the right of way. This holds for the harbour master too.',
  'From a wind of force 7 on nothing is lifted.',
  'Fish is sold before noon, and the boards are washed after it.',
  'Dogs stay on their boats.',
]
  .map((rule) => `<li style="margin-bottom:22px">${rule}</li>`)
  .join('')}</ol><p style="margin-top:90px">In force from 14 March 1987</p>
<svg width="700" height="260" fill="none" stroke="#445" stroke-width="5"><path d="M20 130c40-120 70-110 50-20s-50 90-10 20 60-60 50-10 50 10 70-20 20 50 60 10 60-40 80-10 90-30 140-20" /><g stroke="#777" transform="rotate(-9 560 130)"><circle cx="560" cy="130" r="105"/><circle cx="560" cy="130" r="82"/></g><text x="512" y="140" font-size="26" fill="#777" stroke="none" transform="rotate(-9 560 130)">HARBOUR</text></svg></div>
${[600, 1150].map((y) => `<div style="position:absolute;left:44px;top:${y}px;width:44px;height:44px;border-radius:50%;background:#999"></div>`).join('')}`;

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

/** Two of them in one folder, as a Mac packs it. */
function archive(): void {
  const drawn = (name: string) => readFileSync(join(out, name));
  const content = {
    'Break room/Assembly points.png': drawn('assembly-points.png'),
    'Break room/Rota swaps.docx': drawn('rota-swaps.docx'),
    '__MACOSX/Break room/._Assembly points.png': strToU8('Mac OS X'),
  };
  writeFileSync(join(out, 'break-room.zip'), zipSync(content, { level: 0 }));
}

/** Many scanners pack their pages as JPEG 2000, which no browser shows by itself. */
function scan(picture: string, name: string): void {
  const packed = join(work, 'scan.jp2');
  execFileSync('ffmpeg', [
    '-y',
    '-loglevel',
    'error',
    '-i',
    picture,
    '-pix_fmt',
    'gray',
    '-q:v',
    '12',
    packed,
  ]);
  const content = readFileSync(packed, 'latin1');
  const show = '595 0 0 842 0 0 cm /Scan Do';
  const file = pdfFile([
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</XObject<</Scan 5 0 R>>>>>>',
    `<</Length ${show.length}>>stream\n${show}\nendstream`,
    `<</Type/XObject/Subtype/Image/Width 1240/Height 1754/Filter/JPXDecode/Length ${content.length}>>stream\n${content}\nendstream`,
  ]);
  writeFileSync(join(out, name), file);
}

const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage();
for (const [name, html] of Object.entries(documents)) {
  await page.setContent(html);
  await page.pdf({
    path: join(out, `${name}.pdf`),
    format: 'A4',
    margin: { top: '2cm', bottom: '2cm', left: '2cm', right: '2cm' },
  });
}
await page.setContent(plan);
await page.pdf({
  path: join(out, 'Plan #2, 50%.pdf'),
  width: '1120px',
  height: '790px',
  printBackground: true,
});

const draw = async (html: string, width: number, height: number, path: string) => {
  await page.setViewportSize({ width, height });
  await page.setContent(html);
  await page.screenshot({ path, ...(path.endsWith('.jpg') && { quality: 55 }) });
};
await draw(map, 900, 600, join(out, 'assembly-points.png'));
await draw(signalPoster, 900, 2560, join(out, 'arm-signals.png'));
await draw(photo, 3000, 1125, join(out, 'cranes-at-dusk.jpg'));
await draw(byLaws, 1240, 1754, join(work, 'by-laws.png'));
await browser.close();
scan(join(work, 'by-laws.png'), 'by-laws-1987.pdf');
wordDocument();
archive();
rmSync(work, { recursive: true });
