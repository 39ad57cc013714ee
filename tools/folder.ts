import { mkdir, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';

/** What a folder shall hold, by path below it. */
export type Files = Map<string, string | Uint8Array>;

/** Makes a folder hold just these files. It is never empty meanwhile: another build may be copying it. */
export async function fillFolder(folder: string, files: Files): Promise<void> {
  for (const [path, content] of files) {
    await mkdir(dirname(join(folder, path)), { recursive: true });
    await writeFile(join(folder, path), content);
  }
  for (const path of await filesBelow(folder)) if (!files.has(path)) await rm(join(folder, path));
}

export async function readFolder(folder: string): Promise<Files> {
  const paths = await filesBelow(folder);
  return new Map(
    await Promise.all(paths.map(async (path) => [path, await readFile(join(folder, path))] as const)),
  );
}

async function filesBelow(folder: string): Promise<string[]> {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true });
  return entries
    .filter((entry) => entry.isFile())
    .map((entry) => join(entry.parentPath, entry.name).slice(join(folder).length + 1))
    .map((path) => path.replaceAll('\\', '/'));
}
