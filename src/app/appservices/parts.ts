/** Longer than that nobody waits to hear that there is no server. */
const PATIENCE_MS = 30_000;

/** How browsers say that a part of the program did not arrive. */
export const isMissingPart = (failure: unknown): boolean =>
  /import\w* .*module|module script/i.test(String(failure));

/** Whether the web server is there and has the page. One that refuses the question as such (405) may have it. */
export const isServed = (address: string): Promise<boolean> =>
  fetch(address, { method: 'HEAD', cache: 'no-store', signal: AbortSignal.timeout(PATIENCE_MS) }).then(
    ({ ok, status }) => ok || status === 405,
    () => false,
  );

/**
 * For a part of the program that did not arrive. With each version the parts change their names: a page that was open
 * before asks for some that are gone. The page at `address` has the new ones, so it is loaded, once for each version.
 * Says whether it is on its way; else there is no network.
 */
export async function loadNewVersion(address = location.href): Promise<boolean> {
  const { src } = document.querySelector<HTMLScriptElement>('script[type=module]') ?? { src: '' };
  const attempt = `${src} ${new URL(address, location.origin)}`;
  if (sessionStorage.getItem('loaded anew') === attempt) return false;
  if (!(await isServed('/'))) return false;
  sessionStorage.setItem('loaded anew', attempt);
  if (new URL(address, location.origin).href === location.href) location.reload();
  else location.assign(address);
  return true;
}

/** Loads a part of the program where it is needed. Rejects without a network; a page of an old version begins anew. */
export async function loadPart<T>(load: () => Promise<T>): Promise<T> {
  try {
    return await load();
  } catch (failure) {
    if (isMissingPart(failure) && (await loadNewVersion())) return new Promise<T>(() => undefined);
    throw failure;
  }
}
