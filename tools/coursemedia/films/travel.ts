/*
 * Draws three animated scenes about working on the move: a café network, a laptop on a train and a
 * phone call in a carriage. A film's picture function turns the moment t and the times in says
 * into one string of drawing, with values such as own, filter or quiet carrying the change from
 * problem to remedy. The two train scenes share the moving landscape and the seats. Loops and
 * random places are computed from t and fixed seeds, so a moment looks the same whenever it is
 * drawn. The times in noises are written separately from those in picture and have to be kept in
 * step by hand.
 */
import {
  along,
  arrive,
  at,
  box,
  chance,
  clamp,
  colour,
  disc,
  drawn,
  glide,
  inside,
  mix,
  pop,
  shape,
  sheet,
  stroke,
  wave,
  words,
} from '../draw.ts';
import type { Film } from '../film.ts';
import { gull, lena, maya, noor, person, sam, stranger, tom } from '../people.ts';
import {
  backdrop,
  bubble,
  cross,
  folder,
  laptop,
  mug,
  padlock,
  phone,
  plate,
  room,
  tick,
} from '../things.ts';

/** Three arcs, as every device shows them. */
const waves = (x: number, y: number, scale: number, paint: string, t: number) =>
  at(
    { x, y, scale },
    ...[0, 1, 2].map((ring) =>
      stroke(
        `M${-22 - ring * 20} ${-22 - ring * 20} Q0 ${-44 - ring * 36} ${22 + ring * 20} ${-22 - ring * 20}`,
        paint,
        11,
        `opacity="${(t * 2.2) % 4 > ring ? 1 : 0.3}"`,
      ),
    ),
    disc(0, -4, 10, paint),
  );

/**
 * The free network and the phone's own connection are two groups laid over the same table, with
 * opacities 1 - own and own, so one fades out exactly as the other fades in.
 */
const cafe: Film = {
  tune: 'bright',
  noises: (says) => [
    ['pop', says[1] + 1.2],
    ['bad', says[1] + 2.4],
    ['good', says[2] + 1.4],
  ],
  picture(t, says) {
    const own = glide(t, says[2], 0.7);
    // Multiplying by 1 - own makes the stranger shrink away as the phone takes over, with no
    // separate exit time. The figure's opacity uses twice this value, so it is already solid at
    // half size.
    const listens = arrive(t, says[1] + 0.2, 0.8) * (1 - own);
    // Five folders follow one looping path, a fifth of a loop apart; a loop lasts about 2.4 units
    // of t. At share 0.5 a folder is at x 810 and y 210, the top of the arc.
    const packets = Array.from({ length: 5 }, (_, i) => {
      const share = (t * 0.42 + i / 5) % 1;
      const y = 300 - Math.sin(share * Math.PI) * 90;
      // Folders fade in over the first sixth of the path and out over the last, which hides the
      // jump from the end back to the start. At share 0.1 the opacity is 0.6.
      return at(
        { opacity: Math.min(1, share * 6, (1 - share) * 6) },
        folder({ x: mix(600, 1020, share), y, scale: 0.36 }),
      );
    });
    return (
      room('#f2e7d5', '#d9c3a2') +
      // The café: a blind, a lamp, a counter
      Array.from({ length: 16 }, (_, i) =>
        shape(`M${i * 80} 0 h80 v44 q-40 34 -80 0 Z`, i % 2 ? colour.white : colour.coral),
      ).join('') +
      stroke('M420 40 V128', colour.ink, 5) +
      shape('M378 170 Q420 90 462 170 Z', colour.teal) +
      box(250, 470, 480, 20, '#a8714a', 6) +
      box(470, 490, 26, 130, '#8a5a3a') +
      person(maya, t, {
        x: 370,
        y: 668,
        scale: 1.2,
        bust: true,
        mood: own ? 'happy' : listens > 0.5 ? 'worried' : 'calm',
        look: 0.6,
        right: [58, -196],
      }) +
      box(250, 470, 480, 20, '#a8714a', 6) +
      laptop(box(0, 0, 284, 176, '#e8f0f2') + folder({ x: 142, y: 92, scale: 1 }), {
        x: 590,
        y: 470,
        scale: 0.82,
      }) +
      mug({ x: 290, y: 470, scale: 0.85 }, t, colour.teal) +
      at(
        { opacity: 1 - own },
        sheet(960, 200, 250, 170, 22),
        waves(1085, 290, 0.82, colour.clay, t),
        words('Free Wi-Fi', 1085, 344, { size: 36, anchor: 'middle', weight: 750 }),
        ...(t > says[0] + 0.6 ? packets : []),
        person(stranger, t, {
          x: 860,
          y: 720,
          scale: 1.1 * listens,
          mood: 'sly',
          look: 0,
          right: [104, -330],
          left: [-104, -330],
          keeps: folder({ y: -30, scale: 0.36 }),
          opacity: clamp(listens * 2),
        }),
        cross(t, says[1] + 2.4, 1200, 204, 40),
      ) +
      at(
        { opacity: own },
        phone(
          box(0, 0, 188, 396, colour.teal) +
            waves(94, 190, 0.9, colour.white, t) +
            words('Maya’s phone', 94, 252, { size: 23, anchor: 'middle', fill: colour.white }),
          {
            x: 1000,
            y: 310,
            scale: 1.02,
          },
        ),
        drawn('M706 380 Q800 300 880 310', colour.good, 10, glide(t, says[2] + 0.5, 0.8)),
        padlock(1, { x: 796, y: 300, scale: 0.6 * arrive(t, says[2] + 1.2) }),
        tick(t, says[2] + 1.4, 1110, 110, 40),
      )
    );
  },
};

/** What passes by outside: `far` moves slowly, `near` fast. */
const landscape = (t: number, x: number, y: number, w: number, h: number, id: string) => {
  // The fixed seed keeps the trees in the same order and sizes on every frame; only move shifts
  // them. The sea and ground boxes are as tall as the window but start partway down, so they run
  // past its lower edge and count on inside to cut them to the first box.
  const random = chance(8);
  const trees = Array.from({ length: 14 }, () => [random() * 2400, 0.7 + random() * 0.6] as const);
  // Wraps a place into the range from -300 up to 2100. The remainder is taken twice because %
  // keeps the sign in JavaScript, and place - t * pace soon goes negative. Place 100 at pace 330
  // and t 1 gives -230, then 2170, then 1870. The 300 taken off lets a tree pass the window's left
  // edge before it reappears far to the right.
  const move = (place: number, pace: number) => ((((place - t * pace) % 2400) + 2400) % 2400) - 300;
  return (
    box(x - 14, y - 14, w + 28, h + 28, colour.white, 34) +
    inside(
      id,
      box(x, y, w, h, '#000', 22),
      box(x, y, w, h, colour.sky),
      disc(x + w * 0.8, y + h * 0.25, 34, '#fbe7b5'),
      ...[0, 800, 1600].map((place) =>
        shape(`M${x + move(place, 30)} ${y + h * 0.72} q200 -170 420 0 Z`, '#9dbfb0'),
      ),
      box(x, y + h * 0.68, w, h, colour.sea),
      box(x, y + h * 0.84, w, h, colour.leaf),
      ...trees.map(([place, size]) =>
        at(
          { x: x + move(place, 330), y: y + h * 0.95, scale: size },
          box(-5, -40, 10, 40, '#8a5a3a'),
          shape('M-34 -30 L0 -120 L34 -30 Z', '#3f6b4a'),
        ),
      ),
    )
  );
};

/**
 * Here x is the middle of the seat, and the drawing reaches from y - 330 to y + 20. Call it before
 * the person who sits there, or the seat back covers them.
 */
const seat = (x: number, y: number) =>
  box(x - 84, y - 300, 168, 320, '#47717f', 34) + box(x - 62, y - 330, 124, 70, '#3a6070', 24);

/**
 * A dark filter slides over the laptop screen and the neighbour loses interest. The filter is the
 * last thing drawn on the screen, so it covers the budget chart beneath.
 */
const privacyScreen: Film = {
  tune: 'harbour',
  noises: (says) => [
    ['whoosh', says[1] + 0.5],
    ['good', says[1] + 2.4],
  ],
  picture(t, says) {
    // Sets the width of the dark box, which grows from the screen's left edge: 0.5 covers 142 of
    // the 284.
    const filter = glide(t, says[1] + 0.5, 1);
    // Comes just after the filter has had its full run, from 0.5 to 1.5, so that the stranger
    // reacts to a covered screen. It switches mood, lean and nod together; the look away waits
    // until says[2] as well.
    const bored = t > says[1] + 1.6;
    // One sway for the group of seats, people, laptop and table, so they move as one body. The
    // window and floor are outside that group and stay still.
    const rock = wave(t, 1.1) * 2;
    return (
      backdrop('#e6eef0') +
      landscape(t, 70, 60, 1140, 320, 'train') +
      box(0, 560, 1280, 160, '#c3d0d4') +
      at(
        { y: rock },
        seat(420, 590),
        seat(690, 590),
        person(stranger, t, {
          x: 420,
          y: 692,
          scale: 1.16,
          bust: true,
          mood: bored ? 'happy' : 'sly',
          look: bored && t > says[2] ? -1 : 0.9,
          lean: bored ? 0 : 5,
          nod: bored ? 0 : 0.5,
        }),
        person(sam, t, {
          x: 690,
          y: 692,
          scale: 1.16,
          bust: true,
          mood: t > says[2] ? 'happy' : 'calm',
          look: 0.6,
          nod: 0.4,
          right: [104, -188],
          left: [20, -186],
        }),
        at(
          { x: 940, y: 540 },
          laptop(
            box(0, 0, 284, 176, colour.white) +
              words('Budget', 20, 40, { size: 28, weight: 750 }) +
              [70, 110, 50, 92, 124]
                .map((high, i) => box(24 + i * 50, 164 - high, 34, high, [colour.sea, colour.sun][i % 2], 4))
                .join('') +
              box(0, 0, 284 * filter, 176, '#0b161b'),
            { scale: 1.16 },
          ),
        ),
        box(760, 546, 420, 16, '#9fb2ba', 8),
      ) +
      tick(t, says[1] + 2.4, 1130, 320, 40) +
      (t > says[2]
        ? at(
            { opacity: glide(t, says[2], 0.5) },
            gull(
              t,
              { ...along(t, [says[2], 1160, 170], [says[2] + 4, 240, 130]), scale: 0.8, flip: true },
              { flies: true },
            ),
          )
        : '')
    );
  },
};

/**
 * Two complete pictures stand side by side, a carriage and a meeting room, and the view slides
 * from one to the other.
 */
const wholeCarriage: Film = {
  tune: 'curious',
  noises: (says) => [
    ['bad', says[0] + 1.8],
    ['whoosh', says[2] + 0.6],
    ['good', says[2] + 2.4],
  ],
  picture(t, says) {
    // The carriage moves left by 1280 * quiet while the room starts 1280 to the right and closes
    // in by the same amount, so their edges stay joined. At 0.25 the offsets are -320 and 960.
    const quiet = glide(t, says[2] + 0.5, 0.8);
    const whisper = t > says[1];
    const heads = [lena, noor, sam];
    // A share from 0 to 1 makes the ring grow from radius 60 to 680 as it fades from 0.55 to
    // nothing, so it has vanished before it starts again. Halfway, the radius is 370 and the
    // opacity 0.275. The three callers' shares are a third apart.
    const loud = (x: number, y: number, share: number) =>
      disc(
        x,
        y,
        60 + share * 620,
        'none',
        `stroke="${colour.clay}" stroke-width="5" opacity="${(1 - share) * 0.55}"`,
      );
    // The sound rings come before the seats and people, so they spread behind them. The speech
    // bubble is written in whole-picture coordinates; the inner shift of -560 and -118 cancels the
    // position given to pop, which keeps the bubble in place while it springs from that point.
    const train = at(
      { x: -1280 * quiet },
      backdrop('#e6eef0'),
      landscape(t, 70, 40, 1140, 250, 'carriage'),
      box(0, 560, 1280, 160, '#c3d0d4'),
      ...[0, 1, 2].map((i) => loud(330, 330, (t * (whisper ? 0.3 : 0.5) + i / 3) % 1)),
      ...heads.map(
        (who, i) =>
          seat(640 + i * 210, 600) +
          person(who, t, {
            x: 640 + i * 210,
            y: 700,
            scale: 1.1,
            bust: true,
            look: t > says[0] + 1.2 ? -1 : 0.6,
            mood: t > says[0] + 1.2 ? 'surprised' : 'calm',
            headset: false,
          }),
      ),
      seat(300, 600),
      person(tom, t, {
        x: 300,
        y: 700,
        scale: 1.16,
        bust: true,
        mood: 'worried',
        look: 0.2,
        nod: whisper ? 0.8 : 0,
        talking: t < says[2],
        left: [-50, -318],
        keeps: box(-11, -36, 22, 42, '#1c2b33', 5),
      }),
      t > 0.6
        ? pop(
            t,
            0.6,
            560,
            118,
            at(
              { x: -560, y: -118 },
              bubble(380, 60, 480, 110, 350, 236),
              words(whisper ? 'Mrs Berg complained …' : 'Mrs Berg? Again?!', 620, 128, {
                size: whisper ? 28 : 42,
                anchor: 'middle',
                weight: 750,
              }),
            ),
          )
        : '',
    );
    const place = at(
      { x: 1280 * (1 - quiet) },
      room(colour.mist),
      box(790, 90, 300, 470, colour.sea, 12),
      box(1030, 320, 34, 12, colour.white, 6),
      words('Meeting room', 940, 64, { size: 32, anchor: 'middle', fill: colour.teal }),
      person(tom, t, {
        x: 420,
        y: 630,
        scale: 1.32,
        mood: 'happy',
        talking: t > says[2] + 1.6,
        look: 0.4,
        right: [50, -318],
        holds: box(-11, -36, 22, 42, '#1c2b33', 5),
      }),
      padlock(arrive(t, says[2] + 2.2, 0.3), { x: 940, y: 330, scale: 1.3 }),
    );
    // The room is left out until the slide has begun, since before that it would lie wholly beyond
    // the right edge.
    return train + (quiet > 0.001 ? place : '');
  },
};
void plate;

export const travel = { '010101-101-c': cafe, '010101-101-d': privacyScreen, '010101-101-e': wholeCarriage };
