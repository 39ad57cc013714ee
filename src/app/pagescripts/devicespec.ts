/** What the page knows of its browser and system. Logs and device records report from it. */
export interface DeviceSpec {
  readonly screen: string;
  readonly browser: string;
  readonly browserVersion: string;
  readonly browserMajorVersion: number;
  readonly mobile: boolean;
  readonly os: string;
  readonly osVersion: string;
  readonly cookies: boolean;
  readonly flashVersion: string;
}

/** What a browser tells about itself. */
export interface BrowserFacts {
  readonly userAgent: string;
  readonly appVersion: string;
  readonly appName: string;
  readonly cookieEnabled: boolean;
  readonly screen: { readonly width: number; readonly height: number };
}

/** In this order: many browsers also name the ones that they descend from. */
const BROWSERS = [
  { token: 'Opera', name: 'Opera', version: 'Version' },
  { token: 'OPR', name: 'Opera' },
  { token: 'Edge', name: 'Microsoft Edge' },
  { token: 'MSIE', name: 'Microsoft Internet Explorer' },
  { token: 'Chrome', name: 'Chrome' },
  { token: 'Safari', name: 'Safari', version: 'Version' },
  { token: 'Firefox', name: 'Firefox' },
  { token: 'Trident/', name: 'Microsoft Internet Explorer', version: 'rv:' },
];

const SYSTEMS: readonly (readonly [name: string, agent: RegExp])[] = [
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
  ['Windows NT 4.0', /Windows NT|WinNT/],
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

export function describeDevice(facts: BrowserFacts): DeviceSpec {
  const { width, height } = facts.screen;
  return {
    screen: width ? `${width} x ${height}` : '',
    ...browserOf(facts),
    mobile: /Mobile|mini|Fennec|Android|iPad|iPod|iPhone/.test(facts.appVersion),
    ...systemOf(facts),
    cookies: facts.cookieEnabled,
    flashVersion: 'no check',
  };
}

function browserOf({ userAgent, appVersion, appName }: BrowserFacts) {
  const known = BROWSERS.find(({ token }) => userAgent.includes(token));
  let browser = known?.name ?? appName;
  let version = '';
  if (known) {
    const token = known.version && userAgent.includes(known.version) ? known.version : known.token;
    version = userAgent.slice(userAgent.indexOf(token) + token.length + (token === 'rv:' ? 0 : 1));
  } else {
    const [, name, last] = /.* (.*)\/(.*)$/.exec(userAgent) ?? [];
    if (last !== undefined) {
      version = last;
      if (name.toLowerCase() !== name.toUpperCase()) browser = name;
    }
  }
  version = version.split(/[; )]/)[0];
  if (Number.isNaN(parseInt(version, 10))) version = `${parseFloat(appVersion)}`;
  return { browser, browserVersion: version, browserMajorVersion: parseInt(version, 10) };
}

function systemOf({ userAgent, appVersion }: BrowserFacts) {
  const os = SYSTEMS.find(([, agent]) => agent.test(userAgent))?.[0] ?? '-';
  if (os.startsWith('Windows ')) return { os: 'Windows', osVersion: os.slice('Windows '.length) };
  let osVersion: string | undefined;
  if (os === 'Mac OS X') osVersion = /Mac OS X (10[\d._]*)/.exec(userAgent)?.[1];
  if (os === 'Android') osVersion = /Android ([\d._]+)/.exec(userAgent)?.[1];
  if (os === 'iOS') {
    const [, major, minor, patch] = /OS (\d+)_(\d+)_?(\d+)?/.exec(appVersion) ?? [];
    osVersion = major && [major, minor, patch ?? '0'].join('.');
  }
  return { os, osVersion: osVersion ?? '-' };
}

export const deviceSpec = describeDevice({
  userAgent: navigator.userAgent,
  appVersion: navigator.appVersion,
  appName: navigator.appName,
  cookieEnabled: navigator.cookieEnabled,
  screen,
});
