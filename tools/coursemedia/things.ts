import {
  arrive,
  at,
  box,
  clamp,
  colour,
  disc,
  drawn,
  inside,
  oval,
  shape,
  sheet,
  spring,
  stroke,
  wave,
  words,
} from './draw.ts';
import type { Letters } from './draw.ts';

/** Things that appear in more than one film. Most stand on their own middle: x 0, y 0 is where they touch the ground. */

export const backdrop = (paint: string) => box(0, 0, 1280, 720, paint);

/** The sentence to remember, one line after another. */
export const headline = (
  t: number,
  start: number,
  lines: string[],
  x: number,
  y: number,
  look: Letters = {},
) =>
  lines
    .map((line, i) => {
      const size = look.size ?? 58;
      const share = arrive(t, start + i * 0.12);
      return at(
        { y: 30 * (1 - share), opacity: clamp((t - start - i * 0.12) * 5) },
        words(line, x, y + i * size * 1.16, { size, weight: 750, spacing: -1, ...look }),
      );
    })
    .join('');

export function laptop(
  screen: string,
  place: { x?: number; y?: number; scale?: number } = {},
  paint = '#2b3d47',
): string {
  return at(
    place,
    box(-152, -204, 304, 196, paint, 14),
    inside(
      `lap${Math.round((place.x ?? 0) + (place.y ?? 0) * 3)}`,
      box(-142, -194, 284, 176, '#fff', 6),
      at({ x: -142, y: -194 }, screen),
    ),
    shape('M-186 -8 H186 L176 6 Q174 8 168 8 H-168 Q-174 8 -176 6 Z', '#b9c7cd'),
    box(-34, -8, 68, 6, '#93a5ad', 3),
  );
}

export function phone(
  screen: string,
  place: { x?: number; y?: number; scale?: number; turn?: number; opacity?: number } = {},
): string {
  return at(
    place,
    box(-104, -206, 208, 416, 'rgb(13 45 58 / .14)', 32),
    box(-104, -212, 208, 416, '#1c2b33', 32),
    inside(
      `ph${Math.round((place.x ?? 0) * 7 + (place.y ?? 0))}`,
      box(-94, -202, 188, 396, '#fff', 24),
      at({ x: -94, y: -202 }, screen),
    ),
    box(-26, -194, 52, 11, '#1c2b33', 6),
  );
}
/** As held in a hand: small, seen from the back or the side. */
export const smallPhone = (light = false) =>
  box(-11, -36, 22, 42, '#1c2b33', 5) + (light ? box(-8, -32, 16, 33, '#cfe8f2', 3) : '');

export const mug = (
  place: { x?: number; y?: number; scale?: number },
  t: number,
  paint: string = colour.coral,
) =>
  at(
    place,
    stroke(
      `M-8 -58 q${6 * wave(t, 2)} -12 0 -22 M8 -58 q${6 * wave(t, 2, 0.3)} -14 0 -26`,
      'rgb(120 140 150 / .45)',
      4,
    ),
    stroke('M20 -38 q20 2 16 16 q-4 10 -18 8', paint, 8),
    shape('M-22 -46 H22 V-8 Q22 0 14 0 H-14 Q-22 0 -22 -8 Z', paint),
    oval(0, -46, 22, 5, '#5b3a2c'),
  );

export const plant = (place: { x?: number; y?: number; scale?: number }, t: number) =>
  at(
    place,
    ...[-52, -30, -8, 14, 36, 55].map((angle, i) =>
      at(
        { y: -56, turn: angle + wave(t, 4.5, i / 6) * 2 },
        shape('M0 0 C-26 -34 -20 -84 0 -112 C20 -84 26 -34 0 0 Z', i % 2 ? colour.leaf : '#6c9a6a'),
      ),
    ),
    shape('M-34 -62 H34 L27 0 H-27 Z', colour.clay),
    box(-38, -68, 76, 14, '#c27059', 4),
  );

export const desk = (x: number, y: number, w: number, paint = '#c99a6b') =>
  box(x, y, w, 18, paint, 5) +
  box(x + 24, y + 18, 16, 300, '#a87b4f') +
  box(x + w - 40, y + 18, 16, 300, '#a87b4f');

export const skyWindow = (x: number, y: number, w: number, h: number, t: number, id: string) =>
  box(x - 12, y - 12, w + 24, h + 24, colour.white, 14) +
  inside(
    id,
    box(x, y, w, h, '#000', 6),
    box(x, y, w, h, colour.sky),
    disc(x + w * 0.74, y + h * 0.3, 26, '#fbe7b5'),
    box(x, y + h * 0.66, w, h, colour.sea),
    at(
      { x: x + w * 0.3 + t * 4, y: y + h * 0.68 },
      shape('M-46 0 H46 L34 18 H-36 Z', colour.white),
      shape('M-4 -6 V-66 L34 -6 Z', colour.coral),
      shape('M-8 -6 V-54 L-34 -6 Z', colour.sand),
    ),
  ) +
  box(x + w / 2 - 4, y, 8, h, colour.white);

export function padlock(
  closed: number,
  place: { x?: number; y?: number; scale?: number; turn?: number; opacity?: number },
  paint: string = colour.sun,
): string {
  return at(
    place,
    at({ y: -34 * (1 - closed) }, stroke('M-30 -42 V-70 A30 30 0 0 1 30 -70 V-42', '#7c8c95', 14)),
    box(-50, -46, 100, 84, paint, 16),
    disc(0, -10, 10, colour.ink),
    box(-4.5, -8, 9, 24, colour.ink, 4),
  );
}

export const key = (
  place: { x?: number; y?: number; scale?: number; turn?: number; opacity?: number; flip?: boolean },
  paint: string = colour.sun,
) =>
  at(
    place,
    stroke('M16 0 H84 M84 0 V18 M64 0 V14', paint, 11),
    disc(0, 0, 24, paint),
    disc(-4, 0, 9, 'rgb(12 34 44 / .55)'),
  );

export const envelope = (
  place: { x?: number; y?: number; scale?: number; turn?: number; opacity?: number },
  paint: string = colour.white,
  edge: string = colour.line,
) =>
  at(
    place,
    box(-70, -46, 140, 92, paint, 10, `stroke="${edge}" stroke-width="3"`),
    stroke('M-66 -40 L0 10 L66 -40', edge, 5),
  );

export const paper = (
  place: { x?: number; y?: number; scale?: number; turn?: number; opacity?: number },
  lines = 5,
  mark: string = colour.sea,
) =>
  at(
    place,
    box(-50, -64, 104, 136, 'rgb(13 45 58 / .12)', 8),
    shape('M-52 -62 Q-52 -68 -46 -68 H30 L52 -46 V62 Q52 68 46 68 H-46 Q-52 68 -52 62 Z', colour.white),
    shape('M30 -68 V-50 Q30 -46 34 -46 H52 Z', colour.sky),
    box(-36, -46, 44, 10, mark, 4),
    ...Array.from({ length: lines }, (_, i) =>
      box(-36, -22 + i * 16, i % 3 === 2 ? 44 : 72, 6, colour.line, 3),
    ),
  );

export const folder = (
  place: { x?: number; y?: number; scale?: number; opacity?: number },
  paint: string = colour.sun,
) => at(place, shape('M-60 -44 H-16 L-4 -30 H60 V40 H-60 Z', '#d1962c'), box(-60, -22, 120, 66, paint, 8));

/** A speech bubble whose tail points to (tipX, tipY). */
export function bubble(
  x: number,
  y: number,
  w: number,
  h: number,
  tipX: number,
  tipY: number,
  fill: string = colour.white,
): string {
  const rootX = clamp(tipX, x + 40, x + w - 40);
  const rootY = tipY > y ? y + h - 2 : y + 2;
  return (
    shape(`M${rootX - 18} ${rootY} L${tipX} ${tipY} L${rootX + 18} ${rootY} Z`, fill) +
    box(x, y, w, h, fill, 24)
  );
}

export const tick = (t: number, start: number, x: number, y: number, r = 26, paint: string = colour.good) =>
  at(
    { x, y, scale: spring(t, start) },
    disc(0, 0, r, paint),
    drawn(
      `M${-r * 0.42} ${r * 0.04} L${-r * 0.1} ${r * 0.36} L${r * 0.46} ${-r * 0.32}`,
      '#fff',
      r * 0.22,
      arrive(t, start + 0.15, 0.3),
    ),
  );
export const cross = (t: number, start: number, x: number, y: number, r = 26) =>
  at(
    { x, y, scale: spring(t, start) },
    disc(0, 0, r, colour.bad),
    stroke(
      `M${-r * 0.34} ${-r * 0.34} L${r * 0.34} ${r * 0.34} M${r * 0.34} ${-r * 0.34} L${-r * 0.34} ${r * 0.34}`,
      '#fff',
      r * 0.22,
    ),
  );

/** The pointer of a mouse; `press` makes it dip. */
export const pointer = (x: number, y: number, press = 0, scale = 1) =>
  at(
    { x, y, scale: scale * (1 - press * 0.14) },
    press > 0.01 ? disc(2, 2, 30 * press, 'rgb(15 86 107 / .22)') : '',
    shape(
      'M0 0 L0 40 L10 31 L17 47 L25 43 L18 28 L31 27 Z',
      colour.ink,
      'stroke="#fff" stroke-width="3" stroke-linejoin="round"',
    ),
  );

export const badge = (
  place: { x?: number; y?: number; scale?: number; turn?: number },
  paint: string = colour.teal,
) =>
  at(
    place,
    box(-20, -14, 40, 54, colour.white, 6, `stroke="${colour.line}" stroke-width="1.5"`),
    box(-20, -14, 40, 12, paint, 5),
    disc(0, 10, 8, colour.coral),
    box(-11, 22, 22, 4, colour.faint, 2),
    box(-8, 29, 16, 4, colour.line, 2),
  );

export const clock = (x: number, y: number, r: number, hours: number, paint: string = colour.white) =>
  disc(x, y, r, paint, `stroke="${colour.ink}" stroke-width="${r * 0.1}"`) +
  at({ x, y, turn: hours * 30 }, stroke(`M0 0 V${-r * 0.48}`, colour.ink, r * 0.11)) +
  at({ x, y, turn: hours * 360 }, stroke(`M0 0 V${-r * 0.68}`, colour.bad, r * 0.07)) +
  disc(x, y, r * 0.08, colour.ink);

export const lighthouse = (place: { x?: number; y?: number; scale?: number }, t: number, lit = 0) =>
  at(
    place,
    lit
      ? at(
          { y: -262, opacity: lit * 0.5 },
          shape(`M0 0 L${-900} ${-120 + 70 * wave(t, 7)} L-900 ${40 + 70 * wave(t, 7)} Z`, '#fbe7b5'),
          shape(`M0 0 L900 ${-60 - 70 * wave(t, 7)} L900 ${100 - 70 * wave(t, 7)} Z`, '#fbe7b5'),
        )
      : '',
    shape('M-44 0 L-28 -236 H28 L44 0 Z', colour.white),
    shape('M-40.6 -50 L-37 -104 H37 L40.6 -50 Z', colour.coral),
    shape('M-33.4 -156 L-29.7 -210 H29.7 L33.4 -156 Z', colour.coral),
    box(-38, -246, 76, 12, colour.ink, 4),
    box(-20, -282, 40, 38, lit ? '#ffe9a8' : '#cfe4ea', 4),
    shape('M-28 -280 Q0 -322 28 -280 Z', colour.clay),
  );

/** Rows of grey that stand for text. */
export const greek = (x: number, y: number, w: number, rows: number, gap = 16, paint: string = colour.line) =>
  Array.from({ length: rows }, (_, i) =>
    box(x, y + i * gap, w * [1, 0.86, 0.94, 0.6][i % 4], gap * 0.42, paint, gap * 0.2),
  ).join('');

/** A window on a big screen, with a bar on top. */
export const browserWindow = (
  x: number,
  y: number,
  w: number,
  h: number,
  address: string,
  ...content: string[]
) =>
  sheet(x, y, w, h, 18) +
  box(x, y, w, 56, '#e3eaec', 18) +
  box(x, y + 34, w, 22, '#e3eaec') +
  [colour.coral, colour.sun, '#86b08a'].map((paint, i) => disc(x + 28 + i * 24, y + 28, 7, paint)).join('') +
  box(x + 106, y + 12, w - 130, 32, colour.white, 16) +
  words(address, x + 126, y + 35, { size: 20, weight: 500, fill: colour.soft }) +
  content.join('');

/** A wall and a floor. */
export const room = (wall: string = colour.mist, floor = '#d3dfe2', edge = 560) =>
  backdrop(wall) + box(0, edge, 1280, 720 - edge, floor);

/** A customer or guest, small and round. */
export function visitor(x: number, y: number, r: number, kind: number): string {
  const back = [colour.foam, colour.sand, colour.lilac, '#e9b7a4', '#b7cfb5'][kind % 5];
  const top = [colour.sea, colour.clay, colour.plum, colour.blue, colour.leaf][(kind * 3) % 5];
  const skin = ['#f0c3a0', '#b97a50', '#6f4630', '#e8b58f', '#8d5a3c'][(kind * 2 + (kind >> 2)) % 5];
  const hair = ['#2b1d1a', '#b5602f', '#d9b36a', '#54473f', '#9aa3a8'][(kind * 4 + (kind >> 1)) % 5];
  return at(
    { x, y, scale: r / 40 },
    disc(0, 0, 40, back),
    shape('M-27 29 Q-24 10 0 10 Q24 10 27 29 A40 40 0 0 1 -27 29 Z', top),
    kind % 2 ? disc(0, -8, 20, hair) : '',
    oval(0, -5, 14, 17, skin),
    shape('M-16 -6 Q-16 -26 2 -26 Q18 -26 16 -6 Q10 -16 0 -15 Q-10 -16 -16 -6 Z', hair),
  );
}

/** A button that dips when `press` is 1. */
export const button = (
  x: number,
  y: number,
  w: number,
  text: string,
  press = 0,
  paint: string = colour.teal,
  h = 64,
) =>
  at(
    { x: x + w / 2, y: y + h / 2, scale: 1 - press * 0.06 },
    box(-w / 2, -h / 2, w, h, paint, h * 0.22),
    words(text, 0, h * 0.14, {
      size: h * 0.42,
      anchor: 'middle',
      fill: paint === colour.white || paint === colour.mist ? colour.teal : colour.white,
    }),
  );

/** The sentence to remember, on a plate of its own. */
export const plate = (
  t: number,
  start: number,
  x: number,
  y: number,
  w: number,
  lines: string[],
  size = 50,
) =>
  at(
    { y: (1 - arrive(t, start)) * 30, opacity: clamp((t - start) * 5) },
    box(x, y, w, lines.length * size * 1.16 + size * 0.9, colour.teal, 26),
    ...lines.map((line, i) =>
      words(line, x + size * 0.7, y + size * (1.32 + i * 1.16), {
        size,
        weight: 750,
        spacing: -1,
        fill: colour.white,
      }),
    ),
  );
