import { build } from 'esbuild';
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { browsers } from './browsers.ts';
import { withPolicy } from './policy.ts';
import { moduleOf } from './templates.ts';

/** The client's page with the start script in it: the first question to the server then waits for no other file. */
export async function buildStartPage(): Promise<void> {
  const { outputFiles } = await build({
    entryPoints: ['src/app/pagescripts/start.ts'],
    bundle: true,
    minify: true,
    write: false,
    format: 'iife',
    target: browsers,
    loader: { '.css': 'text' },
    plugins: [
      {
        name: 'templates',
        setup: ({ onLoad }) =>
          onLoad({ filter: /\.html$/ }, async ({ path }) => ({
            contents: moduleOf(await readFile(path, 'utf8')),
          })),
      },
    ],
  });
  const script = (outputFiles[0]?.text.trim() ?? '').replaceAll('</script', String.raw`<\/script`);
  const page = await readFile('src/index.html', 'utf8');
  await mkdir('dist/startpage', { recursive: true });
  await writeFile(
    'dist/startpage/index.html',
    withPolicy(page.replace('</head>', () => `<script>${script}</script></head>`)),
  );
}
