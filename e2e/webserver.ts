import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { cp, readdir, readFile, rename, stat, writeFile } from 'node:fs/promises';
import { createServer, request as ask, type RequestListener } from 'node:http';
import { createServer as createSecureServer } from 'node:https';
import type { AddressInfo } from 'node:net';
import { extname, join } from 'node:path';
import { typeOf } from '../dev-server/web/replies.ts';

/**
 * A plain web server with a build of the client, set up by docs/deployment.md alone; all else is the platform's at `port`.
 * With a `certificate`, which holds its key too, it speaks https.
 */
export async function serveBuild(folder: string, port: number, certificate?: string) {
  const answer: RequestListener = async (request, response) => {
    const path = decodeURI(new URL(request.url ?? '/', 'http://client').pathname);
    const isFile = (await stat(join(folder, path)).catch(() => undefined))?.isFile();
    const isPage = !extname(path) && request.headers['sec-fetch-mode'] === 'navigate';
    if (isFile || isPage || request.method === 'HEAD') {
      const name = isFile ? path : 'index.html';
      response.setHeader('content-type', typeOf(name));
      response.setHeader('cache-control', 'no-cache');
      response.end(await readFile(join(folder, name)));
    } else {
      const { url, method } = request;
      // Without an origin the server lets no other site read its answers.
      const headers = {
        ...request.headers,
        'x-forwarded-proto': certificate ? 'https' : 'http',
        origin: '',
      };
      const forwarded = ask({ host: '127.0.0.1', port, path: url, method, headers }, (answer) => {
        response.writeHead(answer.statusCode ?? 502, answer.headers);
        answer.pipe(response);
      });
      request.pipe(forwarded).on('error', () => response.destroy());
    }
  };
  const server = certificate
    ? createSecureServer({ key: certificate, cert: certificate }, answer)
    : createServer(answer);
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const own = (server.address() as AddressInfo).port;
  return {
    port: own,
    address: `http://localhost:${own}`,
    /** Puts another build in the place of the one before. */
    deploy(next: string): void {
      folder = next;
    },
    close: () => server.close(),
  };
}

/** The build as its next version: the same program, each part under another name. */
export async function nextVersion(from: string, to: string): Promise<void> {
  await cp(from, to, { recursive: true });
  const renamed = (text: string) => text.replace(/\b(chunk|main)-([\w-]{8}\.js)/g, '$1-next$2');
  const list = JSON.parse(renamed(await readFile(join(to, 'ngsw.json'), 'utf8'))) as {
    hashTable: Record<string, string>;
  };
  for (const name of await readdir(to)) {
    if (!/^index\.html$|^(chunk|main)-.*\.js$/.test(name)) continue;
    const text = renamed(await readFile(join(to, name), 'utf8'));
    await writeFile(join(to, name), text);
    await rename(join(to, name), join(to, renamed(name)));
    list.hashTable[`/${renamed(name)}`] = createHash('sha1').update(text).digest('hex');
  }
  await writeFile(join(to, 'ngsw.json'), JSON.stringify(list));
}
