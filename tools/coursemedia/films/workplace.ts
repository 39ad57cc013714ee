/*
 * Draws three animated scenes as functions of time. Each picture builds a whole frame as one
 * string from t and the sentence times in says, and keeps no state between frames. It first turns
 * these times into progress values, then uses them for positions, opacities and clips. Pieces are
 * joined from back to front, so a later one covers an earlier one. The times in noises repeat
 * offsets used in picture, so both have to be moved together.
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
  sheet,
  spring,
  wave,
  words,
} from '../draw.ts';
import type { Film } from '../film.ts';
import { gull, lena, maya, noor, person, sam, stranger } from '../people.ts';
import {
  backdrop,
  badge,
  clock,
  cross,
  desk,
  headline,
  key,
  mug,
  padlock,
  paper,
  plant,
  room,
  skyWindow,
} from '../things.ts';

/**
 * The darker base stays put while the white face sinks: at press 1 it is 8 lower, and 2 of the
 * base's 10 units still show beneath it.
 */
const keycap = (x: number, y: number, w: number, text: string, press: number) =>
  box(x, y + 10, w, 92, '#b7c4ca', 16) +
  at(
    { y: press * 8 },
    box(x, y, w, 92, colour.white, 16),
    words(text, x + w / 2, y + 58, { size: 34, anchor: 'middle' }),
  );

const lockTheScreen: Film = {
  tune: 'harbour',
  // The click at 2.3 falls within the press of the second key, which runs from 2.25 to 2.4, when
  // the screen begins to lock.
  noises: (says) => [
    ['whoosh', says[1] + 0.3],
    ['click', says[2] + 2.3],
    ['good', says[2] + 2.6],
  ],
  picture(t, says) {
    // The walking step is passed on only while this lies strictly between 0 and 1; otherwise it is
    // undefined and the legs stand still.
    const gone = glide(t, says[0] + 0.9, 1.7);
    const lockedAt = says[2] + 2.4;
    const locked = glide(t, lockedAt, 0.3);
    // Coming minus leaving: 1 means beside the mug, and back at 0 the gull is where it started.
    // The leaving starts 0.2 s after the lock, so the lock seems to drive it off.
    const visit = arrive(t, says[1] + 0.3, 1.1) - glide(t, lockedAt + 0.2, 0.9);
    // Moves and enlarges the first group. The keycaps and the headline stand outside that group,
    // so they keep their size and place on the frame.
    const near = glide(t, says[2] - 0.1, 0.9);
    // Names and sums are paired by position, so both lists need the same length. The fifth row has
    // its text at 82 + 4 * 42 = 250; a sixth would be at 292, below the 280 that the clip shows.
    const names = ['M. Lind', 'T. Berg', 'L. Novak', 'S. Okoro', 'N. Aziz'];
    const list =
      box(0, 0, 460, 280, colour.white) +
      box(0, 0, 460, 44, colour.sea) +
      words('Salaries', 20, 31, { size: 24, fill: colour.white }) +
      names
        .map(
          (name, i) =>
            words(name, 20, 82 + i * 42, { size: 22, weight: 500 }) +
            words(['41,200', '38,900', '52,100', '44,700', '47,300'][i], 436, 82 + i * 42, {
              size: 22,
              weight: 700,
              anchor: 'end',
              fill: colour.clay,
            }) +
            box(20, 94 + i * 42, 420, 2, colour.line),
        )
        .join('');
    // As large as the list and drawn after it, so at full opacity nothing of the list shows
    // through.
    const lock = at(
      { opacity: locked },
      box(0, 0, 460, 280, colour.night),
      padlock(spring(t, lockedAt + 0.1, 0.4), { x: 230, y: 160, scale: 0.95 }),
    );
    return (
      at(
        { x: mix(0, -330, near), y: mix(0, -120, near), scale: mix(1, 1.42, near) },
        backdrop(colour.mist),
        box(-200, 560, 1900, 400, '#d3dfe2'),
        skyWindow(150, 90, 230, 250, t, 'window15'),
        plant({ x: 1130, y: 560, scale: 1.3 }, t),
        at(
          { x: 1000 + gone * 460, y: 626 },
          person(sam, t, {
            step: gone > 0 && gone < 1 ? (t - says[0]) * 2.1 : undefined,
            mood: 'happy',
            look: gone ? 1 : -0.6,
            right: [64, -196],
            left: [-54, -160],
            scale: 1.05,
          }),
        ),
        desk(380, 470, 540),
        box(610, 430, 60, 42, '#8fa0a8') + box(560, 462, 160, 10, '#7c8d95', 5),
        box(402, 134, 476, 298, '#22313a', 16),
        inside('screen15', box(410, 142, 460, 280, '#000', 8), at({ x: 410, y: 142 }, list, lock)),
        mug({ x: 850, y: 470, scale: 0.8 }, t, colour.sun),
        gull(
          t,
          { x: mix(60, 372, visit), y: mix(40, 470, visit), scale: 1.15 },
          { flies: visit < 0.97, looks: visit > 0.9 ? -14 + 6 * wave(t, 0.9) : 0 },
        ),
      ) +
      at(
        { opacity: near },
        at(
          { y: (1 - arrive(t, says[2] + 0.5)) * 260 },
          sheet(800, 330, 330, 160, 22, '#e6ecee'),
          keycap(826, 358, 118, '⊞', clamp(glide(t, lockedAt - 0.5, 0.2) - glide(t, lockedAt + 0.3, 0.2))),
          words('+', 968, 418, { size: 40, anchor: 'middle', fill: colour.soft }),
          keycap(992, 358, 112, 'L', clamp(glide(t, lockedAt - 0.15, 0.15) - glide(t, lockedAt + 0.3, 0.2))),
        ),
      ) +
      at({ opacity: glide(t, says[3] - 0.2, 0.3) }, box(780, 90, 400, 190, colour.teal, 26)) +
      headline(t, says[3], ['One second.', 'Every time.'], 812, 172, { fill: colour.white, size: 54 })
    );
  },
};

const emptyDesk: Film = {
  tune: 'night',
  noises: (says) => [
    ['whoosh', says[1] + 0.5],
    ['click', says[1] + 1.3],
    ['pop', says[1] + 2.6],
    ['tick', says[1] + 4.2],
  ],
  picture(t, says) {
    // Open from 0.5 to 1.2 s, while the contract slides from 0.5 to 1.3. The clip around the paper
    // ends at 478 + drawer * 40, just where the drawer front begins, so the paper disappears
    // behind that edge.
    const drawer = glide(t, says[1] + 0.1, 0.4) - glide(t, says[1] + 1.2, 0.4);
    const contract = glide(t, says[1] + 0.5, 0.8);
    // The key is drawn in two turns: lying on the desk until 1.7, then on this path until 2.6,
    // when the pop sounds. After that it is no longer drawn.
    const pocket = along(t, [says[1] + 1.7, 640, 440], [says[1] + 2.6, 1090, 420]);
    // The note rises to y 250, where it spans 198 to 302, then sinks by 160 to span 358 to 462.
    // The clip ends at 334, within the slot of the shredder, so the note vanishes there bit by
    // bit.
    const shred = glide(t, says[1] + 3.2, 0.6);
    // Starts when shred ends. At 0 the strips are 8 long and hidden behind the housing, which is
    // drawn after them; at 1 they are 62, 67 or 72 long.
    const strips = glide(t, says[1] + 3.8, 0.9);
    const strut = glide(t, says[2] + 0.1, 2.4);
    const note = at(
      {},
      box(-56, -52, 112, 104, '#ffe08a', 4),
      words('my login', 0, -16, { size: 20, weight: 500, anchor: 'middle' }),
      words('harbour26', 0, 18, { size: 19, anchor: 'middle', mono: true }),
    );
    // Runs over the first 8 seconds, whatever is being said. The sun ends at y 280 with radius 34,
    // and the dark ground from 250 down leaves just 4 units of it visible.
    const evening = glide(t, 0, 8);
    return (
      room('#c9d5dc', '#b4c2c9') +
      box(78, 58, 344, 284, colour.white, 14) +
      inside(
        'evening',
        box(90, 70, 320, 260, '#000', 6),
        box(
          90,
          70,
          320,
          260,
          `color-mix(in srgb, ${colour.plum} ${Math.round(evening * 100)}%, ${colour.coral})`,
        ),
        disc(320, mix(190, 280, evening), 34, colour.sun),
        box(90, 250, 320, 100, colour.night),
      ) +
      clock(560, 150, 62, 5) +
      person(maya, t, {
        x: 1090,
        y: 640,
        scale: 1.15,
        mood: t > says[1] ? 'happy' : 'calm',
        look: -0.7,
        left: t > says[1] + 0.3 && t < says[1] + 2.4 ? [-104, -230] : undefined,
        opacity: 1 - glide(t, says[2] - 0.2, 0.6),
      }) +
      (t > says[1] + 1.7 && t < says[1] + 2.6 ? key({ ...pocket, scale: 0.9 }) : '') +
      desk(180, 460, 800) +
      box(240, 478, 260, 86, '#b98a5c', 6) +
      inside(
        'drawer',
        box(200, 300, 340, 178 + drawer * 40, '#000'),
        paper({ x: 370, y: mix(396, 560, contract), scale: 0.92 }, 6),
      ) +
      at(
        { y: drawer * 40 },
        box(240, 478, 260, 86, '#c99a6b', 6, 'stroke="#a87b4f" stroke-width="3"'),
        box(340, 512, 60, 12, '#a87b4f', 6),
      ) +
      (t < says[1] + 1.7 ? key({ x: 600, y: 440, scale: 1.1 }) : '') +
      inside(
        'shredding',
        box(700, 0, 300, 334, '#000'),
        at({ x: 850, y: mix(398, 250, arrive(t, says[1] + 2.7, 0.5)) + shred * 160 }, note),
      ) +
      (t < says[1] + 2.7 ? at({ x: 850, y: 408 }, note) : '') +
      at(
        { x: 850, y: 460, scale: arrive(t, says[1] + 2.5, 0.4) },
        ...Array.from({ length: 8 }, (_, i) =>
          box(-52 + i * 14, -70, 9, 8 + (54 + (i % 3) * 5) * strips, '#ffe08a'),
        ),
        box(-92, -60, 10, 60, '#33424a') + box(82, -60, 10, 60, '#33424a'),
        box(-96, -134, 192, 74, '#4a5c66', 14),
        box(-70, -128, 140, 9, colour.ink, 4),
        disc(72, -90, 7, shred > 0 && strips < 1 ? colour.sun : colour.good),
      ) +
      gull(
        t,
        { x: mix(-160, 560, strut), y: 462 - Math.abs(wave(t, 0.5)) * 5 * (strut < 1 ? 1 : 0), scale: 1.35 },
        { looks: strut > 0.98 ? 16 * wave(t, 1.4) : 6 },
      )
    );
  },
};

const staffDoor: Film = {
  tune: 'curious',
  noises: (says) => [
    ['tick', says[0] + 1.4],
    ['bad', says[1] + 1.6],
    ['good', says[2] + 3.2],
  ],
  picture(t, says) {
    // Shifts the whole 2600 wide scene by 1180 to the left while the two walkers move 1000 and 970
    // to the right within it, so on the frame they drift back a little.
    const toReception = glide(t, says[2] - 0.1, 2.6);
    const arrived = toReception > 0.98;
    // Counts steps during a stretch of time and gives undefined outside it, which lets ?? try the
    // next stretch. Two seconds in, at pace 2.2, it gives 4.4.
    const walk = (from: number, length: number, pace: number) =>
      t > from && t < from + length ? (t - from) * pace : undefined;
    const come = glide(t, 0, 1.8);
    // The door leaf narrows to 0.3 of its width, from 218 to about 65, with its left edge fixed as
    // the hinge. Above 0.1 the light beside it changes colour.
    const open = arrive(t, says[0] + 1.4, 0.7) - glide(t, says[2] - 0.5, 0.5);
    // Drawn after its bearer, at 620 - 1.15 * 212, the height of the hands once scaled. A change
    // to his scale or hands has to be made there too.
    const parcel = at({ x: 0, y: -18 }, box(-46, -44, 92, 70, '#d8a869', 6), box(-8, -44, 16, 70, '#c18f50'));
    // Both lengths match the moves they belong to, 1.8 for come and 2.6 for toReception; otherwise
    // the feet would stride on the spot or slide.
    const step = walk(0, 1.8, 2.2) ?? walk(says[2] - 0.1, 2.6, 2.2);
    return at(
      { x: mix(0, -1180, toReception) },
      box(0, 0, 2600, 720, colour.mist) + box(0, 560, 2600, 160, '#d3dfe2'),
      // The staff door
      box(160, 130, 250, 430, '#9fb2ba', 10),
      box(176, 146, 218, 414, colour.night, 4),
      `<g transform="translate(176 0) scale(${mix(1, 0.3, open).toFixed(3)} 1)">${box(0, 146, 218, 414, colour.sea, 4)}${box(160, 340, 34, 12, colour.white, 6)}</g>`,
      words('Staff only', 285, 110, { size: 30, anchor: 'middle', fill: colour.teal }),
      box(436, 320, 50, 78, '#33424a', 8),
      disc(461, 344, 9, open > 0.1 ? colour.good : colour.bad),
      cross(t, says[1] + 1.6, 285, 330, 62),
      plant({ x: 1000, y: 570, scale: 1.25 }, t),
      // Reception
      words('Reception', 2110, 170, { size: 48, anchor: 'middle', weight: 750, fill: colour.teal }),
      person(noor, t, {
        x: 2120,
        y: 620,
        scale: 1.1,
        mood: 'happy',
        look: -0.6,
        bust: true,
        right: [50, -176],
      }),
      box(1950, 420, 340, 200, colour.teal, 14),
      box(1930, 404, 380, 26, colour.white, 8),
      arrived ? pop(t, says[2] + 3.2, 2010, 372, badge({ scale: 1.7 }, colour.good)) : '',
      person(lena, t, {
        x: mix(760, 560, come) + toReception * 1000,
        y: 620,
        scale: 1.15,
        step,
        mood: t > says[2] ? 'happy' : 'calm',
        look: t < says[0] + 2 ? -0.7 : 0.8,
        left: t > says[0] + 1 && t < says[1] ? [-70, -246] : undefined,
        holds: '',
      }),
      at({ x: mix(760, 560, come) + toReception * 1000, y: 330 }, badge({ scale: 0.8 })),
      person(stranger, t, {
        x: mix(1240, 800, come) + toReception * 970,
        y: 620,
        scale: 1.15,
        step,
        mood: 'happy',
        look: t > says[2] ? 0.5 : -0.7,
        left: [-34, -212],
        right: [34, -212],
      }),
      at({ x: mix(1240, 800, come) + toReception * 970, y: 620 - 1.15 * 212 }, parcel),
    );
  },
};

/**
 * The make script uses such an id unchanged to find the film and to name its video and subtitles.
 */
export const workplace = { '010101-15': lockTheScreen, '010101-20': emptyDesk, '010101-25': staffDoor };
