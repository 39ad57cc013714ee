import { spawnSync } from 'node:child_process';
import { rm } from 'node:fs/promises';
import { buildCourse } from './course.ts';
import { buildLaunchPages } from './launchpages.ts';
import { buildStartPage } from './startpage.ts';
import { buildTexts } from './texts.ts';

/** Builds the client's own page and texts, and the pages that are no part of the client. */
export async function buildPages(): Promise<void> {
  await Promise.all([buildCourse(), buildLaunchPages(), buildStartPage(), buildTexts()]);
}

if (import.meta.main) {
  await rm('dist/client', { recursive: true, force: true });
  await buildPages();
  const { status } = spawnSync('ng', ['build'], { stdio: 'inherit', shell: process.platform === 'win32' });
  process.exitCode = status ?? 1;
}
