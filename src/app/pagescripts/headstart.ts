import { environment } from '../../environments/environment';
import { toBase64 } from '../../wire/base64';
import { guid } from '../../wire/random';
import { authorization } from '../../wire/signature';
import { multitenancy } from '../api/endpoints/core';
import { enAppSession } from '../appsessionobjects/enappsession';
import { kept } from '../appsessionobjects/kept';
import { pageKind } from '../pagekind';

declare global {
  interface Window {
    headStart?: Map<string, Promise<unknown>>;
  }
}

/** The address of a tenant as the server knows it. */
export function tenantName(address: string): string {
  const full = address.indexOf('localhost') > 0 ? environment.appDomainbaseURL : address;
  return full.replace('https://', '').replace('http://', '').replace('www.', '');
}

/** The file with a language's texts. */
export const textsOf = (language: string): string => `./assets/i18n/${encodeURIComponent(language)}.json`;

/** The folder with a tenant's look. */
export const themeOf = (domainID: string): string => `./assets/${domainID}/CSS/custom/`;

/** After that the application starts without an early sign-in form. */
const FIRST_SCREEN_MS = 2000;

/**
 * Asks what every visitor's start needs while the browser still loads the application, which then finds the answers
 * here. It asks again itself for whatever is missing.
 */
export function startAhead(
  showSignIn: (id: string, settings: unknown, texts: unknown) => Promise<void>,
): void {
  const answers = (window.headStart = new Map<string, Promise<unknown>>());
  const texts = textsOf(kept.get('lngCode') || 'en');
  answers.set(texts, answerTo(texts));
  const isNew = !kept.has(enAppSession.DomainObject);
  if (!isNew || 'phonePreview' in globalThis || pageKind().launch) return;

  const path = multitenancy.domainName + toBase64(tenantName(location.origin));
  const tenant = fromServer(path);
  answers.set(path, tenant);
  const drawn = tenant.then(async (id) => {
    if (!id) return;
    const [settings] = [multitenancy.switchOptions, multitenancy.languageMaster].map((list) => {
      const address = `${list}?DomainID=${id}`;
      const answer = fromServer(address);
      answers.set(address, answer);
      return answer;
    });
    await showSignIn(String(id), settings, answers.get(texts));
  });
  const enough = new Promise((done) => setTimeout(done, FIRST_SCREEN_MS));
  holdApplication(Promise.race([drawn.catch(() => undefined), enough]));
}

/**
 * The application's program loads meanwhile, but already reading it would hold up the first screen. A script that has
 * just been parsed can still be stopped; where a browser does not allow that, the application starts at once.
 */
function holdApplication(until: Promise<unknown>): void {
  new MutationObserver((_, observer) => {
    const program = document.querySelector<HTMLScriptElement>('script[type="module"]');
    if (!program) return;
    observer.disconnect();
    program.type = 'held';
    const { src } = program;
    const add = (name: string, values: object) =>
      document.head.append(Object.assign(document.createElement(name), values));
    add('link', { rel: 'modulepreload', href: src });
    void until.then(() => add('script', { type: 'module', src }));
  }).observe(document, { childList: true, subtree: true });
}

/** Signed by the build: nobody has signed in, and no tenant is known. */
function fromServer(path: string): Promise<unknown> {
  const { apiId, apiSecretKey, domainID: domainId, apiurl, internalApiurl } = environment;
  const signed = authorization(
    { userCode: '', password: '', domainId, apiId, apiSecretKey },
    {
      method: 'GET',
      address: `${internalApiurl || apiurl}/${path}`,
      timestamp: String(Math.floor(Date.now() / 1000)),
      nonce: guid(),
      digest: '',
    },
  );
  const headers = {
    authorization: `amx ${signed}`,
    'X-XSRF-TOKEN': guid(),
    CouponCode: '',
    LPID: '',
    userdomainId: '',
    userdevice: '',
  };
  return answerTo(`${apiurl}/${path}`, { headers, cache: 'no-store' });
}

const answerTo = (address: string, options?: RequestInit): Promise<unknown> =>
  fetch(address, options)
    .then((reply) => (reply.ok ? reply.json() : undefined))
    .catch(() => undefined);
