import { settings } from '../src/environments/settings.ts';
import { authorization, keyAuthorization, readAuthorization, textDigest } from '../src/wire/signature.ts';
import { percentDecoded } from '../src/wire/escapes.ts';
import { Refusal } from './calls.ts';
import type { Learner, Tenant, World } from './world.ts';

/** A request as the signature covers it. */
export type Received = {
  readonly method: string;
  /** Full address as the browser sent it. */
  readonly address: string;
  readonly path: string;
  readonly header: string | undefined;
  /** The body's text; undefined for form data. */
  readonly body: string | undefined;
};
export type Identity = {
  readonly tenant?: Tenant;
  readonly learner?: Learner;
  readonly fromLaunchPage?: boolean;
};

/** Launch pages send no nonce with their calls, sign all but one of them without the learner's password … */
const ofLaunchPages =
  /\/(v1\/(Scorm\/(InitializeUser|UserKeyValues)|courses\/Status)|Admin\/Logging(\/sendException)?|v2\/Game\/Status)(\?|$)/;
const withPassword = /\/courses\/Status/;
/** … and post these without a digest of the body. */
const withoutDigest = /\/(Admin\/Logging|v2\/Game\/Status)(\?|$)/;
/** Where the world notes whom a newer server has signed in by a portal's link: nothing tells their password. */
export const withoutPassword = ({ id }: Learner): string => `without password/${id}`;
const oldestSeconds = 24 * 3600;
const usedNonces = new Set<string>();

/** Recomputes the signature and says in plain words what is wrong with it. */
export function checkSignature(world: World, received: Received): Identity {
  const { header, method, address, path, body } = received;
  if (!header?.startsWith('amx '))
    throw refused('This call must be signed: the header "authorization" is missing.');
  const claim = readAuthorization(header);
  const { userCode, domainId, apiId, timestamp, digest, nonce } = claim;

  const ofBuild = apiId === settings.apiId && domainId === settings.domainID;
  const tenant = world.tenants.find(
    (one) => String(one.id) === domainId && one.settings['txtAPPID'] === apiId,
  );
  if (!ofBuild && !tenant)
    throw refused(`No organisation has the id "${domainId}" with the API id "${apiId}".`);
  const learner =
    tenant && world.learners.find((one) => one.tenant === tenant.id && one.userCode === userCode);
  if (userCode && !learner) throw refused(`"${userCode}" is no user code of the organisation ${domainId}.`);
  if (!/^\d{10}$/.test(timestamp))
    throw refused(`The time "${timestamp}" is not in whole seconds since 1970.`);
  if (Date.now() / 1000 - Number(timestamp) > oldestSeconds)
    throw refused(`The time "${timestamp}" is more than a day ago.`);

  const apiSecretKey = tenant ? String(tenant.settings['txtAPPKEY']) : settings.apiSecretKey;
  const signedWith = (password: string) =>
    authorization(
      { userCode, password, domainId, apiId, apiSecretKey },
      { method, address, timestamp, digest, nonce },
    ) === header.slice('amx '.length);
  const fromLaunchPage = nonce === undefined;
  if (fromLaunchPage && !ofLaunchPages.test(path))
    throw refused('Only launch pages may leave out the nonce, and they do not make this call.');
  if (!signedWith(learner?.password ?? '')) {
    if (!signedWith('')) throw refused(`The signature does not fit ${method} ${address}.`);
    const hasPassword = !learner || !world.notes.has(withoutPassword(learner));
    if (hasPassword && (!fromLaunchPage || withPassword.test(path)))
      throw refused('The signature lacks the password of its learner.');
  }

  const needsDigest = body !== undefined && !(fromLaunchPage && withoutDigest.test(path));
  if (needsDigest && !digestFits(body, digest))
    throw refused(digest ? 'The digest does not fit the body.' : 'The digest of the body is missing.');
  return { tenant, learner, fromLaunchPage };
}

/** A signature counts once, also when its call got no answer: browsers send such a call again by themselves. */
export function isRepeated(header = ''): boolean {
  const { nonce } = readAuthorization(header);
  const isUsed = nonce !== undefined && usedNonces.has(nonce);
  if (nonce) usedNonces.add(nonce);
  return isUsed;
}

/** The unsigned way: API id and secret key in Base64, on some calls followed by the user code. */
export function checkKey(world: World, header: string | undefined): Identity {
  if (!header) throw refused('This call needs the header "Authorization" with API id and key.');
  const [, , ...name] = header.split(':');
  const userCode = percentDecoded(name.join(':'));
  const names = (apiId: string, secret: string) =>
    header === keyAuthorization(apiId, secret, ...(name.length ? [userCode] : []));
  if (names(settings.apiId, settings.apiSecretKey)) return {};
  const tenant = world.tenants.find((one) =>
    names(String(one.settings['txtAPPID']), String(one.settings['txtAPPKEY'])),
  );
  if (!tenant) throw refused('The header "Authorization" holds no known API id and key.');
  return {
    tenant,
    learner: world.learners.find((one) => one.tenant === tenant.id && one.userCode === userCode),
  };
}

/** A text that was posted as it is was digested as its JSON text; what has no content has no digest. */
function digestFits(body: string, digest: string): boolean {
  if (digest) return [body, JSON.stringify(body)].some((text) => textDigest(text) === digest);
  return ['', '""', '[]', 'null', '0', 'false'].includes(body);
}

const refused = (reason: string) => new Refusal(401, reason);
