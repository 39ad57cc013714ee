import { spawnSync } from 'node:child_process';
import { readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { buildCourse } from './course.ts';
import { buildLaunchPages } from './launchpages.ts';
import { buildStartPage } from './startpage.ts';
import { buildTexts } from './texts.ts';

/** Builds the client's own page and texts, and the pages that are no part of the client. */
export async function buildPages(): Promise<void> {
  await Promise.all([buildCourse(), buildLaunchPages(), buildStartPage(), buildTexts()]);
}

const client = 'dist/client';

/**
 * Takes the program away that is older than the last version: of that one, pages that are still open load parts.
 * Whatever else lies there was put beside the build.
 */
async function forgetOldVersions(): Promise<void> {
  const list = await readFile(join(client, 'ngsw.json'), 'utf8').catch(() => '{}');
  const { hashTable = {} } = JSON.parse(list) as { hashTable?: Readonly<Record<string, string>> };
  for (const name of await readdir(client).catch(() => []))
    if (/^(chunk|main|rolldown-runtime|styles)-[\w-]{8}\.(js|css)$/.test(name) && !(`/${name}` in hashTable))
      await rm(join(client, name));
}

/** Under the name that browsers know: they find a worker's next version, older or newer, at its own address alone. */
export async function completeWorker(): Promise<void> {
  const worker = join(client, 'ngsw-worker.js');
  await writeFile(worker, (await readFile('src/worker.js', 'utf8')) + (await readFile(worker, 'utf8')));
}

if (import.meta.main) {
  await forgetOldVersions();
  await buildPages();
  const { status } = spawnSync('ng', ['build'], { stdio: 'inherit', shell: process.platform === 'win32' });
  if (status === 0) await completeWorker();
  process.exitCode = status ?? 1;
}
