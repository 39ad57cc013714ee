import { watch } from 'node:fs';
import type { FastifyInstance } from 'fastify';

/**
 * While the client is built anew on every change, its pages follow. Pages in frames go with the one around them:
 * browsers keep only six connections open to one address.
 */
export const reloadScript =
  "if (top === window) new EventSource('/__dev/reload').onmessage = () => location.reload();";

/** An event whenever a build has written its files. */
export function addReload(app: FastifyInstance, clientFolder: string): void {
  app.get('/__dev/reload', (request, reply) => {
    reply.hijack();
    reply.raw.writeHead(200, { 'content-type': 'text/event-stream', 'cache-control': 'no-cache' });
    reply.raw.write(':\n\n');
    let settled: NodeJS.Timeout | undefined;
    const watcher = watch(clientFolder, { recursive: true }, () => {
      clearTimeout(settled);
      settled = setTimeout(() => reply.raw.write('data: built\n\n'), 300);
    });
    request.raw.on('close', () => {
      clearTimeout(settled);
      watcher.close();
    });
  });
}
