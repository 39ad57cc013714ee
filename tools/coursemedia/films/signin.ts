/*
 * Builds three short animated scenes about signing in, each as a film with a tune, a list of timed
 * noises and a picture function. The picture function returns one string of drawing for the moment
 * t, joined from smaller pieces, so a piece added later is painted over the earlier ones. Nothing
 * is remembered between calls: positions, moods and captions are worked out afresh from t and the
 * times in says. Noises and picture calculate their times separately, so a change of timing in one
 * has to be repeated in the other.
 */
import {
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
import { person, stranger, tom } from '../people.ts';
import { button, cross, key, padlock, phone, plate, room, tick } from '../things.ts';

/**
 * Drawn around its own origin so that the caller can place and scale it. The flame's tip is
 * written twice, as the start and the end of the path; both must use the same wave, or the outline
 * gains a stray edge when it closes.
 */
const lantern = (t: number) =>
  stroke('M-26 -58 Q0 -104 26 -58', colour.ink, 7) +
  box(-38, -62, 76, 14, colour.ink, 5) +
  box(-30, -48, 60, 78, '#ffe9a8', 8) +
  shape(`M0 ${-34 + wave(t, 0.7) * 3} Q20 4 0 18 Q-20 4 0 ${-34 + wave(t, 0.7) * 3} Z`, colour.sun) +
  box(-38, 30, 76, 14, colour.ink, 5);
const bicycle = () =>
  disc(-44, 18, 32, 'none', `stroke="${colour.ink}" stroke-width="7"`) +
  disc(44, 18, 32, 'none', `stroke="${colour.ink}" stroke-width="7"`) +
  stroke('M-44 18 L-16 -30 H28 L0 18 Z M-16 -30 L0 18 M-20 -42 H-6 M44 18 L26 -46 H44', colour.coral, 8);
const soup = (t: number) =>
  stroke(`M-20 -30 q${8 * wave(t, 2)} -14 0 -28 M14 -30 q${8 * wave(t, 2, 0.4)} -14 0 -28`, colour.faint, 5) +
  oval(0, -10, 58, 12, colour.sun) +
  shape('M-60 -10 H60 Q56 44 24 46 H-24 Q-56 44 -60 -10 Z', colour.sea);

/**
 * Two scenes share one picture: a typed password that gets guessed, then a longer one built from
 * four drawings. The second half depends on four lists staying in the same order: the shares,
 * moments, pictures and names.
 */
const fourWords: Film = {
  tune: 'curious',
  // These four shares are repeated for the moments in picture, so that a pop sounds as a drawing
  // appears. With says[1] at 10 and says[2] at 20, the first falls at 13.6 and the last at 18.4.
  // The return type on the arrow keeps the pairs as tuples; without it they would widen to arrays
  // of strings or numbers.
  noises: (says) => [
    ['bad', says[0] + 3.2],
    ...[0.36, 0.54, 0.7, 0.84].map((share): ['pop', number] => ['pop', mix(says[1], says[2], share)]),
    ['good', says[2] + 0.8],
  ],
  picture(t, says) {
    // One value moves both scenes, so they cannot drift apart. At 0 the second scene sits 760
    // down, below the 720-high picture; at 0.5 the offsets are -260 and 380; at 1 the first has
    // gone up by 520 and the second is in place.
    const next = glide(t, says[1] - 0.2, 0.7);
    const broken = says[0] + 3.1;
    // The seed changes 14 times per unit of t, so the guess holds still for a few frames instead
    // of flickering on each one. Times 2.0 and 2.05 both give seed 28, while 2.08 gives 29.
    const guesses = chance(Math.floor(t * 14));
    const field = (y: number, text: string, edge: string) =>
      sheet(190, y, 900, 110, 20) +
      box(190, y, 900, 110, 'none', 20, `stroke="${edge}" stroke-width="5"`) +
      words(text, 640, y + 72, { size: 50, anchor: 'middle', mono: true });
    // The 33 is the length of the character string and must change with it. A draw of 0.5 gives
    // index 16, the letter g. With a shorter string some indexes would find nothing, and join
    // would silently make the guess shorter than 12.
    const guess = Array.from(
      { length: 12 },
      () => '0123456789abcdefghkmpqrstuvwxyz!?'[Math.floor(guesses() * 33)],
    ).join('');
    const moments = [0.36, 0.54, 0.7, 0.84].map((share) => mix(says[1], says[2], share));
    const pictures = [
      lantern(t),
      bicycle(),
      soup(t),
      words('11', 0, 30, { size: 92, weight: 800, anchor: 'middle', fill: colour.plum }),
    ];
    const names = ['lantern', 'bicycle', 'soup', 'eleven'];
    // Since the moments ascend, the number already passed is also the number of leading names to
    // show. Between the second and third moments it is 2, giving "lantern-bicycle" and a bar
    // heading for 450 of its 900 width. The 4 in the bar's sum and colour test is the length of
    // these lists.
    const there = moments.filter((moment) => t > moment).length;
    return (
      room(colour.mist) +
      at(
        { y: -520 * next },
        field(130, typed('Harbour2026!', (t - 0.5) / 1), t > broken ? colour.bad : colour.line),
        t > says[0] + 1.4
          ? at(
              {},
              box(340, 290, 600, 210, colour.night, 18),
              words('guessing …', 372, 338, { size: 24, mono: true, fill: colour.foam }),
              words(t > broken ? 'Harbour2026!' : guess, 640, 422, {
                size: 52,
                mono: true,
                anchor: 'middle',
                fill: t > broken ? colour.sun : colour.white,
              }),
              t > broken
                ? words('found', 640, 474, { size: 26, mono: true, anchor: 'middle', fill: colour.coral })
                : '',
            )
          : '',
        cross(t, broken, 1090, 130, 40),
      ) +
      at(
        { y: 760 * (1 - next) },
        ...pictures.map((_, i) =>
          at(
            { x: 265 + i * 250, y: 190 },
            box(
              -108,
              -118,
              216,
              216,
              'none',
              26,
              `stroke="${colour.foam}" stroke-width="4" stroke-dasharray="12 10"`,
            ),
          ),
        ),
        ...pictures.map((picture, i) =>
          pop(
            t,
            moments[i],
            265 + i * 250,
            190,
            sheet(-108, -118, 216, 216, 26),
            at({ y: -4, scale: 1.15 }, picture),
          ),
        ),
        field(340, names.slice(0, there).join('-'), t > says[2] + 0.7 ? colour.good : colour.line),
        tick(t, says[2] + 0.8, 1090, 340, 40),
        box(190, 486, 900, 22, colour.white, 11),
        box(
          190,
          486,
          900 * clamp((there / 4) * arrive(t, moments[0], 2)),
          22,
          there === 4 ? colour.good : colour.sun,
          11,
        ),
      )
    );
  },
};

/**
 * Loose keys fly into a safe, its door shuts, and one key is left in the person's hand. The keys
 * are painted after the safe's body but before its door, so the closing door covers them.
 */
const manager: Film = {
  tune: 'bright',
  noises: (says) => [
    ['whoosh', says[1] + 0.9],
    ['click', says[1] + 2.4],
    ['good', says[2] + 0.8],
  ],
  picture(t, says) {
    // The generator is made anew for each frame with a fixed seed, so a key gets the same place
    // and angle each time. A seed that varied with t would make the keys jump about.
    const random = chance(4);
    const paints = [colour.sun, colour.coral, colour.leaf, colour.plum, colour.blue, colour.sea];
    // Opening minus closing: the value rises from 0 to 1, stays there, then falls back once the
    // second glide starts at 2.3. It narrows the door from full width to 0.12. The door is drawn
    // from x 0 inside a group at 836, the left edge of the safe's opening, so it folds towards
    // that edge as if hinged there.
    const door = glide(t, says[1] + 0.2, 0.6) - glide(t, says[1] + 2.3, 0.5);
    const open = t > says[1] + 0.3 && t < says[1] + 2.6;
    const keys = Array.from({ length: 40 }, (_, i) => {
      // The three draws come before the early return on purpose. If a key that had arrived skipped
      // them, the keys after it would take over its numbers and leap to new places.
      const [x, y, turn] = [90 + random() * 660, 40 + random() * 400, random() * 360];
      // Keys set off 0.03 apart, so the last of the 40 starts 1.17 after the first. The same value
      // shrinks them and steers them to the safe's centre; above 0.99 they are no longer drawn.
      const into = glide(t, says[1] + 0.7 + i * 0.03, 0.7);
      return into > 0.99
        ? ''
        : pop(
            t,
            0.3 + i * 0.06,
            mix(x + wave(t, 4, i / 9) * 12, 990, into),
            mix(y + wave(t, 3, i / 7) * 12, 320, into),
            key({ turn: turn + t * 10, scale: mix(0.72, 0.3, into) }, paints[i % 6]),
          );
    });
    return (
      room(colour.mist) +
      person(tom, t, {
        x: 420,
        y: 610,
        scale: 1.2,
        mood: t < says[1] + 1 ? 'worried' : 'happy',
        look: t < says[1] ? wave(t, 1.8) : 0.8,
        left: t < says[1] + 1 ? [-36, -352] : undefined,
        right: t < says[1] + 1 ? [36, -352] : t > says[2] ? [92, -300] : undefined,
        holds:
          t > says[2] + 0.3
            ? at({ scale: spring(t, says[2] + 0.3) }, key({ y: -20, turn: -60, scale: 1.3 }))
            : '',
      }) +
      at(
        { x: 990, y: 330, scale: arrive(t, says[1] - 0.1) },
        box(-190, -200, 380, 400, colour.teal, 34),
        box(-156, 196, 60, 36, colour.night, 6),
        box(96, 196, 60, 36, colour.night, 6),
        box(-154, -164, 308, 328, colour.night, 20),
        open ? disc(0, 0, 110, 'rgb(242 181 68 / .25)') : '',
      ) +
      keys.join('') +
      at(
        { x: 836, y: 330 },
        t > says[1] + 0.1
          ? `<g transform="scale(${mix(1, 0.12, door).toFixed(3)} 1)">${box(0, -164, 308, 328, colour.sea, 20)}${disc(154, 0, 66, colour.teal)}${disc(154, 0, 48, colour.foam)}${at(
              { x: 154, turn: 90 * glide(t, says[1] + 2.5, 0.7) },
              stroke('M-70 0 H70 M0 -70 V70', colour.white, 12),
            )}${disc(154, 0, 16, colour.night)}</g>`
          : '',
      ) +
      (t > says[2] + 0.2 ? plate(t, says[2] + 0.5, 60, 70, 300, ['One key', 'to keep.'], 48) : '')
    );
  },
};

/**
 * The left half shows the stranger at a sign-in form and the right half shows tom with his phone.
 * The answer on the phone changes both halves through the shared value shut.
 */
const secondStep: Film = {
  tune: 'night',
  noises: (says) => [
    ['bell', says[1]],
    ['click', says[2] + 0.5],
    ['bad', says[2] + 0.8],
    ['good', says[3] + 1.2],
    ['good', says[3] + 2.6],
  ],
  picture(t, says) {
    // The refusal falls between the click at 0.5 and the bad noise at 0.8. The No button's press
    // is timed from it too, beginning 0.2 before and letting go from 0.1 after, so moving this one
    // time moves the whole gesture except the noises.
    const refused = says[2] + 0.6;
    const shut = t > refused;
    const asks = arrive(t, says[1] - 0.1);
    const done = glide(t, says[3] - 0.2, 0.6);
    // The disc stands outside rise, so it does not share the entrance of the sheet and text; the
    // group's opacity hides it until done grows. The from times passed in match the two last good
    // noises.
    const todo = (y: number, text: string, from: number) =>
      rise(t, says[3] + 0.1, sheet(90, y, 470, 92, 18), words(text, 180, y + 58, { size: 32 })) +
      disc(136, y + 46, 24, colour.mist) +
      tick(t, from, 136, y + 46, 24);
    return (
      box(0, 0, 640, 720, colour.night) +
      box(640, 0, 640, 720, colour.mist) +
      box(0, 570, 640, 150, colour.deep) +
      box(640, 570, 640, 150, '#d3dfe2') +
      person(stranger, t, {
        x: 150,
        y: 620,
        scale: 1.15,
        mood: shut ? 'surprised' : 'sly',
        look: 0.6,
        right: [74, -214],
        opacity: 1 - done * 0.75,
      }) +
      at(
        { opacity: 1 - done },
        sheet(280, 150, 310, 300, 22),
        words('Sign in', 312, 206, { size: 32, weight: 700 }),
        box(312, 232, 246, 56, colour.canvas, 10),
        words('tom', 332, 269, { size: 24, weight: 500 }),
        box(312, 300, 246, 56, colour.canvas, 10),
        words(typed('••••••••••', (t - says[0]) / 1.6), 332, 338, { size: 28 }),
        tick(t, says[0] + 1.9, 544, 328, 17),
        t > says[1] - 0.2 && !shut
          ? words('Waiting for the phone …', 312, 404, { size: 20, weight: 500, fill: colour.soft })
          : '',
        shut
          ? box(312, 376, 246, 48, colour.badSoft, 10) +
              words('Access denied', 435, 408, { size: 24, anchor: 'middle', fill: colour.bad })
          : '',
      ) +
      person(tom, t, {
        x: 780,
        y: 620,
        scale: 1.15,
        mood: shut ? 'relieved' : t > says[1] ? 'surprised' : 'calm',
        look: 0.6,
        right: [70, -230],
        holds: '',
      }) +
      phone(
        box(0, 0, 188, 396, colour.sea) +
          at(
            { y: 70 - 40 * (1 - asks), opacity: asks },
            box(12, 0, 164, 236, colour.white, 16),
            padlock(1, { x: 94, y: 64, scale: 0.5 }),
            words('Are you trying', 94, 122, { size: 19, anchor: 'middle' }),
            words('to sign in?', 94, 146, { size: 19, anchor: 'middle' }),
            button(
              22,
              170,
              68,
              'No',
              glide(t, refused - 0.2, 0.15) - glide(t, refused + 0.1, 0.2),
              shut ? colour.teal : colour.mist,
              48,
            ),
            button(98, 170, 68, 'Yes', 0, colour.mist, 48),
          ),
        { x: 1060 + (t > says[1] && t < says[1] + 0.7 ? wave(t, 0.12) * 6 : 0), y: 316, scale: 1.2 },
      ) +
      at(
        { opacity: done },
        todo(170, 'Change the password', says[3] + 1.2),
        todo(286, 'Tell the service desk', says[3] + 2.6),
      )
    );
  },
};

export const signin = { '010101-30': fourWords, '010101-35': manager, '010101-40': secondStep };
