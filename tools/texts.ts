import { join } from 'node:path';
import { type Files, fillFolder, readFolder } from './folder.ts';

const root = join(import.meta.dirname, '..');
/** One file with all texts for each language, as the client loads it. */
export const textsBuild = join(root, 'dist/texts');

export async function buildTexts(): Promise<void> {
  await fillFolder(textsBuild, completeTexts(await readFolder(join(root, 'src/assets/i18n'))));
}

/** A text that a language does not have yet is in English. */
export function completeTexts(sources: Files): Files {
  const read = (name: string) => {
    try {
      return JSON.parse(String(sources.get(name))) as object;
    } catch (cause) {
      throw new Error(`src/assets/i18n/${name} is damaged`, { cause });
    }
  };
  const english = read('en.json');
  return new Map([...sources.keys()].map((name) => [name, JSON.stringify({ ...english, ...read(name) })]));
}
