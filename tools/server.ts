import { spawn } from 'node:child_process';
import { once } from 'node:events';

/**
 * Serves the client of a folder on `port` and the two ports behind it, until this process ends. Where the server can't
 * start, it has said why, and this process ends too.
 */
export async function startServer(folder: string, port: number, env: NodeJS.ProcessEnv = {}): Promise<void> {
  const server = spawn(process.execPath, ['dev-server/main.ts'], {
    stdio: ['ignore', 'pipe', 'inherit'],
    env: { ...process.env, PORT: String(port), CLIENT_DIR: folder, ...env },
  });
  process.on('exit', () => server.kill());
  server.on('exit', (code) => process.exit(code ?? 1));
  await once(server.stdout, 'data'); // it tells its address once it listens
}
