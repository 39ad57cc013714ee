import { spawn } from 'node:child_process';
import { installChromium, installPackages } from './install.mjs';

// `npm test`: everything that continuous integration runs, on an empty machine too.
installPackages();
installChromium();

/** Steps of one row run side by side; a row starts when the one before it has passed. */
const rows = [['format:check', 'lint', 'imports', 'typecheck', 'build'], ['unit', 'unit:node'], ['e2e']];

let passed = 0;
for (const row of rows) {
  const results = await Promise.all(row.map(check));
  const failed = results.filter((ok) => !ok).length;
  passed += row.length - failed;
  if (failed) {
    console.log(`${passed} passed, ${failed} failed`);
    process.exit(1);
  }
}
console.log(`${passed} passed, 0 failed`);

/** @param {string} script */
function check(script) {
  const start = Date.now();
  const child = spawn('npm', ['run', '--silent', script], { shell: process.platform === 'win32' });
  let output = '';
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (text) => (output += text));
  return new Promise((done) => {
    child.on('close', (code) => {
      console.log(`${code ? '✗' : '✓'} ${script} (${Math.round((Date.now() - start) / 1000)} s)`);
      if (code || / flaky$/m.test(output) || process.env.VERBOSE) console.log(output);
      done(!code);
    });
  });
}
