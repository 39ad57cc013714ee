/*
 * Stands in for the systems that tell the academy who somebody is. A provider's page lets the
 * tester pick a person and a manner of answering, and its form leads to /identity/answer, where
 * answerOf builds the address that sends the browser back. Except for SAML, a good answer carries
 * a code under which grant keeps an Asked; the POST calls in identityCalls redeem it through
 * fetched and reply in the shape of their provider. SAML has no such second step: its answer is
 * the enciphered email address itself.
 */
import { createHash } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import { encryptField } from '../../src/wire/ciphers.ts';
import { open, Refusal, type Call, type Calls } from '../calls.ts';
import { escapeHtml, page } from '../web/pages.ts';
import type { SendPage } from '../web/replies.ts';
import { findLearner, fullName, tenantOfHost, type Learner, type Tenant, type World } from '../world.ts';
import { grant, redeem } from './grants.ts';
import { secretOf } from './signin.ts';
import { publishedKeys, signToken } from './tokens.ts';

type Query = Readonly<Record<string, string | undefined>>;

/** Other systems that know the organisation's people: what they are called, and where they ask who somebody is. */
const providers = {
  adfs: { name: 'Work account', page: '/adfs/oauth2/authorize' },
  saml: { name: 'Identity service', page: '/identity/saml' },
  linkedin: { name: 'LinkedIn', page: '/identity/linkedin/oauth/v2/authorization' },
  microsoft: { name: 'Microsoft', page: '/identity/microsoft/:directory/oauth2/v2.0/authorize' },
  zoom: { name: 'Zoom', page: '/identity/zoom/oauth/authorize' },
} as const;
type Provider = keyof typeof providers;

/** How a provider may answer. Whoever tries things out chooses on its page. */
const manners = {
  well: 'as it should',
  late: 'after eight seconds',
  refused: 'that this account may not enter',
  stateless: 'without the state that was sent',
  forged: 'signed by somebody else',
  expired: 'with a proof that has expired',
  astray: 'with a proof for another client',
};
/**
 * A manner is listed where the code can act it out. "expired" and "astray" alter the signed token,
 * which is made for adfs alone, and the SAML branch of answerOf returns before it looks at
 * "refused" or the state.
 */
const mannersOf: Readonly<Record<Provider, readonly (keyof typeof manners)[]>> = {
  adfs: ['well', 'late', 'refused', 'stateless', 'forged', 'expired', 'astray'],
  saml: ['well', 'late', 'forged'],
  linkedin: ['well', 'late', 'refused', 'stateless'],
  microsoft: ['well', 'late', 'refused', 'stateless'],
  zoom: ['well', 'late', 'refused', 'stateless'],
};

/** What a provider keeps until the server fetches it with the code. */
type Asked = {
  readonly provider: Provider;
  readonly email: string;
  /**
   * Kept because "forged", "expired" and "astray" take effect when the code is exchanged, not when
   * the browser is sent back.
   */
  readonly how: string;
  /**
   * The whole query of the sign-in page, so that the exchange can compare client, redirect address
   * and code challenge with what was sent at the start.
   */
  readonly query: Query;
};

export function addIdentityProviders(app: FastifyInstance, world: World, sendPage: SendPage): void {
  // One handler serves all providers; the key of the entry travels on as the provider's name.
  // Microsoft's ":directory" is a route parameter, so any directory name reaches the same page.
  for (const [name, { page: address }] of Object.entries(providers))
    app.get<{ Querystring: Query }>(address, ({ host, query }, reply) => {
      const tenant = tenantOfHost(world, host) as Tenant;
      return sendPage(reply, choicePage(name as Provider, tenant, world, query));
    });
  app.get<{ Querystring: Query }>('/identity/answer', async ({ host, query }, reply) => {
    // The wait comes before answerOf, so the code is granted after the eight seconds and does not
    // age during them.
    if (query['how'] === 'late') await new Promise((resolve) => setTimeout(resolve, 8000));
    return reply.redirect(answerOf(world, tenantOfHost(world, host) as Tenant, query));
  });
  // Publishes the keys of the signer that the adfs call uses by default. A "forged" token is
  // signed under another name, which is not asked for here.
  app.get('/adfs/discovery/keys', () => publishedKeys('identity service'));
  /** Where the identity service sends people back to; the organisation's web server leads on to the client. */
  app.get('/home', ({ url }, reply) => reply.redirect(url.replace('/home', '/redirect')));
  app.get('/shareResponse.aspx', (_request, reply) => sendPage(reply, samlReturn));
}

/** The app reads this page's address. In the phone preview the page has to tell it before it has loaded. */
const samlReturn = page(
  'One moment',
  '<p>You can close this window if it does not close by itself.</p>',
).replace(
  '<head>',
  `<head><script>if (parent !== window) parent.postMessage({ bridge: 'page', url: location.href }, '*')</script>`,
);

/**
 * Everything the app sent is carried through the form as hidden fields, since nothing is stored
 * until the person has chosen. /identity/answer thus receives the original query plus "provider",
 * "email", "how" and perhaps "cancel".
 */
function choicePage(provider: Provider, tenant: Tenant, world: World, query: Query): string {
  const known = world.learners.filter((learner) => learner.tenant === tenant.id);
  const people = [
    ...known.map((learner) => ({ email: learner.email, name: fullName(learner) })),
    { email: 'visitor@elsewhere.example', name: 'Somebody whom the academy does not know' },
  ];
  // The provider is spread last, so it wins over a query parameter of the same name.
  const hidden = Object.entries({ ...query, provider }).map(
    ([name, value]) =>
      `<input type="hidden" name="${escapeHtml(name)}" value="${escapeHtml(String(value))}">`,
  );
  // Index 0 is falsy, which marks the first person as checked; the form therefore has an email
  // even if nobody clicks.
  const choices = people.map(
    ({ email, name }, index) =>
      `<label><input type="radio" name="email" value="${email}"${index ? '' : ' checked'}> <span>${escapeHtml(name)}<br><small>${email}</small></span></label>`,
  );
  const options = mannersOf[provider].map((how) => `<option value="${how}">${manners[how]}</option>`);
  return page(
    `${providers[provider].name}: who are you?`,
    `<p>This page stands in for the real one.</p>
<form action="/identity/answer">${hidden.join('')}
<fieldset>${choices.join('')}</fieldset>
<label>It answers <select name="how">${options.join('')}</select></label>
<p><button>Continue</button> <button name="cancel" value="yes">Cancel</button></p></form>`,
    tenant,
  );
}

/** The address to which the provider sends the browser back. */
function answerOf(world: World, tenant: Tenant, query: Query): string {
  const { how = 'well', email = '', cancel, provider, redirect_uri: back = '', state = '' } = query;
  // SAML returns to a fixed page and uses neither redirect address nor state. After a cancel the
  // page is opened without "encResponse".
  if (provider === 'saml') {
    if (cancel) return '/shareResponse.aspx';
    // The real answer is ciphered under the first 16 characters of the organisation's secret. The
    // forged one takes a different key of the same length, so the key has a valid size but is the
    // wrong one.
    const key = how === 'forged' ? 'another-key-0123' : secretOf(tenant).slice(0, 16);
    return `/shareResponse.aspx?encResponse=${encodeURIComponent(encryptField(email, key))}`;
  }
  const values = new URLSearchParams();
  // No code is granted here, so there is nothing to redeem later. A cancel decides the wording
  // even if "refused" was selected too.
  if (cancel || how === 'refused') {
    values.set('error', 'access_denied');
    const reason = cancel ? 'The sign-in was cancelled.' : 'This account may not enter the academy.';
    values.set('error_description', reason);
  } else {
    const asked: Asked = { provider: provider as Provider, email, how, query };
    values.set('code', grant(world, asked));
  }
  // The state goes back with errors as well as with codes, and is left out if none was sent.
  if (state && how !== 'stateless') values.set('state', state);
  // With "response_mode" set to "fragment" the result looks like "…#code=…&state=…", otherwise
  // like "…?code=…&state=…".
  return `${back}${query['response_mode'] === 'fragment' ? '#' : '?'}${values}`;
}

/** The server fetches what a provider knows, with the code that the browser brought. */
export const identityCalls: Calls = {
  'GET v1/token/saml/getsamlidpurl': open(({ query, host }) => {
    query.number('Ref_Domain_ID');
    return `http://${host}${providers.saml.page}`;
  }),
  'POST v1/token/sso/adfs': open(async (call) => {
    const { email, how, query } = fetched(call, 'adfs');
    // The issuer is built from the host the app itself names, so both agree on whatever address
    // the dev server runs. A relative address makes the URL constructor throw.
    const host = new URL(call.body.text('adfsTokenUri')).host;
    const claims = {
      iss: `http://${host}/adfs/services/trust`,
      aud: how === 'astray' ? 'http://payroll.example' : query['resource'],
      email,
    };
    const signer = how === 'forged' ? 'stranger' : 'identity service';
    return JSON.stringify({ access_token: await signToken(claims, signer, how === 'expired' ? -5 : 5) });
  }),
  'POST v1/token/oauth/linkedIn': open((call) => {
    // The reply is three texts joined by the word "seprator", spelled just so; whoever splits it
    // must use the same spelling.
    const person = personOf(call, fetched(call, 'linkedin'));
    const profile = { id: 'm-4711', localizedFirstName: person.first, localizedLastName: person.last };
    const mail = { elements: [{ 'handle~': { emailAddress: person.email } }] };
    return [JSON.stringify(profile), JSON.stringify(mail), 'id-token'].join('seprator');
  }),
  'POST v1/token/oauth/microsoft': open((call) => {
    const asked = fetched(call, 'microsoft');
    // The verifier is what stands between the first and second "~": "phone~abc" gives "abc". Its
    // SHA-256 in base64url must equal the challenge from the sign-in page, as in PKCE.
    const [, verifier = ''] = call.body.text('deviceID').split('~');
    if (createHash('sha256').update(verifier).digest('base64url') !== asked.query['code_challenge'])
      throw new Refusal(400, 'The verifier behind the "~" of "deviceID" does not fit the challenge.');
    // Somebody unknown has an empty last name; trimming turns "Somebody " into "Somebody".
    const { first, last, email } = personOf(call, asked);
    return JSON.stringify({ name: `${first} ${last}`.trim(), email, upn: email, given_name: first });
  }),
  'POST v1/token/oauth/zoom': open((call) => (fetched(call, 'zoom') ? 'LoggedIn' : '')),
};

/**
 * Gives back what was kept under the code, or refuses with 400. A code of another provider is
 * treated like an unknown one, and client and redirect address must repeat those of the sign-in
 * page exactly.
 */
function fetched({ world, body }: Call, provider: Provider): Asked {
  const asked = redeem<Asked>(world, body.text('code'));
  if (asked?.provider !== provider) throw new Refusal(400, 'This code is unknown, or was used before.');
  for (const name of ['client_id', 'redirect_uri'])
    if (asked.query[name] !== body.text(name))
      throw new Refusal(400, `"${name}" is not the one of the sign-in.`);
  return asked;
}

/**
 * An address without a learner still yields a person, so that an exchange can succeed for somebody
 * the academy does not know.
 */
function personOf({ world, tenant }: Call, { email }: Asked) {
  const learner: Partial<Learner> = findLearner(world, tenant, email) ?? {};
  return { first: learner.firstName ?? 'Somebody', last: learner.lastName ?? '', email };
}
