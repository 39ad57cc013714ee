import { encryptStored } from '../wire/ciphers.ts';
import type { CourseLaunchData } from '../wire/launchdata.ts';
import type { LaunchKey } from '../wire/launchkeys.ts';
import { forFrame, fromOwnHost } from '../wire/ownhost.ts';

/** Put in by the build. */
declare const buildSettings: {
  readonly storePassPhrase: string;
  readonly vimeoPlayerHost: string;
};
export const { storePassPhrase, vimeoPlayerHost } = buildSettings;

export const element = <T extends HTMLElement>(id: string): T => document.getElementById(id) as T;

/** Null also where the browser keeps nothing for this page. */
export function read(key: LaunchKey): string | null {
  try {
    return localStorage.getItem(key);
  } catch {
    return null;
  }
}

/** A full or forbidden storage must not stop the course: what it reports still goes to the server. */
export function withStorage(action: () => void): void {
  try {
    action();
  } catch (failure) {
    console.warn(String(failure));
  }
}

export const write = (key: LaunchKey, value: string): void =>
  withStorage(() => localStorage.setItem(key, value));

/** A page of another site around this one does not say. */
export function queryOfParent(): string {
  try {
    return window.parent.location.search;
  } catch {
    return location.search;
  }
}

/** Media and courses come from a web server or the device; an address that is a script in disguise gives nothing. */
export function contentAddress(address: string): string {
  if (!address) return '';
  try {
    const { protocol, href } = new URL(forFrame(fromOwnHost(address, location), location), location.href);
    return ['http:', 'https:', 'file:', location.protocol].includes(protocol) ? href : '';
  } catch {
    return '';
  }
}

/** To be asked once a frame has loaded: it does not tell whether its page came. */
export function isMissing(frame: HTMLIFrameElement): boolean {
  try {
    const [visit] = (frame.contentWindow as Window).performance.getEntriesByType(
      'navigation',
    ) as PerformanceNavigationTiming[];
    return visit?.responseStatus >= 400;
  } catch {
    return false; // Of another site's page nobody can tell. Asked for once more, it may refuse although it is there.
  }
}

/** Takes the page's place when there is no course to show, or no longer. */
export function showNotice(id: 'errorMsg' | 'notForYou' | 'notLoaded' | 'nothingToPlay'): void {
  const holder = element('url-wrapper');
  holder.replaceChildren();
  holder.hidden = element('waiting').hidden = true;
  element(id).hidden = false;
}

const session = read('30');

/** Without the client's window, as when the browser brings back the windows of its last visit. */
const isAlone = (): boolean => !window.opener || window.opener.closed;

/** Whether nobody is known to be there whose course could begin. */
export const isLeftOver = ({ mobileApp }: CourseLaunchData): boolean =>
  mobileApp === 'web' && window.top === window && isAlone();

/**
 * On the web a course belongs to one sign-in: it ends when the learner signs out or the client's window goes. While it
 * runs, the session's time begins anew.
 */
export function chkLogoutScenario(showErrorMsg: () => void): void {
  if (window.top !== window) return;
  const watch = setInterval(() => {
    if (!isAlone() && read('30') === session)
      return write('28', encryptStored(String(new Date()), storePassPhrase));
    clearInterval(watch);
    // Loaded again, the page would go on in the learner's name.
    history.replaceState(null, '', location.pathname);
    showErrorMsg();
  }, 5000);
}
