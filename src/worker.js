/*
 * The worker of the web client. It leaves signed calls to the browser: of those it keeps no copy, but it would hold their
 * connections after the page has given up on an answer, and browsers have only a few for all pages of one address.
 */
addEventListener('fetch', (event) => {
  if (event.request.headers.has('authorization')) event.stopImmediatePropagation();
});
importScripts('ngsw-worker.js');
