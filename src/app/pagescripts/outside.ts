import { environment } from '../../environments/environment';

/** Loaders of the outside services. The application calls them by name once it knows the tenant's settings. */
declare global {
  interface Window {
    isGTMInitialized?: boolean;
    dataLayer?: unknown[];
    _paq?: unknown[];
    _mtm?: unknown[];
    loadMatomoScript: typeof loadMatomoScript;
    sendDataToMatomo: typeof sendDataToMatomo;
    loadOneSignalScript: typeof loadOneSignalScript;
    loadGTMScript: typeof loadGTMScript;
    AccessNotAllowed: typeof AccessNotAllowed;
  }
}

function load(address: string, defer = false): void {
  const script = document.createElement('script');
  Object.assign(script, { src: address, async: true, defer });
  document.scripts[0]!.before(script);
}

const isFile = () => location.protocol === 'file:';

function loadMatomoScript(MatomoSiteID: string, _platform?: string): void {
  if (isFile()) return;
  (window._paq ??= []).push(
    ['trackPageView'],
    ['enableLinkTracking'],
    ['setTrackerUrl', `${environment.trackerUrl}matomo.php`],
    ['setSiteId', MatomoSiteID],
  );
  load(`${environment.trackerUrl}matomo.js`);
}

function sendDataToMatomo(
  userID: string,
  eventCategory: string,
  eventAction: string,
  eventName: string,
  eventValue: unknown,
  _platform?: string,
): void {
  if (isFile()) return;
  const queue = (window._paq ??= []);
  if (userID) queue.push(['setUserId', userID]);
  queue.push(['trackEvent', eventCategory, eventAction, eventName, eventValue], ['trackPageView']);
}

function loadOneSignalScript(_unused?: unknown): void {
  load('/sdks/OneSignalSDK.js');
}

function loadGTMScript(GTM_Code: string, platform: string): void {
  if (window.isGTMInitialized) return;
  const now = Date.now();
  (window.dataLayer ??= []).push({ 'gtm.start': now, event: 'gtm.js' });
  load(`${environment.tagManagerUrl}/gtm.js?id=${GTM_Code}`);
  (window._mtm ??= []).push({ 'mtm.startTime': now, event: 'mtm.Start' });
  const container = environment.containers[platform];
  if (container) load(`${environment.containerUrl}/engage/piwik/js/container_${container}.js`, true);
  window.isGTMInitialized = true;
}

/** Takes the application away for good: only a new start of the page can bring it back. */
export function AccessNotAllowed(message: string): void {
  for (const element of document.querySelectorAll<HTMLElement>('.maincontainer, #mainloader')) {
    element.style.display = 'none';
    element.style.visibility = 'hidden';
  }
  const box = document.getElementById('AccessNotAllowed')!;
  box.querySelector('p')!.textContent =
    message || 'Access restricted: Please connect via office network / VPN / mobile app';
  box.style.display = 'flex';
}

export function startOutsideServices(): void {
  Object.assign(window, {
    isGTMInitialized: false,
    loadMatomoScript,
    sendDataToMatomo,
    loadOneSignalScript,
    loadGTMScript,
    AccessNotAllowed,
  });
}
