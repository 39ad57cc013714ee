import type { Files } from '../../../device';

/** What an unpacked archive offers to open: the files on top, else those of the folder that it was made of. */
export async function filesIn(files: Pick<Files, 'list'>, folder: string): Promise<readonly string[]> {
  // Macs put notes of their own beside it.
  const names = (await files.list(folder)).filter((name) => !/^(\.|__MACOSX$)/.test(name));
  const paths = names.map((name) => `${folder}/${name}`);
  const inside = await Promise.all(paths.map((path) => files.list(path)));
  const found = paths.filter((_, at) => !inside[at].length);
  if (found.length) return found;
  return (await Promise.all(paths.map((path) => filesIn(files, path)))).flat();
}
