/*
 * Gives out themes, course content, media, certificates and the built client. `addFiles` first
 * registers the static plugin, because the other handlers use the `sendFile` it adds to replies.
 * Specific routes come from disk or are drawn for a tenant, and whatever matches no route falls to
 * the handler of `addClient`. That handler tells a real file from an address of the client, which
 * gets `index.html`.
 */
import { readFile, stat } from 'node:fs/promises';
import { extname, join, resolve } from 'node:path';
import fastifyStatic from '@fastify/static';
import type { FastifyInstance, FastifyReply } from 'fastify';
import { addUploads } from '../account/uploads.ts';
import { drawCertificate, findCertificate } from '../learning/certificates.ts';
import { tenantOfHost, type World } from '../world.ts';
import { courseFile, coursePackage, readerFile } from './packages.ts';
import { notBuiltPage } from './pages.ts';
import { inside, missing, sendText, typeOf, type SendPage } from './replies.ts';
import { logo, mark, stepPictures, themeFiles, themePackage } from './themes.ts';

type With<T> = { Params: T };
/**
 * Fastify hands over what a wildcard matched under the name "*".
 */
type Rest = { readonly '*': string };

/**
 * The folder above this one, whatever the working directory is; `clientFolder` is resolved against
 * the working directory instead.
 */
const here = join(import.meta.dirname, '..');

/** The client, and what an organisation's web server has beside it: themes, courses, media, certificates. */
export async function addFiles(
  app: FastifyInstance,
  world: World,
  clientFolder: string,
  sendPage: SendPage,
): Promise<void> {
  const clientRoot = resolve(clientFolder);
  // With `serve: false` the plugin adds no routes of its own. Its root is the client's folder, so
  // the routes below that read elsewhere pass a root to `sendFile`.
  await app.register(fastifyStatic, { serve: false, root: clientRoot });
  addThemes(app, world);
  addCourses(app, clientRoot, sendPage);
  addUploads(app, world);

  app.get<With<Rest>>('/media/*', ({ params }, reply) => reply.sendFile(params['*'], join(here, 'media')));
  app.get<With<Rest>>('/pictures/*', ({ params }, reply) =>
    reply.sendFile(params['*'], join(here, 'pictures')),
  );
  app.get<With<{ name: string }>>('/certificates/:name', ({ params }, reply) => {
    const certificate = findCertificate(world, params.name);
    return certificate ? reply.type('application/pdf').send(drawCertificate(certificate)) : missing(reply);
  });

  addClient(app, clientRoot, sendPage);
}

function addThemes(app: FastifyInstance, world: World): void {
  // Ids are compared as text, so "07" does not find tenant 7.
  const tenantWith = (id: string) => world.tenants.find((one) => String(one.id) === id);

  app.get<With<{ id: string; file: string }>>('/assets/:id/CSS/custom/:file', ({ params }, reply) => {
    const tenant = tenantWith(params.id);
    const css = tenant && themeFiles(tenant)[params.file];
    // Tests for undefined and not for falsy, so an empty stylesheet is still sent as CSS.
    return css === undefined ? missing(reply) : reply.type('text/css').send(css);
  });
  /** Only themes that are written for the platform's own client bring pictures. */
  const pictures = String.raw`/assets/:id(^\d+)/media/img/:file`;
  app.get<With<{ id: string; file: string }>>(pictures, ({ params }, reply) => {
    const picture = tenantWith(params.id)?.theme.sheet && stepPictures[params.file];
    return picture ? reply.type('image/svg+xml').send(picture) : missing(reply);
  });
  app.get<With<{ id: string }>>(String.raw`/assets/:id(^\d+).zip`, ({ params }, reply) => {
    const tenant = tenantWith(params.id);
    return tenant ? reply.type('application/zip').send(themePackage(tenant)) : missing(reply);
  });
  app.get<With<{ id: string; file: string }>>('/organisations/:id/:file', ({ params }, reply) => {
    const tenant = tenantWith(params.id);
    if (!tenant) return missing(reply);
    // Any file name other than "logo.svg" gets the mark.
    return reply.type('image/svg+xml').send(params.file === 'logo.svg' ? logo(tenant) : mark(tenant));
  });
  app.get('/favicon.ico', ({ host }, reply) => {
    const tenant = tenantOfHost(world, host);
    // Browsers go by the content type, so an SVG works under the .ico name.
    return tenant ? reply.type('image/svg+xml').send(mark(tenant)) : missing(reply);
  });
}

function addCourses(app: FastifyInstance, clientRoot: string, sendPage: SendPage): void {
  // HTML goes through `sendPage` as text; everything else keeps its bytes and gets its type from
  // the name.
  const send = (reply: FastifyReply, name: string, content: Buffer | undefined) => {
    if (!content) return missing(reply);
    return name.endsWith('.html')
      ? sendPage(reply, content.toString())
      : reply.type(typeOf(name)).send(content);
  };

  app.get<With<{ course: string }>>('/packages/:course/en/course.zip', async ({ params }, reply) => {
    const content = await coursePackage(Number(params.course), clientRoot);
    return content ? reply.type('application/zip').send(Buffer.from(content)) : missing(reply);
  });
  // The fixed name "course.zip" above wins over this parameter, so only other names are looked up
  // in the media folder.
  app.get<With<{ file: string }>>('/packages/:course/en/:file', ({ params }, reply) =>
    reply.sendFile(params.file, join(here, 'media')),
  );
  app.get<With<Rest & { course: string }>>('/courses/:course/*', async ({ params }, reply) => {
    // An address that ends right after the course's slash opens its start page.
    const name = params['*'] || 'index.html';
    return send(reply, name, await courseFile(Number(params.course), name));
  });
  app.get<With<Rest>>('/Engines/*', async ({ params }, reply) =>
    send(reply, params['*'], await readerFile(params['*'])),
  );
}

/**
 * Text formats only, since matching files are read as UTF-8, which would damage a picture or font.
 */
const compressible = /\.(js|css|json|svg|webmanifest|txt|map)$/;

/** Every address that is no file is one of the client's own. */
function addClient(app: FastifyInstance, clientRoot: string, sendPage: SendPage): void {
  app.setNotFoundHandler(async (request, reply) => {
    // "/a/b.js?v=1" becomes "a/b.js". Decoding does not throw here, because `rewriteUrl` has
    // already replaced unreadable paths by "/".
    const name = decodeURI(request.url.split('?')[0] ?? '').slice(1);
    const file = inside(clientRoot, name);
    // A folder is no file, so "/" goes on to `index.html`.
    const isFile = file && (await stat(file).catch(() => undefined))?.isFile();
    // Addresses of the client may end with the name of a course's file.
    if (!isFile && extname(name) && !name.startsWith('b2b/')) return missing(reply);
    const shown = isFile ? file : join(clientRoot, 'index.html');
    if (shown.endsWith('.html')) {
      const html = await readFile(shown, 'utf8').catch(() => undefined);
      // Reading fails when the client has not been built yet; the 503 page then takes its place.
      return html === undefined ? sendPage(reply.code(503), notBuiltPage) : sendPage(reply, html);
    }
    return compressible.test(shown)
      ? sendText(reply, await readFile(shown, 'utf8'), typeOf(shown))
      : reply.sendFile(name);
  });
}
