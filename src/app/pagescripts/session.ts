import { randomNumber } from '../../wire/random';
import { enAppSession } from '../appsessionobjects/enappsession';
import { hasDrafts, kept } from '../appsessionobjects/kept';
import { isInAdministrationFrame, isPage } from '../pagekind';
import { leaveMessage } from './waitingmessage';

const STALE_AFTER_MS = 10_000;

/**
 * Each open page has a cookie of its own, which a browser forgets when it is closed. A page that sleeps, as phones and
 * computers let those sleep that nobody looks at, writes no time but still has it.
 */
const OPEN = 'open-page-';
const own = OPEN + randomNumber(9);
/** Phones end pages without a word, and each leaves its cookie. */
const MOST_PAGES = 20;

/** Begins the life of the page. */
export function startSession(): void {
  if (!('phonePreview' in globalThis) && location.protocol !== 'file:') {
    // The address of this one holds a code, which must not stay in the history.
    if (location.pathname !== '/approot/sharecode') blockBackButton();
    validateLastCloseTime();
  }
  startHeartbeat();
  showInAdministrationFrame();
}

/** Ends the session that a closed browser has left. A table in the test shows what each end of a page leaves behind. */
export function validateLastCloseTime(now = Date.now()): void {
  if (isInAdministrationFrame() || isFromPortal() || isOnTheWayIn()) return;
  if (wasJustOpen(now) || wasPutAway()) return;
  if (location.hostname.includes('localhost')) kept.set('mode', '');
  else if (document.cookie.includes(OPEN)) void endUnlessAsleep();
  else endSession();
}

/** This page was loaded anew, or another one is open still. */
function wasJustOpen(now: number): boolean {
  const closed = kept.get('closeTime');
  // A clock may have been set back meanwhile.
  const gap = Math.abs(now - (closed === null ? 0 : Date.parse(closed)));
  // A time that cannot be read ends nothing.
  return !(gap > STALE_AFTER_MS);
}

/** Browsers short of memory put pages away, and say so when they load them again, but not after they were closed. */
const wasPutAway = () => 'wasDiscarded' in document && !!document.wasDiscarded;

/**
 * Only a page that sleeps has its lock still. The cookie also stays where a page was put away or has crashed, and some
 * browsers bring it back when they go on with the pages of last time. Phones take the locks of sleeping pages too: there the
 * age of the sign-in decides, as it does without https.
 */
async function endUnlessAsleep(): Promise<void> {
  // A visitor's page needs no new start.
  if (!kept.has(enAppSession.UserCode)) return;
  const isPhone = matchMedia('(pointer: coarse)').matches;
  const locks = isPhone ? undefined : await navigator.locks?.query();
  if (!locks || locks.held?.some(({ name }) => name === OPEN)) return;
  endSession();
  // The proof that somebody has brought along stands in the address no more.
  if (window.arrival) location.replace(window.arrival);
  else location.reload();
}

function endSession(): void {
  const hasWork = kept.has(enAppSession.UserCode) && hasDrafts();
  kept.clear('sign-out');
  // The learner's name may stay, but the next person must not get in without the password.
  kept.remove(enAppSession.PassWord);
  kept.set('mode', '');
  sessionStorage.clear();
  if (hasWork) leaveMessage({ type: 'warning', text: 'SESSIONOVER' });
}

/** Whoever comes back from an identity service still needs what was kept for that, and leaves no session meanwhile. */
const isOnTheWayIn = () => isPage(['redirect']) && !!window.arrival && !kept.has(enAppSession.UserCode);

/** The organisation's web portal has just signed somebody in. A page that a browser brings back still names where it came from. */
function isFromPortal(): boolean {
  const [navigation] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  const [cameFrom] = document.referrer.split(/[?#]/);
  return cameFrom.endsWith('/toppage.aspx') && navigation?.type === 'navigate';
}

let written = '';

/** To whole seconds. */
function writeCloseTime(): void {
  const now = String(new Date());
  if (now !== written) kept.set('closeTime', (written = now));
}

function startHeartbeat(): void {
  // The oldest come first.
  const pages = document.cookie.split('; ').filter((cookie) => cookie.startsWith(OPEN));
  for (const page of pages.slice(0, -MOST_PAGES)) document.cookie = `${page}; path=/; max-age=0`;
  const beat = () => {
    writeCloseTime();
    document.cookie = `${own}=1; path=/; samesite=strict`;
  };
  const leave = () => {
    writeCloseTime();
    document.cookie = `${own}=; path=/; max-age=0`;
  };
  beat();
  const beats = setInterval(beat, 1000);
  void navigator.locks?.request(OPEN, { mode: 'shared' }, () => new Promise(() => undefined));
  window.addEventListener('pagehide', () => {
    // A page that the browser puts aside runs on for a moment.
    clearInterval(beats);
    leave();
  });
  // Firefox often loses what a page does while its tab closes. One that stays after all goes on with the next beat.
  window.addEventListener('beforeunload', leave);
  // The browser had put the page aside. Much may have happened since.
  window.addEventListener('pageshow', ({ persisted }) => persisted && location.reload());
}

/** The back button leads nowhere: the page steps forward again, and the router never hears of it. */
function blockBackButton(): void {
  history.pushState(null, '', location.href);
  window.addEventListener('popstate', (event) => {
    event.stopImmediatePropagation();
    history.forward();
  });
}

/** Inside the platform's administration pages there is nothing to wait for. */
function showInAdministrationFrame(): void {
  if (parent === window) return;
  const poll = setInterval(() => {
    if (!isInAdministrationFrame()) return;
    clearInterval(poll);
    document.getElementById('mainloader')!.style.display = 'none';
    document.body.classList.remove('scroll_off');
    for (const root of document.querySelectorAll<HTMLElement>('.app-root')) root.style.display = 'block';
  }, 100);
}
