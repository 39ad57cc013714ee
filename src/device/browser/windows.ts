import { type CourseWindow, type CourseWindowEvent, type PageWindow, Windows } from '../windows';
import { absent } from './absent';

export class BrowserWindows extends Windows {
  /** Windows by their names, each with a way to tell its page that another one takes its place. */
  private readonly named = new Map<string, () => void>();

  open(url: string, target: string, _options?: string, name = '') {
    return new FrameWindow(url, target, name);
  }

  openPage(name: string, features?: string, text = ''): PageWindow | undefined {
    const page = window.open('', name, features);
    if (!page) return undefined;
    page.focus(); // one of this name may lie behind others
    if (text) showText(page, text);
    let isOwn = true;
    const closed = new Promise<void>((settle) => {
      const leave = () => {
        clearInterval(watch);
        isOwn = false;
        settle();
      };
      // "unload" would come too early: it is also sent when the first page takes the place of the empty one.
      const watch = setInterval(() => page.closed && leave(), 500);
      if (name === '_blank') return;
      this.named.get(name)?.();
      this.named.set(name, leave);
    });
    return {
      show: (url) => {
        if (isOwn) page.location.href = withoutScript(url);
      },
      address: () => addressOf(page),
      close: () => {
        if (isOwn) page.close();
      },
      closed,
    };
  }

  openSystemBrowser(url: string) {
    // A browser closes the window again where the address is a file to save, but only if it was opened for it.
    const page = window.open(withoutScript(url), '_blank');
    if (page) page.opener = null; // as "noopener" does, which would not tell whether the window opened
    return !!page;
  }

  composeMail(to: string, subject: string) {
    location.href = `mailto:${encodeURIComponent(to)}?subject=${encodeURIComponent(subject)}`;
  }

  launchApp() {
    return absent('Other apps');
  }

  openStorePage(packageId: string) {
    this.openSystemBrowser(`https://play.google.com/store/apps/details?id=${encodeURIComponent(packageId)}`);
  }
}

/** Addresses come from settings and records. One that is a script would run as this page. */
function withoutScript(url: string): string {
  const { protocol } = Object.assign(document.createElement('a'), { href: url });
  return protocol === 'javascript:' ? 'about:blank' : url;
}

function addressOf(page: Window): string | undefined {
  try {
    return page.location.href;
  } catch {
    return undefined;
  }
}

/** A window of this name may be open already, and show a page of another site. */
function showText(page: Window, text: string): void {
  try {
    const { body } = page.document;
    page.document.title = body.textContent = text;
    body.style.cssText = 'display: grid; place-items: center; height: 90vh; font: 1.125rem system-ui';
  } catch {
    // It says enough itself.
  }
}

type BridgeMessage =
  | { readonly bridge: 'page'; readonly url: string }
  | { readonly bridge: 'gone'; readonly values: Readonly<Record<string, string>> }
  | { readonly bridge: 'answer'; readonly id: number; readonly value: string | null };

/**
 * A page in a frame above the app. The development server serves such pages from another port, so that
 * their storage is their own, and adds the bridge that answers `read` and `write`.
 */
class FrameWindow implements CourseWindow {
  private readonly handlers = new Set<(event: CourseWindowEvent) => void>();
  private readonly answers = new Map<number, (value: string | null) => void>();
  private readonly element = document.createElement('dialog');
  private readonly frame = document.createElement('iframe');
  private readonly stop = new AbortController();
  private isClosed = false;
  private shownUrl: string;
  private asked = 0;
  /** What the last page has left in its storage. */
  private values?: Readonly<Record<string, string>>;

  constructor(url: string, target: string, name: string) {
    this.shownUrl = url;
    this.element.className = 'course-window';
    this.frame.name = target;
    this.frame.title = name || target;
    this.frame.allow = 'autoplay; fullscreen';
    this.frame.src = withoutScript(url);
    const close = document.createElement('button');
    close.type = 'button';
    close.className = 'btn btn--icon course-window__close';
    close.setAttribute('aria-label', 'Close');
    close.textContent = '✕';
    close.addEventListener('click', () => this.close());
    const bar = document.createElement('header');
    bar.className = 'course-window__bar';
    const heading = Object.assign(document.createElement('h2'), { textContent: name, dir: 'auto' });
    bar.append(...(name ? [heading, close] : [close]));
    this.element.append(bar, this.frame);

    const { signal } = this.stop;
    this.frame.addEventListener('load', () => this.loaded(), { signal });
    addEventListener('message', (event) => this.receive(event), { signal });
    this.element.addEventListener('cancel', () => this.close(), { signal });
    document.body.append(this.element);
    this.element.showModal();
    queueMicrotask(() => this.tell({ type: 'loadstart', url }));
  }

  on(handler: (event: CourseWindowEvent) => void) {
    this.handlers.add(handler);
    return () => void this.handlers.delete(handler);
  }

  read = (key: string) => this.ask(key);

  async write(key: string, value: string) {
    await this.ask(key, value);
  }

  close() {
    if (this.isClosed) return;
    this.isClosed = true;
    this.element.close();
    this.frame.name = '';
    // Pages write their last values while they go. An empty page in their place still changes what is stored.
    this.frame.src = new URL('/storage', this.shownUrl).href;
    setTimeout(() => {
      this.stop.abort();
      this.element.remove();
    }, 5000);
  }

  private loaded() {
    this.tell(this.isClosed ? { type: 'exit' } : { type: 'loadstop', url: this.shownUrl });
  }

  private ask(key: string, value?: string) {
    const id = ++this.asked;
    return new Promise<string | null>((answer) => {
      if (this.isClosed && this.values && value === undefined) return answer(this.values[key] ?? null);
      this.answers.set(id, answer);
      this.frame.contentWindow?.postMessage({ bridge: 'ask', id, key, value }, '*');
    });
  }

  private receive({ data, origin, source }: MessageEvent<BridgeMessage | undefined>) {
    // A page that has gone is no source any more.
    if (data?.bridge === 'gone' && origin === new URL(this.shownUrl).origin) this.values = data.values;
    if (source !== this.frame.contentWindow) return;
    if (data?.bridge === 'page') this.shownUrl = data.url;
    if (data?.bridge === 'answer') {
      this.answers.get(data.id)?.(data.value);
      this.answers.delete(data.id);
    }
  }

  private tell(event: CourseWindowEvent) {
    for (const handler of [...this.handlers]) handler(event);
  }
}
