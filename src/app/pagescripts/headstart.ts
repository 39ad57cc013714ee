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

/**
 * Asks what every visitor's start needs while the browser still loads the application, which then finds the answers
 * here. It asks again itself for whatever is missing.
 */
export function startAhead(): void {
  const answers = (window.headStart = new Map<string, Promise<unknown>>());
  const texts = textsOf(kept.get('lngCode') || 'en');
  answers.set(texts, answerTo(texts));
  const isNew = !kept.has(enAppSession.DomainObject);
  if (!isNew || 'phonePreview' in globalThis || pageKind().entry) return;

  const path = multitenancy.domainName + toBase64(tenantName(location.origin));
  const tenant = fromServer(path);
  answers.set(path, tenant);
  void tenant.then((id) => {
    if (!id) return;
    for (const list of [multitenancy.switchOptions, multitenancy.languageMaster]) {
      answers.set(`${list}?DomainID=${id}`, fromServer(`${list}?DomainID=${id}`));
    }
  });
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
  return answerTo(`${apiurl}/${path}`, {
    authorization: `amx ${signed}`,
    'X-XSRF-TOKEN': guid(),
    CouponCode: '',
    LPID: '',
    userdomainId: '',
    userdevice: '',
  });
}

const answerTo = (address: string, headers: Record<string, string> = {}): Promise<unknown> =>
  fetch(address, { headers })
    .then((reply) => (reply.ok ? reply.json() : undefined))
    .catch(() => undefined);
