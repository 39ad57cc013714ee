import { existsSync } from 'node:fs';
import { readFile, stat } from 'node:fs/promises';
import { extname, join, resolve, sep } from 'node:path';
import { brotliCompress, constants, gzip, type ZlibOptions } from 'node:zlib';
import { promisify } from 'node:util';
import fastifyStatic from '@fastify/static';
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { drawCertificate, findCertificate } from './certificates.ts';
import { courseFile, coursePackage } from './packages.ts';
import { documentViewer, harbourGuide, maintenancePage, makerPage, portalPage } from './pages.ts';
import { logo, mark, themeFiles, themePackage } from './themes.ts';
import { videoPage, videoPlayerPage } from './videosites.ts';
import { tenantOfHost, type Tenant, type World } from './world.ts';

export type Part = 'web' | 'phone' | 'organisation';

const here = import.meta.dirname;
const storageBridge = resolve(here, '../src/device/browser/storagebridge.js');

/** Everything that is no call of the interface: the client, themes, courses, media and the pages around the product. */
export async function addFiles(
  app: FastifyInstance,
  world: World,
  clientFolder: string,
  part: Part,
): Promise<void> {
  const clientRoot = resolve(clientFolder);
  await app.register(fastifyStatic, { serve: false, root: clientRoot });

  const tenantOf = (request: FastifyRequest): Tenant | undefined => {
    const { id } = request.params as { id?: string };
    return id ? world.tenants.find((one) => String(one.id) === id) : tenantOfHost(world, request.host);
  };
  /** HTML pages get what tells them where they run. */
  const sendPage = async (reply: FastifyReply, html: string) => {
    const script =
      part === 'phone'
        ? `globalThis.phonePreview = '${organisationServer(reply.request.host)}'`
        : part === 'organisation' && existsSync(storageBridge)
          ? await readFile(storageBridge, 'utf8')
          : '';
    const code = script + (process.env['RELOAD'] ? reloadScript : '');
    const text = code ? html.replace(/<head[^>]*>/i, (head) => `${head}<script>${code}</script>`) : html;
    return sendText(reply, text, 'text/html; charset=utf-8');
  };

  app.get('/assets/:id/CSS/custom/:file', (request, reply) => {
    const tenant = tenantOf(request);
    const css = tenant && themeFiles(tenant)[(request.params as { file: string }).file];
    return css === undefined ? missing(reply) : reply.type('text/css').send(css);
  });
  app.get(String.raw`/assets/:id(^\d+).zip`, (request, reply) => {
    const tenant = tenantOf(request);
    return tenant ? reply.type('application/zip').send(themePackage(tenant)) : missing(reply);
  });
  app.get('/organisations/:id/:file', (request, reply) => {
    const tenant = tenantOf(request);
    if (!tenant) return missing(reply);
    return reply
      .type('image/svg+xml')
      .send((request.params as { file: string }).file === 'logo.svg' ? logo(tenant) : mark(tenant));
  });

  app.get('/favicon.ico', (request, reply) => {
    const tenant = tenantOf(request);
    return tenant ? reply.type('image/svg+xml').send(mark(tenant)) : missing(reply);
  });

  app.get(String.raw`/courses/:course(^\d+).zip`, async (request, reply) => {
    const content = await coursePackage(Number((request.params as { course: string }).course), clientRoot);
    return content ? reply.type('application/zip').send(Buffer.from(content)) : missing(reply);
  });
  app.get('/courses/:course/*', async (request, reply) => {
    const { course, '*': name } = request.params as { course: string; '*': string };
    const file = await courseFile(Number(course), name || 'index.html');
    if (!file) return missing(reply);
    return file.name.endsWith('.html')
      ? sendPage(reply, file.text())
      : reply.type(typeOf(file.name)).send(file.content);
  });
  app.get('/Engines/*', async (request, reply) => {
    const name = (request.params as { '*': string })['*'];
    const content = await readInside(join(here, 'packages/reader'), name);
    if (!content) return missing(reply);
    return name.endsWith('.html')
      ? sendPage(reply, content.toString())
      : reply.type(typeOf(name)).send(content);
  });
  app.get('/media/*', (request, reply) =>
    reply.sendFile((request.params as { '*': string })['*'], join(here, 'media')),
  );
  app.get('/pictures/*', (request, reply) =>
    reply.sendFile((request.params as { '*': string })['*'], join(here, 'pictures')),
  );

  app.get('/certificates/:name', (request, reply) => {
    const certificate = findCertificate(world, (request.params as { name: string }).name);
    return certificate ? reply.type('application/pdf').send(drawCertificate(certificate)) : missing(reply);
  });

  app.get('/video-host/video/:name', (request, reply) =>
    sendPage(reply, videoPlayerPage((request.params as { name: string }).name)),
  );
  app.get('/video-site/embed/:name', (request, reply) =>
    sendPage(reply, videoPage((request.params as { name: string }).name)),
  );
  app.get('/document-viewer/viewer', (request, reply) =>
    sendPage(reply, documentViewer(String((request.query as { url?: string }).url ?? ''))),
  );
  /** Nothing but the bridge to the storage of this address. */
  app.get('/storage', (_request, reply) => sendPage(reply, '<!doctype html><head></head>'));
  app.get('/harbour-guide', (_request, reply) => sendPage(reply, harbourGuide));
  app.get('/maintenance', (request, reply) => sendPage(reply, maintenancePage(tenantOf(request))));
  app.get('/logout.aspx', (_request, reply) => reply.redirect('/logout'));
  for (const name of [
    'autologin.aspx',
    'Login.aspx',
    'thirdpartylogin.aspx',
    'Admin/admin_home.aspx',
    'admin/index',
  ])
    app.get(`/${name}`, (request, reply) => sendPage(reply, portalPage(tenantOf(request))));

  /** Outside services: they take everything, and the request log keeps it. */
  app.get('/outside/ip', async () => ({ ip: '203.0.113.7' }));
  app.get('/outside/maker', (_request, reply) => sendPage(reply, makerPage));
  app.all('/outside/*', async () => true);

  app.setNotFoundHandler(async (request, reply) => {
    const path = decodeURI(request.url.split('?')[0] ?? '/');
    const name = path === '/' ? 'index.html' : path.slice(1);
    const file = inside(clientRoot, name);
    const found = file && (await stat(file).catch(() => undefined))?.isFile();
    if (!found && extname(name)) return missing(reply);
    const shown = found ? file : join(clientRoot, 'index.html');
    if (shown.endsWith('.html')) {
      const html = await readFile(shown, 'utf8').catch(() => undefined);
      return html === undefined ? missing(reply, 'The client is not built yet.') : sendPage(reply, html);
    }
    if (!compressible.test(shown)) return reply.sendFile(name);
    return sendText(reply, await readFile(shown, 'utf8'), typeOf(shown));
  });
}

/** As a phone on this host sees it: on the next port, so that its pages have a storage of their own. */
const organisationServer = (host: string) =>
  `http://${host.replace(/\d+$/, (port) => String(Number(port) + 1))}/`;

/** While the client is built anew on every change, its pages follow. */
const reloadScript = ";new EventSource('/__dev/reload').onmessage = () => location.reload();";

const missing = (reply: FastifyReply, reason = 'There is nothing here.') =>
  reply.code(404).type('text/plain; charset=utf-8').send(reason);

function inside(root: string, name: string): string | undefined {
  const file = resolve(root, name);
  return file.startsWith(root + sep) ? file : undefined;
}

async function readInside(root: string, name: string): Promise<Buffer | undefined> {
  const file = inside(root, name);
  return file ? readFile(file).catch(() => undefined) : undefined;
}

const compressible = /\.(js|css|json|svg|webmanifest|txt|map)$/;
const types: Readonly<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.mp3': 'audio/mpeg',
  '.mp4': 'video/mp4',
  '.xml': 'application/xml',
  '.webmanifest': 'application/manifest+json',
};
const typeOf = (name: string) => types[extname(name)] ?? 'application/octet-stream';

const compressed = new Map<string, Buffer>();

/** Compressed once and remembered, so that sizes and times are those of a real web server. */
async function sendText(reply: FastifyReply, text: string, type: string): Promise<FastifyReply> {
  reply.type(type).header('cache-control', 'no-cache').header('vary', 'Origin, Accept-Encoding');
  return sendCompressed(reply, text, async (encoding) => {
    const key = encoding + text;
    // The best takes seconds for what a development build makes.
    const quality = text.length < 600_000 ? constants.BROTLI_MAX_QUALITY : undefined;
    const content = compressed.get(key) ?? (await compress(text, encoding, quality));
    compressed.set(key, content);
    return content;
  });
}

/** Short texts go out as they are. */
export async function sendCompressed(
  reply: FastifyReply,
  text: string,
  contentFor: (encoding: Encoding) => Promise<Buffer> = (encoding) => compress(text, encoding),
): Promise<FastifyReply> {
  const accepted = String(reply.request.headers['accept-encoding'] ?? '');
  const encoding = accepted.includes('br') ? 'br' : accepted.includes('gzip') ? 'gzip' : undefined;
  if (!encoding || text.length < 1000) return reply.send(text);
  return reply.header('content-encoding', encoding).send(await contentFor(encoding));
}

type Encoding = 'br' | 'gzip';

const compress = (text: string, encoding: Encoding, quality = 5): Promise<Buffer> =>
  encoding === 'br'
    ? promisify(brotliCompress)(text, { params: { [constants.BROTLI_PARAM_QUALITY]: quality } })
    : promisify<string, ZlibOptions, Buffer>(gzip)(text, { level: 9 });
