import { readFileSync } from 'node:fs';
import { join } from 'node:path';

const list = readFileSync(join(import.meta.dirname, '../.browserslistrc'), 'utf8');

/** The browsers of the list, as esbuild names them: "safari17". */
export const browsers = [...list.matchAll(/^(chrome|edge|firefox|safari) >= (\S+)/gm)].map(
  ([, name, version]) => name + version,
);
