import { execFileSync, spawnSync } from 'node:child_process';
import { copyFileSync, existsSync, readFileSync } from 'node:fs';
import { findChromium } from './chromium.mjs';

// Runs before anything is installed: only what Node.js 20 brings along.

const lock = 'package-lock.json';
const installed = 'node_modules/.lock-copy';

/** Brings the packages to the state of the lock file; quick when they are there already. */
export function installPackages() {
  if (existsSync(installed) && readFileSync(installed, 'utf8') === readFileSync(lock, 'utf8')) return;
  console.log('Installing packages …');
  run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error']);
  copyFileSync(lock, installed);
}

/** Chromium for the browser journeys: from Debian's packages, or the reader is told what to install. */
export function installChromium() {
  if (findChromium()) return;
  const isDebian = existsSync('/etc/debian_version');
  if (!isDebian || process.getuid?.() !== 0) {
    const hint = isDebian
      ? 'sudo apt-get install chromium'
      : 'install Chromium or Chrome, or name one in CHROMIUM';
    throw new Error(`The browser journeys need Chromium: ${hint}`);
  }
  console.log('Installing Chromium …');
  run('apt-get', ['update', '-qq']);
  run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', 'chromium', 'fonts-noto-core']);
}

/** @param {string} command @param {string[]} args */
function run(command, args) {
  const shell = process.platform === 'win32';
  const { status, error } = spawnSync(command, args, { stdio: ['ignore', 'ignore', 'inherit'], shell });
  if (error ?? status) throw error ?? new Error(`${command} ${args.join(' ')} failed`);
}

/** The project's own Node.js, whichever one started this. */
export const projectNode = () =>
  execFileSync('npx', ['--no-install', 'node', '-p', 'process.execPath'], {
    encoding: 'utf8',
    shell: process.platform === 'win32',
  }).trim();
