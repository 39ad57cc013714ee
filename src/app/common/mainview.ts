import { pageKind } from '../pagekind';
import { leaveEarlyPage } from '../pagescripts/earlypage';

let fading: ReturnType<typeof setTimeout> | undefined;

/** Uncovers the page and its innermost screen; in the administration area all of its screens. */
export function revealMainView(isCompleteVersion: boolean): void {
  leaveEarlyPage();
  const isAdmin = pageKind().admin;
  const screens = all('.parent');
  show('.app-root', true);
  document.body.classList.remove('scroll_off');
  show('.mainScreen', true);
  for (const screen of screens) {
    screen.hidden = screen !== screens.at(-1) && !isAdmin;
  }
  if (!isCompleteVersion && !isAdmin) show('app-aside-nav', false);

  for (const loader of all('#mainloader')) {
    loader.style.cssText += 'transition: opacity 800ms linear; opacity: 0; pointer-events: none';
  }
  fading = setTimeout(() => show('#mainloader', false), 800);
}

/** Covers the page with the loader of the signed-in frame or with that of the start. */
export function coverMainView(isSignedIn: boolean): void {
  clearTimeout(fading);
  for (const loader of all('#mainloader')) loader.removeAttribute('style');
  show(isSignedIn ? '#mainloader_afterLogin' : '#mainloader', true);
  document.body.classList.add('scroll_off');
  show('.mainScreen, .parent', false);
}

export function show(selector: string, visible: boolean): void {
  for (const element of all(selector)) element.hidden = !visible;
}

const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)];
