/*
 * Merges the film tables of the topic modules into one lookup from film id to film.
 */
import type { Film } from '../film.ts';
import type { FilmId } from '../script.ts';
import { devices } from './devices.ts';
import { habits } from './habits.ts';
import { incidents } from './incidents.ts';
import { messages } from './messages.ts';
import { requests } from './requests.ts';
import { sharing } from './sharing.ts';
import { signin } from './signin.ts';
import { travel } from './travel.ts';
import { welcome } from './welcome.ts';
import { workplace } from './workplace.ts';

/**
 * Later spreads win, so an id used in two modules would silently lose the earlier film.
 */
export const films: Record<FilmId, Film> = {
  ...welcome,
  ...workplace,
  ...signin,
  ...messages,
  ...sharing,
  ...travel,
  ...devices,
  ...requests,
  ...incidents,
  ...habits,
};
