/*
 * Draws the characters as SVG strings from a fixed look, a time and a pose. A person is built
 * around the feet at 0, with upwards negative: legs and arms get their bends from joint, and the
 * face is placed above the shoulders and receives the same pose. Breathing, blinking and wing
 * beats come from the time alone, so the same arguments give the same drawing. Order stands in for
 * depth, since whatever is joined later covers what came before.
 */
import { at, box, clamp, colour, disc, mix, oval, shape, stroke, wave } from './draw.ts';

/** The people of Harbour Academy, the stranger, and the gull. */
export interface Look {
  skin: string;
  /**
   * Used for the neck, the nose and one ear, to set them off from the skin.
   */
  shade: string;
  hair: string;
  /**
   * Also sets the rhythm of blinking and breathing through its third and fourth characters, so it
   * has to be a full hex colour. A shorter string would turn those numbers into NaN.
   */
  top: string;
  /**
   * The sleeve of the arm behind the body, so that it stands apart from the top.
   */
  dark: string;
  legs: string;
  /** What lies behind the head, and what lies over it. */
  back: (hair: string) => string;
  front: (hair: string) => string;
  /**
   * Drawn last with the mouth and shifted with the glance, which keeps glasses on the eyes.
   */
  extra?: string;
  /** The hair or cloth covers the ears. */
  covered?: boolean;
  /**
   * Without it the brows take the hair colour, which would be wrong for a head under a cloth.
   */
  brows?: string;
  collar?: string;
}

/**
 * Reaches 38 to each side, with the chin at y 44. The hair and cloth shapes are drawn to these
 * measures, so a change here affects them all.
 */
const head = 'M-38 -14 C-38 -52 38 -52 38 -14 C38 22 22 44 0 44 C-22 44 -38 22 -38 -14 Z';

export const maya: Look = {
  skin: '#b97a50',
  shade: '#a0653e',
  hair: '#2b1d1a',
  top: '#f2b544',
  dark: '#d99a26',
  legs: '#2f4654',
  back: (hair) =>
    disc(4, -62, 22, hair) +
    shape('M-44 -8 C-50 -66 50 -66 44 -8 C46 14 40 24 32 26 L-32 26 C-40 24 -46 14 -44 -8 Z', hair),
  front: (hair) =>
    shape('M-41 -4 C-44 -58 42 -62 41 -6 C36 -26 18 -36 -6 -36 C-22 -34 -36 -24 -41 -4 Z', hair),
  collar: '#ffffff',
};
export const tom: Look = {
  skin: '#f0c3a0',
  shade: '#dea57e',
  hair: '#b5602f',
  top: '#2f7488',
  dark: '#245d6e',
  legs: '#3b3f52',
  back: () => '',
  // The second shape is the beard. It may cover the mouth's place because face draws the mouth
  // after the front.
  front: (hair) =>
    shape(
      'M-40 -6 C-46 -60 -8 -64 6 -58 C34 -62 46 -36 40 -6 C36 -20 32 -28 26 -32 C4 -26 -20 -28 -30 -34 C-36 -26 -38 -16 -40 -6 Z',
      hair,
    ) +
    shape(
      'M-38 2 C-36 34 -20 47 0 47 C20 47 36 34 38 2 C34 16 26 20 14 17 C6 14 -6 14 -14 17 C-26 20 -34 16 -38 2 Z',
      hair,
    ),
};
export const lena: Look = {
  covered: true,
  brows: '#b08d4a',
  skin: '#f3d0b4',
  shade: '#e0b090',
  hair: '#d9b36a',
  top: '#715d8e',
  dark: '#5c4a77',
  legs: '#2f3b4d',
  back: (hair) =>
    shape('M-48 -4 C-54 -66 54 -66 48 -4 C50 22 48 34 42 40 L-42 40 C-48 34 -50 22 -48 -4 Z', hair),
  front: (hair) => shape('M-42 0 C-46 -60 46 -62 42 0 C38 -22 26 -34 12 -38 C0 -26 -28 -22 -42 0 Z', hair),
  extra:
    '<g fill="none" stroke="#3d3350" stroke-width="3"><circle cx="-15" cy="-5" r="11"/><circle cx="15" cy="-5" r="11"/><path d="M-4 -6h8"/></g>',
};
export const sam: Look = {
  skin: '#6f4630',
  shade: '#5a3624',
  hair: '#1d1715',
  top: '#b05f48',
  dark: '#944c37',
  legs: '#40505a',
  back: () => '',
  // Six curls, each paired by position with its height above -38: the third, at x -6, sits at y
  // -53.
  front: (hair) =>
    [-32, -20, -6, 8, 22, 33].map((x, i) => disc(x, -38 - [0, 10, 15, 15, 9, 0][i], 13, hair)).join('') +
    shape('M-41 -8 C-46 -66 46 -66 41 -8 C36 -24 22 -30 0 -30 C-22 -30 -36 -24 -41 -8 Z', hair),
  collar: '#f6e3b8',
};
/** Works at the service desk. */
export const noor: Look = {
  covered: true,
  brows: '#4a3427',
  skin: '#d9a679',
  shade: '#c48f62',
  hair: '#46679a',
  top: '#dfe7f0',
  dark: '#c3cfdd',
  legs: '#2b3a55',
  back: (cloth) =>
    shape('M-50 0 C-54 -68 54 -68 50 0 C52 34 50 58 42 70 Q0 96 -42 70 C-50 58 -52 34 -50 0 Z', cloth),
  // With the even-odd rule the inner outline is a hole, through which the face drawn earlier stays
  // visible.
  front: (cloth) =>
    shape(
      'M-50 0 C-54 -68 54 -68 50 0 C50 40 40 60 0 66 C-40 60 -50 40 -50 0 Z M-31 -6 C-31 24 -18 40 0 40 C18 40 31 24 31 -6 C31 -38 -31 -38 -31 -6 Z',
      cloth,
      'fill-rule="evenodd"',
    ) + stroke('M-44 30 C-24 58 24 58 46 24', '#39588a', 4),
};
/** Leads the team. */
export const boss: Look = {
  ...lena,
  hair: '#b4bdc2',
  brows: '#8a969c',
  top: '#2b4f66',
  dark: '#213f52',
  extra: undefined,
  collar: '#ffffff',
};
/** Friendly, tidy, and not who he says he is. */
export const stranger: Look = {
  skin: '#ecc5a8',
  shade: '#d8a688',
  hair: '#54473f',
  top: '#8b979c',
  dark: '#748186',
  legs: '#46525a',
  back: () => '',
  front: (hair) =>
    shape(
      'M-41 -4 C-48 -66 20 -78 38 -48 C46 -36 43 -18 41 -4 C38 -18 34 -26 28 -30 C6 -22 -18 -26 -30 -32 C-37 -24 -39 -14 -41 -4 Z',
      hair,
    ),
  collar: '#ffffff',
};

type Point = readonly [number, number];
/**
 * A new mood needs an entry in brow, tilt and mouths in face.
 */
type Mood = 'calm' | 'happy' | 'worried' | 'surprised' | 'sly' | 'relieved';

export interface Pose {
  x?: number;
  y?: number;
  scale?: number;
  flip?: boolean;
  opacity?: number;
  /** Where the hands are, from the feet: x to the side, y upwards negative. `left` is the arm behind the body. */
  left?: Point;
  right?: Point;
  mood?: Mood;
  /** -1 looks to the left, 1 to the right; `nod` down. */
  look?: number;
  nod?: number;
  talking?: boolean;
  /** Steps while walking; standing still without it. */
  step?: number;
  /** No legs: somebody behind a desk, or cut at the waist. */
  bust?: boolean;
  /** Drawn in the right hand, around its middle. */
  holds?: string;
  /** Drawn in the left hand. */
  keeps?: string;
  headset?: boolean;
  /**
   * Turns everything above the legs; the feet stay where they are.
   */
  lean?: number;
}

const shoulderHeight = -284;

/** The bend of an arm or leg between two ends. */
function joint([ax, ay]: Point, [bx, by]: Point, first: number, second: number, side: 1 | -1): Point {
  // At least 1, so that ends lying on each other do not divide by zero, and a little less than
  // both parts together, so that a bend remains.
  const length = clamp(Math.hypot(bx - ax, by - ay), 1, first + second - 0.01);
  // The law of cosines: how far along the line between the ends the joint lies. With two parts of
  // 66 and ends 100 apart it is 50, and the joint stands about 43 off the line.
  const along = (first ** 2 - second ** 2 + length ** 2) / (2 * length);
  // Ends too close for unequal parts make the root negative: 74 and 76 at length 1 give an along
  // of -149.5. The 0 prevents NaN.
  const away = Math.sqrt(Math.max(0, first ** 2 - along ** 2)) * side;
  const [ux, uy] = [(bx - ax) / length, (by - ay) / length];
  return [ax + ux * along - uy * away, ay + uy * along + ux * away];
}

function arm(look: Look, from: Point, to: Point, sleeve: string, thing = '') {
  const reach = Math.hypot(to[0] - from[0], to[1] - from[1]);
  // One less than the two parts of 66 together. A hand further away is pulled back on the same
  // line: at a distance of 262, both offsets are halved.
  const limit = 131;
  const end: Point =
    reach > limit
      ? [from[0] + ((to[0] - from[0]) * limit) / reach, from[1] + ((to[1] - from[1]) * limit) / reach]
      : to;
  // An elbow points down and away from the body.
  const comfort = ([x, y]: Point) => y + Math.sign(from[0]) * x * 0.6;
  // Both possible elbows are worked out, and the one that is lower and further out wins. The sign
  // of the shoulder's x makes outwards mean left for one arm and right for the other.
  const elbow = [joint(from, end, 66, 66, 1), joint(from, end, 66, 66, -1)].sort(
    (a, b) => comfort(b) - comfort(a),
  )[0];
  // The sleeve ends at 86 % of the forearm and leaves a strip of skin before the hand.
  const wrist: Point = [mix(elbow[0], end[0], 0.86), mix(elbow[1], end[1], 0.86)];
  return (
    stroke(`M${elbow} L${end}`, look.skin, 17) +
    stroke(`M${from} L${elbow} L${wrist}`, sleeve, 26) +
    at({ x: end[0], y: end[1] }, thing) +
    disc(end[0], end[1], 12.5, look.skin)
  );
}

export function face(look: Look, t: number, pose: Pose = {}): string {
  const { mood = 'calm', look: glance = 0, talking = false, nod = 0, headset = false } = pose;
  // Keeps people from blinking together. For Maya the character is b, 98 / 9 = 10.9, so her first
  // blink comes at about 2.7 s.
  const seed = look.top.charCodeAt(3) / 9;
  // For 0.12 s in every 3.4 the eyes shrink to 0.12 of their height.
  const blink = (t + seed) % 3.4 < 0.12 ? 0.12 : 1;
  const [x, y] = [glance * 9, nod * 6];
  const brow = { calm: 0, happy: -3, worried: 0, surprised: -8, sly: 1, relieved: -2 }[mood];
  // Moves the two ends of a brow in opposite directions. Worried, at -5, puts the outer end at -12
  // and the inner one at -23, so the brows rise towards the middle.
  const tilt = { calm: 0, happy: 0, worried: -5, surprised: 0, sly: 2, relieved: -2 }[mood];
  // Never below 3, so the mouth stays a little open while talking. Two rhythms multiplied hide the
  // repetition.
  const open = talking ? 3 + 5 * Math.abs(wave(t, 0.31) * wave(t, 0.47, 0.2)) : 0;
  const mouths: Record<Mood, string> = {
    calm: stroke('M-9 20 Q0 25 9 20', '#7a3b30', 3.2),
    happy:
      shape('M-13 17 Q0 20 13 17 Q10 31 0 31 Q-10 31 -13 17 Z', '#7a3b30') +
      shape('M-10 18.5 Q0 21 10 18.5 L9 22 Q0 24 -9 22 Z', '#fff'),
    worried: stroke('M-9 25 Q0 18 9 25', '#7a3b30', 3.2),
    surprised: oval(0, 23, 6, 8, '#7a3b30'),
    sly: stroke('M-10 20 Q2 27 12 16', '#7a3b30', 3.2),
    relieved: stroke('M-12 18 Q0 29 12 18', '#7a3b30', 3.2),
  };
  const dark = '#2a1c17';
  // The front hair comes after eyes and brows and may cover them; mouth, glasses and headset
  // follow on top.
  return at(
    { turn: glance * 2 + wave(t, 5, seed) },
    look.back(look.hair),
    !look.covered ? disc(-38 + x * 0.3, 2, 8, look.shade) + disc(38 + x * 0.3, 2, 8, look.skin) : '',
    shape(head, look.skin),
    at(
      { x, y },
      oval(-20, 12, 7, 4.5, colour.coral, 'opacity=".35"'),
      oval(20, 12, 7, 4.5, colour.coral, 'opacity=".35"'),
      oval(-14, -5, 4.2, 5.4 * blink, dark),
      oval(14, -5, 4.2, 5.4 * blink, dark),
      stroke(
        `M-21 ${-17 + brow - tilt} Q-14 ${-21 + brow} -7 ${-18 + brow + tilt}`,
        look.brows ?? look.hair,
        3.4,
      ),
      stroke(
        `M21 ${-17 + brow - tilt} Q14 ${-21 + brow} 7 ${-18 + brow + tilt}`,
        look.brows ?? look.hair,
        3.4,
      ),
      stroke('M1 2 Q5 9 -1 10', look.shade, 3),
    ),
    look.front(look.hair),
    at({ x, y }, talking ? oval(0, 22, 8.5, open, '#7a3b30') : mouths[mood], look.extra ?? ''),
    headset
      ? stroke('M-41 -2 C-46 -70 46 -70 41 -2', '#33424a', 5) +
          box(-49, -12, 14, 28, '#33424a', 6) +
          box(36, -12, 14, 28, '#33424a', 6) +
          stroke('M42 14 Q40 34 16 32', '#33424a', 3.5) +
          oval(14, 32, 6, 4, '#33424a')
      : '',
  );
}

export function person(look: Look, t: number, pose: Pose = {}): string {
  const { left = [-56, -150], right = [56, -150], step, bust = false, lean = 0 } = pose;
  const breath = wave(t, 3.6, look.top.charCodeAt(2) / 7) * 1.4;
  // Zero at whole steps and 7 upwards at half steps.
  const bounce = step === undefined ? 0 : -Math.abs(Math.sin(step * Math.PI)) * 7;
  const legs = [1, -1].map((side) => {
    // The legs swing in opposite directions. At step 0.5 the feet are 46 apart from their hips,
    // one ahead and one behind, both on the ground.
    const swing = step === undefined ? 0 : Math.sin(step * Math.PI) * side;
    // At whole steps one foot is 16 up, the legs taking turns. Step 0 therefore already lifts a
    // foot; standing still needs undefined.
    const lift = step === undefined ? 0 : Math.max(0, Math.cos(step * Math.PI) * side) * 16;
    const hip: Point = [side * 17, -158 + bounce];
    const foot: Point = [side * 17 + swing * 46, -9 - lift];
    // The same side for both legs, so the knees bend the same way.
    const knee = joint(hip, foot, 74, 76, -1);
    const paint = side === 1 ? look.legs : `color-mix(in srgb, ${look.legs}, black 14%)`;
    return (
      stroke(`M${hip} L${knee} L${foot[0]} ${foot[1] - 14}`, paint, 35) +
      shape(`M${foot[0] - 18} ${foot[1] + 11} v-14 q20 -6 35 -2 q5 5 16 8 q7 3 6 8 z`, '#22313a')
    );
  });
  const up = shoulderHeight + bounce;
  // Hands follow the bounce and breath of the shoulders; otherwise the arms would stretch and
  // shrink with each breath.
  const raised = (point: Point): Point => [point[0], point[1] + bounce + breath];
  // The arm in the darker colour comes before the body and the other one after it. With bust the
  // figure ends at the waist, so something drawn later has to hide that edge, as the reception
  // counter does.
  return at(
    { ...pose, y: pose.y },
    bust ? '' : oval(4, 4, 62, 9, 'rgb(13 45 58 / .13)') + legs[1] + legs[0],
    at(
      { turn: lean },
      arm(look, [-43, up + 8 + breath], raised(left), look.dark, pose.keeps),
      box(-13, up - 26, 26, 44, look.shade, 10),
      shape(
        `M-54 ${up + 22 + breath} C-54 ${up - 6 + breath} -30 ${up - 10 + breath} -14 ${up - 11 + breath} L14 ${up - 11 + breath} C30 ${up - 10 + breath} 54 ${up - 6 + breath} 54 ${up + 22 + breath} L43 -146 C43 -138 -43 -138 -43 -146 Z`,
        look.top,
      ),
      look.collar
        ? shape(`M-15 ${up - 12 + breath} L0 ${up + 14 + breath} L15 ${up - 12 + breath} Z`, look.collar) +
            shape(`M-9 ${up - 13 + breath} L0 ${up + 3 + breath} L9 ${up - 13 + breath} Z`, look.shade)
        : shape(`M-14 ${up - 12 + breath} Q0 ${up + 8 + breath} 14 ${up - 12 + breath} Z`, look.shade),
      at({ y: up - 55 + breath }, face(look, t, pose)),
      arm(look, [43, up + 8 + breath], raised(right), look.top, pose.holds),
    ),
  );
}

/** The gull takes what lies around. */
export function gull(
  t: number,
  place: { x?: number; y?: number; scale?: number; flip?: boolean; opacity?: number; turn?: number } = {},
  does: { flies?: boolean; carries?: string; looks?: number } = {},
): string {
  const { flies = false, carries = '', looks = 0 } = does;
  const beat = wave(t, 0.55);
  // A looks of 0 counts as not given: the head then turns by 8 on its own for a third of the time,
  // first from about 1.1 to 2.2 s.
  const headTurn = looks || (Math.floor(t * 0.9) % 3 === 1 ? 8 : 0);
  const body =
    shape(
      'M-44 -34 C-30 -62 18 -64 34 -40 C38 -22 10 -10 -14 -14 C-34 -16 -58 -22 -70 -28 C-60 -30 -50 -30 -44 -34 Z',
      '#ffffff',
    ) + shape('M-44 -34 C-20 -16 10 -14 34 -36 C28 -16 6 -10 -14 -14 C-34 -16 -50 -24 -44 -34 Z', '#dfe9ec');
  // The root of the wing stays fixed while the tip moves most: y -120 at beat 1, 12 at beat -1.
  // The dark tip repeats the same formula, so a change has to be made in both.
  const wing = flies
    ? shape(
        `M-16 -44 C-10 ${-60 - 50 * beat} -60 ${-70 - 70 * beat} -96 ${-54 - 66 * beat} C-70 ${-40 - 30 * beat} -44 -34 10 -32 Z`,
        '#9fb2ba',
      ) + shape(`M-96 ${-54 - 66 * beat} L-74 ${-62 - 68 * beat} L-72 ${-46 - 44 * beat} Z`, '#33424a')
    : shape('M12 -46 C-14 -54 -46 -40 -78 -26 C-50 -16 -4 -16 14 -30 Z', '#9fb2ba') +
      shape('M-78 -26 L-52 -36 L-48 -22 Z', '#33424a');
  // Standing, the feet are at 0, so place gives the ground. In flight the legs are tucked up and
  // the shadow is left out. What the gull carries sits in the head's group and turns with the
  // beak.
  return at(
    place,
    flies
      ? stroke('M-20 -14 L-34 -6 M-8 -13 L-22 -5', colour.sun, 5)
      : oval(0, 2, 44, 6, 'rgb(13 45 58 / .13)') +
          stroke('M-12 -14 L-10 0 h10 M6 -14 L8 0 h10', colour.sun, 5),
    body,
    at(
      { x: 30, y: -46, turn: headTurn },
      shape('M-16 14 C-18 -24 20 -34 28 -10 C30 6 12 16 -8 18 Z', '#ffffff'),
      shape('M25 -14 L52 -6 C54 -2 50 2 46 2 L26 2 Z', colour.sun),
      disc(43, -1, 3, colour.bad),
      disc(14, -11, 3.6, colour.ink),
      at({ x: 46, y: 2 }, carries),
    ),
    wing,
  );
}
