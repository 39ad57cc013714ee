/*
 * Draws three short films about habits: a pause before sending, clearing out old files, and a
 * farewell. Each picture is worked out from the second alone, with no state kept between frames,
 * and its scenes hang on says, the starts of the spoken lines. Shares from 0 to 1 drive several
 * things at once, so fades and slides stay in step. Parts that come later in the text cover
 * earlier ones.
 */
import {
  along,
  at,
  box,
  clamp,
  colour,
  disc,
  glide,
  mix,
  oval,
  pop,
  sheet,
  stroke,
  wave,
  words,
} from '../draw.ts';
import type { Film } from '../film.ts';
import { gull, lena, maya, noor, person, sam, tom } from '../people.ts';
import {
  backdrop,
  bubble,
  button,
  clock,
  lighthouse,
  padlock,
  paper,
  plate,
  pointer,
  room,
  tick,
  visitor,
} from '../things.ts';

const threeSeconds: Film = {
  tune: 'bright',
  noises: (says) => [
    ['tick', says[1] + 1.4],
    ['tick', says[1] + 2.4],
    ['tick', says[1] + 3.4],
    ['good', says[2] + 2],
  ],
  picture(t, says) {
    const start = says[1] + 1.4;
    const gone = clamp((t - start) / 3);
    // Counts 3, 2, 1: 1.2 seconds in gives 3 - 1 = 2. The inner maximum holds 3 until the start;
    // the outer one keeps 0 away, though Go replaces the number once the three seconds are over.
    const left = Math.max(1, 3 - Math.floor(Math.max(0, t - start)));
    const ask = glide(t, says[2] - 0.1, 0.7);
    // Moves onto Send, rests there because two stops share a place, then draws back before the
    // countdown without a click. The seconds must rise from stop to stop, as along looks for the
    // first one still ahead.
    const mouse = along(
      t,
      [0.6, 1240, 600],
      [says[1] - 0.2, 1010, 425],
      [says[1] + 0.9, 1010, 425],
      [start, 1060, 500],
    );
    // Length of the ring. The dash is cut to the time left, 942.5 at first and 471.2 halfway, and
    // the gap of 2000 is longer than the ring, so no second dash shows. At the end the circle is
    // left out, because its round caps could still paint a dot.
    const around = 2 * Math.PI * 150;
    return (
      room(colour.mist) +
      person(maya, t, {
        x: mix(220, 300, ask),
        y: 625,
        scale: 1.26,
        mood: ask ? 'happy' : 'calm',
        look: 0.7,
        talking: ask > 0.5 && t < says[2] + 2.2,
        right: ask ? [84, -236] : [70, -210],
      }) +
      at(
        { x: -200 * ask, opacity: 1 - ask },
        disc(640, 290, 150, colour.white),
        disc(640, 290, 150, 'none', `stroke="${colour.sky}" stroke-width="30"`),
        gone === 1
          ? ''
          : `<circle cx="640" cy="290" r="150" fill="none" stroke="${colour.teal}" stroke-width="30" stroke-linecap="round" transform="rotate(-90 640 290)" stroke-dasharray="${(around * (1 - gone)).toFixed(1)} 2000"/>`,
        words(gone === 1 ? 'Go' : String(left), 640, 336, {
          size: 130,
          anchor: 'middle',
          weight: 800,
          fill: colour.teal,
        }),
        ...['Did I expect this?', 'Who will see it?'].map((text, i) =>
          pop(
            t,
            says[1] + 2 + i * 1.3,
            1010,
            200 + i * 130,
            box(-190, -46, 380, 92, colour.white, 46),
            words(text, 0, 12, { size: 35, anchor: 'middle' }),
          ),
        ),
        t < start + 0.3
          ? at(
              { opacity: 1 - glide(t, start, 0.3) },
              button(900, 380, 220, 'Send', 0, colour.sea, 76),
              pointer(mouse.x, mouse.y, 0, 1.5),
            )
          : '',
      ) +
      at(
        { x: 400 * (1 - ask), opacity: ask },
        person(tom, t, {
          x: 920,
          y: 625,
          scale: 1.26,
          mood: 'happy',
          look: -0.7,
          left: t > says[2] + 2 ? [-84, -260] : undefined,
        }),
        pop(
          t,
          says[2] + 0.6,
          560,
          130,
          bubble(-190, -66, 380, 118, -140, 112),
          words('Is this odd?', 0, 8, { size: 44, anchor: 'middle', weight: 750 }),
        ),
        t > says[2] + 2
          ? pop(
              t,
              says[2] + 2,
              1090,
              110,
              bubble(-120, -56, 240, 104, -100, 110),
              words('Yes!', 0, 10, { size: 46, anchor: 'middle', weight: 750 }),
            )
          : '',
      )
    );
  },
};

const fridayTidying: Film = {
  tune: 'harbour',
  noises: (says) => [
    ['whoosh', says[1] + 0.8],
    ['whoosh', says[1] + 1.8],
    ['good', says[2] + 2.6],
  ],
  picture(t, says) {
    // Name, note and the second at which the file flies off. A 0 means that it stays, and the same
    // test picks the red or green of the note.
    const files: [string, string, number][] = [
      ['Summer party, guests', '3 years old', says[1] + 0.7],
      ['Raffle, phone numbers', '2 years old', says[1] + 1.7],
      ['Contracts', 'needed', 0],
      ['Customers', 'needed', 0],
    ];
    const gone = files.map(([, , second]) => (second ? glide(t, second, 0.8) : 0));
    // Open only while a file is on its way. The first has landed at says[1] + 1.5 and the second
    // leaves at says[1] + 1.7, so the lid shuts in between.
    const lid = gone.some((share) => share > 0.05 && share < 0.95);
    return (
      room('#f2e7d5', '#dcc9a8') +
      clock(96, 100, 56, 3.5) +
      person(lena, t, {
        x: 262,
        y: 625,
        scale: 1.26,
        mood: t > says[1] ? 'happy' : 'calm',
        look: 0.7,
        right: [92, -250],
      }) +
      sheet(430, 50, 470, 500, 24) +
      words('Files', 466, 112, { size: 38, weight: 750 }) +
      files
        .map(([name, age, second], i) => {
          // How many rows above have cleared. Each counts from 0 to 1 over the last 40 percent of
          // its flight, so the rows below close up only when the file is well away. Contracts
          // moves from 200 to 100 and then to 0.
          const up = gone.slice(0, i).reduce((sum, share) => sum + glide(share, 0.6, 0.4), 0);
          const share = gone[i];
          return at(
            {
              x: mix(0, 560, share),
              y: i * 100 - up * 100 + Math.sin(share * Math.PI) * -120 + share * 190,
              scale: 1,
              opacity: share > 0.96 ? 0 : clamp((t - 0.6 - i * 0.35) * 3),
            },
            at(
              { x: 466, y: 146, scale: mix(1, 0.4, share) },
              box(0, 0, 400, 86, second && t > says[0] + 2.6 ? colour.badSoft : colour.canvas, 12),
              paper({ x: 40, y: 44, scale: 0.42 }),
              words(name, 78, 38, { size: 27 }),
              words(age, 78, 68, { size: 22, weight: 500, fill: second ? colour.bad : colour.good }),
            ),
          );
        })
        .join('') +
      // The bin
      at(
        { x: 1080, y: 560 },
        box(-82, -180, 164, 180, colour.sea, 14),
        ...[-44, 0, 44].map((x) => stroke(`M${x} -150 V-30`, colour.teal, 9)),
        at(
          { x: -92, y: -186, turn: lid ? -28 : 0 },
          box(0, -22, 184, 24, colour.teal, 10),
          box(70, -38, 44, 20, colour.teal, 8),
        ),
      ) +
      tick(t, says[2] + 2.6, 1080, 300, 54)
    );
  },
};

const goodbye: Film = {
  tune: 'harbour',
  // Each tick comes a little after its card, whose shares are 0.02, 0.24, 0.5 and 0.72. If the
  // second line starts 8 seconds after the first, the delay is 0.06 × 8 = 0.48.
  noises: (says) => [0.08, 0.3, 0.56, 0.78].map((share) => ['tick', mix(says[0], says[1], share)]),
  picture(t, says) {
    // Lifts the cards by 60 while they fade. Their background is 780 high, 60 more than the
    // picture, so its lower edge never shows.
    const scene = glide(t, says[1] - 0.2, 0.9);
    // Each picture is drawn around the origin and then moved onto the disc of its card. The tick
    // gets the fixed time 9 with start 0, so it doesn't follow the film's clock.
    const habits: [string, string][] = [
      ['Lock your screen', padlock(1, { y: 12, scale: 0.8 })],
      [
        'Look twice',
        disc(-8, -8, 34, 'none', `stroke="${colour.teal}" stroke-width="11"`) +
          stroke('M18 18 L46 46', colour.teal, 14),
      ],
      ['Share by name', visitor(-30, 0, 34, 2) + visitor(30, 0, 34, 5)],
      [
        'Report at once',
        at(
          { scale: 0.26, turn: -8 },
          box(-104, -206, 208, 412, '#1c2b33', 40),
          box(-84, -176, 168, 352, colour.foam, 20),
          tick(9, 0, 0, 0, 60),
        ),
      ],
    ];
    return (
      backdrop(colour.sky) +
      disc(1090, 150, 62, '#fbe7b5') +
      oval(260 + t * 5, 110, 110, 22, colour.white, 'opacity=".8"') +
      box(0, 380, 1280, 340, colour.sea) +
      stroke(
        `M${80 + wave(t, 4) * 10} 420 h90 M${620 - wave(t, 4) * 10} 410 h120 M980 430 h80`,
        colour.foam,
        5,
      ) +
      lighthouse({ x: 110, y: 480, scale: 0.9 }, t) +
      box(0, 480, 1280, 240, '#c99a6b') +
      Array.from({ length: 14 }, (_, i) => box(i * 96 + 20, 480, 4, 240, '#a87b4f')).join('') +
      [sam, lena, noor, maya, tom]
        .map((who, i) =>
          person(who, t, {
            x: 340 + i * 150,
            y: 620,
            scale: 1.02,
            mood: 'happy',
            look: t > says[2] ? 0 : 0.4,
            left: i === 0 && t > says[2] - 0.3 ? [-82 + wave(t, 0.8) * 14, -360] : undefined,
            right: i === 4 && t > says[2] - 0.3 ? [82 + wave(t, 0.8, 0.3) * 14, -360] : undefined,
          }),
        )
        .join('') +
      gull(
        t,
        { ...along(t, [says[1] + 0.1, 900, 260], [says[2] + 1.5, 1420, 40]), scale: 1.1 },
        { flies: true },
      ) +
      at(
        { opacity: 1 - scene, y: -60 * scene },
        box(0, 0, 1280, 780, colour.mist),
        ...habits.map(([name, picture], i) => {
          // Cards are spread by share of the first line, not by fixed seconds, so they keep pace
          // when the speech gets longer. The third comes halfway and stands at 350, 410.
          const second = mix(says[0], says[1], [0.02, 0.24, 0.5, 0.72][i]);
          return pop(
            t,
            second,
            350 + (i % 2) * 580,
            170 + Math.floor(i / 2) * 240,
            sheet(-265, -98, 530, 196, 30),
            disc(-165, 0, 72, colour.mist),
            at({ x: -165 }, picture),
            words(name, -70, 13, { size: 38, weight: 750 }),
          );
        }),
      ) +
      (t > says[2] ? plate(t, says[2] + 0.1, 400, 40, 480, ['Thank you.'], 64) : '')
    );
  },
};

export const habits = { '010101-135': threeSeconds, '010101-140': fridayTidying, '010101-145': goodbye };
