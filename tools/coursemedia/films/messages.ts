/*
 * Draws four stories about messages: three urgent senders that give way to one calmly numbered
 * mail, a sender address that looks right until it is enlarged, a bookmark used in place of a
 * button, and an invoice whose file lets gulls out. Every picture computes glides and springs from
 * t and the times in says, then uses them as opacity, position or scale, so scenes are blended and
 * not switched by stored state. A product such as rise * (1 - fall) makes something come and go
 * again. Sound cues repeat the same offsets in noises and have to be kept in step by hand.
 */
import {
  along,
  arrive,
  at,
  box,
  clamp,
  colour,
  disc,
  glide,
  inside,
  mix,
  pop,
  rise,
  shape,
  sheet,
  spring,
  stroke,
  typed,
  wave,
  words,
} from '../draw.ts';
import type { Film } from '../film.ts';
import { gull, maya, person, sam } from '../people.ts';
import {
  backdrop,
  browserWindow,
  button,
  cross,
  envelope,
  greek,
  paper,
  plate,
  pointer,
  room,
  tick,
} from '../things.ts';

/**
 * Nothing is magnified here: the content is only cut to the circle, in stage coordinates, so the
 * caller must draw it large already. The handle comes first because the rim, 16 wide and centred
 * on r, then covers its inner end at r - 4. The rims come last to hide the cut edge of the
 * content.
 */
const glass = (x: number, y: number, r: number, id: string, ...content: string[]) =>
  at({ x, y, turn: 45 }, box(r - 4, -14, r * 0.9, 28, colour.ink, 14)) +
  inside(id, disc(x, y, r, '#000'), ...content) +
  disc(x, y, r, 'none', `stroke="${colour.ink}" stroke-width="16"`) +
  disc(x, y, r - 8, 'none', `stroke="${colour.foam}" stroke-width="4"`);

/** The letter that a message comes with, in a circle. */
const sign = (x: number, y: number, letter: string, paint: string) =>
  disc(x, y, 34, paint) +
  words(letter, x, y + 12, { size: 34, anchor: 'middle', weight: 700, fill: colour.white });

const slowDown: Film = {
  tune: 'curious',
  // The three pops match the cards in picture, which appear at says[1] + 0.3 + i * 0.9, giving
  // 0.3, 1.2 and 2.1.
  noises: (says) => [
    ['pop', says[1] + 0.3],
    ['pop', says[1] + 1.2],
    ['pop', says[1] + 2.1],
    ['bell', says[2]],
  ],
  picture(t, says, end) {
    // Also used as a yes or no: the first value above 0 already stops the shaking and changes the
    // face, while the cards are still fading out.
    const calm = glide(t, says[2] + 0.1, 0.8);
    const senders: [string, string, string][] = [
      ['Your bank', 'B', colour.blue],
      ['Your boss', 'K', colour.plum],
      ['Parcel service', 'P', colour.clay],
    ];
    // Starts just after the first URGENT label springs up at 3.3. It moves the group of cards as
    // one, not each card by itself.
    const shake = t > says[1] + 3.4 && !calm ? wave(t, 0.14) * 4 : 0;
    // Spreads the numbers 1 to 3 over whatever time is left, so they follow the film's length. If
    // 8.8 seconds remain after says[2], this is 2, and the numbers appear 3.4, 4.7 and 6 seconds
    // after says[2]. The last one always comes at 3 / 4.4, about 68 percent of the remaining time.
    // They have no sound cue, since noises is not given end.
    const third = (end - says[2]) / 4.4;
    return (
      room(colour.mist) +
      envelope({
        x: mix(1400, 800, arrive(t, 0.4, 1.2)),
        y: 310 + wave(t, 3) * 10,
        scale: 2.6 * (1 - arrive(t, says[1] - 0.3, 0.5)),
        turn: -6,
      }) +
      person(sam, t, {
        x: 240,
        y: 620,
        scale: 1.25,
        mood: calm ? 'calm' : t > says[1] + 1 ? 'surprised' : 'calm',
        look: 0.7,
        right: calm ? [96, -290] : undefined,
        left: t > says[1] + 2.4 && !calm ? [-60, -350] : undefined,
      }) +
      at(
        { opacity: 1 - calm, x: shake },
        ...senders.map(([name, letter, paint], i) =>
          pop(
            t,
            says[1] + 0.3 + i * 0.9,
            820,
            150 + i * 150,
            sheet(-330, -62, 660, 124, 20),
            sign(-270, 0, letter, paint),
            words(name, -212, -8, { size: 32, weight: 700 }),
            words(['Your card is blocked', 'Are you there?', 'We could not deliver'][i], -212, 30, {
              size: 26,
              weight: 500,
              fill: colour.soft,
            }),
            at(
              { x: 250, y: -18, scale: spring(t, says[1] + 3.3 + i * 0.15) },
              box(-74, -22, 148, 44, colour.bad, 22),
              words('URGENT', 0, 9, { size: 24, anchor: 'middle', weight: 800, fill: colour.white }),
            ),
          ),
        ),
      ) +
      at(
        { opacity: calm },
        sheet(500, 70, 660, 460, 24),
        sign(572, 140, 'B', colour.blue),
        words('Your bank', 630, 132, { size: 32, weight: 700 }),
        words('service@bank-help.example', 630, 168, { size: 24, weight: 500, fill: colour.soft }),
        greek(540, 222, 560, 3, 28),
        button(540, 320, 250, 'Unblock card', 0, colour.sea),
        box(540, 420, 250, 76, colour.canvas, 12),
        paper({ x: 572, y: 458, scale: 0.4 }),
        words('form.doc', 606, 467, { size: 26 }),
        ...(
          [
            ['1', 1092, 150],
            ['2', 852, 352],
            ['3', 852, 458],
          ] as const
        ).map(([number, x, y], i) =>
          pop(
            t,
            says[2] + third * (1.7 + i * 0.65),
            x,
            y,
            disc(0, 0, 36, colour.sun),
            words(number, 0, 13, { size: 38, weight: 800, anchor: 'middle' }),
          ),
        ),
      )
    );
  },
};

const almostRight: Film = {
  tune: 'curious',
  noises: (says) => [
    ['whoosh', says[1] + 0.6],
    ['bad', says[1] + 3.6],
    ['good', says[2] + 1.4],
  ],
  picture(t, says) {
    const address = (size: number, x: number, y: number) =>
      words('news@harbour-acaderny.example', x, y, { size, weight: 600, fill: colour.soft });
    // Opens the glass from says[1] + 0.4 and closes it from says[2] - 0.1. Position, radius and
    // opacity all follow this one value, so the glass grows out of the small address and shrinks
    // back to it.
    const zoom = glide(t, says[1] + 0.4, 0.8) * (1 - glide(t, says[2] - 0.1, 0.5));
    // Pulls the enlarged r and n apart. Together they pass for an m, and the gap shows that they
    // are two letters. The 'bad' cue comes a tenth of a second after the start.
    const split = glide(t, says[1] + 3.5, 0.7);
    const reported = says[2] + 1.4;
    // Somebody tries on another name, and takes the first one again.
    const change = says[0] + 1.9;
    // The same 1.3 switches both the text and the typing clock below, so the two must change
    // together. With says[0] = 2 the other name is typed from 3.9 to 4.5 and stands until 5.2, and
    // the first name is back at 5.8.
    const tried = t < change + 1.3 ? 'Santa Claus' : 'Harbour Academy';
    const name =
      t < change
        ? 'Harbour Academy'
        : typed(tried, t < change + 1.3 ? (t - change) / 0.6 : (t - change - 1.3) / 0.6);
    // The Report button's press is the difference of two glides: it goes down during the 0.15
    // seconds from reported - 0.2 and is released from reported + 0.1, with the label changing in
    // between. The pointer gets its coordinates through Object.values, which relies on along
    // returning x before y and nothing else ahead of them. In the glass, r moves from 530 to 506
    // and n from 587 to 650, while y gives way from 684 to 780.
    return (
      room(colour.mist) +
      sheet(170, 70, 940, 470, 26) +
      sign(250, 156, 'H', colour.teal) +
      rise(t, 0.4, words(name || ' ', 312, 146, { size: 40, weight: 750 })) +
      at({ opacity: clamp((t - says[1] + 0.4) * 3) }, address(30, 312, 192)) +
      words('Your password ends today', 210, 276, { size: 34, weight: 700 }) +
      greek(210, 312, 820, 4, 28) +
      button(210, 440, 280, 'Keep password', 0, colour.sea) +
      button(
        800,
        440,
        260,
        t > reported ? 'Reported' : 'Report',
        glide(t, reported - 0.2, 0.15) - glide(t, reported + 0.1, 0.2),
        t > reported ? colour.good : colour.mist,
      ) +
      (t > says[2] + 0.2
        ? pointer(
            ...(Object.values(along(t, [says[2] + 0.2, 1180, 620], [reported - 0.2, 930, 474])) as [
              number,
              number,
            ]),
          )
        : '') +
      at(
        { opacity: clamp(zoom * 4) },
        glass(
          mix(560, 640, zoom),
          mix(190, 300, zoom),
          mix(60, 236, zoom),
          'near',
          box(300, 0, 700, 620, colour.white),
          at(
            { y: 344 },
            words('acade', 520, 0, { size: 150, anchor: 'end', weight: 600, fill: colour.faint }),
            words('r', mix(530, 506, split), 0, {
              size: 150,
              weight: 700,
              fill: split ? colour.bad : colour.ink,
            }),
            words('n', mix(587, 650, split), 0, {
              size: 150,
              weight: 700,
              fill: split ? colour.bad : colour.ink,
            }),
            words('y', mix(684, 780, split), 0, { size: 150, weight: 600, fill: colour.faint }),
            split ? stroke(`M508 34 H578 M656 34 H744`, colour.bad, 8, `opacity="${split}"`) : '',
          ),
        ),
      )
    );
  },
};

const ownWay: Film = {
  tune: 'curious',
  noises: (says) => [
    ['tick', says[1] + 1.2],
    ['bad', says[1] + 3],
    ['click', says[2] + 1.7],
    ['good', says[2] + 2.2],
  ],
  picture(t, says) {
    // The dark label with the real address springs up shortly after the pointer reaches the button
    // and shrinks away at says[2]. The cross below gets size 0 once this falls to 0.5, so it
    // cannot outlast the label.
    const tip = spring(t, says[1] + 1.2, 0.4) * (1 - glide(t, says[2], 0.3));
    const opened = says[2] + 1.8;
    const site = glide(t, opened, 0.4);
    // Each stop is a time followed by x and y. The point 560, 424 is given twice to hold the
    // pointer on the 'Click here' button until says[2] + 0.3. It then reaches the bookmark at
    // opened - 0.2, exactly when the press begins.
    const mouse = along(
      t,
      [says[0] + 1.2, 1120, 560],
      [says[1] + 1, 560, 424],
      [says[2] + 0.3, 560, 424],
      [opened - 0.2, 316, 160],
    );
    // The page contents cross-fade with site, but the title and the bookmark's background cannot
    // be blended and flip at 0.5. Label, cross and pointer are added after the window so that they
    // lie on top of it.
    return (
      backdrop(colour.mist) +
      browserWindow(
        110,
        40,
        1060,
        520,
        site > 0.5 ? 'harbour-bank.example' : 'mail',
        box(110, 96, 1060, 72, '#f3f6f6'),
        box(
          240,
          108,
          190,
          48,
          site > 0.5 ? colour.mist : colour.white,
          10,
          `stroke="${colour.line}" stroke-width="2"`,
        ),
        at(
          { x: 268, y: 132, scale: 0.36 },
          shape('M0 -44 L13 -14 L44 -12 L20 9 L28 40 L0 23 L-28 40 L-20 9 L-44 -12 L-13 -14 Z', colour.sun),
        ),
        words('My bank', 294, 141, { size: 25 }),
        at(
          { opacity: 1 - site },
          sign(200, 232, 'B', colour.blue),
          words('Your bank', 254, 226, { size: 32, weight: 700 }),
          words('Your card is blocked.', 254, 266, { size: 28, weight: 500 }),
          greek(254, 296, 640, 3, 26),
          button(454, 392, 270, 'Click here', 0, colour.bad),
        ),
        at(
          { opacity: site },
          box(110, 168, 1060, 392, colour.white),
          box(110, 168, 1060, 90, colour.blue),
          words('Harbour Bank', 150, 225, { size: 36, weight: 750, fill: colour.white }),
          box(150, 300, 420, 220, colour.teal, 24),
          box(184, 344, 62, 46, colour.sun, 8),
          words('•••• 4082', 184, 470, { size: 36, fill: colour.white, mono: true }),
          tick(t, opened + 0.4, 650, 372, 34),
          words('Your card works.', 704, 384, { size: 36, weight: 700 }),
          greek(640, 430, 420, 2, 30),
        ),
      ) +
      at(
        { x: 600, y: 500, scale: tip },
        shape('M-20 -36 L0 -60 L20 -36 Z', colour.ink),
        box(-330, -38, 660, 76, colour.ink, 14),
        words('win-prizes.example/card', 0, 13, { size: 38, anchor: 'middle', mono: true, fill: colour.sun }),
      ) +
      cross(t, says[1] + 3, 930, 462, tip > 0.5 ? 34 : 0) +
      pointer(mouse.x, mouse.y, glide(t, opened - 0.2, 0.15) - glide(t, opened + 0.1, 0.2), 1.3)
    );
  },
};

const strangeInvoice: Film = {
  tune: 'night',
  noises: (says) => [
    ['click', says[1] + 0.7],
    ['whoosh', says[1] + 3],
    ['good', says[2] + 2.6],
  ],
  picture(t, says) {
    // The protected document opens at scale open while the mail fades by 1 - open, so closing the
    // document after says[2] brings the mail back without further code.
    const open = arrive(t, says[1] + 0.2, 0.5) * (1 - glide(t, says[2] + 0.2, 0.5));
    // Begins at says[1] + 2.8, the moment the 'Enable content' press is complete, and any value
    // above 0 releases the button. It retreats a tenth of a second before the document closes, so
    // the gulls are already on their way back.
    const harm = glide(t, says[1] + 2.8, 1.4) * (1 - glide(t, says[2] + 0.1, 0.5));
    const asks = t > says[2] + 2.2;
    // The gulls start near 990, 110, which lies on the 'Enable content' button, and grow from
    // scale 0.1 as they spread to five places. Because position and size depend only on harm, they
    // return along the same paths. Adding i * 0.17 to the time keeps them from moving in unison.
    // The tests against 0.01 leave out shapes too small to see.
    return (
      room(colour.mist) +
      person(maya, t, {
        x: 230,
        y: 620,
        scale: 1.25,
        mood: harm > 0.2 ? 'worried' : asks ? 'relieved' : 'calm',
        look: 0.7,
        right: asks ? [50, -318] : undefined,
        holds: asks ? box(-11, -36, 22, 42, '#1c2b33', 5) : '',
      }) +
      at(
        { opacity: 1 - open },
        sheet(500, 170, 620, 260, 24),
        sign(576, 244, '?', colour.faint),
        words('Nordwind Trading', 630, 236, { size: 34, weight: 700 }),
        words('Invoice, please pay today', 630, 276, { size: 26, weight: 500, fill: colour.soft }),
        box(540, 320, 330, 80, colour.canvas, 14),
        paper({ x: 580, y: 360, scale: 0.42 }, 5, colour.bad),
        words('invoice.docm', 616, 370, { size: 28 }),
        asks ? tick(t, says[2] + 2.6, 1040, 360, 44) : '',
      ) +
      (open > 0.01
        ? at(
            { x: 810, y: 300, scale: open },
            sheet(-330, -240, 660, 470, 22),
            box(-330, -240, 660, 82, '#ffe6ad', 22),
            box(-330, -190, 660, 32, '#ffe6ad'),
            words('This file is protected.', -300, -190, { size: 26 }),
            button(70, -228, 236, 'Enable content', harm ? 0 : glide(t, says[1] + 2.6, 0.2), colour.warn, 58),
            words('INVOICE', -290, -96, { size: 44, weight: 800, fill: colour.faint }),
            greek(-290, -60, 580, 8, 30),
          )
        : '') +
      (harm > 0.01
        ? [0, 1, 2, 3, 4]
            .map((i) =>
              gull(
                t + i * 0.17,
                {
                  x: mix(990, [620, 820, 1010, 1130, 1190][i], harm),
                  y: mix(110, [430, 480, 420, 300, 140][i], harm) + wave(t, 1.2, i / 5) * 14,
                  scale: mix(0.1, 0.95, harm),
                  flip: i % 2 === 0,
                },
                { flies: true },
              ),
            )
            .join('')
        : '') +
      (t > says[2] ? plate(t, says[2] + 0.2, 500, 50, 480, ['Expected?'], 46) : '')
    );
  },
};

export const messages = {
  '010101-50': slowDown,
  '010101-60': almostRight,
  '010101-65': ownWay,
  '010101-70': strangeInvoice,
};
