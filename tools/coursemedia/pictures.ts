import { at, box, colour, disc, inside, oval, shape, sheet, stroke, words } from './draw.ts';
import { gull, lena, maya, noor, person, sam, stranger, tom } from './people.ts';
import type { Pose } from './people.ts';
import {
  backdrop,
  badge,
  bubble,
  cross,
  desk,
  folder,
  key,
  laptop,
  lighthouse,
  padlock,
  paper,
  phone,
  smallPhone,
  tick,
} from './things.ts';

/** A picture of the course: its width and height, and what is on it. The ground is left clear, except on a JPEG. */
type Picture = [width: number, height: number, ...content: string[]];

// Nobody blinks and everything has arrived at this moment.
const t = 1.4;

const suitcase = (x: number, y: number) =>
  at(
    { x, y },
    stroke('M-22 -122 V-150 H22 V-122', '#33424a', 8),
    box(-52, -124, 104, 116, colour.coral, 14),
    box(-52, -96, 104, 10, '#c26b52'),
    disc(-34, -4, 8, '#33424a'),
    disc(34, -4, 8, '#33424a'),
  );

const question = (x: number, y: number, scale: number, answer?: 'no') =>
  at(
    { x, y, scale },
    sheet(-84, -52, 168, 104, 14),
    words('Are you trying', 0, -24, { size: 17, anchor: 'middle' }),
    words('to sign in?', 0, -3, { size: 17, anchor: 'middle' }),
    box(-72, 12, 66, 30, answer ? colour.teal : colour.mist, 8),
    words('No', -39, 33, { size: 16, anchor: 'middle', fill: answer ? colour.white : colour.teal }),
    box(6, 12, 66, 30, colour.mist, 8),
    words('Yes', 39, 33, { size: 16, anchor: 'middle', fill: colour.teal }),
  );

const portrait = (pose: Pose, who: Parameters<typeof person>[0], ...more: string[]): Picture => [
  420,
  600,
  person(who, t, { x: 210, y: 750, scale: 1.72, ...pose }),
  ...more,
];
const listening = { right: [50, -318], holds: smallPhone() } as const;

const thought = (...content: string[]): Picture => [
  360,
  300,
  disc(250, 252, 16, colour.white),
  disc(284, 284, 9, colour.white),
  shape(
    'M70 60 C80 10 170 0 200 30 C250 6 330 40 318 92 C360 130 330 200 270 196 C240 236 150 236 130 204 C70 220 10 180 36 130 C10 100 34 62 70 60 Z',
    colour.white,
  ),
  ...content,
];

const icon = (...content: string[]): Picture => [96, 96, ...content];
const drawing = (d: string) => stroke(d, colour.teal, 7);
const tail = (d: string): Picture => [72, 60, shape(d, colour.white)];
const verdict = (right: boolean): Picture => [
  256,
  256,
  right ? tick(9, 0, 128, 128, 120) : cross(9, 0, 128, 128, 120),
];

export const pictures: Record<string, Picture> = {
  // Maya, Tom and the password
  '010101-45/1.png': [
    760,
    820,
    oval(380, 770, 340, 26, colour.sky),
    suitcase(120, 770),
    person(maya, t, {
      x: 230,
      y: 770,
      scale: 1.5,
      mood: 'surprised',
      look: 0.8,
      right: [64, -176],
    }),
    person(tom, t, {
      x: 560,
      y: 770,
      scale: 1.5,
      mood: 'happy',
      look: -0.8,
      left: [-82, -236],
      right: [56, -150],
    }),
    bubble(430, 20, 250, 110, 530, 160),
    at({ x: 500, y: 78, scale: 0.8 }, key({})),
    words('?', 610, 98, { size: 68, anchor: 'middle', fill: colour.teal, weight: 800 }),
  ],
  '010101-45/2.png': [
    760,
    820,
    oval(380, 770, 340, 26, colour.sky),
    person(maya, t, { x: 170, y: 770, scale: 1.5, mood: 'happy', look: 0.4, left: [-60, -300] }),
    suitcase(330, 770),
    desk(400, 560, 340),
    person(tom, t, { x: 600, y: 712, scale: 1.34, mood: 'happy', bust: true, look: -0.4 }),
    laptop(
      box(0, 0, 284, 176, colour.white) + folder({ x: 96, y: 90, scale: 0.9 }) + tick(9, 0, 210, 90, 32),
      { x: 566, y: 560, scale: 0.86 },
    ),
  ],
  '010101-45/sen2_img1.png': [
    760,
    820,
    inside(
      'beach',
      box(0, 0, 760, 820, '#000', 40),
      box(0, 0, 760, 820, colour.sky),
      disc(110, 120, 62, '#fbe7b5'),
      box(0, 380, 760, 200, colour.sea),
      stroke('M60 430 h90 M240 470 h120 M520 420 h110 M620 500 h70', colour.foam, 6),
      shape('M0 560 Q380 500 760 560 V820 H0 Z', colour.sand),
      at(
        { x: 370, y: 150, turn: 8 },
        stroke('M230 250 V720', '#a87b4f', 10),
        shape('M70 340 Q230 170 390 340 Z', colour.coral),
        shape('M180 340 Q230 170 280 340 Z', colour.white),
      ),
    ),
    person(maya, t, {
      x: 240,
      y: 780,
      scale: 1.5,
      mood: 'surprised',
      look: 0.7,
      right: [80, -236],
      holds: smallPhone(true),
    }),
    question(560, 200, 1.7),
  ],
  '010101-45/sen2_img2.png': [
    760,
    820,
    phone(
      box(0, 0, 188, 396, colour.sea) +
        question(94, 90, 0.96) +
        question(94, 204, 0.96) +
        question(94, 318, 0.96),
      { x: 380, y: 410, scale: 1.85 },
    ),
  ],
  '010101-45/sen2_img3.png': [
    760,
    820,
    oval(380, 770, 340, 26, colour.sky),
    person(maya, t, { ...listening, x: 290, y: 770, scale: 1.25, mood: 'worried', look: 0.6 }),
    person(stranger, t, {
      x: 610,
      y: 770,
      scale: 1.25,
      mood: 'sly',
      look: -0.7,
      left: [-50, -318],
      keeps: smallPhone(),
    }),
    stroke('M400 470 q25 -40 50 0 t50 0', colour.foam, 8),
  ],
  '010101-45/sen2_img4.png': [
    760,
    820,
    oval(380, 770, 340, 26, colour.sky),
    person(maya, t, { ...listening, x: 290, y: 770, scale: 1.25, mood: 'relieved', look: 0.6 }),
    person(noor, t, { x: 610, y: 770, scale: 1.25, mood: 'happy', look: -0.6, headset: true }),
    stroke('M400 470 q25 -40 50 0 t50 0', colour.good, 8),
  ],
  '010101-45/thought bubble_1.png': thought(
    badge({ x: 130, y: 108, scale: 2 }, colour.faint),
    words('?', 232, 150, { size: 110, anchor: 'middle', fill: colour.warn, weight: 800 }),
  ),
  '010101-45/thought bubble_2.png': thought(
    padlock(1, { x: 130, y: 128, scale: 0.95 }),
    tick(9, 0, 240, 118, 40),
  ),
  '010101-45/shadow.png': [600, 80, oval(300, 40, 290, 30, 'rgb(13 45 58 / .12)')],

  // What have you done in the last year?
  '010101-55/h_que.png': [
    240,
    240,
    disc(120, 120, 118, colour.mist),
    paper({ x: 112, y: 124, scale: 1.1 }, 0),
    ...[0, 1, 2].flatMap((row) => [
      box(74, 106 + row * 30, 18, 18, colour.white, 4, `stroke="${colour.teal}" stroke-width="4"`),
      box(102, 111 + row * 30, 46, 8, colour.line, 4),
    ]),
    at(
      { x: 176, y: 168, turn: 35 },
      box(-9, -66, 18, 74, colour.sun, 4),
      shape('M-9 8 H9 L0 28 Z', colour.ink),
    ),
  ],

  // The call on Friday
  '010101-80/myth_80.png': [
    640,
    640,
    disc(320, 320, 270, colour.sky),
    shape(
      'M150 330 Q150 180 320 180 Q490 180 490 330 L520 500 Q520 530 490 530 H150 Q120 530 120 500 Z',
      colour.teal,
    ),
    stroke('M130 230 Q320 80 510 230', colour.night, 64),
    box(84, 196, 110, 84, colour.night, 26),
    box(446, 196, 110, 84, colour.night, 26),
    shape(
      'M176 318 Q320 262 464 318 Q476 420 388 416 Q344 410 320 384 Q296 410 252 416 Q164 420 176 318 Z',
      colour.ink,
    ),
    oval(252, 350, 36, 22, colour.white),
    oval(388, 350, 36, 22, colour.white),
    disc(262, 350, 13, colour.ink),
    disc(398, 350, 13, colour.ink),
    stroke('M268 462 Q330 500 384 446', colour.white, 12),
  ],
  '010101-80/lady-3.png': portrait({ mood: 'calm', look: 0.4, right: [60, -190] }, lena),
  '010101-80/man-2.png': portrait(
    { mood: 'happy', look: -0.5, left: [-50, -318], keeps: smallPhone() },
    stranger,
  ),
  '010101-80/lady-2.png': portrait({ ...listening, mood: 'worried', look: 0.5 }, lena),
  '010101-80/man-5.png': portrait(
    { mood: 'surprised', look: 0.5, right: [86, -214], holds: smallPhone() },
    lena,
  ),
  '010101-80/man-4.png': portrait(
    { mood: 'sly', look: -0.5, left: [-84, -250], keeps: key({ x: 0, y: -16, scale: 0.7, turn: -100 }) },
    stranger,
  ),
  '010101-80/line.png': [
    480,
    120,
    stroke('M10 60 q28 -56 57 0 t57 0 t57 0 t57 0 t57 0 t57 0 t57 0 t57 0', colour.teal, 9),
  ],
  '010101-80/tail-1.png': tail('M0 0 H60 Q44 30 10 56 Q24 26 0 0 Z'),
  '010101-80/tail-2.png': tail('M4 0 H64 Q44 34 6 58 Q26 28 4 0 Z'),
  '010101-80/tail-3.png': tail('M0 0 H56 Q42 28 12 54 Q24 24 0 0 Z'),

  // The list that went to the wrong address
  '010101-125/femal_insert.png': portrait(
    { mood: 'surprised', look: 0.4, left: [-44, -336], right: [62, -180] },
    maya,
    laptop('', { x: 225, y: 594, scale: 0.8 }),
  ),
  '010101-125/male_insert.png': portrait(
    {
      mood: 'happy',
      look: -0.6,
      left: [-70, -262],
      keeps: stroke('M0 -4 V-26', tom.skin, 12),
    },
    tom,
  ),

  // The assessment
  'assessment/quiz_bg.jpg': [
    1600,
    800,
    at(
      { scale: 1.25 },
      backdrop(colour.sky),
      disc(980, 130, 62, '#fbe7b5'),
      oval(240, 120, 130, 26, colour.white, 'opacity=".8"'),
      oval(330, 96, 90, 22, colour.white, 'opacity=".8"'),
      oval(720, 70, 110, 20, colour.white, 'opacity=".7"'),
      box(0, 330, 1280, 320, colour.foam), // Tom's pullover has the colour of the sea
      stroke('M60 380 h90 M300 420 h120 M520 372 h80 M820 410 h130 M1100 376 h90', colour.sky, 5),
      at(
        { x: 1060, y: 392 },
        shape('M-76 0 H76 L56 32 H-60 Z', colour.white),
        shape('M-4 -8 V-128 L64 -8 Z', colour.coral),
        shape('M-12 -8 V-106 L-58 -8 Z', colour.sand),
      ),
      lighthouse({ x: 140, y: 420, scale: 1.2 }, t),
      shape('M0 400 Q150 370 290 440 L320 520 H0 Z', colour.leaf),
      box(0, 500, 1280, 200, '#c99a6b'),
      ...Array.from({ length: 16 }, (_, i) => box(i * 82, 500, 4, 160, '#a87b4f')),
      person(sam, t, { x: 330, y: 600, scale: 0.86, mood: 'happy', right: [70, -300], look: 0.4 }),
      person(lena, t, { x: 450, y: 606, scale: 0.86, mood: 'happy', look: 0.5 }),
      person(noor, t, { x: 570, y: 600, scale: 0.86, mood: 'happy', headset: true }),
      person(maya, t, { x: 690, y: 606, scale: 0.86, mood: 'happy', look: 0.5 }),
      person(tom, t, { x: 810, y: 600, scale: 0.86, mood: 'happy', look: 0.7, left: [-70, -300] }),
      at(
        { x: 1010, y: 596 },
        box(-80, -84, 160, 84, colour.clay, 12),
        box(-80, -84, 160, 24, '#c27059', 12),
        padlock(1, { x: 0, y: -34, scale: 0.56 }),
      ),
      gull(t, { x: 1150, y: 598, scale: 1.3, flip: true }, { looks: 14 }),
    ),
  ],
  'assessment/ass-logo.png': [
    280,
    280,
    disc(140, 140, 136, colour.mist),
    at(
      { x: 46, y: 72, scale: 0.94 },
      ...[0, 1, 2, 3, 4, 5, 6, 7, 8, 9].map((i) =>
        box(
          (i % 5) * 41,
          Math.floor(i / 5) * 74,
          36,
          69,
          i === 2 || i === 6 || i === 9 ? colour.sun : colour.teal,
          7,
        ),
      ),
    ),
  ],
  'assessment/correct-result.png': verdict(true),
  'assessment/wrong-result.png': verdict(false),
  'Assessment/correct_ans.png': verdict(true),
  'Assessment/incorrect_ans.png': verdict(false),
  'assessment/exitAssIcon.png': icon(drawing('M56 16 H22 V80 H56 M40 48 H82 M66 32 L82 48 L66 64')),
  'assessment/restartAssIcon.png': icon(drawing('M74 34 A31 31 0 1 0 79 54 M78 14 V36 H56')),
  'assessment/restartCourseIcon.png': icon(
    drawing('M48 26 Q32 14 14 20 V76 Q32 70 48 82 Q64 70 82 76 V20 Q64 14 48 26 V82'),
  ),
  'assessment/certificate.png': [
    1000,
    1414,
    box(0, 0, 1000, 1414, colour.white),
    box(36, 36, 928, 1342, 'none', 24, `stroke="${colour.teal}" stroke-width="5"`),
    box(54, 54, 892, 1306, 'none', 14, `stroke="${colour.sun}" stroke-width="3"`),
    inside(
      'foot',
      box(58, 58, 884, 1298, '#000', 10),
      shape('M0 1210 q62 -36 125 0 t125 0 t125 0 t125 0 t125 0 t125 0 t125 0 t125 0 V1414 H0 Z', colour.mist),
      shape(
        'M-60 1262 q62 -36 125 0 t125 0 t125 0 t125 0 t125 0 t125 0 t125 0 t125 0 t125 0 V1414 H0 Z',
        colour.sky,
      ),
    ),
    at(
      { x: 500, y: 168 },
      box(-60, -60, 120, 120, colour.teal, 34),
      shape('M-27 4 a27 27 0 0 1 54 0 z', colour.sun),
      stroke('M-38 22 q9.5 -8 19 0 t19 0 19 0 19 0', colour.white, 8),
    ),
    at(
      { x: 500, y: 1180 },
      shape('M-40 40 L-58 140 L-20 118 L0 150 L20 118 L58 140 L40 40 Z', colour.coral),
      disc(0, 0, 84, colour.sun),
      disc(0, 0, 66, colour.white),
      tick(9, 0, 0, 0, 48, colour.teal),
    ),
  ],
  // Stands on a button in the colour of the tenant
  'print1.png': icon(
    stroke('M26 34 V12 H70 V34 M26 68 H12 V34 H84 V68 H70 M26 56 H70 V84 H26 Z', colour.white, 7),
  ),

  // Help
  'help-panel/menu.png': icon(drawing('M18 28 H78 M18 48 H78 M18 68 H78')),
  'help-panel/resources.png': icon(drawing('M48 14 V58 M30 42 L48 60 L66 42 M16 66 V80 H80 V66')),
  'help-panel/help.png': icon(drawing('M24 24 L72 72 M72 24 L24 72')),
  'help-panel/audio.png': icon(
    drawing('M16 38 H30 L48 22 V74 L30 58 H16 Z M62 36 Q72 48 62 60 M72 24 Q90 48 72 72'),
  ),
  'help-panel/page_counter.png': icon(
    words('1/3', 48, 62, { size: 42, anchor: 'middle', weight: 700, fill: colour.teal }),
  ),
  'help-panel/Next_icon.png': icon(drawing('M36 18 L66 48 L36 78')),
  'help-panel/Back_icon.png': icon(drawing('M60 18 L30 48 L60 78')),
  'newTemplates/icon.png': [8, 96, box(3, 8, 2, 80, colour.line)],
  'newTemplates/pdf_icon.png': icon(
    shape('M18 8 H58 L80 30 V88 H18 Z', colour.bad),
    words('PDF', 49, 66, { size: 24, anchor: 'middle', weight: 800, fill: colour.white }),
  ),
  'newTemplates/download_icon.png': icon(drawing('M48 14 V58 M30 42 L48 60 L66 42 M16 66 V80 H80 V66')),
};
