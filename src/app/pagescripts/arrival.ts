import { percentDecoded } from '../../wire/escapes';
import { enAppSession } from '../appsessionobjects/enappsession';
import { kept } from '../appsessionobjects/kept';
import { pageAddress } from '../pagekind';

declare global {
  interface Window {
    arrival?: string;
  }
}

/** Pages that other systems open with a proof of who comes. */
const WITH_PROOF = ['sso', 'b2cadminsso', 'jwtauthenticate', 'deeplinkurl', 'redirect'];

/**
 * Takes the proof out of the address, before the history holds it twice or a log names it. The application finds it by
 * `arrivalAddress`.
 */
export function receiveArrival(): void {
  const [, page, proof] = location.pathname.split('/');
  if (!WITH_PROOF.includes(page) || !(proof || location.search)) return;
  window.arrival = pageAddress();
  history.replaceState(null, '', `/${page}`);
  // A link may come days later: visitors begin with the organisation's settings as they are now.
  if (page !== 'redirect' && !kept.has(enAppSession.UserCode)) kept.clear('sign-out');
}

/** What stands at this place of an address, between its slashes; empty where nothing does. */
export const identifierIn = (address: string, place: number): string =>
  percentDecoded(address.split(/[/?]/)[place] ?? '');

/** Path and query with which the learner came to this page. */
export const arrivalAddress = (): string => window.arrival ?? pageAddress();
