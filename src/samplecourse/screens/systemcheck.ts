/* The panel that a course opens with: what it needs beside what the learner has. It informs; nothing is refused. */

const reqd_width = 1024;
const reqd_height = 768;
const reqd_browser: Readonly<Record<string, number>> = {
  IE: 10,
  MSIE: 10,
  Chrome: 36,
  Firefox: 36,
  Edge: 36,
};
/** Kilobits per second. */
const reqd_bandwidth = 512;
const reqd_flashversion = 9;

/** A picture to measure the connection with, and its size in bytes. Without one, the page's own address answers. */
const imageAddr = '';
const downloadSize = 4468736;
/** The folder of another course package beside this page. */
const otherCourse = 'course';

const sayswho = Rules.browserName(navigator);
var Browser = '';
var screenResolution = '';
var OS_Details = '';

function checkValuesOnLoad(): void {
  Browser = sayswho;
  const [name] = Browser.split(' ');
  setText(
    '#browser_needed',
    name in reqd_browser ? `${name} ${reqd_browser[name]}` : 'IE / Chrome / Firefox',
  );
  setText('#browser_details', Browser);
  setText('#js_details', 'Enabled');
  screenResolution = `${screen.availWidth}x${screen.availHeight}`;
  setText('#resolution_needed', `${reqd_width}x${reqd_height}`);
  setText('#resolution_details', screenResolution);
  OS_Details = getOS_Version();
  // Most browsers on Linux keep its version to themselves.
  setText('#os_details', OS_Details.replace(' unknown', ''));
}

function getOS_Version(): string {
  return Rules.systemName(navigator.userAgent);
}

function ge(id: string): HTMLElement | null {
  return document.getElementById(id);
}

function InitiateSpeedDetection(): void {
  ShowProgressMessage('Loading the image, please wait...');
  setTimeout(MeasureConnectionSpeed, 1);
}

function MeasureConnectionSpeed(): void {
  const start = Date.now();
  const image = new Image();
  image.onload = () => {
    const seconds = (Date.now() - start) / 1000;
    ShowProgressMessage(`${((downloadSize * 8) / seconds / 1024).toFixed(0)} kbps`);
    checkPassFailMsg();
  };
  image.onerror = () => {
    ShowProgressMessage('Invalid image, or error downloading');
    checkPassFailMsg();
  };
  image.src = `${imageAddr}?bns=${start}`;
}

function ShowProgressMessage(message: string | readonly string[]): void {
  setMarkup(ge('bandwidth_details'), typeof message === 'string' ? message : message.join('<br />'));
}

function checkPassFailMsg(): void {
  show('#launchBtn');
  setStyle('#launchBtn', { display: 'block' });
}

function checkVideoFormatSupported(): string {
  const video = document.createElement('video');
  const mp4 = video.canPlayType('video/mp4; codecs="avc1.42E01E, mp4a.40.2"') ? 'mp4' : '';
  return mp4 + (video.canPlayType('video/ogg; codecs="theora"') ? ' & theora ogg' : '');
}

function checkAudioFormatSupported(): string {
  const lists = { supported: '', unsupported: '' };
  for (const [type, label] of [
    ['audio/mpeg;', 'mp3'],
    ['audio/ogg; codecs="vorbis"', 'vorbis ogg'],
    ['audio/wav; codecs="1"', 'wav'],
    ['audio/mp4; codecs="mp4a.40.2"', 'mp4 (AAC format)'],
    ['audio/rm; codecs="mp4a.40.2"', 'rm (real Media format)'],
  ]) {
    lists[new Audio().canPlayType(type) ? 'supported' : 'unsupported'] += `'${label}' `;
  }
  return `<b>Supported:</b>${lists.supported}<br><b>Not supported:</b>${lists.unsupported}`;
}

/** Takes away the hidden sound of the page once it has played, or after five seconds. */
function checkAudioPlayInIE11(): void {
  const giveUp = setTimeout(removeAudioWrapperDiv, 5000);
  relisten('#IE11AudioChk', 'timeupdate', () => {
    clearTimeout(giveUp);
    pauseMedia('#IE11AudioChk');
    removeAudioWrapperDiv();
  });
}

function removeAudioWrapperDiv(): void {
  ge('audioChkWrapper')?.remove();
}

function is_cookie_enabled(): boolean {
  return navigator.cookieEnabled;
}

function launchCourse(): void {
  location.replace(`${otherCourse}/index.html`);
}

window.addEventListener('load', InitiateSpeedDetection);
