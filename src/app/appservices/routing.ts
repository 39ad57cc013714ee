/** The list without later copies of an element. */
export function removeDuplicates<T>(list: readonly T[]): T[] {
  return [...new Set(list)];
}

/** Segments may arrive encoded several times over. A broken escape ends the decoding there. */
export function decodeSegments(segments: readonly string[]): string[] {
  const decoded = [...segments];
  try {
    for (const [at, segment] of segments.entries()) {
      let text = segment;
      for (let turn = 0; turn < 10; turn++) text = decodeURIComponent(text);
      decoded[at] = text;
    }
  } catch {
    // The rest stays as it was given.
  }
  return decoded;
}

const OUTSIDE_TENANT =
  /login|logout|coaching|sso|rootederror|redirect|www|jwtauthenticate|deeplinkurl|setnewpassword|learningpathsummaryreport|^(changepassword|managepassword|passwordmanagement|forgotpassword)$/;
const OUTSIDE_PAGE = /listcatalogue|approot\/(shoppingcart|cataloguedetails)/;

export interface PagePlace {
  /** The page's path. What stands behind it could be written by anybody. */
  readonly address: string;
  /** "b2b", "b2c" or "coaching". */
  readonly model: string;
  /** The area that the learner last chose in the header: "admin" or "user". */
  readonly mode: string;
}

export interface TenantRoute {
  readonly segments: string[];
  readonly area: 'admin' | 'user';
}

/** Turns a target as screens name it into the absolute route of the tenant and its area. */
export function tenantRoute(path: readonly string[], place: PagePlace): TenantRoute {
  let segments = path.map((segment, at) => (at ? segment : segment.replace(/^\//, '')));
  if (segments.length === 1) segments = segments[0].split('/');
  const joined = segments.join('/');
  const area = place.address.includes('/admin') && !/^((b2b|b2c)\/)?index$/.test(joined) ? 'admin' : 'user';

  const outside = OUTSIDE_TENANT.test(joined) || OUTSIDE_PAGE.test(place.address);
  if (!outside || joined === 'passwordmanagement/changepassword') {
    segments = removeDuplicates(
      area === 'admin'
        ? inAdminArea(segments, joined, place)
        : joined.includes(place.model)
          ? segments
          : [place.model, ...segments],
    );
  }
  return { segments: decodeSegments(segments), area };
}

function inAdminArea(segments: readonly string[], joined: string, place: PagePlace): string[] {
  const route = [...segments];
  if (!joined.includes(place.model) && !joined.includes('admin')) {
    if (!joined.includes('subpagelist')) route.unshift('subpagelist');
    route.unshift(place.mode);
  }
  const page = place.address.split('/');
  const subPage = page.lastIndexOf('subpagelist');
  // A target that is opened from a sub-page of the menu stays below that sub-page.
  if (subPage >= 0 && joined.indexOf('subpagelist') <= 0 && !joined.includes('admin/search')) {
    if (route[0] !== 'admin') route.unshift('admin');
    if (route[1] !== 'subpagelist') route.splice(1, 0, 'subpagelist');
    route.splice(2, 0, page[subPage + 1]);
  }
  return route;
}
