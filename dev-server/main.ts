import { buildServer, newShared } from './server.ts';

/** PORT serves the web client, PORT + 1 the phone preview, PORT + 2 the organisation's web server as a phone sees it. */
const port = Number(process.env['PORT'] ?? 4200);
const clientFolder = process.env['CLIENT_DIR'] ?? 'dist/client';

/** Browsers open no page there: other protocols use them. */
const blocked = [
  1719, 1720, 1723, 2049, 3659, 4045, 4190, 5060, 5061, 6000, 6566, 6665, 6666, 6667, 6668, 6669, 6679, 6697,
  10080,
].find((one) => one >= port && one <= port + 2);
if (blocked) refuse(`Browsers open nothing on port ${blocked}.`);

const shared = newShared();
for (const [index, part] of (['web', 'phone', 'organisation'] as const).entries()) {
  const app = await buildServer(shared, clientFolder, part);
  await app.listen({ port: port + index, host: process.env['HOST'] ?? '::' }).catch(explain);
}
console.log(`The development server listens on http://localhost:${port}`);

function explain(failure: NodeJS.ErrnoException & { readonly port?: number }): never {
  if (failure.code !== 'EADDRINUSE') throw failure;
  return refuse(`Port ${failure.port} is taken.`);
}

function refuse(reason: string): never {
  console.error(
    `${reason} The server needs three ports in a row: set PORT to the first of them, such as 5000.`,
  );
  process.exit(1);
}
