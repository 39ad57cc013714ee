/** Pieces of SVG as text, and the curves that move them. A picture is a function of the time in seconds. */

export const colour = {
  ink: '#14242c',
  soft: '#485a64',
  faint: '#7c8c95',
  line: '#dbe2e4',
  canvas: '#f3f6f6',
  white: '#ffffff',
  mist: '#e1eff2',
  sky: '#cfe4ea',
  teal: '#0f566b',
  sea: '#2f7488',
  foam: '#8fb9c4',
  night: '#12303d',
  deep: '#0c222c',
  sun: '#f2b544',
  sand: '#f6e3b8',
  clay: '#b05f48',
  coral: '#dc8468',
  leaf: '#557f55',
  plum: '#715d8e',
  lilac: '#c9bddb',
  blue: '#46679a',
  good: '#2a8756',
  goodSoft: '#e0f3e8',
  bad: '#c73d33',
  badSoft: '#fce9e6',
  warn: '#bc770c',
} as const;

// ---- Motion

export const clamp = (value: number, low = 0, high = 1) => Math.min(high, Math.max(low, value));
export const mix = (from: number, to: number, share: number) => from + (to - from) * share;

const gentle = (x: number) => (x < 0.5 ? 4 * x ** 3 : 1 - (-2 * x + 2) ** 3 / 2);
const arriving = (x: number) => 1 - (1 - x) ** 4;
const springy = (x: number) => 1 + 2.4 * (x - 1) ** 3 + 1.4 * (x - 1) ** 2;

/** 0 before `start`, 1 after `start + length`, an even glide between them. */
export const glide = (t: number, start: number, length = 0.7) => gentle(clamp((t - start) / length));
/** Quick at first, then settling. */
export const arrive = (t: number, start: number, length = 0.6) => arriving(clamp((t - start) / length));
/** A little too far, then back. */
export const spring = (t: number, start: number, length = 0.5) =>
  t < start ? 0 : springy(clamp((t - start) / length));
export const wave = (t: number, period: number, shift = 0) => Math.sin((t / period + shift) * Math.PI * 2);

/** The place on a way with stops, each given as second, x and y; between them it glides. */
export function along(
  t: number,
  ...stops: [second: number, x: number, y: number][]
): { x: number; y: number } {
  const next = stops.findIndex(([second]) => t < second);
  if (next === 0) return { x: stops[0][1], y: stops[0][2] };
  const [from, to] =
    next < 0 ? [stops[stops.length - 1], stops[stops.length - 1]] : [stops[next - 1], stops[next]];
  const share = from === to ? 1 : gentle((t - from[0]) / (to[0] - from[0]));
  return { x: mix(from[1], to[1], share), y: mix(from[2], to[2], share) };
}

/** The same numbers at each run, so that a film can be made again frame by frame. */
export function chance(seed: number): () => number {
  let state = seed * 2654435761;
  return () => {
    state = (Math.imul(state ^ (state >>> 15), 2246822519) + 0x9e3779b9) | 0;
    return ((state ^ (state >>> 13)) >>> 0) / 2 ** 32;
  };
}

// ---- Shapes

const n = (value: number) => String(Math.round(value * 100) / 100);

export function at(
  place: { x?: number; y?: number; scale?: number; flip?: boolean; turn?: number; opacity?: number },
  ...content: string[]
): string {
  const { x = 0, y = 0, scale = 1, flip = false, turn = 0, opacity = 1 } = place;
  if (opacity <= 0.003 || scale === 0) return '';
  const moves = [
    (x || y) && `translate(${n(x)} ${n(y)})`,
    turn && `rotate(${n(turn)})`,
    (scale !== 1 || flip) && `scale(${flip ? -scale : scale} ${scale})`,
  ].filter(Boolean);
  const see = opacity < 0.997 ? ` opacity="${n(opacity)}"` : '';
  return `<g${moves.length ? ` transform="${moves.join(' ')}"` : ''}${see}>${content.join('')}</g>`;
}

export const box = (x: number, y: number, w: number, h: number, fill: string, round = 0, more = '') =>
  w <= 0 || h <= 0
    ? ''
    : `<rect x="${n(x)}" y="${n(y)}" width="${n(w)}" height="${n(h)}" rx="${n(round)}" fill="${fill}" ${more}/>`;
export const disc = (x: number, y: number, r: number, fill: string, more = '') =>
  r <= 0 ? '' : `<circle cx="${n(x)}" cy="${n(y)}" r="${n(r)}" fill="${fill}" ${more}/>`;
export const oval = (x: number, y: number, rx: number, ry: number, fill: string, more = '') =>
  `<ellipse cx="${n(x)}" cy="${n(y)}" rx="${n(rx)}" ry="${n(ry)}" fill="${fill}" ${more}/>`;
export const shape = (d: string, fill: string, more = '') => `<path d="${d}" fill="${fill}" ${more}/>`;
export const stroke = (d: string, paint: string, width: number, more = '') =>
  `<path d="${d}" fill="none" stroke="${paint}" stroke-width="${n(width)}" stroke-linecap="round" stroke-linejoin="round" ${more}/>`;
/** A line that draws itself: `share` of it is there. */
export const drawn = (d: string, paint: string, width: number, share: number, more = '') =>
  share <= 0 ? '' : stroke(d, paint, width, `pathLength="1" stroke-dasharray="${n(share)} 2" ${more}`);

export interface Letters {
  size?: number;
  weight?: number;
  fill?: string;
  anchor?: 'start' | 'middle' | 'end';
  mono?: boolean;
  spacing?: number;
}
export const escape = (text: string) =>
  text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;');
export function words(text: string, x: number, y: number, look: Letters = {}): string {
  const { size = 28, weight = 600, fill = colour.ink, anchor = 'start', mono = false, spacing = 0 } = look;
  return `<text x="${n(x)}" y="${n(y)}" font-size="${n(size)}" font-weight="${weight}" fill="${fill}" text-anchor="${anchor}" xml:space="preserve"${
    mono ? ' font-family="DejaVu Sans Mono, monospace"' : ''
  }${spacing ? ` letter-spacing="${spacing}"` : ''}>${escape(text)}</text>`;
}

/** The first `share` of a text, as if somebody typed it. */
export const typed = (text: string, share: number) => text.slice(0, Math.round(text.length * clamp(share)));

/** Shows `content` only inside `outline`. Ids must differ within one picture. */
export const inside = (id: string, outline: string, ...content: string[]) =>
  `<clipPath id="${id}">${outline}</clipPath><g clip-path="url(#${id})">${content.join('')}</g>`;

/** Grows out of its own middle at the given moment. */
export const pop = (t: number, start: number, x: number, y: number, ...content: string[]) =>
  at({ x, y, scale: spring(t, start), opacity: clamp((t - start) * 8) }, ...content);
/** Comes up from a little below. */
export const rise = (t: number, start: number, ...content: string[]) =>
  at({ y: 26 * (1 - arrive(t, start)), opacity: clamp((t - start) * 4) }, ...content);

export const sheet = (x: number, y: number, w: number, h: number, round = 18, fill: string = colour.white) =>
  box(x + 2, y + 10, w - 4, h, 'rgb(13 45 58 / .10)', round) + box(x, y, w, h, fill, round);
