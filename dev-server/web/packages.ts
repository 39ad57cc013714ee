import { readdir, readFile } from 'node:fs/promises';
import { join, relative, sep } from 'node:path';
import { strToU8, zipSync } from 'fflate';
import type { CourseSeed } from '../seed/catalogue.ts';
import { findCourse } from '../world.ts';
import { inside } from './replies.ts';

const folder = join(import.meta.dirname, '../packages');

/** Courses made of cards share one reader; what they say stands in a file of their own beside it. */
function folderOf({ play }: CourseSeed): string | undefined {
  if (play.type === 'Microlearning Course') return 'reader';
  return play.type === 'SCORM Course' && !play.folder.startsWith('/') ? play.folder : undefined;
}

const cardsOf = ({ name, cards = [], question }: CourseSeed) =>
  JSON.stringify({ name, cards, question, language: /\p{Script=Arabic}/u.test(name) ? 'ar' : 'en' });

export async function courseFile(id: number, name: string): Promise<Buffer | undefined> {
  const course = findCourse(id);
  const own = course && folderOf(course);
  if (!own) return undefined;
  if (own === 'reader' && name === 'course.json') return Buffer.from(cardsOf(course));
  return packageFile(own, name);
}

/** The reader as microlearning courses start it: from one place for all of them. */
export const readerFile = (name: string): Promise<Buffer | undefined> => packageFile('reader', name);

async function packageFile(own: string, name: string): Promise<Buffer | undefined> {
  const path = inside(join(folder, own), name);
  return path ? readFile(path).catch(() => undefined) : undefined;
}

/** The whole course as a phone downloads it. Some come with the client. */
export async function coursePackage(id: number, clientFolder: string): Promise<Uint8Array | undefined> {
  const course = findCourse(id);
  if (!course) return undefined;
  const own = folderOf(course);
  if (own === 'reader')
    return zipSync({ ...(await filesIn(join(folder, own))), 'course.json': strToU8(cardsOf(course)) });
  if (own) return zipSync(await filesIn(join(folder, own)));
  if (course.play.type !== 'SCORM Course') return undefined;
  return zipSync(await filesIn(join(clientFolder, course.play.folder)), { level: 0 }); // films don't get smaller
}

async function filesIn(folder: string): Promise<Record<string, Uint8Array>> {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true });
  const paths = entries
    .filter((entry) => entry.isFile())
    .map(({ parentPath, name }) => join(parentPath, name));
  return Object.fromEntries(
    await Promise.all(
      paths.map(async (path) => [relative(folder, path).replaceAll(sep, '/'), await readFile(path)] as const),
    ),
  );
}
