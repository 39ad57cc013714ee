import { spawnSync } from 'node:child_process';
import { cp, rm } from 'node:fs/promises';
import { buildCourse, courseBuild } from './course.ts';

/** Adds the pages that are no part of the Angular build. */
export async function buildPages(client: string): Promise<void> {
  await buildCourse();
  await cp(courseBuild, `${client}/assets/courses/Merid`, { recursive: true });
}

if (import.meta.main) {
  const client = 'dist/client';
  await rm(client, { recursive: true, force: true });
  const { status } = spawnSync('ng', ['build'], { stdio: 'inherit', shell: process.platform === 'win32' });
  if (status) process.exit(status);
  await buildPages(client);
}
