/** Pages that sign in whoever arrives there. */
const SIGN_ON_PAGES = ['b2cadminsso', 'deeplinkurl', 'initiatesso', 'jwtauthenticate', 'redirect', 'sso'];

export interface PageKind {
  /** The administration area; everything else is the learner's. */
  readonly admin: boolean;
  /** Opened by another system to play something. Loads its tenant itself. */
  readonly launch: boolean;
  /** Signs the learner in by what its address brings. */
  readonly signOn: boolean;
}

/** What an address says about its page. Scheme and host never count: a tenant's host may hold any of the words. */
export function pageKind(address: string = location.href): PageKind {
  return {
    admin: new URL(address, location.href).pathname.includes('/admin'),
    launch: isPage(['launchmedia', 'b2b/launchmedia', 'b2b/launchscorm'], address),
    signOn: isPage(SIGN_ON_PAGES, address),
  };
}

/** Whether the path begins with one of these. What stands behind it proves nothing: anybody can write a "?" or a "#". */
export function isPage(pages: readonly string[], address: string = location.href): boolean {
  const path = `${new URL(address, location.href).pathname}/`;
  return pages.some((page) => path.startsWith(`/${page}/`));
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

/** Whether the platform's administration page frames the app. Anybody can write its name into the app's own address. */
export function isInAdministrationFrame(): boolean {
  if (window.parent === window) return false;
  try {
    return window.top!.location.pathname.includes('admin_home');
  } catch {
    return false; // a stranger's page
  }
}
