import type { Film } from '../film.ts';
import { gull, maya, noor, person, sam } from '../people.ts';
import { colour, glide, wave } from '../draw.ts';
import type { FilmId } from '../script.ts';
import { backdrop, desk, laptop, plant, skyWindow } from '../things.ts';
import { welcome } from './welcome.ts';
import { signin } from './signin.ts';
import { messages } from './messages.ts';
import { sharing } from './sharing.ts';
import { devices } from './devices.ts';
import { travel } from './travel.ts';
import { workplace } from './workplace.ts';

const plain: Film = {
  tune: 'harbour',
  picture: (t, says, end) =>
    backdrop(colour.mist) +
    skyWindow(120, 90, 320, 240, t, 'sky') +
    person(maya, t, { x: 560, y: 600, mood: 'happy', talking: t > says[0] && t < end - 2 }) +
    person(sam, t, { x: 760, y: 600, mood: 'calm', look: -1 }) +
    desk(860, 470, 360) +
    laptop('', { x: 1040, y: 470 }) +
    plant({ x: 100, y: 600 }, t) +
    gull(t, { x: 1280 - 1400 * glide(t, 2, end - 3), y: 150 + 20 * wave(t, 3) }, { flies: true }),
};

export const films: Partial<Record<FilmId, Film>> = {
  ...welcome,
  ...workplace,
  ...signin,
  ...messages,
  ...sharing,
  ...travel,
  ...devices,
};
export const filmOf = (id: FilmId): Film => films[id] ?? plain;
void noor;
