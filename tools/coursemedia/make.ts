/**
 * Makes the sounds, pictures and films of the sample course:
 *
 *   npm run course:media speech|pictures|summary|films|look [names, or parts of them …]
 *
 * "look" puts some moments of each film into one picture, to see them while working on them. Needs ffmpeg, sox,
 * espeak-ng, chromium and fonts-inter. The results are committed, so this runs only when a text or a picture changes.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { camera, look, shoot } from './film.ts';
import { films } from './films/index.ts';
import { pictures } from './pictures.ts';
import { speeches } from './narration.ts';
import type { Speech } from './narration.ts';
import { script } from './script.ts';
import type { FilmId } from './script.ts';
import { printSummary } from './summary.ts';
import { lay, lengthOf, music, noise, save, silence, speak } from './sound.ts';

/**
 * Found from the place of this script, so the folder the command is started in does not matter.
 */
const media = fileURLToPath(new URL('../../src/assets/courses/Merid/Media/eng/', import.meta.url));
const resources = join(media, '../../Resource');
const [task, ...wanted] = process.argv.slice(2);
/**
 * Any part of a name will do: 010101-45 picks all six sounds in that folder. Without names
 * everything is chosen.
 */
const chosen = (name: string) => !wanted.length || wanted.some((part) => name.includes(part));

/**
 * Cuts the time of day out of an ISO date: 75.5 becomes 00:01:15.500, the form that subtitles
 * need. It starts again at zero after 24 hours.
 */
const stamp = (seconds: number) => new Date(seconds * 1000).toISOString().slice(11, 23);

function makeSpeech({ file, says, until = 0, music: tune, chime }: Speech) {
  // All sentences are spoken first, because a start given as 'then' depends on how long the one
  // before it lasts.
  const voices = says.map(([, text, voice]) => speak(text, voice));
  const starts: number[] = [];
  const stops: number[] = [];
  // After a sentence that stops at 9.0, 'then' starts at 9.35. A fixed second that comes too early
  // is reported but kept, so the two voices overlap.
  says.forEach(([at, text], i) => {
    const before = stops[i - 1] ?? 0;
    starts.push(at === 'then' ? before + 0.35 : at);
    stops.push(starts[i] + lengthOf(voices[i]));
    if (starts[i] < before)
      console.error(`${file}: "${text}" begins ${(before - starts[i]).toFixed(1)} s too early`);
  });
  // Leaves at least 0.6 s after the last word. It needs at least one sentence, or the end is not a
  // number.
  const end = Math.max(until, stops[stops.length - 1] + 0.6);
  const whole = silence(end);
  // Each call adds to the same whole, which is saved once everything is in it.
  voices.forEach((voice, i) => lay(whole, voice, starts[i]));
  if (tune) lay(whole, music(tune, end, file.length), 0, 0.09);
  if (chime) lay(whole, noise(chime), 0, 0.25);
  save(whole, join(media, 'audio', `${file}.mp3`));
  if (file.includes('/'))
    writeSubtitles(
      file,
      says.map(([, text], i) => ({ text, start: starts[i], stop: stops[i] })),
    );
  console.log(file, end.toFixed(1), 's');
}

/** The page asks for subtitles by the last part of a sound's name. Two screens share two of these names: no text then. */
function writeSubtitles(file: string, lines: { text: string; start: number; stop: number }[]) {
  // For a film id, which has no slash, lastIndexOf gives -1 and the whole id is kept.
  const name = file.slice(file.lastIndexOf('/') + 1);
  const shared = speeches.filter((speech) => speech.file.endsWith(`/${name}`)).length > 1;
  // Each cue begins with a line break, which makes the blank line that WebVTT wants after the
  // header and between cues.
  const cues = lines.map(({ text, start, stop }) => `\n${stamp(start)} --> ${stamp(stop)}\n${text}\n`);
  mkdirSync(join(media, 'subtitles'), { recursive: true });
  writeFileSync(join(media, 'subtitles', `${name}.vtt`), `WEBVTT\n${shared ? '' : cues.join('')}`);
}

async function drawPictures() {
  for (const [name, [width, height, ...content]] of Object.entries(pictures)) {
    if (!chosen(name)) continue;
    // The camera is made for one size, so each picture gets its own and closes it before the next.
    const { take, close } = await camera(width, height);
    const file = join(media, 'images', name);
    const text = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" font-family="Inter">${content.join('')}</svg>`;
    const [picture] = await take([text], name.endsWith('.png') ? 'image/png' : 'image/jpeg');
    await close();
    mkdirSync(dirname(file), { recursive: true });
    writeFileSync(file, picture);
  }
}

/**
 * Unlike chosen, this wants the full id; a part of one selects no film.
 */
const wantedFilms = (Object.keys(script) as FilmId[]).filter((id) => !wanted.length || wanted.includes(id));

/** Three at a time, which leaves the rest of the machine to others. */
async function forEachFilm(work: (id: FilmId) => Promise<void>) {
  // A copy, because the workers empty it and the contact sheet still needs wantedFilms afterwards.
  const waiting = [...wantedFilms];
  const worker = async () => {
    // Taking an id involves no waiting, so two workers cannot get the same one.
    for (let id = waiting.shift(); id; id = waiting.shift()) await work(id);
  };
  await Promise.all([worker(), worker(), worker()]);
}

async function contactSheet() {
  const moments = [0.12, 0.3, 0.48, 0.66, 0.82, 0.96];
  // Films finish in any order, so their pictures are kept by id and laid out later in the order of
  // wantedFilms.
  const rows = new Map<FilmId, Buffer[]>();
  await forEachFilm(async (id) => void rows.set(id, await look(id, films[id], moments)));
  const [w, h] = [640, 360];
  const { take, close } = await camera(w * 3, h * 2 * wantedFilms.length);
  // Six moments fill two rows of three. For the second film, picture 4 lands at x 640 and y (2 +
  // 1) * 360 = 1080.
  const pictures = wantedFilms.flatMap((id, row) =>
    (rows.get(id) ?? []).map(
      (picture, i) =>
        `<image width="${w}" height="${h}" x="${(i % 3) * w}" y="${(row * 2 + Math.floor(i / 3)) * h}" href="data:image/jpeg;base64,${picture.toString('base64')}"/>`,
    ),
  );
  const [sheet] = await take([
    `<svg xmlns="http://www.w3.org/2000/svg" width="${w * 3}" height="${h * 2 * wantedFilms.length}">${pictures.join('')}</svg>`,
  ]);
  await close();
  writeFileSync(join(tmpdir(), 'films.jpg'), sheet);
  console.log(join(tmpdir(), 'films.jpg'), wantedFilms.join(' '));
}

if (task === 'speech') speeches.filter(({ file }) => chosen(file)).forEach(makeSpeech);
else if (task === 'pictures') await drawPictures();
else if (task === 'summary') {
  mkdirSync(resources, { recursive: true });
  await printSummary(join(resources, 'careful-with-data.pdf'));
} else if (task === 'look') await contactSheet();
else if (task === 'films')
  await forEachFilm(async (id) => {
    // The sentence times come back from the shooting, so the subtitles can be written only after
    // it.
    const { sentences, end } = await shoot(id, films[id], join(media, 'video/horizontal', `${id}.mp4`));
    writeSubtitles(id, sentences);
    console.log(id, end.toFixed(1), 's');
  });
else throw new Error('Say what to make: speech, pictures, summary, films or look');
