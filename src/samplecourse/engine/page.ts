/*
 * What every other script of the page builds on: finding elements, showing them, their handlers, and timers that
 * can be cancelled together. The scripts of this page are plain ones that share one scope and reach each other by name.
 */

type Target = string | EventTarget | null | undefined | Iterable<EventTarget>;

/** The elements that a selector names; none is fine. */
function all(target: Target, within: ParentNode = document): HTMLElement[] {
  if (typeof target === 'string') return [...within.querySelectorAll<HTMLElement>(target)];
  if (!target) return [];
  return (Symbol.iterator in target && !(target instanceof Node) ? [...target] : [target]) as HTMLElement[];
}

function show(target: Target): void {
  all(target).forEach((element) => (element.hidden = false));
}

/** Shows the elements and everything inside them. */
function showWithContent(target: Target): void {
  show(target);
  all(target).forEach((element) => show(all('[hidden]', element)));
}

function hide(target: Target): void {
  all(target).forEach((element) => (element.hidden = true));
}

function addClass(target: Target, ...names: string[]): void {
  all(target).forEach(({ classList }) => classList.add(...names));
}

function removeClass(target: Target, ...names: string[]): void {
  all(target).forEach(({ classList }) => classList.remove(...names));
}

function setStyle(target: Target, style: Partial<CSSStyleDeclaration>): void {
  all(target).forEach((element) => Object.assign(element.style, style));
}

function setMarkup(target: Target, markup: string): void {
  all(target).forEach((element) => (element.innerHTML = markup));
}

function setText(target: Target, text: string | number): void {
  all(target).forEach((element) => (element.textContent = String(text)));
}

function setImage(target: Target, address: string): void {
  all(target).forEach((element) => element.setAttribute('src', address));
}

type Handler<T extends string> = (
  event: T extends keyof HTMLElementEventMap ? HTMLElementEventMap[T] : Event,
) => unknown;

const pageHandlers = new WeakMap<EventTarget, Map<string, Set<EventListener>>>();

/** Adds a handler that `unlisten` and `relisten` find again, whoever calls them. */
function listen<T extends string>(target: Target, type: T, handler: Handler<T>): void {
  for (const element of all(target)) {
    const types = pageHandlers.get(element) ?? new Map<string, Set<EventListener>>();
    pageHandlers.set(element, types);
    types.set(type, (types.get(type) ?? new Set()).add(handler as EventListener));
    element.addEventListener(type, handler as EventListener);
  }
}

/** Removes the handlers of these event types, or only the one given. */
function unlisten(target: Target, types: string, only?: Handler<never>): void {
  for (const element of all(target)) {
    for (const type of types.split(' ')) {
      const handlers = pageHandlers.get(element)?.get(type) ?? new Set();
      for (const handler of [...handlers]) {
        if (only && handler !== (only as unknown)) continue;
        element.removeEventListener(type, handler);
        handlers.delete(handler);
      }
    }
  }
}

/** Makes this the only handler of its event type. */
function relisten<T extends string>(target: Target, type: T, handler: Handler<T>): void {
  unlisten(target, type);
  listen(target, type, handler);
}

/** Lets a control take clicks and keys, or greys it out. */
function setUsable(target: Target, usable: boolean): void {
  for (const element of all(target)) {
    Object.assign(element.style, {
      opacity: usable ? '1' : '0.5',
      pointerEvents: usable ? 'auto' : 'none',
      cursor: usable ? 'pointer' : 'default',
    });
    element.toggleAttribute('disabled', !usable);
  }
}

/** What is inert stays in view, but takes neither clicks nor keys. */
function setInert(target: Target, inert: boolean): void {
  all(target).forEach((element) => (element.inert = inert));
}

/** Whoever uses the keyboard goes on from here, when the control that they used no longer takes keys. */
function takeLostFocus(target: Target): void {
  if (document.activeElement === document.body) all(target).forEach((element) => element.focus());
}

/** Asks media to play. A browser that wants a tap first refuses; the tap-to-play control answers that. */
function playMedia(target: Target): void {
  all(target).forEach((media) => void (media as HTMLMediaElement).play().catch(() => undefined));
}

function pauseMedia(target: Target): void {
  all(target).forEach((media) => (media as HTMLMediaElement).pause());
}

/** Timers that have not fired yet, so that a new screen can cancel what an old one left. */
const pendingTimers = new Set<number>();

{
  const { setTimeout, setInterval, clearTimeout } = window;
  const start = (timer: (run: () => void, delay?: number) => number, once: boolean) =>
    function (run: TimerHandler, delay?: number, ...values: unknown[]): number {
      const id = timer(() => {
        if (once) pendingTimers.delete(id);
        if (typeof run === 'function') run(...values);
      }, delay);
      pendingTimers.add(id);
      return id;
    };
  const stop = (id?: number): void => {
    if (id !== undefined) pendingTimers.delete(id);
    clearTimeout(id);
  };
  Object.assign(window, {
    setTimeout: start(setTimeout, true),
    setInterval: start(setInterval, false),
    clearTimeout: stop,
    clearInterval: stop,
  });
}

function cancelTimersExcept(spared: number | undefined): void {
  for (const id of [...pendingTimers]) if (id !== spared) clearTimeout(id);
}
