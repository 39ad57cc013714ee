import { buildServer, newShared } from './server.ts';

/** PORT serves the web client, PORT + 1 the phone preview, PORT + 2 the organisation's web server as a phone sees it. */
const port = Number(process.env['PORT'] ?? 4200);
const clientFolder = process.env['CLIENT_DIR'] ?? 'dist/client';

const shared = newShared();
for (const [index, part] of (['web', 'phone', 'organisation'] as const).entries()) {
  const app = await buildServer(shared, clientFolder, part);
  await app.listen({ port: port + index, host: process.env['HOST'] ?? '::' });
}
console.log(`The development server listens on http://localhost:${port}`);
