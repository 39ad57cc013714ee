/*
 * Draws two short films about devices: an update that is put off, and a found stick that belongs
 * at the service desk. Each film is a function from the second to SVG text with no memory between
 * frames, so any frame can be drawn alone. The times hang on says, the starts of the spoken lines;
 * with a script of one line, says[2] would be undefined and the times built on it NaN. Later text
 * is painted over earlier text, which fixes the order of the parts.
 */
import {
  along,
  arrive,
  at,
  box,
  colour,
  disc,
  glide,
  inside,
  mix,
  pop,
  sheet,
  stroke,
  wave,
  words,
} from '../draw.ts';
import type { Film } from '../film.ts';
import { gull, maya, noor, person, sam } from '../people.ts';
import { backdrop, button, cross, desk, mug, pointer, room, tick } from '../things.ts';

const updates: Film = {
  tune: 'bright',
  // The offsets repeat those in picture: 1.9 and 3.3 are the clicks on Later, 0.5 the click on
  // Restart, 3 the tick on the brick. Change both together.
  noises: (says) => [
    ['click', says[0] + 1.9],
    ['click', says[0] + 3.3],
    ['whoosh', says[1] + 1.2],
    ['click', says[2] + 0.5],
    ['good', says[2] + 3],
  ],
  picture(t, says) {
    // Fades the first scene out and the wall in with one share, so the two stay in step.
    const wall = glide(t, says[1] - 0.2, 0.7);
    const pressed = says[2] + 0.5;
    // The brick drops from y 40 to 277, the middle of the hole that begins at 240 and is 74 high.
    // It lands at says[2] + 3, just when the tick and its noise come.
    const laid = arrive(t, says[2] + 2.4, 0.6);
    const later = [says[0] + 1.9, says[0] + 3.3];
    // Goes to 1 around each click and back to 0: the first glide presses from 0.1 before, the
    // second lets go from 0.1 after. At 0.05 after a click that is 1 - 0, at 0.3 after it 1 - 1.
    // The clicks are 1.4 apart, so they don't overlap and the sum stays between 0 and 1.
    const press = later.reduce((sum, at) => sum + glide(t, at - 0.1, 0.12) - glide(t, at + 0.1, 0.12), 0);
    // Clicks so far, counted 0.15 late like the +1 h badges; at 2 the dialog begins to shake.
    const asked = later.filter((moment) => t > moment + 0.15).length;
    const bricks = Array.from({ length: 6 }, (_, row) =>
      Array.from({ length: 7 }, (_, i) => {
        const x = 610 + i * 100 - (row % 2) * 50;
        const y = 80 + row * 80;
        const gap = row === 2 && i === 3;
        return gap ? '' : box(x, y, 94, 74, ['#c27059', '#b9654d', '#cc7c64'][(row * 3 + i) % 3], 6);
      }).join(''),
    ).join('');
    // The gull comes out after the wall has appeared and is back at says[2] + 2.3, 0.1 before the
    // brick starts to fall.
    const peeks = arrive(t, says[1] + 1.2, 0.8) * (1 - glide(t, says[2] + 1.7, 0.6));
    const dialog = (y: number, working = false) =>
      at(
        { x: 0, y },
        sheet(500, 0, 640, 250, 24),
        words(working ? 'Installing …' : 'Install the update now?', 540, 76, { size: 40, weight: 750 }),
        working
          ? box(540, 140, 560, 26, colour.canvas, 13) +
              box(540, 140, 560 * glide(t, pressed, 2.2), 26, colour.good, 13)
          : button(540, 146, 220, 'Restart', glide(t, pressed - 0.1, 0.12), colour.teal) +
              button(780, 146, 180, 'Later', press, colour.mist),
      );
    return (
      room(colour.mist) +
      person(maya, t, {
        x: 230,
        y: 620,
        scale: 1.25,
        mood: t > pressed ? 'happy' : wall > 0.5 ? 'surprised' : 'calm',
        look: 0.7,
        right: t > pressed + 1 ? [70, -214] : undefined,
        holds: t > pressed + 1 ? mug({ x: 4, y: 22, scale: 0.8 }, t, colour.coral) : '',
      }) +
      at(
        { opacity: 1 - wall },
        at({ y: asked === 2 ? wave(t, 0.3) * 3 : 0 }, dialog(150)),
        ...later.map((moment, i) =>
          pop(
            t,
            moment + 0.15,
            1060 - i * 120,
            116,
            disc(0, 0, 44, colour.sun),
            words('+1 h', 0, 10, { size: 28, anchor: 'middle', weight: 800 }),
          ),
        ),
        pointer(900, 345, press, 1.4),
      ) +
      at(
        { opacity: wall },
        box(560, 80, 740, 480, '#8e4e3b'),
        bricks,
        box(860, 240, 94, 74, colour.deep, 4),
        inside(
          'gap',
          box(860, 240, 94, 74, '#000', 4),
          gull(t, { x: mix(760, 862, peeks), y: 352, scale: 1.25 }),
        ),
        laid > 0
          ? at({ x: 907, y: mix(40, 277, laid) }, box(-47, -37, 94, 74, colour.good, 6)) +
              tick(t, says[2] + 3, 907, 277, 30)
          : '',
      ) +
      (t > says[2] - 0.2
        ? at({ y: 0, opacity: 1 - glide(t, says[2] + 2.2, 0.4) }, dialog(150, t > pressed))
        : '')
    );
  },
};

const stick = (scale = 1, turn = 0) =>
  at(
    { scale, turn },
    box(-70, -24, 100, 48, colour.plum, 10),
    box(30, -17, 44, 34, '#b9c7cd', 3),
    box(44, -9, 8, 7, colour.ink),
    box(44, 3, 8, 7, colour.ink),
    words('PAY', -22, 9, { size: 26, anchor: 'middle', weight: 800, fill: colour.white }),
  );

const foundStick: Film = {
  tune: 'curious',
  noises: (says) => [
    ['pop', says[0] + 1],
    ['bad', says[1] + 1.3],
    ['good', says[2] + 3],
  ],
  picture(t, says) {
    // The street leaves by as much as the service desk comes in. Halfway they stand at -640 and
    // 640, still 1280 apart, so no gap opens between them.
    const indoors = glide(t, says[2] - 0.2, 0.8);
    const picked = t > says[0] + 2.6;
    // Tells where the stick is: with sam below 0.05, with noor above 0.95, and flying in between.
    // Halfway it is at x 700 and y 310, the top of its arc.
    const given = glide(t, says[2] + 1.2, 0.8);
    // Waits at x 560 until the line starts and arrives at 812. The tip is 74 × 1.25, about 92,
    // further right, so it ends inside the socket that begins at 870. The cross follows 0.2 later.
    const plug = along(t, [says[1], 560, 300], [says[1] + 1.1, 812, 300]);
    return (
      at(
        { x: -1280 * indoors },
        backdrop(colour.sky),
        box(0, 330, 1280, 400, '#8a979d'),
        ...[0, 1, 2, 3, 4].map((i) => box(60 + i * 300, 380, 12, 190, colour.white)),
        // A parked car
        at(
          { x: 1010, y: 470 },
          stroke('M-150 -60 L-100 -130 H60 L120 -60', colour.blue, 26),
          box(-96, -122, 156, 66, '#cfe4ea', 10),
          box(-200, -66, 400, 96, colour.blue, 34),
          disc(-112, 34, 42, colour.ink),
          disc(112, 34, 42, colour.ink),
          disc(-112, 34, 18, '#b9c7cd'),
          disc(112, 34, 18, '#b9c7cd'),
          box(172, -44, 26, 22, '#fbe7b5', 6),
        ),
        person(sam, t, {
          x: mix(60, 330, arrive(t, 0, 1.6)),
          y: 610,
          scale: 1.25,
          step: t < 1.3 ? t * 2 : undefined,
          mood: t > says[1] ? 'surprised' : 'calm',
          look: 0.7,
          nod: picked ? 0 : 0.9,
          right: picked ? [84, -226] : undefined,
          holds: picked && t < says[1] ? stick(0.5, -20) : '',
        }),
        picked
          ? ''
          : at({ x: 610, y: 540 }, stick(0.8, -14)) +
              words('?', 610, 480 + wave(t, 1.4) * 6, {
                size: 70,
                weight: 800,
                anchor: 'middle',
                fill: colour.white,
              }),
        t > says[1]
          ? at(
              { opacity: glide(t, says[1], 0.3) },
              sheet(480, 130, 660, 340, 26),
              box(870, 200, 220, 200, '#2b3d47', 16),
              box(864, 276, 20, 48, colour.ink, 3),
              at({ ...plug }, stick(1.25)),
              cross(t, says[1] + 1.3, 846, 190, 56),
            )
          : '',
      ) +
      at(
        { x: 1280 * (1 - indoors) },
        room(colour.mist),
        words('Service desk', 900, 140, { size: 48, anchor: 'middle', weight: 750, fill: colour.teal }),
        person(noor, t, {
          x: 900,
          y: 640,
          scale: 1.2,
          bust: true,
          mood: 'happy',
          look: -0.6,
          left: given > 0.9 ? [-66, -226] : [-76, -206],
          keeps: given > 0.95 ? stick(0.5, -16) : '',
        }),
        desk(700, 460, 420),
        box(700, 478, 420, 150, colour.teal, 6),
        person(sam, t, {
          x: 430,
          y: 630,
          scale: 1.25,
          mood: 'happy',
          look: 0.7,
          right: [118, -230],
          holds: given < 0.05 ? stick(0.5, -16) : '',
        }),
        given > 0.05 && given < 0.95
          ? at({ x: mix(580, 820, given), y: 350 - Math.sin(given * Math.PI) * 40 }, stick(0.62, -16))
          : '',
        tick(t, says[2] + 3, 1060, 250, 46),
      )
    );
  },
};

export const devices = { '010101-105': updates, '010101-110': foundStick };
