import { kept } from '../appsessionobjects/kept';
import { pageAddress } from '../pagekind';

declare global {
  interface Window {
    arrival?: string;
  }
}

/** Pages that other systems open with a proof of who comes, and whether each ends the session of whoever was here. */
const ENDS_SESSION = new Map([
  ['sso', true],
  ['b2cadminsso', true],
  ['jwtauthenticate', true],
  ['deeplinkurl', true],
  ['redirect', false],
]);

/**
 * Takes the proof out of the address, before the history holds it twice or a log names it. The application finds it by
 * `arrivalAddress`.
 */
export function receiveArrival(): void {
  const [, page, proof] = location.pathname.split('/');
  if (!ENDS_SESSION.has(page) || !(proof || location.search)) return;
  window.arrival = pageAddress();
  history.replaceState(null, '', `/${page}`);
  // Nothing has read the store yet: later, the start of the tenant would race with this.
  if (ENDS_SESSION.get(page)) kept.clear('sign-out');
}

/** Path and query with which the learner came to this page. */
export const arrivalAddress = (): string => window.arrival ?? pageAddress();
