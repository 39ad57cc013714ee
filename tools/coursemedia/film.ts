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

const framesPerSecond = 25;

export interface Spoken {
  starts: number[];
  stops: number[];
  end: number;
  voices: Sound[];
}

function speakFilm(id: FilmId): Spoken {
  const voices = script[id].map((line) => speak(line));
  const starts: number[] = [];
  const stops: number[] = [];
  let now = 0.7;
  for (const voice of voices) {
    starts.push(now);
    stops.push(now + lengthOf(voice));
    now += lengthOf(voice) + 0.4;
  }
  // Whole frames, so that sound and picture end together.
  const end = Math.ceil((now + 0.9) * framesPerSecond) / framesPerSecond;
  return { starts: [...starts, now], stops, end, voices };
}

function soundtrack(id: FilmId, film: Film, { starts, end, voices }: Spoken): Sound {
  const whole = silence(end);
  voices.forEach((voice, i) => lay(whole, voice, starts[i]));
  lay(whole, music(film.tune, end, Object.keys(script).indexOf(id)), 0, 0.11);
  for (const [kind, at] of film.noises?.(starts) ?? []) lay(whole, noise(kind), at, 0.2);
  return whole;
}

const width = 1280;
const height = 720;

/** One frame: the picture, and under it what is being said. */
function frame(id: FilmId, film: Film, { starts, stops, end }: Spoken, t: number): string {
  const now = script[id].findIndex(
    (_, i) => t >= starts[i] - 0.12 && t < Math.min(stops[i] + 0.5, (starts[i + 1] ?? end) - 0.12),
  );
  const veil = clamp(1 - t / 0.35);
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" font-family="Inter, 'Noto Sans', sans-serif">
    ${film.picture(t, starts, end)}
    ${veil ? `<rect width="100%" height="100%" fill="${colour.canvas}" opacity="${veil}"/>` : ''}
    <foreignObject width="100%" height="100%"><body xmlns="http://www.w3.org/1999/xhtml">
      <style>body { margin: 0; height: 690px; display: flex; align-items: end; justify-content: center }
        p { margin: 0; max-width: 1100px; color: #fff; font-size: 34px; font-weight: 600; line-height: 1.42; text-align: center; text-wrap: balance }
        span { padding: 6px 20px 8px; border-radius: 12px; background: #213740; box-decoration-break: clone; -webkit-box-decoration-break: clone }</style>
      ${now < 0 ? '' : `<p><span>${escape(script[id][now])}</span></p>`}
    </body></foreignObject></svg>`;
}

/** Turns SVG into JPEG or PNG files. Drawing them as images is several times faster than photographing the page. */
export async function camera(width: number, height: number) {
  const browser = await chromium.launch({ executablePath: findChromium(), args: ['--no-sandbox'] });
  const page = await browser.newPage();
  const take = async (frames: string[], type = 'image/jpeg'): Promise<Buffer[]> => {
    const pictures = await page.evaluate(
      async ({ frames, width, height, type }) => {
        const canvas = Object.assign(document.createElement('canvas'), { width, height });
        const context = canvas.getContext('2d', { willReadFrequently: true });
        const taken: string[] = [];
        for (const frame of frames) {
          const image = new Image();
          image.src = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(frame)}`;
          await image.decode();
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
  const pictures = await take(moments.map((share) => frame(id, film, spoken, share * spoken.end)));
  await close();
  return pictures;
}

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
  const stopped = once(encoder, 'exit');
  const frames = Math.round(spoken.end * framesPerSecond);
  for (let first = 0; first < frames; first += 25) {
    const moments = Array.from(
      { length: Math.min(25, frames - first) },
      (_, i) => (first + i) / framesPerSecond,
    );
    for (const picture of await take(moments.map((t) => frame(id, film, spoken, t))))
      if (!encoder.stdin.write(picture)) await once(encoder.stdin, 'drain');
  }
  encoder.stdin.end();
  const [code] = await stopped;
  await close();
  rmSync(sound);
  if (code) throw new Error(`${file}: the encoder stopped with ${code}`);
  return spoken;
}
