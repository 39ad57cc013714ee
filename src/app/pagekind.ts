const entryPages = ['/home', '/sso', '/launchscorm', '/launchmedia', '/redirect'];
const signOnPages = ['sso', 'b2cadminsso', 'initiatesso'];

export interface PageKind {
  /** The administration area; everything else is the learner's. */
  readonly admin: boolean;
  /** Opened by another system; loads its tenant itself. */
  readonly entry: boolean;
  /** Signs the learner in by what its address brings. */
  readonly signOn: boolean;
}

/** What an address says about its page. Scheme and host never count: a tenant's host may hold any of the words. */
export function pageKind(address?: string): PageKind {
  const text = pageAddress(address);
  const segments = text.split(/[?#]/, 1)[0].split('/');
  return {
    admin: text.includes('/admin'),
    entry: entryPages.some((page) => text.includes(page)),
    signOn: signOnPages.some((page) => segments.includes(page)),
  };
}

/** Path, query and fragment. */
export function pageAddress(address: string = location.href): string {
  const { pathname, search, hash } = new URL(address, location.href);
  return pathname + search + hash;
}

/** Whether path, query or fragment of the page hold one of the texts. */
export function addressHolds(...texts: readonly string[]): boolean {
  return texts.some((text) => pageAddress().includes(text));
}

/** Whether the platform's administration page frames the app. */
export const isInAdministrationFrame = (): boolean =>
  pageAddress(addressOf(window.top)).includes('admin_home');

/** The parent page's address; the app's own when nothing frames it or the frame is of another origin. */
export const parentAddress = (): string => addressOf(window.parent);

function addressOf(page: Window | null): string {
  try {
    return page?.location.href ?? location.href;
  } catch {
    return location.href;
  }
}
