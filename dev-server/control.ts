import { readdir } from 'node:fs/promises';
import { join, relative } from 'node:path';
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { settings } from '../src/environments/settings.ts';
import { exampleRows } from './examples.ts';
import { setBack } from './learning/courses.ts';
import { examplesPage, mailbox } from './web/pages.ts';
import { addReload } from './web/reload.ts';
import { phoneFrameAddress } from './web/replies.ts';
import { progressOf, resetWorld, tenantOfHost, type World } from './world.ts';

export type Logged = {
  readonly at: string;
  readonly method: string;
  readonly path: string;
  readonly query: unknown;
  readonly headers: unknown;
  readonly body: unknown;
  readonly status: number;
};

/** Makes requests whose path begins with `path` fail, wait or get a given reply. */
export type Rule = {
  readonly method?: string;
  /** "/api/v1/User/Signin" or just "v1/User/Signin". */
  readonly path: string;
  /** How many requests; all until the next reset when left out. */
  times?: number;
  /** 0 cuts the connection without an answer. */
  readonly status?: number;
  readonly delay?: number;
  /** A text goes out as it is, everything else as JSON. */
  readonly body?: unknown;
};

export type Control = { log: Logged[]; rules: Rule[] };

export const apiRoot = new URL(settings.apiurl).pathname;
const mostLogged = 10_000;

export function logRequest(control: Control, request: FastifyRequest, status: number): void {
  const [path = ''] = request.url.split('?');
  if (path.startsWith('/__dev')) return;
  control.log.push({
    at: new Date().toISOString(),
    method: request.method,
    path,
    query: request.query,
    headers: request.headers,
    body: readable(request.body),
    status,
  });
  if (control.log.length > mostLogged) control.log.shift();
}

/** True when a rule has answered the request. */
export async function followRules(
  control: Control,
  request: FastifyRequest,
  reply: FastifyReply,
): Promise<boolean> {
  const path = request.url.split('?')[0] ?? '';
  const rule = control.rules.find(
    (one) =>
      one.times !== 0 &&
      (!one.method || one.method.toUpperCase() === request.method) &&
      (path.startsWith(one.path) || path.startsWith(`${apiRoot}/${one.path}`)),
  );
  if (!rule) return false;
  if (rule.times) rule.times--;
  if (rule.delay) await new Promise((resolve) => setTimeout(resolve, rule.delay));
  if (rule.status === undefined && rule.body === undefined) return false;
  if (rule.status === 0) {
    logRequest(control, request, 0);
    reply.hijack();
    reply.raw.destroy();
    return true;
  }
  const body = rule.body ?? { Message: 'A rule of the control interface asked for this answer.' };
  await reply
    .code(rule.status ?? 200)
    .type('application/json')
    .send(typeof body === 'string' ? body : JSON.stringify(body));
  return true;
}

/** For tests and for people who try things; only for programs on this machine. */
export function addControl(app: FastifyInstance, world: World, control: Control, clientFolder: string): void {
  app.register(async (routes) => {
    routes.addHook('onRequest', async (request, reply) => {
      if (!/^(::1|(::ffff:)?127\.)/.test(request.ip))
        await reply.code(403).send({ Message: 'Only on this machine.' });
    });
    routes.get('/__dev/log', async () => control.log);
    /** A list for programs, a page with links for people. */
    routes.get('/__dev/learners', async (request, reply) => {
      const rows = exampleRows(world, request.host);
      const isRead = request.headers.accept?.includes('text/html');
      return isRead ? reply.type('text/html').send(examplesPage(rows)) : rows;
    });
    routes.post('/__dev/reset', async () => {
      resetWorld(world);
      control.log = [];
      control.rules = [];
      return true;
    });
    /** One learner begins one course anew, as her organisation may have it. */
    routes.post('/__dev/setback', async (request, reply) => {
      const { learner, course } = readable(request.body) as { learner: string; course: number };
      const found = world.learners.find(({ userCode }) => userCode === learner);
      if (!found) return reply.code(404).send({ Message: `There is no learner "${learner}".` });
      setBack(progressOf(world, found.id, course));
      return true;
    });
    routes.post('/__dev/rules', async (request) => {
      // Who types one by hand may leave the brackets out.
      control.rules = [readable(request.body) ?? []].flat() as Rule[];
      return true;
    });
    routes.post('/__dev/settings', async (request, reply) => {
      const { tenant: name, catalogue, ...changes } = readable(request.body) as Record<string, string>;
      const tenant = name
        ? (world.tenants.find((one) => [String(one.id), one.name].includes(String(name))) ??
          tenantOfHost(world, String(name)))
        : world.tenants[0];
      if (!tenant) return reply.code(404).send({ Message: `There is no organisation "${name}".` });
      if (catalogue) tenant.large = catalogue === 'large';
      if (Object.keys(changes).length) {
        Object.assign(tenant.settings, changes);
        tenant.changed = new Date().toISOString().replace('Z', '');
      }
      return true;
    });
    addReload(routes, clientFolder);
    /** What a real phone has on board. */
    routes.get('/__dev/program', async () => {
      const files = await readdir(clientFolder, { recursive: true, withFileTypes: true });
      const paths = files
        .filter((file) => file.isFile())
        .map((file) => `/${relative(clientFolder, join(file.parentPath, file.name)).replaceAll('\\', '/')}`)
        .filter((path) => /^\/[^/]+\.(js|css)$|^\/assets\/(app|i18n|icons|pdf)\//.test(path));
      return ['/', phoneFrameAddress, ...paths];
    });
    routes.get('/__dev/mails', async () => world.mails);
    routes.get('/__dev/mail', async (_request, reply) => reply.type('text/html').send(mailbox(world.mails)));
  });
}

/** What a request carried, as the value it stands for. */
export function readable(body: unknown): unknown {
  if (typeof body !== 'string') return body ?? undefined;
  try {
    return JSON.parse(body);
  } catch {
    return body;
  }
}
