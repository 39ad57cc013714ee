import { type ChildProcess, spawn } from 'node:child_process';
import { existsSync, watch } from 'node:fs';
import { cp, rm, utimes } from 'node:fs/promises';
import { setTimeout as wait } from 'node:timers/promises';
import { buildPages } from './build.ts';
import { courseBuild } from './course.ts';
import { launchPagesBuild } from './launchpages.ts';

/** The client on watch and the development server in front of it. */
const client = 'dist/development';
const port = Number(process.env['PORT'] ?? 4200);
const children: ChildProcess[] = [];

for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => stop(0));
process.on('exit', () => children.forEach((child) => child.kill()));

await rm(client, { recursive: true, force: true });
await buildPages();
console.log('Building the client …');
run('node_modules/@angular/cli/bin/ng.js', ['build', '--configuration', 'development', '--watch']);
while (!existsSync(`${client}/index.html`)) await wait(200);

run('dev-server/main.ts', [], { PORT: String(port), CLIENT_DIR: client, RELOAD: '1' });
const learner = await firstLearner();
console.log(`
  Web client      http://localhost:${port}
  Phone preview   http://localhost:${port + 1}
  Sign in as      ${learner.userCode}   password  ${learner.password}
  Mailbox         http://localhost:${port}/__dev/mail   (one-time passwords)
`);

let pending: NodeJS.Timeout | undefined;
for (const folder of ['src/launchpages', 'src/samplecourse']) {
  watch(folder, { recursive: true }, () => {
    clearTimeout(pending);
    pending = setTimeout(() => void rebuildPages(), 200);
  });
}

async function rebuildPages() {
  try {
    await buildPages();
    await cp(courseBuild, `${client}/assets/courses/Merid`, { recursive: true });
    await cp(launchPagesBuild, `${client}/assets`, { recursive: true });
    await utimes(`${client}/index.html`, new Date(), new Date()); // tells open pages to load anew
  } catch (failure) {
    console.error(failure);
  }
}

function run(script: string, args: readonly string[], env: NodeJS.ProcessEnv = {}) {
  const child = spawn(process.execPath, [script, ...args], {
    stdio: ['ignore', 'ignore', 'inherit'],
    env: { ...process.env, ...env },
  });
  children.push(child);
  child.on('exit', (code) => stop(code ?? 1));
}

function stop(code: number): never {
  process.exit(code);
}

async function firstLearner(): Promise<{ readonly userCode: string; readonly password: string }> {
  for (;;) {
    const reply = await fetch(`http://127.0.0.1:${port}/__dev/learners`).catch(() => undefined);
    if (reply?.ok) return ((await reply.json()) as { userCode: string; password: string }[])[0];
    await wait(200);
  }
}
