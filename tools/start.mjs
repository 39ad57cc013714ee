import { spawn } from 'node:child_process';
import { installPackages, projectNode } from './install.mjs';

// `npm start`: installs what is missing, then hands over to the project's own Node.js.
installPackages();
const server = spawn(projectNode(), ['tools/develop.ts'], { stdio: 'inherit' });
for (const signal of /** @type {const} */ (['SIGINT', 'SIGTERM']))
  process.on(signal, () => server.kill(signal));
server.on('exit', (code) => process.exit(code ?? 0));
