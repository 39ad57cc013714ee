/*
 * Draws two animated stories: a red screen that spreads from laptop to laptop until a phone call
 * stops it, and a phone left in a taxi that is locked from afar and then found. Neither film keeps
 * state of its own. For a time t, picture builds the whole frame as one string, with each moment
 * set as an offset from the times in says, and later strings lie over earlier ones. The cues in
 * noises are offsets from the same times, so a moment moved in picture needs its cue moved by
 * hand.
 */
import {
  arrive,
  at,
  box,
  clamp,
  colour,
  disc,
  drawn,
  glide,
  mix,
  pop,
  stroke,
  wave,
  words,
} from '../draw.ts';
import type { Film } from '../film.ts';
import { lena, noor, person, sam } from '../people.ts';
import { bubble, greek, laptop, padlock, phone, room, smallPhone, tick } from '../things.ts';

const stopTheSpread: Film = {
  tune: 'night',
  // The first 'bad' falls when laptop 4 turns red, and 'good' falls at halt + 0.2, when the first
  // tick may appear.
  noises: (says) => [
    ['click', says[0] + 0.5],
    ['bad', says[0] + 1.2],
    ['bad', says[1] + 2.2],
    ['good', says[2] + 4.8],
  ],
  picture(t, says) {
    const called = t > says[2];
    const halt = says[2] + 4.6;
    const safe = glide(t, halt, 0.6);
    // The red area grows from says[1] + 0.6 and freezes at says[2] + 0.4, because Math.min stops
    // the clock there. With says[1] = 10 and says[2] = 15 it ends at (15.4 - 10.6) / 7, about
    // 0.69.
    const reach = clamp((Math.min(t, says[2] + 0.4) - says[1] - 0.6) / 7);
    const grid = Array.from({ length: 12 }, (_, i) => {
      const [x, y] = [640 + (i % 4) * 170, 170 + Math.floor(i / 4) * 156];
      // Measured in grid steps from laptop 4, at column 0 of the middle row. Its right-hand
      // neighbour is at 1 / 3.4 = 0.29 and the far corners at 0.93, so a final reach of 0.69
      // leaves the whole last column healthy.
      const distance = Math.hypot(i % 4, Math.floor(i / 4) - 1) / 3.4;
      // Laptop 4 needs its own test: its distance is 0, and 0 < reach is false until the spread
      // begins.
      const ill = t > says[0] + 1.2 && (i === 4 || distance < reach);
      const screen = ill
        ? box(0, 0, 284, 176, colour.bad) +
          words('!', 142, 132, { size: 130, anchor: 'middle', weight: 800, fill: colour.white })
        : box(0, 0, 284, 176, colour.white) + greek(30, 40, 220, 4, 30);
      // The first laptop is there from the start and has no cable, while the others fade in during
      // the half second from says[1] - 0.3.
      const first = i === 4;
      return at(
        { opacity: first ? 1 : clamp((t - says[1] + 0.3) * 2) },
        first ? '' : stroke(`M${x - 84} ${y - 36} h-14`, ill ? colour.bad : colour.faint, 6),
        laptop(screen, { x, y: y + 20, scale: 0.42 }),
        ill && safe > 0.5
          ? box(x - 66, y - 70, 132, 84, 'none', 8, `stroke="${colour.sun}" stroke-width="7"`)
          : '',
        !ill && safe > 0 ? tick(t, halt + 0.2 + i * 0.05, x + 58, y - 60, 20) : '',
      );
    });
    const facts = ['What', 'When', 'Which device'];
    return (
      room('#dfe6ea', '#c8d3d8') +
      person(sam, t, {
        x: 220,
        y: 625,
        scale: 1.26,
        mood: safe ? 'relieved' : t > says[0] + 1.2 ? 'worried' : 'calm',
        look: 0.7,
        talking: called && t < halt - 0.4,
        right: called ? [50, -318] : t > says[1] ? [40, -340] : [80, -226],
        left: t > says[1] && !called ? [-40, -340] : undefined,
        holds: called ? smallPhone() : '',
      }) +
      grid.join('') +
      facts
        .map((fact, i) =>
          called
            ? pop(
                t,
                says[2] + 2 + i * 0.75,
                [660, 860, 1085][i],
                48,
                box([-80, -80, -125][i], -30, [160, 160, 250][i], 60, colour.teal, 30),
                words(fact, 0, 10, { size: 29, anchor: 'middle', fill: colour.white }),
              )
            : '',
        )
        .join('')
    );
  },
};

const lostPhone: Film = {
  tune: 'harbour',
  noises: (says) => [
    ['pop', says[0] + 1],
    ['click', says[1] + 2.6],
    ['good', says[1] + 4.6],
    ['bell', says[2] + 1],
  ],
  picture(t, says) {
    const told = glide(t, says[1] - 0.1, 0.7);
    // Screen, padlock and line colour change at this moment, and the 'click' in noises repeats the
    // 2.6.
    const lockedAt = says[1] + 2.6;
    // told and found split the film into three scenes that share the stage: opacity 1 - told, then
    // told * (1 - found), then found. The happy face, by contrast, waits for found > 0.6, and the
    // raised arm and the phone in the hand both wait for 0.9, so the phone never shows without the
    // arm.
    const found = glide(t, says[2] - 0.2, 0.8);
    const locked = t > lockedAt;
    // Drawn around its own origin so that one x moves the whole car. Each wheel hub turns in a
    // nested group, about the wheel's centre and not the car's.
    const taxi = (x: number, y: number) =>
      at(
        { x, y: y + wave(t, 0.5) * 1.5 },
        box(-46, -176, 92, 34, colour.white, 6),
        words('TAXI', 0, -151, { size: 25, anchor: 'middle', weight: 800 }),
        stroke('M-150 -60 L-100 -130 H60 L120 -60', colour.sun, 26),
        box(-96, -122, 156, 66, '#cfe4ea', 10),
        box(-200, -66, 400, 96, colour.sun, 34),
        ...[-112, 112].map(
          (wheel) =>
            disc(wheel, 34, 42, colour.ink) +
            at(
              { x: wheel, y: 34, turn: t * 400 },
              disc(0, 0, 18, '#b9c7cd'),
              stroke('M-14 0 H14', colour.ink, 4),
            ),
        ),
      );
    return (
      room(colour.mist) +
      person(lena, t, {
        x: 240,
        y: 625,
        scale: 1.28,
        mood: found > 0.6 ? 'happy' : told ? 'calm' : 'worried',
        look: found || told ? 0.7 : wave(t, 1.6),
        left: told ? undefined : [-50 + wave(t, 0.8) * 6, -172],
        right: found > 0.9 ? [84, -236] : told ? [80, -220] : [50 - wave(t, 0.8) * 6, -172],
        holds: found > 0.9 ? smallPhone(true) : '',
      }) +
      at(
        { opacity: 1 - told },
        pop(
          t,
          says[0] + 0.8,
          760,
          300,
          at(
            { opacity: 0.9 },
            `<g stroke-dasharray="16 14">${box(-104, -206, 208, 412, 'none', 32, `stroke="${colour.faint}" stroke-width="7"`)}</g>`,
          ),
          words('?', 0, 52, { size: 150, anchor: 'middle', weight: 800, fill: colour.faint }),
        ),
      ) +
      at(
        { opacity: told * (1 - found) },
        person(noor, t, {
          x: 560,
          y: 625,
          scale: 1.2,
          mood: 'happy',
          headset: true,
          look: 0.6,
          right: [96, -240],
        }),
        drawn(
          'M690 330 q26 -46 52 0 t52 0 t52 0 t52 0',
          locked ? colour.good : colour.teal,
          9,
          glide(t, says[1] + 1.7, 0.8),
        ),
        phone(
          locked
            ? box(0, 0, 188, 396, colour.night) +
                padlock(arrive(t, lockedAt, 0.3), { x: 94, y: 210, scale: 1 })
            : box(0, 0, 188, 396, colour.white) +
                words('Mail', 20, 60, { size: 32, weight: 750 }) +
                greek(20, 90, 148, 9, 30),
          { x: 1050, y: 310, scale: 1.1 },
        ),
        tick(t, says[1] + 4.6, 1160, 110, 40),
      ) +
      at(
        { opacity: found },
        box(480, 555, 800, 12, colour.faint, 6),
        taxi(mix(1500, 880, arrive(t, says[2] - 0.1, 1.4)), 516),
        t > says[2] + 1
          ? pop(
              t,
              says[2] + 1,
              730,
              180,
              bubble(-150, -62, 300, 112, 90, 150),
              words('Here it is!', 0, 6, { size: 42, anchor: 'middle', weight: 750 }),
            )
          : '',
      )
    );
  },
};

export const incidents = { '010101-120': stopTheSpread, '010101-130': lostPhone };
