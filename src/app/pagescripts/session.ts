import { enAppSession } from '../appsessionobjects/enappsession';
import { kept } from '../appsessionobjects/kept';
import { addressHolds } from '../pagekind';

const STALE_AFTER_MS = 10_000;

/** Pages that other systems open with a purpose of their own. They judge no session. */
const EXEMPT = [
  'logout',
  '/home',
  '/sso',
  '/launchscorm',
  '/launchmedia',
  '/redirect',
  '/jwtauthenticate',
  '/deeplinkurl',
  '/b2cadminsso',
];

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

/** The application's pages all write the time, so a gap means that every one of them was closed. */
export function validateLastCloseTime(now = Date.now()): void {
  if (frameAddress(top).includes('admin_home') || addressHolds(...EXEMPT)) return;
  if (document.referrer.includes('/toppage.aspx')) return;
  const closed = kept.get('closeTime');
  const gap = now - (closed === null ? 0 : Date.parse(closed));
  if (gap > STALE_AFTER_MS) {
    if (!frameAddress(top).includes('localhost')) {
      kept.clear('sign-out');
      // The learner's name may stay, but the next person must not get in without the password.
      kept.remove(enAppSession.PassWord);
      sessionStorage.clear();
    }
    kept.set('mode', '');
  }
}

let written = '';

/** To whole seconds. */
function writeCloseTime(): void {
  const now = String(new Date());
  if (now !== written) kept.set('closeTime', (written = now));
}

function startHeartbeat(): void {
  writeCloseTime();
  setTimeout(beat, 1000);
  for (const event of ['mousemove', 'visibilitychange']) document.addEventListener(event, writeCloseTime);
  window.addEventListener('pagehide', writeCloseTime);
}

/** A browser slows the timers of hidden pages down to one a minute, but not those of a worker. */
function beat(): void {
  const timer = new Blob(['setInterval(() => postMessage(0), 1000)'], { type: 'text/javascript' });
  new Worker(URL.createObjectURL(timer)).onmessage = writeCloseTime;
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
    if (frameAddress(parent).indexOf('admin_home.aspx') < 1) return;
    clearInterval(poll);
    document.getElementById('mainloader')!.style.display = 'none';
    document.body.classList.remove('scroll_off');
    for (const root of document.querySelectorAll<HTMLElement>('.app-root')) root.style.display = 'block';
  }, 100);
}

/** The address of another frame, or "" when it is a stranger's. */
function frameAddress(frame: Window | null): string {
  try {
    return frame?.location.href ?? '';
  } catch {
    return '';
  }
}
