/** Operating systems by what their browsers say of themselves. The first row that matches wins. */
const systems: readonly (readonly [name: string, pattern: RegExp])[] = [
  ['Windows 10', /Windows 10.0|Windows NT 10.0/],
  ['Windows 8.1', /Windows 8.1|Windows NT 6.3/],
  ['Windows 8', /Windows 8|Windows NT 6.2/],
  ['Windows 7', /Windows 7|Windows NT 6.1/],
  ['Windows Vista', /Windows NT 6.0/],
  ['Windows Server 2003', /Windows NT 5.2/],
  ['Windows XP', /Windows NT 5.1|Windows XP/],
  ['Windows 2000', /Windows NT 5.0|Windows 2000/],
  ['Windows ME', /Win 9x 4.90|Windows ME/],
  ['Windows 98', /Windows 98|Win98/],
  ['Windows 95', /Windows 95|Win95|Windows_95/],
  ['Windows NT 4.0', /Windows NT 4.0|WinNT4.0|WinNT|Windows NT/],
  ['Windows CE', /Windows CE/],
  ['Windows 3.11', /Win16/],
  ['Android', /Android/],
  ['Open BSD', /OpenBSD/],
  ['Sun OS', /SunOS/],
  ['Linux', /Linux|X11/],
  ['iOS', /iPhone|iPad|iPod/],
  ['Mac OS X', /Mac OS X/],
  ['Mac OS', /MacPPC|MacIntel|Mac_PowerPC|Macintosh/],
  ['QNX', /QNX/],
  ['UNIX', /UNIX/],
  ['BeOS', /BeOS/],
  ['OS/2', /OS\/2/],
  ['Search Bot', /nuhk|Googlebot|Yammybot|Openbot|Slurp|MSNBot|Ask Jeeves\/Teoma|ia_archiver/],
];

/** Name and version of the operating system, such as "Windows 10" or "iOS 14.4.0". */
export function systemName(userAgent: string): string {
  // Row order decides for agents that fit several patterns: an Android agent also says "Linux",
  // and an iPhone says "like Mac OS X".
  const name = systems.find(([, pattern]) => pattern.test(userAgent))?.[0] ?? 'unknown';
  // Windows names already carry their version from the table.
  if (name.startsWith('Windows')) return name;
  return `${name} ${systemVersion(name, userAgent) ?? 'unknown'}`;
}

/**
 * Gives undefined for a system without a pattern here, such as Linux, and the caller then prints
 * "unknown".
 */
function systemVersion(name: string, userAgent: string): string | undefined {
  // The version stays as the agent writes it, with underscores, as in "10_15_7".
  if (name === 'Mac OS X') return /Mac OS X ([\d._]+)/.exec(userAgent)?.[1];
  if (name === 'Android') return /Android ([\d._]+)/.exec(userAgent)?.[1];
  // The third number is optional: "OS 14_4" becomes "14.4.0".
  const numbers = name === 'iOS' ? /OS (\d+)_(\d+)_?(\d+)?/.exec(userAgent) : undefined;
  return numbers ? `${numbers[1]}.${numbers[2]}.${numbers[3] ?? 0}` : undefined;
}

/** Name and major version of the browser, such as "Chrome 120". */
export function browserName(browser: Pick<Navigator, 'userAgent' | 'appName' | 'appVersion'>): string {
  const { userAgent } = browser;
  const edge = /Edg.*/.exec(userAgent)?.[0].split('/')[1];
  if (edge) return `Edge ${edge.split('.')[0]}`;

  // The leftmost match wins, so "Chrome/120.0 Safari/537.36" is read as Chrome. Without a match,
  // `word` and `number` are undefined.
  const [, word, number] =
    /(opera|chrome|safari|firefox|msie|trident(?=\/))\/?\s*(\d+)/i.exec(userAgent) ?? [];
  // The number after "Trident/" is not the browser's version, so that is read from "rv:11.0"
  // instead.
  if (/^trident$/i.test(word)) return `IE ${/\brv[ :]+(\d+)/.exec(userAgent)?.[1] ?? ''}`;
  if (word === 'Chrome') {
    // Opera built on Chrome names itself only in a later "OPR/" part.
    const opera = /\bOPR\/(\d+)/.exec(userAgent)?.[1];
    return opera ? `Opera ${opera}` : `Chrome ${number}`;
  }

  // The "-?" is added only when no known browser word was found.
  const [name, version, ...mark] = word ? [word, number] : [browser.appName, browser.appVersion, '-?'];
  // A "Version/" number goes before the one beside the name: "Version/14.0.3 Safari/605" gives
  // "Safari 14", not 605.
  return [name, /version\/(\d+)/i.exec(userAgent)?.[1] ?? version, ...mark].join(' ');
}
