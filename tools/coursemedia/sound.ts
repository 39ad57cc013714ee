import { execFileSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { chance } from './draw.ts';

/** One channel of sound, in numbers from -1 to 1. */
export type Sound = Float32Array;
const rate = 44100;

export const silence = (seconds: number): Sound => new Float32Array(Math.round(seconds * rate));
export const lengthOf = (sound: Sound) => sound.length / rate;

/** Lays `piece` over `whole`; what would stand beyond the end is left out. */
export function lay(whole: Sound, piece: Sound, at: number, loudness = 1): void {
  const start = Math.round(at * rate);
  for (let i = 0; i < piece.length && start + i < whole.length; i++) whole[start + i] += piece[i] * loudness;
}

// ---- Speech

/** The variant of the voice, words a minute, pitch, and what brings its sound near to that of a person. */
const voices = {
  narrator: ['en-us+klatt4', 152, 42, 'equalizer 180 0.7q 5 equalizer 760 1q -4 equalizer 1700 1q -2'],
  Lena: ['en-us+f5', 162, 50, 'equalizer 300 1q 5 equalizer 1500 1q -2 treble -8 3500'],
  caller: ['en-us+adam', 166, 40, 'bass 7 260 equalizer 900 1q -4 equalizer 2000 1q -3'],
} as const;
export type Voice = keyof typeof voices;

/** Words that come out wrong, and how to write them so that they come out right. */
const spoken: [RegExp, string][] = [
  [/\bIT\b/g, 'I T'],
  [/\bWi-Fi\b/g, 'why fye'],
  [/[“”"]/g, ''],
  [/’/g, "'"],
];

/** No person keeps a tone perfectly steady: the pitch drifts by up to one part in a hundred. */
function sway(sound: Sound): Sound {
  const slow = (2 * Math.PI) / rate;
  return sound.map((_, i) => {
    const place =
      i + 16 * Math.sin(i * slow * 2.3) + 6 * Math.sin(i * slow * 5.1 + 1) + 3 * Math.sin(i * slow * 7.7 + 2);
    const before = Math.floor(place);
    const share = place - before;
    return (sound[before] ?? 0) * (1 - share) + (sound[before + 1] ?? 0) * share;
  });
}

/** Speaks a sentence or two with espeak-ng, and takes the edge off with sox. */
export function speak(text: string, voice: Voice = 'narrator'): Sound {
  const folder = mkdtempSync(join(tmpdir(), 'speech-'));
  const [raw, done] = ['raw.wav', 'done.raw'].map((name) => join(folder, name));
  const said = spoken.reduce((line, [from, to]) => line.replace(from, to), text);
  const [variant, pace, pitch, tone] = voices[voice];
  try {
    execFileSync('espeak-ng', ['-v', variant, '-s', `${pace}`, '-p', `${pitch}`, '-w', raw, said]);
    const sound = ['-t', 'f32', '-r', `${rate}`, '-c', '1', done];
    // An even level, no silence at the ends, and a small room around the voice.
    const effects = `vol 0.5 highpass 80 ${tone} compand 0.008,0.12 6:-50,-42,-24,-15,0,-6 0 -60 0.02
      silence 1 0.02 0.4% reverse silence 1 0.02 0.4% reverse pad 0 0.12 reverb 12 60 30 100 4 -4 norm -3`;
    execFileSync('sox', ['-G', raw, ...sound, ...effects.split(/\s+/)]);
    const bytes = readFileSync(done);
    return sway(new Float32Array(bytes.buffer.slice(bytes.byteOffset, bytes.byteOffset + bytes.length)));
  } finally {
    rmSync(folder, { recursive: true });
  }
}

// ---- Music and noises

/** A soft wooden tone, or a bell with a longer ring. */
export function note(pitch: number, seconds = 1.2, bell = false): Sound {
  const sound = silence(seconds);
  const pace = (2 * Math.PI * 440 * 2 ** ((pitch - 69) / 12)) / rate;
  const parts = bell
    ? [
        [1, 1, 2.4],
        [2.76, 0.28, 4],
        [5.4, 0.1, 8],
      ]
    : [
        [1, 1, 4.5],
        [3.93, 0.22, 14],
        [9.2, 0.05, 30],
      ];
  for (let i = 0; i < sound.length; i++) {
    const t = i / rate;
    const start = Math.min(1, t / 0.004);
    const end = Math.min(1, (seconds - t) / 0.05);
    for (const [times, strength, decay] of parts)
      sound[i] += Math.sin(pace * times * i) * strength * Math.exp(-t * decay) * start * end;
  }
  return sound;
}

function pad(pitches: number[], seconds: number): Sound {
  const sound = silence(seconds);
  for (const pitch of pitches)
    for (const detune of [-0.05, 0.06]) {
      const pace = (2 * Math.PI * 440 * 2 ** ((pitch + detune - 69) / 12)) / rate;
      for (let i = 0; i < sound.length; i++) {
        const t = i / rate;
        const swell = Math.min(1, t / 0.9) * Math.min(1, (seconds - t) / 0.9);
        sound[i] += (Math.sin(pace * i) + 0.3 * Math.sin(2 * pace * i)) * swell * 0.12;
      }
    }
  return sound;
}

/** Each tune has its own chords and pace; the notes on top come from the seed. */
const tunes = {
  harbour: {
    chords: [
      [53, 57, 60, 64],
      [50, 57, 60, 65],
      [48, 55, 60, 64],
      [55, 59, 62, 67],
    ],
    beat: 0.42,
  },
  curious: {
    chords: [
      [57, 60, 64, 67],
      [53, 57, 60, 67],
      [55, 59, 62, 65],
      [52, 55, 59, 64],
    ],
    beat: 0.34,
  },
  night: {
    chords: [
      [50, 53, 57, 64],
      [46, 53, 58, 62],
      [48, 52, 55, 62],
      [45, 52, 57, 60],
    ],
    beat: 0.52,
  },
  bright: {
    chords: [
      [60, 64, 67, 71],
      [57, 60, 64, 69],
      [53, 57, 60, 69],
      [55, 59, 62, 69],
    ],
    beat: 0.3,
  },
};
export type Tune = keyof typeof tunes;

export function music(tune: Tune, seconds: number, seed: number): Sound {
  const { chords, beat } = tunes[tune];
  const whole = silence(seconds);
  const random = chance(seed + 3);
  for (let step = 0; step * beat < seconds; step++) {
    const chord = chords[Math.floor(step / 8) % chords.length];
    if (step % 8 === 0) {
      lay(whole, pad(chord, beat * 8 + 0.9), step * beat, 0.5);
      lay(whole, note(chord[0] - 12, 2), step * beat, 0.5);
    }
    if (step % 2 === 0 ? random() < 0.8 : random() < 0.35)
      lay(whole, note(chord[Math.floor(random() * 4)] + 12, 1.1), step * beat, 0.22 + random() * 0.16);
  }
  for (let i = 0; i < whole.length; i++) {
    const t = i / rate;
    whole[i] *= Math.min(1, t / 0.4) * Math.min(1, (seconds - t) / 1.4);
  }
  return whole;
}

export type Noise = 'click' | 'tick' | 'whoosh' | 'good' | 'bad' | 'bell' | 'pop';
export function noise(kind: Noise): Sound {
  const several = (gap: number, ...pitches: number[]) => {
    const sound = silence(1.6);
    pitches.forEach((pitch, i) => lay(sound, note(pitch, 1, kind === 'bell'), i * gap, 0.6));
    return sound;
  };
  if (kind === 'good') return several(0.09, 72, 76, 79);
  if (kind === 'bad') return several(0.12, 55, 51);
  if (kind === 'bell') return several(0.28, 76, 72);
  if (kind === 'tick') return note(91, 0.12);
  const random = chance(5);
  const sound = silence(kind === 'whoosh' ? 0.55 : 0.07);
  let low = 0;
  for (let i = 0; i < sound.length; i++) {
    const x = i / sound.length;
    if (kind === 'pop') sound[i] = Math.sin(i * (0.05 + 0.05 * x)) * (1 - x) ** 2;
    else {
      // The filter opens and closes again, which is what makes it pass by.
      const open = kind === 'whoosh' ? 0.02 + 0.22 * Math.sin(Math.PI * x) ** 2 : 0.6;
      low += (random() * 2 - 1 - low) * open;
      sound[i] = low * (kind === 'whoosh' ? Math.sin(Math.PI * x) ** 2 : (1 - x) ** 4);
    }
  }
  return sound;
}

// ---- Files

/** Writes a sound as AAC, MP3 or WAV, by the ending of the name, at one loudness for the whole course. */
export function save(sound: Sound, file: string): void {
  mkdirSync(dirname(file), { recursive: true });
  const raw = `${file}.f32`;
  writeFileSync(raw, new Uint8Array(sound.buffer, sound.byteOffset, sound.byteLength));
  const input = ['-f', 'f32le', '-ar', String(rate), '-ac', '1', '-i', raw];
  const codec = file.endsWith('.mp3') ? ['-c:a', 'libmp3lame', '-q:a', '5'] : [];
  // Measured first and then raised as a whole: a level that follows the speech would make the music swell.
  const report = execFileSync(
    'bash',
    ['-c', `ffmpeg -hide_banner ${input.join(' ')} -af ebur128=peak=true -f null - 2>&1`],
    { encoding: 'utf8' },
  );
  const loudness = Number(/Integrated loudness:\s+I:\s+(-?[\d.]+)/.exec(report)?.[1] ?? -23);
  const gain = Math.min(24, -17 - loudness);
  execFileSync('ffmpeg', [
    ...[
      '-v',
      'error',
      '-y',
      ...input,
      '-af',
      `volume=${gain}dB,alimiter=limit=0.89:level=false`,
      '-ar',
      String(rate),
    ],
    ...[...codec, file],
  ]);
  rmSync(raw);
}
