/*
 * Builds one Fastify listener that answers the interface calls and gives out the pages and files
 * around them. The imported call tables are merged into one, and each entry becomes a route under
 * the interface's root. A request first passes the hooks, which handle cross-origin headers,
 * repeated nonces and the control rules. Then `answer` identifies the caller, settles which
 * organisation is meant, runs the entry and sends its result as JSON. The `add...` functions hang
 * their own routes on the same app, so calls and pages work on the same `world`.
 */
import multipart from '@fastify/multipart';
import fastify, { type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify';
import { logCalls } from './account/logs.ts';
import { notificationCalls } from './account/notifications.ts';
import { profileCalls } from './account/profile.ts';
import { supportCalls } from './account/support.ts';
import { readUpload, uploadCalls } from './account/uploads.ts';
import { domainCalls } from './auth/domain.ts';
import { addHandOvers, handOverCalls } from './auth/handovers.ts';
import { addIdentityProviders, identityCalls } from './auth/identityproviders.ts';
import { passwordCalls } from './auth/passwords.ts';
import { signInCalls } from './auth/signin.ts';
import { signUpCalls } from './auth/signup.ts';
import { Fields, Refusal, type Calls, type Entry } from './calls.ts';
import { addControl, apiRoot, followRules, logRequest, readable, type Control } from './control.ts';
import { checkKey, checkSignature, type Identity, isRepeated } from './identity.ts';
import { assessmentCalls } from './learning/assessments.ts';
import { certificateCalls } from './learning/certificates.ts';
import { courseCalls } from './learning/courses.ts';
import { feedbackCalls } from './learning/feedback.ts';
import { learningPathCalls } from './learning/learningpaths.ts';
import { libraryCalls } from './learning/library.ts';
import { addPayment, orderCalls } from './learning/orders.ts';
import { rewardCalls } from './learning/rewards.ts';
import { scormCalls } from './learning/scorm.ts';
import { searchCalls } from './learning/search.ts';
import { addFiles } from './web/files.ts';
import { addPortalMasters } from './web/portalmasters.ts';
import { organisationHost, pageSender, sendCompressed, type Part } from './web/replies.ts';
import { addSurroundings } from './web/surroundings.ts';
import { newWorld, tenantOfHost, type Learner, type Tenant, type World } from './world.ts';

/**
 * Each key is a method and a path with one space between. If two tables hold the same key, the
 * later spread silently replaces the earlier one.
 */
const calls: Calls = {
  ...domainCalls,
  ...signInCalls,
  ...signUpCalls,
  ...passwordCalls,
  ...identityCalls,
  ...handOverCalls,
  ...courseCalls,
  ...scormCalls,
  ...learningPathCalls,
  ...libraryCalls,
  ...assessmentCalls,
  ...notificationCalls,
  ...certificateCalls,
  ...feedbackCalls,
  ...rewardCalls,
  ...orderCalls,
  ...searchCalls,
  ...profileCalls,
  ...supportCalls,
  ...uploadCalls,
  ...logCalls,
};

export type Shared = { readonly world: World; readonly control: Control };
/**
 * `buildServer` makes a fresh pair by default, so listeners see each other's data only when the
 * caller hands the same object to each.
 */
export const newShared = (): Shared => ({ world: newWorld(), control: { log: [], rules: [] } });

/** One listener of the server. All listeners share one world. */
export async function buildServer(
  { world, control }: Shared = newShared(),
  clientFolder = 'dist/client',
  part: Part = 'web',
): Promise<FastifyInstance> {
  // The body limit is 50 MiB. Parameters may have 5000 characters because Fastify's default of 100
  // would turn longer ones into "not found". The rewrite tests only the part before the question
  // mark.
  const app = fastify({
    bodyLimit: 50 * 1024 * 1024,
    forceCloseConnections: true,
    // A web server in front may speak https with the browser.
    trustProxy: 'loopback',
    routerOptions: { maxParamLength: 5000 },
    // A web server gives out the client at every address, also at one that was cut in the middle of a sign.
    rewriteUrl: ({ url = '/' }) => (isReadable(url.split('?', 1)[0]) ? url : '/'),
  });
  // Multipart bodies keep this plugin's own parser; the catch-all parser below takes the other
  // types as plain text.
  await app.register(multipart, { attachFieldsToBody: 'keyValues', onFile: readUpload });
  // The digest covers the text as it came, so nothing is parsed before it is checked.
  app.removeContentTypeParser(['application/json', 'text/plain']);
  // Fastify prefers an exact content type to `*`, so its built-in JSON and text parsers have to go
  // first. `identify` needs the raw string, and `bodyOf` parses it later.
  app.addContentTypeParser('*', { parseAs: 'string' }, (_request, body, done) => done(null, body));

  // The allowed origin echoes the caller's, hence `vary`: a cache must not reuse the reply for
  // another origin. A preflight is finished here with 204, before the nonce check and the routes,
  // and the browser may remember it for 600 seconds.
  app.addHook('onRequest', async (request, reply) => {
    if (!request.headers.origin || request.url.startsWith('/__dev')) return;
    reply.header('access-control-allow-origin', request.headers.origin).header('vary', 'Origin');
    if (request.method === 'OPTIONS') {
      reply
        .header('access-control-allow-methods', 'GET, POST, PUT, DELETE')
        .header('access-control-allow-headers', request.headers['access-control-request-headers'] ?? '*')
        .header('access-control-max-age', 600);
      await reply.code(204).send();
    }
  });
  // Returning `reply` tells Fastify that the request is answered; `undefined` lets it go on to the
  // route. The nonce comes first, so a repeated call gets 401 whatever the control rules say.
  app.addHook('preHandler', async (request, reply) => {
    if (request.url.startsWith('/__dev')) return undefined;
    if (isRepeated(request.headers.authorization))
      return reply.code(401).send({ Message: 'This nonce was used before: every call needs a fresh one.' });
    return (await followRules(control, request, reply)) ? reply : undefined;
  });
  app.addHook('onResponse', async (request, reply) => logRequest(control, request, reply.statusCode));

  addControl(app, world, control, clientFolder);
  for (const [name, entry] of Object.entries(calls)) {
    // "POST v1/User/Signin" gives the method "POST" and the path "v1/User/Signin".
    const [method = '', path = ''] = name.split(' ');
    app.route({
      method,
      url: `${apiRoot}/${path}`,
      handler: (request, reply) => answer(world, entry, request, reply, part),
    });
  }
  // Exact routes win over this wildcard. Without it an unknown call would reach the client's
  // not-found handler and could get `index.html` instead of an error.
  app.all(`${apiRoot}/*`, (request, reply) =>
    reply.code(404).send({ Message: `The interface has no call "${request.method} ${request.url}".` }),
  );
  const sendPage = pageSender(part);
  addSurroundings(app, world, sendPage);
  addIdentityProviders(app, world, sendPage);
  addHandOvers(app, world);
  addPayment(app, world, sendPage);
  addPortalMasters(app, world, sendPage);
  await addFiles(app, world, clientFolder, sendPage);
  return app;
}

/**
 * `decodeURI` throws on a broken escape such as "/%E0%A4%A", which gives false. An empty path
 * gives false too, so both are served as "/".
 */
function isReadable(path = ''): boolean {
  try {
    return !!decodeURI(path);
  } catch {
    return false;
  }
}

/**
 * A `Refusal` thrown by any step becomes its own status with a `Message`; other errors are thrown
 * on to Fastify.
 */
async function answer(world: World, entry: Entry, request: FastifyRequest, reply: FastifyReply, part: Part) {
  try {
    const { tenant, learner, fromLaunchPage = false } = identify(world, entry, request);
    // This check is what makes the cast of `learner` below hold. For entries with other access the
    // value may be undefined.
    if (entry.access === 'learner' && !learner)
      throw new Refusal(401, 'This call needs a signed-in learner.');
    // Path parameters are spread last, so they win over query fields of the same name.
    const query = new Fields({ ...(request.query as object), ...(request.params as object) }, 'query');
    const body = new Fields(bodyOf(request), 'body');
    const host = request.host.replace(/^www\./, '');
    const result = await entry.answer({
      world,
      tenant: concerned(world, tenant, query, body, request),
      learner: learner as Learner,
      fromLaunchPage,
      host,
      playHost: part === 'phone' ? organisationHost(host) : host,
      query,
      body,
      headers: request.headers,
    });
    // An entry without a result answers `true`. Empty texts and lists become null at every depth,
    // while 0 and false stay as they are.
    return await sendCompressed(reply.type('application/json'), JSON.stringify(result ?? true, nullForEmpty));
  } catch (failure) {
    if (!(failure instanceof Refusal)) throw failure;
    return await reply.code(failure.status).send({ Message: failure.message });
  }
}

/** The platform writes null where a record has no value, and for a list without rows. */
const nullForEmpty = (_name: string, value: unknown) =>
  value === '' || (Array.isArray(value) && !value.length) ? null : value;

/**
 * An open call yields no tenant, which leaves the choice to `concerned`. A multipart body has no
 * raw text left, so the check gets `undefined` for it.
 */
function identify(world: World, { access }: Entry, request: FastifyRequest): Identity {
  const header = request.headers.authorization;
  if (access === 'open') return {};
  if (access === 'key') return checkKey(world, header);
  return checkSignature(world, {
    method: request.method,
    address: `${request.protocol}://${request.host}${request.url}`,
    path: request.url,
    header,
    body: request.isMultipart() ? undefined : String(request.body ?? ''),
  });
}

/** Nobody reads another organisation's data; the client's own identity reads what is public of each. */
function concerned(
  world: World,
  caller: Tenant | undefined,
  query: Fields,
  body: Fields,
  request: FastifyRequest,
): Tenant {
  // Finds the first field, query before body, that names an organisation by digits, such as
  // "Ref_Domain_ID" or "DomainID". The two misspellings are accepted as well.
  const [name, id] =
    [...Object.entries(query.all), ...Object.entries(body.all)].find(
      ([name, value]) => /^(Ref_)?(Domain|Doamin|Domian)_?ID$/i.test(name) && /^\d+$/.test(String(value)),
    ) ?? [];
  const wanted = world.tenants.find((tenant) => String(tenant.id) === String(id));
  // Compares objects, so `caller` must come from `world.tenants`. A signed call that names an
  // unknown id is refused too.
  if (caller && name && wanted !== caller)
    throw new Refusal(403, `"${name}" names ${id}, but ${caller.id} (${caller.name}) signed.`);
  // Its pages may come from another address than the interface.
  const page = tenantOfHost(world, request.headers.origin ?? '');
  // The signer comes first, then the named organisation, the page's origin, the host and at last
  // the first tenant, so `world.tenants` must not be empty.
  return caller ?? wanted ?? page ?? tenantOfHost(world, request.host) ?? (world.tenants[0] as Tenant);
}

/**
 * The prefix test also accepts a type with a charset behind it. Of repeated form fields the last
 * one stays.
 */
function bodyOf(request: FastifyRequest): unknown {
  const isForm = request.headers['content-type']?.startsWith('application/x-www-form-urlencoded');
  return isForm ? Object.fromEntries(new URLSearchParams(String(request.body))) : readable(request.body);
}
