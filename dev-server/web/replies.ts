import { readFile } from 'node:fs/promises';
import { extname, join, resolve, sep } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip, type ZlibOptions } from 'node:zlib';
import type { FastifyReply } from 'fastify';
import { reloadScript } from './reload.ts';

/** What a listener stands for: the web client, the phone preview, or the organisation's web server as a phone sees it. */
export type Part = 'web' | 'phone' | 'organisation';
export type SendPage = (reply: FastifyReply, html: string) => Promise<FastifyReply>;

const storageBridge = join(import.meta.dirname, '../../src/device/browser/storagebridge.js');

/** HTML pages get what tells them where they run. */
export const pageSender =
  (part: Part): SendPage =>
  async (reply, html) => {
    const scripts: string[] = [];
    if (part === 'phone')
      scripts.push(
        `globalThis.phonePreview = 'http://${organisationHost(reply.request.host)}/';`,
        sharedApp,
        drawAsPhone,
      );
    if (part === 'organisation') scripts.push(await readFile(storageBridge, 'utf8'));
    if (process.env['RELOAD']) scripts.push(reloadScript);
    const text = scripts.length
      ? html.replace(/<head[^>]*>/i, (head) => `${head}<script>${scripts.join('\n')}</script>`)
      : html;
    return sendText(reply, text, 'text/html; charset=utf-8');
  };

/** The address of the page that draws the phone preview in a wide window. */
export const phoneFrameAddress = '/__phone';

/** "?app=name" and "?app=list" make it an app of several organisations until its window closes, "?app=" one of a single. */
const sharedApp = `globalThis.sharedApp = new URLSearchParams(location.search).get('app') ?? sessionStorage.getItem('app') ?? '';
sessionStorage.setItem('app', sharedApp);`;

/** Journeys drive the app's own page, whatever the window. */
const drawAsPhone = `if (top === window && innerWidth > 768 && !navigator.webdriver && location.pathname !== '${phoneFrameAddress}')
  location.replace('${phoneFrameAddress}#' + location.pathname + location.search);`;

/** The organisation's server as a phone on this host sees it: on the next port, so that its pages have a storage of their own. */
export const organisationHost = (host: string) => host.replace(/\d+$/, (port) => String(Number(port) + 1));

export const missing = (reply: FastifyReply) =>
  reply.code(404).type('text/plain; charset=utf-8').send('There is nothing here.');

/** The path of a file below the folder; undefined when the name leads out of it. */
export function inside(folder: string, name: string): string | undefined {
  const file = resolve(folder, name);
  return file.startsWith(folder + sep) ? file : undefined;
}

const types: Readonly<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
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
export const typeOf = (name: string) => types[extname(name)] ?? 'application/octet-stream';

const compressed = new Map<string, Buffer>();

/** Compressed once and remembered, so that sizes and times are those of a real web server. */
export async function sendText(reply: FastifyReply, text: string, type: string): Promise<FastifyReply> {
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
