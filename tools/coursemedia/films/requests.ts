/*
 * Draws three stories about requests that should be checked: gift cards asked for from an unknown
 * number, a caller who wants a password, and a letter with a new bank account. Each picture turns
 * t into a few progress values based on says, and then moves whole groups with them: what was
 * asked slides or shrinks aside while the check, or the real person, takes the stage. Figures,
 * speech and props read the same values, which keeps them together. noises lists its own offsets
 * from says, and these repeat the moments used in the drawings.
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
  shape,
  sheet,
  spring,
  stroke,
  typed,
  words,
} from '../draw.ts';
import type { Film } from '../film.ts';
import { boss, maya, noor, person, sam, stranger, tom } from '../people.ts';
import { bubble, cross, greek, key, padlock, phone, room, smallPhone, tick, visitor } from '../things.ts';

const giftCards: Film = {
  tune: 'curious',
  noises: (says) => [
    ['bell', says[0]],
    ['pop', says[1] + 0.2],
    ['pop', says[1] + 1],
    ['good', says[2] + 2.6],
  ],
  picture(t, says) {
    const call = glide(t, says[2] - 0.1, 0.7);
    // Text, seconds after says[0], and whether the line gets marked red later.
    const lines: [string, number, boolean][] = [
      ['Buy five gift cards.', 0.7, false],
      ['Quickly!', 2, true],
      ['And tell nobody.', 2.9, true],
    ];
    // One time for each odd line, in order, and the same two times as the pops in noises. Since
    // the only line that is not odd is the first, line i finds its time at i - 1. A new line that
    // breaks this order needs another lookup. The fallback of 99 just puts the mark very late.
    const marks = [says[1] + 0.2, says[1] + 1];
    return (
      room(colour.mist) +
      person(tom, t, {
        x: mix(250, 300, call),
        y: 625,
        scale: 1.28,
        mood: call ? 'calm' : t > says[0] + 2 ? 'surprised' : 'calm',
        talking: t > says[2] + 0.4 && t < says[2] + 2,
        look: 0.7,
        right: call > 0.5 ? [50, -318] : [74, -226],
        holds: smallPhone(call < 0.5),
      }) +
      at(
        { x: 500 * call, opacity: 1 - call },
        box(520, 40, 560, 520, '#1c2b33', 44),
        box(536, 56, 528, 488, colour.canvas, 32),
        box(536, 56, 528, 100, colour.white, 32),
        disc(596, 106, 32, colour.plum),
        words('K', 596, 118, { size: 32, anchor: 'middle', weight: 700, fill: colour.white }),
        words('The boss', 648, 102, { size: 32, weight: 750 }),
        words('unknown number', 648, 134, { size: 22, weight: 500, fill: colour.soft }),
        ...lines.map(([text, second, odd], i) => {
          // Estimates the bubble from the number of letters: 'Quickly!' has 8, so 70 + 148 = 218.
          // pop is then placed at 566 + 109, which keeps the left edge at 566 for every length.
          const width = 70 + text.length * 18.5;
          // Colours change as soon as this is above 0, while the outline grows with it to a width
          // of 5.
          const marked = odd ? arrive(t, marks[i - 1] ?? 99, 0.4) : 0;
          return pop(
            t,
            says[0] + second,
            566 + width / 2,
            222 + i * 106,
            box(
              -width / 2,
              -40,
              width,
              80,
              marked ? colour.badSoft : colour.white,
              24,
              marked ? `stroke="${colour.bad}" stroke-width="${5 * marked}"` : '',
            ),
            words(text, 0, 12, { size: 34, anchor: 'middle', fill: marked ? colour.bad : colour.ink }),
          );
        }),
      ) +
      at(
        { x: 400 * (1 - call), opacity: call },
        disc(930, 330, 250, colour.white),
        person(boss, t, {
          x: 930,
          y: 660,
          scale: 1.28,
          mood: t > says[2] + 2 ? 'surprised' : 'calm',
          look: -0.6,
          left: [-50, -318],
          keeps: smallPhone(),
          bust: true,
        }),
        drawn('M440 270 q30 -54 60 0 t60 0 t60 0 t60 0', colour.teal, 9, glide(t, says[2] + 0.4, 0.7)),
      ) +
      (t > says[2] + 2
        ? pop(
            t,
            says[2] + 2.4,
            1120,
            130,
            bubble(-120, -60, 240, 110, -100, 96),
            words('Not me!', 0, 12, { size: 44, anchor: 'middle', weight: 750 }),
          )
        : '')
    );
  },
};

const nobodyNeedsIt: Film = {
  tune: 'night',
  noises: (says) => [
    ['bad', says[1] + 0.3],
    ['good', says[1] + 2.2],
    ['click', says[2] + 0.9],
  ],
  picture(t, says) {
    // Exchanges the two figures on the right: the stranger moves out by 640 * truth, and the real
    // desk moves in from 640 to 0. The stranger's bubble disappears at says[1] + 1, just as this
    // begins, but the cross is in his group and leaves with him.
    const truth = glide(t, says[1] + 1, 0.8);
    // Above 0.1 the padlock replaces the key and the left arm moves, so both changes happen in the
    // same frame.
    const kept = arrive(t, says[2] + 0.7, 0.4);
    // The stage is two halves, each 640 wide. Only the right one brightens: at truth = 0.25 its
    // wall is 25 percent sky and 75 percent night. The percentage is rounded to keep the colour
    // string short. Both halves come first because they would cover any figure drawn before them.
    return (
      box(0, 0, 640, 720, colour.mist) +
      box(0, 560, 640, 160, '#d3dfe2') +
      box(
        640,
        0,
        640,
        720,
        `color-mix(in srgb, ${colour.sky} ${Math.round(truth * 100)}%, ${colour.night})`,
      ) +
      box(
        640,
        560,
        640,
        160,
        `color-mix(in srgb, ${colour.foam} ${Math.round(truth * 100)}%, ${colour.deep})`,
      ) +
      person(maya, t, {
        x: 220,
        y: 625,
        scale: 1.26,
        look: 0.7,
        mood: kept > 0.5 ? 'happy' : t > says[0] + 2.5 ? 'worried' : 'calm',
        right: [50, -318],
        holds: smallPhone(),
        left: kept > 0.1 ? [-30, -200] : undefined,
      }) +
      at(
        { x: 470, y: 330, scale: arrive(t, says[0] + 2.4) },
        disc(0, 0, 92, colour.white),
        kept > 0.1 ? padlock(kept, { y: 8, scale: 0.95 }) : key({ x: -34, y: 0, scale: 1 }),
      ) +
      at(
        { x: 640 * truth },
        person(stranger, t, {
          x: 1010,
          y: 625,
          scale: 1.26,
          mood: t > says[1] + 0.2 ? 'surprised' : 'sly',
          look: -0.7,
          headset: true,
          talking: t < says[1] - 0.2,
          left: [-92, -250],
        }),
        t < says[1] + 1
          ? pop(
              t,
              says[0] + 0.5,
              830,
              130,
              bubble(-160, -72, 320, 128, 110, 96),
              words('Service desk', 0, -12, { size: 36, anchor: 'middle', weight: 750 }),
              words('Your password?', 0, 30, { size: 28, anchor: 'middle', weight: 500, fill: colour.soft }),
            )
          : '',
        cross(t, says[1] + 0.3, 1180, 150, 52),
      ) +
      (truth > 0.01
        ? at(
            { x: 640 * (1 - truth) },
            words('The real service desk', 960, 110, {
              size: 38,
              anchor: 'middle',
              weight: 750,
              fill: colour.teal,
            }),
            person(noor, t, {
              x: 960,
              y: 640,
              scale: 1.26,
              mood: 'happy',
              headset: true,
              look: -0.5,
              right: [92, -280],
            }),
            tick(t, says[1] + 2.2, 1130, 210, 46),
          )
        : '')
    );
  },
};

const newAccount: Film = {
  tune: 'curious',
  // The pops repeat the times of the two 'copied' labels, and 'bad' repeats trick.
  noises: (says) => [
    ['pop', says[1] + 0.5],
    ['pop', says[1] + 1.6],
    ['bad', says[2] + 3.6],
  ],
  picture(t, says) {
    // Shrinks the letter and moves it left from 640 to 330, while the caller and the phone come in
    // from 700 to the right.
    const call = glide(t, says[2] - 0.1, 0.7);
    // The account row turns red and the 'A TRICK' stamp springs up at this one moment.
    const trick = says[2] + 3.6;
    // Everything on the letter is placed relative to its middle, inside one group. Labels, red row
    // and stamp therefore move, shrink and tilt with the paper, and new marks belong in that group
    // too. The account number is typed out over 1.4 seconds from says[0] + 1.2.
    return (
      room(colour.mist) +
      at(
        {
          x: mix(640, 330, call),
          y: mix(900, 300, arrive(t, 0.3, 0.9)),
          scale: mix(1.06, 0.9, call),
          turn: mix(0, -3, call),
        },
        sheet(-270, -240, 540, 480, 14),
        at({ x: -190, y: -170 }, disc(0, 0, 40, colour.clay), shape('M-20 12 L0 -22 L20 12 Z', colour.white)),
        words('Northern Paper', -130, -158, { size: 36, weight: 750 }),
        greek(-230, -96, 460, 2, 28),
        box(-230, -30, 460, 100, t > trick ? colour.badSoft : colour.mist, 12),
        words('Our new bank account', -206, 8, { size: 26, weight: 500, fill: colour.soft }),
        words(typed('71 4420 9083', (t - says[0] - 1.2) / 1.4), -206, 50, {
          size: 38,
          mono: true,
          weight: 700,
        }),
        stroke('M-220 160 q20 -60 40 -6 q10 30 30 -20 q16 -34 26 6 q10 30 40 -16 t60 4', colour.blue, 5),
        ...(
          [
            [says[1] + 0.5, -130, -226],
            [says[1] + 1.6, 30, 150],
          ] as const
        ).map(([second, x, y]) =>
          pop(
            t,
            second,
            x + 150,
            y + 10,
            box(-66, -24, 132, 48, colour.sun, 24),
            words('copied', 0, 10, { size: 28, anchor: 'middle', weight: 750 }),
          ),
        ),
        at(
          { scale: spring(t, trick), turn: -14 },
          box(-190, -62, 380, 124, colour.white, 16, `stroke="${colour.bad}" stroke-width="12"`),
          words('A TRICK', 0, 28, { size: 78, anchor: 'middle', weight: 800, fill: colour.bad }),
        ),
      ) +
      at(
        { x: 700 * (1 - call) },
        person(sam, t, {
          x: 760,
          y: 625,
          scale: 1.26,
          mood: t > trick ? 'relieved' : 'calm',
          look: 0.7,
          talking: t > says[2] + 0.8 && t < says[2] + 2.6,
          right: [50, -318],
          holds: smallPhone(),
        }),
        phone(
          box(0, 0, 188, 396, colour.teal) +
            visitor(94, 118, 50, 7) +
            words('Northern Paper', 94, 210, { size: 21, anchor: 'middle', fill: colour.white }),
          { x: 1090, y: 310, scale: 1.1 },
        ),
        words('from your list', 1090, 440, { size: 24, anchor: 'middle', weight: 500, fill: colour.foam }),
        drawn('M870 250 q22 -40 44 0 t44 0', colour.teal, 8, clamp((t - says[2] - 0.8) * 2)),
      )
    );
  },
};

export const requests = { '010101-115': giftCards, '010101-117': nobodyNeedsIt, '010101-118': newAccount };
