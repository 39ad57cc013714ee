/**
 * Stands in for the player of an outside film host. It understands and sends the messages that such a frame
 * exchanges with the page around it: {method, value} in and out, {event, data} out. It tells only the events that it was
 * asked for, and when it is ready.
 */
export const videoPlayerPage = (name: string) => `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<title>Film</title>
<style>html, body { margin: 0; height: 100%; background: #000; } video { width: 100%; height: 100%; }</style>
</head>
<body>
<video src="/media/${encodeURIComponent(name)}.mp4" playsinline preload="auto"></video>
<script>
const film = document.querySelector('video');
film.controls = new URLSearchParams(location.search).get('controls') !== '0';
const tell = (message) => parent.postMessage(JSON.stringify(message), '*');
const place = () => ({ seconds: film.currentTime, duration: film.duration || 0, percent: film.currentTime / (film.duration || 1) });
const wanted = new Set();
const methods = {
  addEventListener: (name) => void wanted.add(name),
  play: () => film.play(),
  pause: () => film.pause(),
  setCurrentTime: (seconds) => { film.currentTime = seconds; return seconds; },
  getCurrentTime: () => film.currentTime,
  getDuration: () => film.duration,
  getPaused: () => film.paused,
  ping: () => undefined,
};
for (const name of ['play', 'pause', 'ended', 'timeupdate', 'seeked'])
  film.addEventListener(name, () => wanted.has(name) && tell({ event: name, data: place() }));
addEventListener('message', async ({ data }) => {
  const { method, value } = typeof data === 'string' && data.startsWith('{') ? JSON.parse(data) : data ?? {};
  if (!methods[method]) return;
  try {
    tell({ method, value: await methods[method](value) });
  } catch (failure) {
    tell({ event: 'error', data: { method, name: failure.name, message: failure.message } });
  }
});
film.addEventListener('loadedmetadata', () => tell({ event: 'ready' }));
</script>
</body>
</html>`;

/** Stands in for the embed address of a video site. */
export const videoPage = (name: string) => `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<title>Video</title>
<style>html, body { margin: 0; height: 100%; background: #000; } video { width: 100%; height: 100%; }</style>
</head>
<body>
<video src="/media/${encodeURIComponent(name)}.mp4" controls playsinline></video>
</body>
</html>`;
