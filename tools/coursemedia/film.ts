/*
 * Turns the script of a short film into a video with speech, music, noises and captions. The
 * speech is made first, because its lengths fix the seconds at which lines start and the film
 * ends; sound and pictures both follow those times. Each frame is an SVG for one second of the
 * film, drawn in a browser and, for a whole film, piped to ffmpeg. shoot makes the film, look only
 * some of its frames.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync, rmSync } from 'node:fs';
import { dirname } from 'node:path';
import { chromium } from '@playwright/test';
import { findChromium } from '../chromium.mjs';
import { clamp, colour, escape } from './draw.ts';
import { script } from './script.ts';
import type { FilmId } from './script.ts';
import { lay, lengthOf, music, noise, save, silence, speak } from './sound.ts';
import type { Noise, Sound, Tune } from './sound.ts';

/** What is seen and heard around the words of a short film. Keep what matters between x 60 and 1220, above y 560. */
export interface Film {
  tune: Tune;
  noises?: (says: number[]) => [Noise, number][];
  /** `says` holds the second at which each line starts, and last the one at which the speech is over. */
  picture: (t: number, says: number[], end: number) => string;
}

/**
 * Sets the length of a film, the seconds of its frames and the encoder's input rate. The 50 after
 * -g in the encoding is two seconds at this rate, so change them together.
 */
const framesPerSecond = 25;

interface Sentence {
  text: string;
  voice: Sound;
  start: number;
  stop: number;
}
interface Spoken {
  sentences: Sentence[];
  /** When each line of the script starts, and last when the speech is over. */
  starts: number[];
  end: number;
}

/**
 * Lays the sentences one after another, with 0.2 seconds between sentences and 0.4 between lines.
 * A line with sentences of 2 and 1.5 seconds fills 0.7 to 2.7 and 2.9 to 4.4, and the next line
 * starts at 4.8. If none follows, the film ends at 5.7, rounded up to a whole frame: 5.72.
 */
function speakFilm(id: FilmId): Spoken {
  const sentences: Sentence[] = [];
  const starts: number[] = [];
  let now = 0.7;
  for (const line of script[id]) {
    starts.push(now);
    for (const text of line.split(/(?<=[.!?]) /)) {
      const voice = speak(text);
      const stop = now + lengthOf(voice);
      sentences.push({ text, voice, start: now, stop });
      now = stop + 0.2;
    }
    now += 0.2;
  }
  // Whole frames, so that sound and picture end together.
  const end = Math.ceil((now + 0.9) * framesPerSecond) / framesPerSecond;
  return { sentences, starts: [...starts, now], end };
}

function soundtrack(id: FilmId, film: Film, { sentences, starts, end }: Spoken): Sound {
  const whole = silence(end);
  for (const { voice, start } of sentences) lay(whole, voice, start);
  lay(whole, music(film.tune, end, Object.keys(script).indexOf(id)), 0, 0.11);
  // Noises get the same starts as the picture, so equal offsets meet at the same second.
  for (const [kind, at] of film.noises?.(starts) ?? []) lay(whole, noise(kind), at, 0.2);
  return whole;
}

const width = 1280;
const height = 720;

/** One frame: the picture, and under it what is being said. */
function frame(film: Film, { sentences, starts, end }: Spoken, t: number): string {
  // A caption comes 0.1 seconds early and may stay 0.5 after its sentence. The next one starts
  // sooner than that, so the full 0.5 is seen only after the last sentence.
  const said = sentences.findLast(({ start }) => t >= start - 0.1);
  const caption = said && t < said.stop + 0.5 ? said.text : '';
  const veil = clamp(1 - t / 0.35);
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" font-family="Inter, 'Noto Sans', sans-serif">
    ${film.picture(t, starts, end)}
    ${veil ? `<rect width="100%" height="100%" fill="${colour.canvas}" opacity="${veil}"/>` : ''}
    <foreignObject width="100%" height="100%"><body xmlns="http://www.w3.org/1999/xhtml">
      <style>body { margin: 0; height: 690px; display: flex; align-items: end; justify-content: center }
        p { margin: 0; max-width: 1180px; color: #fff; font-size: 42px; font-weight: 600; line-height: 1.38; text-align: center; text-wrap: balance }
        span { padding: 5px 22px 7px; border-radius: 14px; background: #213740; box-decoration-break: clone; -webkit-box-decoration-break: clone }</style>
      ${caption && `<p><span>${escape(caption)}</span></p>`}
    </body></foreignObject></svg>`;
}

/** Turns SVG into JPEG or PNG files. Drawing them as images is several times faster than photographing the page. */
export async function camera(width: number, height: number) {
  const browser = await chromium.launch({ executablePath: findChromium(), args: ['--no-sandbox'] });
  const page = await browser.newPage();
  const take = async (frames: string[], type = 'image/jpeg'): Promise<Buffer[]> => {
    // The function runs inside the browser and sees nothing of this module, so all it needs is
    // passed in.
    const pictures = await page.evaluate(
      async ({ frames, width, height, type }) => {
        const canvas = Object.assign(document.createElement('canvas'), { width, height });
        const context = canvas.getContext('2d', { willReadFrequently: true });
        const taken: string[] = [];
        for (const frame of frames) {
          const image = new Image();
          // Encoded, because a bare # from a colour would end the data URL.
          image.src = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(frame)}`;
          await image.decode();
          // One canvas serves all frames; without clearing, transparent parts would show the frame
          // before.
          context?.clearRect(0, 0, width, height);
          context?.drawImage(image, 0, 0);
          taken.push(canvas.toDataURL(type, 0.95));
        }
        return taken;
      },
      { frames, width, height, type },
    );
    return pictures.map((picture) => Buffer.from(picture.slice(picture.indexOf(',') + 1), 'base64'));
  };
  return { take, close: () => browser.close() };
}

/** Some moments of a film, as shares of its length. */
export async function look(id: FilmId, film: Film, moments: number[]): Promise<Buffer[]> {
  const spoken = speakFilm(id);
  const { take, close } = await camera(width, height);
  const pictures = await take(moments.map((share) => frame(film, spoken, share * spoken.end)));
  await close();
  return pictures;
}

/**
 * Split at spaces into arguments for spawn, which uses no shell here, so no single argument may
 * hold a space.
 */
const encoding = [
  '-vf scale=out_range=tv:out_color_matrix=bt709,format=yuv420p',
  '-colorspace bt709 -color_primaries bt709 -color_trc bt709',
  // A key frame every two seconds: the seek bar then lands where it was clicked.
  '-c:v libx264 -profile:v high -preset slow -tune animation -crf 27 -g 50 -threads 1',
  '-c:a aac -b:a 72k -movflags +faststart -shortest',
]
  .join(' ')
  .split(' ');

export async function shoot(id: FilmId, film: Film, file: string): Promise<Spoken> {
  mkdirSync(dirname(file), { recursive: true });
  const spoken = speakFilm(id);
  const sound = `${file}.wav`;
  save(soundtrack(id, film, spoken), sound);
  const { take, close } = await camera(width, height);
  const input = `-v error -y -f image2pipe -framerate ${framesPerSecond} -c:v mjpeg -i -`.split(' ');
  const encoder = spawn('ffmpeg', [...input, '-i', sound, ...encoding, file], {
    stdio: ['pipe', 'inherit', 'inherit'],
  });
  // Listens before the first picture is written, so an early exit isn't missed.
  const stopped = once(encoder, 'exit');
  const frames = Math.round(spoken.end * framesPerSecond);
  // One second of film per round keeps few pictures in memory: 143 frames make five rounds of 25
  // and one of 18.
  for (let first = 0; first < frames; first += 25) {
    const moments = Array.from(
      { length: Math.min(25, frames - first) },
      (_, i) => (first + i) / framesPerSecond,
    );
    for (const picture of await take(moments.map((t) => frame(film, spoken, t))))
      if (!encoder.stdin.write(picture)) await once(encoder.stdin, 'drain');
  }
  // Ending the input lets ffmpeg finish. The sound file may go only after that, since ffmpeg reads
  // it.
  encoder.stdin.end();
  const [code] = await stopped;
  await close();
  rmSync(sound);
  if (code) throw new Error(`${file}: the encoder stopped with ${code}`);
  return spoken;
}
