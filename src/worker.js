/*
 * Stands at the head of the framework's worker, and leaves to the browser what that one keeps no copy of: everything but
 * pages and what ngsw-config.json names. A browser ends a call when its page gives up or is left. The worker would go on
 * waiting, with one of the few connections that browsers have to a server.
 */
addEventListener('fetch', (event) => {
  const { mode, url } = event.request;
  const isKept = /^\/([^/]+\.(css|js)|assets\/(i18n|icons)\/.+)$/.test(new URL(url).pathname);
  if (!isKept && mode !== 'navigate') event.stopImmediatePropagation();
});
