// Answers addresses below /device-files/ from the phone preview's own files, so that pages can load them, and keeps
// what a real phone has on board: the program, its texts and icons, and the look of its organisation.
const FOLDER = '/device-files/';
const PROGRAM = /^\/[^/]+\.(js|css)$/;
const ON_BOARD = /^\/[^/]+\.(js|css)$|^\/assets\/(app|i18n|icons|pdf|\d+\/CSS)\//;
/** These names change with their content. */
const UNCHANGING = /-[\w-]{8}\.(js|css)$/;
const PATIENCE_MS = 1000;
const TYPES = {
  css: 'text/css',
  gif: 'image/gif',
  htm: 'text/html',
  html: 'text/html',
  jpg: 'image/jpeg',
  js: 'text/javascript',
  json: 'application/json',
  mp3: 'audio/mpeg',
  mp4: 'video/mp4',
  pdf: 'application/pdf',
  png: 'image/png',
  svg: 'image/svg+xml',
  vtt: 'text/vtt',
  xml: 'text/xml',
};

self.addEventListener('install', () => self.skipWaiting());
self.addEventListener('activate', (event) =>
  event.waitUntil(Promise.all([self.clients.claim(), takeOnBoard()])),
);
self.addEventListener('fetch', (event) => {
  const { origin, pathname } = new URL(event.request.url);
  if (origin === location.origin && pathname.startsWith(FOLDER)) {
    event.respondWith(answer(decodeURIComponent(pathname.slice(FOLDER.length)), event.request));
  } else if (origin === location.origin && event.request.mode === 'navigate' && !pathname.includes('.')) {
    // Every address of the app is the same page.
    event.respondWith(newest(event.request, pathname.startsWith('/__') ? pathname : '/'));
    event.waitUntil(takeOnBoard());
  } else if (origin === location.origin && ON_BOARD.test(pathname)) {
    event.respondWith(newest(event.request, pathname));
  }
});

/** From the server; where that does not answer soon, as it was when it last came: a real phone asks nobody for it. */
async function newest(request, name) {
  const board = await caches.open('on board');
  const kept = await board.match(name);
  if (kept && UNCHANGING.test(name)) return kept;
  const asked = fetch(request).then(async (response) => {
    if (response.status === 200) await board.put(name, response.clone());
    return response;
  });
  if (!kept) return asked;
  const enough = new Promise((goOn) => setTimeout(goOn, PATIENCE_MS, kept));
  return Promise.race([asked.catch(() => kept), enough]);
}

/** The parts of the program that no screen has asked for yet. */
async function takeOnBoard() {
  const board = await caches.open('on board');
  const list = await fetch('/__dev/program').catch(() => undefined);
  if (!list?.ok) return;
  const kept = (await board.keys()).map(({ url }) => new URL(url).pathname);
  const program = await list.json();
  await board.addAll(program.filter((path) => !kept.includes(path)));
  const isOld = (path) => PROGRAM.test(path) && !program.includes(path);
  await Promise.all(kept.filter(isOld).map((path) => board.delete(path)));
}

async function answer(path, request) {
  const content = await read(path);
  if (content === undefined) return new Response(null, { status: 404 });
  const file = content instanceof Blob ? content : new Blob([content]);
  const type = TYPES[path.split('.').pop().toLowerCase()] ?? 'application/octet-stream';
  const headers = { 'content-type': type, 'accept-ranges': 'bytes' };

  // Media can only be sought when parts of them are answered.
  const range = /^bytes=(\d+)-(\d*)$/.exec(request.headers.get('range') ?? '');
  if (!range) return new Response(file, { headers });
  const start = Number(range[1]);
  const end = Math.min(range[2] ? Number(range[2]) : file.size - 1, file.size - 1);
  headers['content-range'] = `bytes ${start}-${end}/${file.size}`;
  return new Response(file.slice(start, end + 1), { status: 206, headers });
}

function read(path) {
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open('device');
    opening.onerror = () => reject(opening.error);
    opening.onsuccess = () => {
      const reading = opening.result.transaction('files').objectStore('files').get(path);
      reading.onsuccess = () => resolve(reading.result);
      reading.onerror = () => reject(reading.error);
    };
  });
}
