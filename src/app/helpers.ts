import { SessionTimeoutService } from './pagescripts/sessiontimeout';
import { isInAdministrationFrame } from './pagekind';

interface PageCrumb {
  readonly href: string;
  readonly title: string;
  readonly text: string;
}

const loadingClass = 'm-page--loading-non-block';

/** What screens and services do to the page around them. Where an element is missing, nothing happens. */
export class Helpers {
  /** While true, switching the loading indicator off is ignored. */
  static continueLoading = false;
  private static loadingEnd?: ReturnType<typeof setTimeout>;
  /** What `setBreadcrumbs` was last given. */
  static breadcrumbs: readonly PageCrumb[] | '' = '';

  /**
   * The page-wide loading indicator. It goes by itself after 10 seconds at the latest; without `keep` after 5 in the
   * administration frame and on a local host.
   */
  static setLoading(on: boolean, keep = false): void {
    if (on && isUncovered()) {
      appRoot()?.classList.add(loadingClass);
      document.body.classList.remove('scroll_off');
    } else if (!Helpers.continueLoading) {
      appRoot()?.classList.remove(loadingClass);
    }
    const isBrief = isInAdministrationFrame() || location.hostname.includes('localhost');
    // That of an earlier call would end this one too soon.
    clearTimeout(Helpers.loadingEnd);
    Helpers.loadingEnd = setTimeout(
      () => {
        Helpers.continueLoading = false;
        appRoot()?.classList.remove(loadingClass);
      },
      on && !keep && isBrief ? 5_000 : 10_000,
    );
  }

  /** Lays a veil over one part of the page while it works. */
  static block(selector: string, on: boolean): void {
    for (const element of all(selector)) {
      element.toggleAttribute('inert', on);
      element.ariaBusy = on ? 'true' : null;
    }
  }

  /**
   * Adds the tenant's style sheets, marked so that they can be taken away with the tenant. A sheet that is there
   * already is added again, unless it is the last one: the last link decides which rule wins. Settles when the new ones
   * are there, or cannot be had.
   */
  static async loadStyles(container: string, addresses: string | readonly string[]): Promise<void> {
    const arrivals: Promise<unknown>[] = [];
    for (const href of [addresses].flat()) {
      if (sheetOf(all('[domaincss]').at(-1)?.getAttribute('href')) === sheetOf(href)) continue;
      const link = create('link', { rel: 'stylesheet', type: 'text/css', href });
      link.setAttribute('domaincss', 'yes');
      arrivals.push(new Promise((done) => (link.onload = link.onerror = done)));
      document.querySelector(container)?.append(link);
    }
    await Promise.all(arrivals);
  }

  static loadFavIcon(_container: string, address: string): void {
    for (const icon of all('.domainicon')) {
      icon.setAttribute('href', address);
      icon.setAttribute('src', address);
    }
  }

  static setDomainTitle(text: string): void {
    setText('.apptitle', text);
  }

  /** Takes the place of the element's parent. */
  static unwrapTag(element: Element): void {
    element.removeAttribute('appunwraptag');
    element.parentElement?.replaceWith(element);
  }

  static InitSession(...settings: Parameters<typeof SessionTimeoutService.init>): void {
    SessionTimeoutService.init(...settings);
  }

  static setTitle(text: string): void {
    setText('.m-subheader__title', text);
  }

  /** The trail of the administration page's header; the app's own bar is the breadcrumb service's. */
  static setBreadcrumbs(items: readonly PageCrumb[]): void {
    Helpers.breadcrumbs = items;
    for (const title of all('.m-subheader__title')) title.classList.add('m-subheader__title--separator');
    const trail = document.querySelector('.m-subheader__breadcrumbs') ?? newTrail();
    const entries = items.flatMap(({ href, title, text }) => [
      create('li', { className: 'm-nav__separator', textContent: '-' }),
      create('li', { className: 'm-nav__item' }, create('a', { href, title, textContent: text })),
    ]);
    trail.replaceChildren(...[...trail.children].slice(0, 1), ...entries);
    document.querySelector('.m-subheader .m-stack__item')?.append(trail);
  }

  static bodyClass(classes: string): void {
    appRoot()?.setAttribute('class', classes);
  }

  static setAppLogo(address: string): void {
    setLogo('.logo_new', address);
  }

  static setAppLeftLogo(address: string): void {
    setLogo('.logo_top_login', address);
  }

  static setAppLogoThirdParty(address: string): void {
    setLogo('.logo_new_tp', address);
  }
}

const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)];

/** Whatever follows the name says only how fresh it is. */
const sheetOf = (address: string | null | undefined) => address?.split('?')[0];

const appRoot = () => document.querySelector('app-root');

/** Whether a screen is in view, and not the loader of the start. */
function isUncovered(): boolean {
  const areas = all('.mainScreen');
  return !all('#mainloader').some(isVisible) && (areas.length === 0 || areas.some(isVisible));
}

function isVisible(element: HTMLElement): boolean {
  for (let part: HTMLElement | null = element; part; part = part.parentElement) {
    if (getComputedStyle(part).display === 'none') return false;
  }
  return true;
}

function newTrail(): HTMLElement {
  const home = create('a', { href: '/', className: 'm-nav__link m-nav__link--icon', ariaLabel: 'Home' });
  const first = create('li', { className: 'm-nav__item m-nav__item--home' }, home);
  return create('ul', { className: 'm-subheader__breadcrumbs m-nav m-nav--inline' }, first);
}

function create<T extends keyof HTMLElementTagNameMap>(
  tag: T,
  fields: Partial<HTMLElementTagNameMap[T]>,
  ...children: Node[]
): HTMLElementTagNameMap[T] {
  const element = Object.assign(document.createElement(tag), fields);
  element.append(...children);
  return element;
}

function setText(selector: string, text: string): void {
  for (const element of all(selector)) element.textContent = text;
}

function setLogo(selector: string, src: string): void {
  for (const holder of all(selector)) {
    holder.style.display = 'block';
    holder.replaceChildren(create('img', { src, alt: '' }));
  }
}
