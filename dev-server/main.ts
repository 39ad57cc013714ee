import { buildServer, newShared } from './server.ts';

/** PORT serves the web client, PORT + 1 the phone preview, PORT + 2 the organisation's web server as a phone sees it. */
const port = Number(process.env['PORT'] ?? 4200);
const clientFolder = process.env['CLIENT_DIR'] ?? 'dist/client';

const shared = newShared();
for (const [index, part] of (['web', 'phone', 'organisation'] as const).entries()) {
  const app = await buildServer(shared, clientFolder, part);
  await app.listen({ port: port + index, host: process.env['HOST'] ?? '::' }).catch(explain);
}
console.log(`The development server listens on http://localhost:${port}`);

function explain(failure: NodeJS.ErrnoException & { readonly port?: number }): never {
  if (failure.code !== 'EADDRINUSE') throw failure;
  console.error(
    `Port ${failure.port} is taken. The server needs three ports in a row: set PORT to the first of them, such as 5000.`,
  );
  process.exit(1);
}
