/*
 * Draws six stories about sharing: a mail that nearly goes to the wrong Martin, copies of a price
 * list that go stale, a link that travels too far, guests who can see each other, a file that
 * leaves the house, and a form that asks too much. Each picture works out the whole frame from t
 * and says, without remembering earlier frames. Progress values either blend two scenes or carry
 * an object along a path, and multiplying by one minus a later value takes the object back. The
 * order of the joined strings decides what lies in front.
 */
import {
  along,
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
import { gull, lena, person, tom } from '../people.ts';
import {
  backdrop,
  button,
  clock,
  cross,
  desk,
  envelope,
  folder,
  greek,
  laptop,
  mug,
  paper,
  plate,
  pointer,
  room,
  tick,
  visitor,
} from '../things.ts';

const twoMartins: Film = {
  tune: 'curious',
  noises: (says) => [
    ['click', says[0] + 3],
    ['bad', says[1] + 1.6],
    ['click', says[2] + 0.9],
    ['whoosh', says[2] + 1.9],
  ],
  picture(t, says) {
    // The suggestions open at says[0] + 1.5 and close from says[2] + 1.2, shortly after the
    // choice, so the viewer still sees the chosen row.
    const list = arrive(t, says[0] + 1.5) * (1 - glide(t, says[2] + 1.2, 0.3));
    // The choice falls in the middle of a fixed order after says[2]: highlight moves at 0.5,
    // pointer presses at 0.7, name is set at 0.9, list closes at 1.2, Send is pressed at 1.7, mail
    // leaves at 1.9. Moving one of these means checking its neighbours and the cues in noises.
    const right = t > says[2] + 0.9;
    const sent = glide(t, says[2] + 1.9, 0.8);
    const names = [
      ['Martin Olsen', 'm.olsen@northern-freight.example', 'the competitor'],
      ['Martin Silva', 'm.silva@harbour-academy.example', 'your team'],
    ];
    // The first two stops are the same point, which makes the pointer wait. It is drawn 180
    // further right and 40 higher, so y 330 and 470 become 290 and 430, inside the first and the
    // second row.
    const mouse = along(t, [says[1] + 0.2, 760, 330], [says[1] + 0.9, 760, 330], [says[2] + 0.8, 760, 470]);
    // The typing starts at t = 1, whatever says holds. The text cursor steps 18.4 for each of the
    // 6 letters of 'Martin': at t = 1.6 half is typed, so it stands at 522 + 3 * 18.4 = 577.2.
    // Another word or text size needs new numbers. The face number 5 is used both in the list and
    // beside the chosen name, so that it is the same person.
    return (
      room(colour.mist) +
      person(tom, t, {
        x: 210,
        y: 620,
        scale: 1.25,
        look: 0.8,
        mood: right ? 'happy' : t > says[1] + 1.4 ? 'surprised' : 'calm',
        left: t > says[1] + 1.4 && !right ? [-34, -350] : undefined,
      }) +
      at(
        { x: 900 * sent, y: -240 * sent, scale: 1 },
        sheet(420, 60, 780, 490, 24),
        words('To', 460, 138, { size: 32, weight: 500, fill: colour.soft }),
        right
          ? pop(
              t,
              says[2] + 0.9,
              690,
              126,
              box(-170, -32, 340, 64, colour.mist, 32),
              visitor(-136, 0, 24, 5),
              words('Martin Silva', -100, 11, { size: 30 }),
            )
          : words(typed('Martin', (t - 1) / 1.2), 520, 138, { size: 34 }) +
              (wave(t, 1) > 0
                ? box(522 + 18.4 * Math.round(6 * clamp((t - 1) / 1.2)), 108, 3, 38, colour.teal)
                : ''),
        box(460, 168, 700, 2, colour.line),
        greek(460, 210, 660, 5, 34),
        right ? button(980, 460, 180, 'Send', glide(t, says[2] + 1.7, 0.15)) : '',
      ) +
      at(
        { opacity: clamp(list * 2) * (1 - sent), y: 20 * (1 - list) },
        sheet(500, 176, 680, 310, 18),
        ...names.map(([name, address, who], i) =>
          at(
            { y: 186 + i * 148 },
            box(
              510,
              0,
              660,
              140,
              (i === 0 && t < says[2] + 0.5) || (i === 1 && t > says[2] + 0.5) ? colour.mist : colour.white,
              14,
            ),
            visitor(566, 70, 36, i ? 5 : 2),
            words(name, 624, 54, { size: 32, weight: 700 }),
            words(address, 624, 90, { size: 23, weight: 500, fill: colour.soft }),
            t > says[1] + 1
              ? words(who, 624, 122, { size: 23, weight: 700, fill: i ? colour.good : colour.bad })
              : '',
          ),
        ),
        cross(t, says[1] + 1.6, 1130, 226, 28),
        tick(t, says[2] + 0.5, 1130, 374, 28),
        t > says[1] ? pointer(mouse.x + 180, mouse.y - 40, glide(t, says[2] + 0.7, 0.15), 1.2) : '',
      ) +
      (sent > 0.5
        ? pop(t, says[2] + 2.4, 800, 300, envelope({ scale: 2.2 }), tick(t, says[2] + 2.7, 140, -90, 50))
        : '')
    );
  },
};

/**
 * Centred on x and y, so scaling keeps the card in place. wrong only changes the colours; the
 * caller decides which price is out of date.
 */
const prices = (x: number, y: number, scale: number, price: string, wrong = false) =>
  at(
    { x, y, scale },
    sheet(-90, -110, 180, 220, 12),
    words('Prices', -70, -70, { size: 28, weight: 750 }),
    greek(-70, -46, 140, 3, 20),
    box(-70, 20, 140, 58, wrong ? colour.badSoft : colour.goodSoft, 10),
    words(price, 0, 62, { size: 38, anchor: 'middle', weight: 800, fill: wrong ? colour.bad : colour.good }),
  );

const onePriceList: Film = {
  tune: 'harbour',
  noises: (says) => [
    ['whoosh', says[0] + 0.9],
    ['pop', says[1] + 0.8],
    ['good', says[2] + 0.7],
  ],
  picture(t, says) {
    // Any value above 0 removes the separate copies and question marks at once and brings in the
    // shared list. The original beside the person stays until 0.5.
    const together = glide(t, says[2] - 0.1, 0.9);
    const changed = t > says[1] + 0.8;
    const people = Array.from({ length: 5 }, (_, i) => {
      const [x, y] = [560 + i * 142, 470];
      // Each copy leaves a quarter of a second after the one before, so the fifth starts at
      // says[0] + 1.7 and lands at 2.5.
      const flies = glide(t, says[0] + 0.7 + i * 0.25, 0.8);
      // The copies keep '40' even after the original shows '45', and changed merely turns them
      // red. The sine lifts the flight into an arc: halfway to the first person the card is at x
      // 405 and y 210, and at both ends the lift is 0.
      const list = together
        ? ''
        : prices(
            mix(250, x, flies),
            mix(300, 300, flies) - 90 * Math.sin(flies * Math.PI),
            mix(0.2, 0.68, flies),
            '40',
            changed,
          );
      // The line to the shared list stays hidden until together reaches 0.375, since 0.375 * 1.6 -
      // 0.6 = 0, and is complete at 1.
      return (
        pop(t, 0.3 + i * 0.12, x, y, visitor(0, 0, 48, i * 3 + 1)) +
        (flies > 0.01 ? list : '') +
        (changed && !together
          ? pop(
              t,
              says[1] + 1.3 + i * 0.12,
              x,
              180,
              words('?', 0, 20, { size: 70, weight: 800, anchor: 'middle', fill: colour.bad }),
            )
          : '') +
        drawn(`M${x} 414 Q${x} 340 844 300`, colour.sea, 6, clamp(together * 1.6 - 0.6))
      );
    });
    return (
      room(colour.mist) +
      person(lena, t, {
        x: 220,
        y: 620,
        scale: 1.25,
        look: 0.7,
        mood: together ? 'happy' : changed ? 'worried' : 'calm',
        right: together ? [100, -290] : [72, -236],
        opacity: 1,
      }) +
      (together < 0.5 ? prices(344, 320, 0.66, changed ? '45' : '40') : '') +
      people.join('') +
      (together ? prices(844, 190, mix(0.4, 1.2, arrive(t, says[2])), '45') : '')
    );
  },
};

const byName: Film = {
  tune: 'night',
  noises: (says) => [
    ['pop', says[0] + 1.8],
    ['pop', says[0] + 2.6],
    ['pop', says[0] + 3.4],
    ['good', says[2] + 0.8],
    ['bad', says[2] + 1.6],
  ],
  picture(t, says) {
    // Fades from the link that is passed on to the list of named people. Both scenes are built in
    // every frame, and only their opacity differs.
    const named = glide(t, says[1] - 0.1, 0.7);
    const stops: [number, number, string][] = [
      [610, 150, 'a group chat'],
      [790, 290, 'a forwarded mail'],
      [970, 430, 'a stranger'],
    ];
    const link = (x: number, y: number, scale = 1) =>
      at(
        { x, y, scale },
        disc(0, 0, 44, colour.sun),
        at(
          { turn: -40 },
          ...[-13, 13].map((side) =>
            box(side - 17, -9, 34, 18, 'none', 9, `stroke="${colour.ink}" stroke-width="7"`),
          ),
        ),
      );
    return (
      room(colour.mist) +
      at(
        { x: 250, y: 300 },
        sheet(-150, -190, 300, 370, 22),
        words('Customers', -118, -136, { size: 34, weight: 750 }),
        ...Array.from(
          { length: 4 },
          (_, i) => visitor(-92, -78 + i * 66, 25, i + 3) + greek(-50, -92 + i * 66, 150, 2, 18),
        ),
      ) +
      at(
        { opacity: 1 - named },
        ...stops.map(([x, y, name], i) => {
          // Each line starts at the previous stop, and the first one at the customer list.
          const from = i ? stops[i - 1] : ([400, 150] as const);
          const start = says[0] + 0.2 + i * 1;
          // The bend uses the old x and the new y, so the line drops first and then runs right. It
          // ends at x - 44, the edge of the link's disc, and the disc pops up 0.7 seconds after
          // the start, just as the line is complete. The second line thus runs from 610, 150 to
          // 746, 290.
          return (
            drawn(
              `M${from[0]} ${from[1]} Q${from[0]} ${y} ${x - 44} ${y}`,
              colour.sun,
              7,
              glide(t, start, 0.7),
            ) + pop(t, start + 0.7, x, y, link(0, 0), words(name, 60, 11, { size: 30 }))
          );
        }),
        t > says[0] + 3.6
          ? gull(
              t,
              { x: 1110, y: 560, scale: 1.3, flip: true },
              { carries: paper({ x: 10, y: 20, scale: 0.4 }) },
            )
          : '',
      ) +
      at(
        { opacity: named },
        ...['Maya', 'Tom', 'Lena'].map((name, i) => {
          const y = 120 + i * 130;
          // The name cards rise during says[1], but their lines wait for says[2] and follow each
          // other by 0.2 seconds, each with its tick 0.3 seconds behind. The gull's nearest stop
          // at says[2] + 1.6 is also the time of the cross and of the 'bad' cue, after which it
          // backs away.
          return (
            rise(
              t,
              says[1] + 0.5 + i * 0.5,
              sheet(560, y - 50, 420, 100, 50),
              visitor(612, y, 38, [2, 1, 4][i]),
              words(name, 672, y + 13, { size: 38 }),
            ) +
            tick(t, says[2] + 0.3 + i * 0.2, 930, y, 26) +
            drawn(`M412 290 Q480 ${y} 552 ${y}`, colour.good, 7, glide(t, says[2] + i * 0.2, 0.5))
          );
        }),
        gull(
          t,
          {
            ...along(t, [says[2] + 0.4, 1400, 300], [says[2] + 1.6, 1120, 330], [says[2] + 2.1, 1190, 280]),
            scale: 1.3,
            flip: true,
          },
          { flies: true },
        ),
        cross(t, says[2] + 1.6, 1120, 180, 44),
      )
    );
  },
};

const hiddenGuests: Film = {
  tune: 'bright',
  noises: (says) => [
    ['whoosh', says[0] + 2.2],
    ['bad', says[1] + 0.6],
    ['good', says[2] + 1],
  ],
  picture(t, says) {
    const hidden = glide(t, says[2] - 0.1, 0.6);
    // Grows with says[1] and is pulled back as hidden rises, so the web and its cross are gone
    // when the tick is fully visible.
    const web = glide(t, says[1], 1.4) * (1 - hidden);
    // Places 14 guests around 850, 300, with odd ones on a wide oval and even ones on a narrow
    // one, to leave room for the faces. Guest 0 is at 1050, 300 and guest 7, half a turn on, at
    // 550, 300.
    const spots = Array.from({ length: 14 }, (_, i) => {
      const turn = (i / 14) * Math.PI * 2;
      return [
        850 + Math.cos(turn) * (i % 2 ? 300 : 200),
        300 + Math.sin(turn) * (i % 2 ? 215 : 130),
      ] as const;
    });
    // Taking only the guests after i joins each pair once, which gives 14 * 13 / 2 = 91 lines;
    // more guests make this grow quickly. The lines are added before the faces so that they end
    // behind them. The field flips from Cc to Bcc, in text and colour, when hidden passes 0.5.
    return (
      room(colour.mist) +
      sheet(60, 90, 400, 420, 24) +
      words('Summer party', 96, 156, { size: 36, weight: 750 }) +
      box(96, 186, 328, 66, hidden > 0.5 ? colour.goodSoft : web > 0.1 ? colour.badSoft : colour.canvas, 12) +
      words(hidden > 0.5 ? 'Bcc' : 'Cc', 116, 230, {
        size: 34,
        weight: 800,
        fill: hidden > 0.5 ? colour.good : web > 0.1 ? colour.bad : colour.ink,
      }) +
      words('80 guests', 404, 229, { size: 28, anchor: 'end', weight: 500 }) +
      greek(96, 290, 328, 6, 32) +
      spots
        .map(([x, y], i) =>
          spots
            .slice(i + 1)
            .map(([a, b]) => drawn(`M${x} ${y} L${a} ${b}`, colour.coral, 2.5, web, 'opacity=".7"'))
            .join(''),
        )
        .join('') +
      spots
        .map(
          ([x, y], i) =>
            pop(t, 0.6 + i * 0.12, x, y, visitor(0, 0, 38, i)) +
            (hidden > 0.01
              ? envelope({ x: x + 26, y: y + 26, scale: 0.32 * spring(t, says[2] + 0.5 + i * 0.06) })
              : ''),
        )
        .join('') +
      at({ opacity: hidden }, tick(t, says[2] + 1, 850, 300, 62)) +
      at({ opacity: web }, cross(t, says[1] + 0.6, 850, 300, 62))
    );
  },
};

const lateFile: Film = {
  tune: 'night',
  noises: (says) => [
    ['whoosh', says[0] + 2.9],
    ['bad', says[1] + 1.2],
    ['click', says[2] + 1.1],
  ],
  picture(t, says) {
    const out = glide(t, says[0] + 2.8, 1.4);
    const back = glide(t, says[2] - 0.2, 0.7);
    // Where the folder is: 0 on the laptop, 1 at the house. Going out and coming back are one
    // value, so the return uses the same arc backwards.
    const away = out * (1 - back);
    const packed = glide(t, says[2] + 0.9, 0.6);
    // The person walks from x 230 to 770. Steps are given only strictly between 0 and 1, so the
    // legs rest before and after the walk.
    const leaving = glide(t, says[2] + 1.9, 2.6);
    // The folder on the screen disappears at 0.05, while the flying one is drawn from 0.02. The
    // small overlap avoids a frame without any folder.
    const screen =
      box(0, 0, 284, 176, '#e8f0f2') + (away < 0.05 ? folder({ x: 142, y: 92, scale: 1.1 }) : '');
    // The flight is highest halfway, at x 782.5 and y 353 - 170 = 183. The gull stops flying on
    // the roof at says[1] + 1.2, when the cross may appear too. Laptop and bag trade places at
    // packed = 0.5, so the laptop seems to go into the bag.
    return (
      backdrop('#1d3c4a') +
      box(0, 560, 1280, 160, '#16303c') +
      clock(430, 130, 58, 9.5, '#e8f0f2') +
      // A house on a hill, with its window open
      shape('M760 560 Q990 380 1280 470 V560 Z', '#2a5262') +
      box(930, 260, 230, 190, '#c9b79a', 6) +
      shape('M900 268 L1045 160 L1190 268 Z', colour.clay) +
      box(1000, 300, 90, 90, '#ffe9a8', 6) +
      stroke('M1000 300 L960 290 V400 L1000 390 M1090 300 L1130 290 V400 L1090 390', colour.white, 6) +
      words('private', 1045, 436, { size: 28, anchor: 'middle' }) +
      (t > says[1]
        ? gull(
            t,
            { ...along(t, [says[1], 1330, 60], [says[1] + 1.2, 1080, 164]), scale: 1, flip: true },
            { flies: t < says[1] + 1.2, looks: 12 },
          )
        : '') +
      desk(290, 470, 420, '#b98a5c') +
      mug({ x: 350, y: 470, scale: 0.8 }, t, colour.coral) +
      (packed < 0.5 ? laptop(screen, { x: 520, y: 468, scale: 1.02 }) : '') +
      (away > 0.02
        ? folder({
            x: mix(520, 1045, away),
            y: mix(360, 346, away) - 170 * Math.sin(away * Math.PI),
            scale: mix(1.1, 0.6, away),
          })
        : '') +
      (away > 0.98 ? cross(t, says[1] + 1.2, 1150, 250, 42) : '') +
      person(tom, t, {
        x: 230 + leaving * 540,
        y: 630,
        scale: 1.2,
        mood: packed ? 'happy' : away > 0.5 ? 'worried' : 'calm',
        look: 0.7,
        step: leaving > 0 && leaving < 1 ? t * 2 : undefined,
        right: packed ? [62, -150] : [92, -228],
        holds:
          packed > 0.5
            ? at(
                { y: 44 },
                stroke('M-18 -26 V-42 H18 V-26', '#8a5a3a', 6),
                box(-62, -28, 124, 84, '#a8714a', 10),
                box(-10, 0, 20, 18, colour.sun, 4),
              )
            : '',
      })
    );
  },
};

const boatTrip: Film = {
  tune: 'harbour',
  noises: (says) => [
    ['tick', says[0] + 2.4],
    ['tick', says[0] + 3.3],
    ['bad', says[1] + 1],
    ['bad', says[1] + 2],
    ['whoosh', says[1] + 2.8],
  ],
  picture(t, says) {
    const sails = glide(t, says[1] + 2.6, 7);
    const field = (i: number, name: string, needed: boolean, second: number) => {
      // Squaring makes the fall start slowly and speed up. Half of the 0.9 seconds in, fall is
      // 0.25: the row is 155 lower, turned by 6 degrees and still 75 percent visible. Needed rows
      // stay at 0. The i * 0.12 lets the rows drop one after the other.
      const fall = needed ? 0 : clamp((t - says[1] - 2.5 - i * 0.12) / 0.9) ** 2;
      // The outer group moves and fades, and the inner one places and turns, so a row tilts about
      // its own middle. A row that is not needed turns red at second, together with its cross.
      return at(
        { x: 0, y: fall * 620, opacity: 1 - fall },
        at(
          { x: 370, y: 214 + i * 84, turn: fall * 24 },
          box(-230, -32, 460, 66, needed || t < second ? colour.canvas : colour.badSoft, 12),
          words(name, -206, 12, { size: 32, weight: 600 }),
          needed ? tick(t, second, 196, 1, 22) : cross(t, second, 196, 1, 22),
        ),
      );
    };
    // The 'Less to lose.' plate covers the places of rows 2 and 3. The last of them has fallen at
    // says[1] + 2.5 + 0.36 + 0.9 = 3.76, so says[2] has to come late enough to leave that space
    // empty.
    return (
      backdrop(colour.sky) +
      disc(1100, 120, 54, '#fbe7b5') +
      box(0, 400, 1280, 320, colour.sea) +
      at(
        { x: mix(960, 1120, sails), y: 420 + wave(t, 3) * 5, turn: wave(t, 4) * 1.5, scale: 1.15 },
        shape('M-190 0 H190 L140 74 H-150 Z', colour.white),
        box(-178, 14, 350, 12, colour.coral),
        box(-6, -270, 12, 272, '#a87b4f', 4),
        shape('M14 -262 L150 -24 H14 Z', colour.coral),
        shape('M-14 -230 L-120 -24 H-14 Z', colour.sand),
        visitor(-100, -20, 24, 2),
        visitor(-50, -22, 24, 6),
        visitor(60, -22, 24, 9),
        visitor(112, -20, 24, 3),
      ) +
      stroke(`M700 ${540 + wave(t, 3) * 4} q30 -14 60 0 t60 0 t60 0 t60 0 t60 0 t60 0`, colour.foam, 6) +
      sheet(100, 60, 540, 500, 26) +
      words('Boat trip', 140, 134, { size: 44, weight: 750 }) +
      field(0, 'Name', true, says[0] + 2.4) +
      field(1, 'Phone', true, says[0] + 3.3) +
      field(2, 'Date of birth', false, says[1] + 1) +
      field(3, 'Religion', false, says[1] + 2) +
      (t > says[2] ? plate(t, says[2] + 0.2, 140, 386, 460, ['Less to lose.'], 48) : '')
    );
  },
};

export const sharing = {
  '010101-85': twoMartins,
  '010101-90': onePriceList,
  '010101-95': byName,
  '010101-100': hiddenGuests,
  '010101-101': lateFile,
  '010101-101-b': boatTrip,
};
