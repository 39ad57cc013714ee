/*
 * Finds the files that belong to a course and hands them out singly or zipped into one package.
 * Both exported functions look the course up by id, turn its seed into a folder name and return
 * undefined when there is none. For a course made of cards the folder is the shared reader, and
 * its course.json is built from the seed on request.
 */
import { readdir, readFile } from 'node:fs/promises';
import { join, resolve, sep } from 'node:path';
import { strToU8, zipSync } from 'fflate';
import type { CourseSeed } from './seed/catalogue.ts';
import { findCourse } from './world.ts';

const folder = join(import.meta.dirname, 'packages');

type CourseFile = { readonly name: string; readonly content: Buffer; readonly text: () => string };
const fileOf = (name: string, content: Buffer): CourseFile => ({
  name,
  content,
  text: () => content.toString(),
});

/** Courses made of cards share one reader; what they say stands in a file of their own beside it. */
function folderOf({ play }: CourseSeed): string | undefined {
  if (play.type === 'Microlearning Course') return 'reader';
  return play.type === 'SCORM Course' && !play.folder.startsWith('/') ? play.folder : undefined;
}

const cardsOf = ({ name, cards = [], question }: CourseSeed) =>
  JSON.stringify({ name, cards, question, language: /\p{Script=Arabic}/u.test(name) ? 'ar' : 'en' });

export async function courseFile(id: number, name: string): Promise<CourseFile | undefined> {
  const course = findCourse(id);
  const own = course && folderOf(course);
  if (!own) return undefined;
  if (own === 'reader' && name === 'course.json') return fileOf(name, Buffer.from(cardsOf(course)));
  const root = join(folder, own);
  const path = resolve(root, name);
  // resolve() has already folded any "..", so "../tides/tides.js" asked of player-check lands
  // outside root and is refused. Without the separator a sibling such as "tides-old" would pass
  // for "tides".
  if (!path.startsWith(root + sep)) return undefined;
  const content = await readFile(path).catch(() => undefined);
  return content && fileOf(name, content);
}

/** The whole course as a phone downloads it. */
export async function coursePackage(id: number): Promise<Uint8Array | undefined> {
  const course = findCourse(id);
  const own = course && folderOf(course);
  if (!own) return undefined;
  const files: Record<string, Uint8Array> =
    own === 'reader' ? { 'course.json': strToU8(cardsOf(course)) } : {};
  // Reads one level only: a subfolder would make readFile reject, and with it the whole package.
  for (const name of await readdir(join(folder, own))) files[name] = await readFile(join(folder, own, name));
  return zipSync(files);
}
