/*
 * Draws two opening scenes: a gull that carries off things left on a quay, and a wall of visitor
 * cards that scatters and comes back. A picture function computes where everything is from t and
 * the times in says, then joins the pieces from back to front into one string. No state is kept
 * between frames, so what the gull carries and where a card lies are derived again on each call.
 * Noises repeats some of the times used in picture, and both places need the same change.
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
  glide,
  mix,
  oval,
  pop,
  shape,
  stroke,
  wave,
  words,
} from '../draw.ts';
import type { Film } from '../film.ts';
import { gull, maya, person } from '../people.ts';
import { backdrop, badge, headline, lighthouse, padlock, room, tick, visitor } from '../things.ts';

/**
 * The base lies at about y 0 and the drawing builds upwards, so a caller gives the height of the
 * surface it rests on, such as 474 on the quay.
 */
const sandwich = (scale = 1) =>
  at(
    { scale },
    box(-44, -14, 88, 16, '#e3a857', 7),
    shape('M-48 -18 q8 10 16 0 t16 0 16 0 16 0 16 0 16 0 V-26 H-48 Z', '#86b08a'),
    box(-46, -34, 92, 10, colour.coral, 4),
    shape('M-44 -34 Q-44 -64 0 -64 Q44 -64 44 -34 Z', '#eebb6c'),
  );
const note = (scale = 1) =>
  at(
    { scale, turn: -5 },
    box(-42, -76, 84, 78, '#ffe08a', 3),
    words('harbour26', 0, -32, { size: 13, anchor: 'middle', mono: true }),
  );

const greedyGull: Film = {
  tune: 'harbour',
  // The shares are the same as those in loot, so each pop falls on a theft. With says[1] at 4 and
  // says[2] at 14, the first is at 8.2.
  noises: (says) => [0.42, 0.62, 0.82].map((share) => ['pop', mix(says[1], says[2], share)]),
  picture(t, says) {
    // The moment of the theft is stored with the drawing because three things depend on it: when
    // the item leaves the quay, when it hangs from the gull and when the flight path passes it.
    const loot = [
      { x: 640, draw: sandwich(1.1), share: 0.42 },
      { x: 830, draw: badge({ y: -44, scale: 1.5 }), share: 0.62 },
      { x: 1010, draw: note(1.1), share: 0.82 },
    ].map((thing) => ({ ...thing, second: mix(says[1], says[2], thing.share) }));
    const taken = loot.filter(({ second }) => t > second);
    const back = says[2] + 0.2;
    // Points are time, x and y, and have to stay in time order, so the shares in loot must ascend.
    // The gull passes 76 left of an item at the second it is taken. The two points at x 1400 hold
    // it outside the 1280-wide picture for 0.2, and in that gap the loot is replaced by the locked
    // box.
    const flight = along(
      t,
      [says[1] - 0.2, 420, -60],
      ...loot.map(({ second, x }): [number, number, number] => [second, x - 76, 428]),
      [says[2], 1400, 180],
      [back, 1400, 180],
      [back + 1.6, 760, 470],
    );
    // From here the gull carries nothing, and it is flipped for the leftward flight back until it
    // lands.
    const home = t > back;
    const landed = t > back + 1.6;
    return (
      backdrop(colour.sky) +
      disc(930, 120, 58, '#fbe7b5') +
      oval(700 + t * 6, 150, 120, 24, colour.white, 'opacity=".8"') +
      oval(150 + t * 4, 70, 90, 18, colour.white, 'opacity=".7"') +
      box(0, 360, 1280, 360, colour.sea) +
      stroke(
        `M${60 + wave(t, 4) * 12} 400 h90 M${560 - wave(t, 4) * 12} 420 h110 M${1040 + wave(t, 5) * 10} 396 h90`,
        colour.foam,
        5,
      ) +
      lighthouse({ x: 1180, y: 450, scale: 0.7 }, t) +
      shape('M1010 480 Q1110 420 1280 436 V500 H1000 Z', colour.leaf) +
      box(0, 470, 1280, 250, '#c99a6b') +
      Array.from({ length: 14 }, (_, i) => box(i * 96 + 20, 470, 4, 250, '#a87b4f')).join('') +
      loot.map(({ x, draw, second }) => (t < second ? at({ x, y: 474 }, draw) : '')).join('') +
      headline(t, 0.5, ['Careful', 'with data'], 90, 190, { size: 96, weight: 800 }) +
      (home
        ? pop(
            t,
            back,
            1010,
            474,
            box(-90, -96, 180, 96, colour.clay, 14),
            box(-90, -96, 180, 28, '#c27059', 14),
            padlock(arrive(t, back + 0.7, 0.3), { y: -36, scale: 0.62 }),
          )
        : '') +
      gull(
        t,
        { ...flight, scale: landed ? 1.5 : 1.3, flip: home && !landed },
        {
          flies: !landed,
          looks: landed ? 10 + wave(t, 1.6) * 8 : 0,
          carries: home
            ? ''
            : taken.map(({ draw }, i) => at({ x: 6 - i * 8, y: 46 + i * 26, scale: 0.62 }, draw)).join(''),
        },
      ) +
      (landed
        ? pop(
            t,
            back + 1.9,
            800,
            340,
            words('?', 0, 0, { size: 88, weight: 800, anchor: 'middle', fill: colour.white }),
          )
        : '')
    );
  },
};

const twoHundred: Film = {
  tune: 'curious',
  noises: (says) => [
    ['whoosh', says[1] + 0.2],
    ['good', says[2] + 1.9],
  ],
  picture(t, says) {
    // A fixed seed for each frame gives a card the same direction, distance and spin throughout,
    // so it travels along a steady line.
    const random = chance(11);
    const gone = glide(t, says[1] + 0.1, 1.5);
    const back = glide(t, says[2] + 1.2, 0.9);
    // Goes from 0 to 1 and back to 0, and the cards, maya's mood and arms and the question mark
    // all follow it. The mark stays hidden until this passes about 0.53, when most of the
    // scattering is under way.
    const away = gone * (1 - back);
    // Cards fill rows of ten: card 23 rests at x 698 and y 254. The scatter is multiplied by away,
    // so at 0 it drops out and the card is back exactly on the grid. The draws are made for every
    // card whatever away is, which keeps the sequence aligned between frames.
    const cards = Array.from({ length: 60 }, (_, i) => {
      const x = 470 + (i % 10) * 76;
      const y = 90 + Math.floor(i / 10) * 82;
      const turn = random() * Math.PI * 2;
      const far = 300 + random() * 700;
      return pop(
        t,
        0.4 + i * 0.035,
        x + Math.cos(turn) * far * away,
        y + Math.sin(turn) * far * away * 0.8,
        at({ turn: away * (random() * 500 - 250) }, visitor(0, 0, 32, i)),
      );
    });
    return (
      room(colour.mist) +
      box(426, 42, 776, 510, `color-mix(in srgb, ${colour.white}, transparent 30%)`, 34) +
      cards.join('') +
      person(maya, t, {
        x: 230,
        y: 610,
        scale: 1.25,
        mood: away > 0.2 ? 'worried' : 'happy',
        look: 0.8,
        right: away > 0.2 ? [90, -340] : [96, -226],
        left: away > 0.2 ? [-80, -330] : undefined,
      }) +
      at(
        { opacity: back },
        box(426, 42, 776, 510, 'none', 34, `stroke="${colour.good}" stroke-width="8"`),
        tick(t, says[2] + 1.9, 1190, 60, 44),
      ) +
      at(
        { opacity: clamp(away * 3 - 1.6) },
        words('?', 800, 380, { size: 240, weight: 800, anchor: 'middle', fill: colour.bad }),
      )
    );
  },
};

export const welcome = { '010101-05': greedyGull, '010101-10': twoHundred };
