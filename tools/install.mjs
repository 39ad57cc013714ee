import { execFileSync, spawnSync } from 'node:child_process';
import { copyFileSync, existsSync, readFileSync } from 'node:fs';
import { findChromium } from './chromium.mjs';

// Runs before anything is installed: only what Node.js 20 brings along.

const lock = 'package-lock.json';
const installed = 'node_modules/.lock-copy';

/** Brings the packages to the state of the lock file; quick when they are there already. */
export function installPackages() {
  if (existsSync(installed) && readFileSync(installed, 'utf8') === readFileSync(lock, 'utf8')) return;
  console.log(
    'Installing packages from the registry of npm, which takes a minute, and longer without a network …',
  );
  run('npm', ['ci']);
  copyFileSync(lock, installed);
}

/** Chromium for the browser journeys: from Debian's packages, or the reader is told what to install. */
export function installChromium() {
  if (findChromium()) return;
  const isDebian = existsSync('/etc/debian_version');
  if (!isDebian || process.getuid?.() !== 0) {
    const way = isDebian ? 'install it by "sudo apt-get install chromium"' : 'install it or Chrome';
    stop(`The journeys need the browser Chromium: ${way}, or name its program in CHROMIUM.`);
  }
  console.log('Installing Chromium …');
  run('apt-get', ['update', '-qq']);
  run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', 'chromium', 'fonts-noto-core']);
}

/** @param {string} command @param {string[]} args */
function run(command, args) {
  const shell = process.platform === 'win32';
  const { status, error } = spawnSync(command, args, { stdio: ['ignore', 'ignore', 'inherit'], shell });
  if (error || status)
    stop(`This did not work: ${command} ${args.join(' ')}${error ? ` (${error.message})` : ''}`);
}

/** Nobody needs to read where in this file it happened. @param {string} reason @returns {never} */
function stop(reason) {
  console.error(reason);
  process.exit(1);
}

/** The project's own Node.js, whichever one started this. */
export const projectNode = () =>
  execFileSync('npx', ['--no-install', 'node', '-p', 'process.execPath'], {
    encoding: 'utf8',
    shell: process.platform === 'win32',
  }).trim();
