import { spawn } from 'node:child_process';
import { existsSync, watch } from 'node:fs';
import { cp, mkdir, readdir, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { buildPages } from './build.ts';
import { courseBuild } from './course.ts';
import { launchPagesBuild } from './launchpages.ts';
import { startServer } from './server.ts';
import { textsBuild } from './texts.ts';

/** The client on watch and the development server in front of it. Each port has a client of its own. */
const port = Number(process.env['PORT'] ?? 4200);
const build = `dist/development/${port}`;
const client = `${build}/browser`;

for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => process.exit());

await mkdir(client, { recursive: true });
// First of all: where its ports are taken, another `npm start` is using the folder.
await startServer(client, port, { RELOAD: '1' });
for (const entry of await readdir(client)) await rm(join(client, entry), { recursive: true });

await buildPages();
console.log('Building the client …');
const builder = spawn(
  process.execPath,
  [
    'node_modules/@angular/cli/bin/ng.js',
    'build',
    '--configuration',
    'development',
    '--watch',
    '--output-path',
    build,
  ],
  { stdio: ['ignore', 'pipe', 'pipe'] },
);
let isBroken = false;
builder.stderr.on('data', (text: Buffer) => {
  isBroken = true;
  process.stderr.write(text);
});
builder.stdout.on('data', (text: Buffer) => {
  if (!isBroken || !text.includes('generation complete')) return;
  isBroken = false;
  console.log('The client is built again.');
});
process.on('exit', () => builder.kill());
builder.on('exit', (code) => process.exit(code ?? 1));
while (!existsSync(`${client}/index.html`)) await wait(200);

const learners = await fetch(`http://127.0.0.1:${port}/__dev/learners`);
const [learner] = (await learners.json()) as { userCode: string; password: string }[];
console.log(`
  Web client      http://localhost:${port}
  Phone preview   http://localhost:${port + 1}
  Sign in as      ${learner.userCode}   password  ${learner.password}
  Other learners  http://localhost:${port}/__dev/learners
  Mailbox         http://localhost:${port}/__dev/mail   (one-time passwords)
`);

/** What the other pages, the start script and the texts are built from. `ng` watches the client's sources itself. */
const pageSources = [
  'launchpages',
  'portal',
  'samplecourse',
  'scorm',
  'wire',
  'environments',
  'styles',
  'assets/i18n',
  'app/pagescripts',
  'app/auth/component',
];
let pending: NodeJS.Timeout | undefined;
for (const folder of pageSources) {
  watch(`src/${folder}`, { recursive: true }, () => {
    clearTimeout(pending);
    pending = setTimeout(() => void rebuildPages(), 200);
  });
}

let areBroken = false;
async function rebuildPages() {
  try {
    await buildPages();
    await cp(courseBuild, `${client}/assets/courses/Merid`, { recursive: true });
    await cp(launchPagesBuild, `${client}/assets`, { recursive: true });
    await cp(textsBuild, `${client}/assets/i18n`, { recursive: true });
    if (areBroken) console.log('The pages are built again.');
    areBroken = false;
  } catch (failure) {
    areBroken = true;
    console.error(failure);
  }
}
