import { build } from 'esbuild';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { settings } from '../src/environments/settings.ts';
import { browsers } from './browsers.ts';
import { type Files, fillFolder, readFolder } from './folder.ts';
import { withPolicy } from './policy.ts';

const root = join(import.meta.dirname, '..');
const source = join(root, 'src/launchpages');
/** The built pages, laid out as they stand below the client's assets. */
export const launchPagesBuild = join(root, 'dist/launchpages');

const pages = [
  { path: 'SCORM/Launch.html', name: 'launch', title: 'Course Player' },
  { path: 'SCORM/LaunchMedia.html', name: 'launchmedia', title: 'Media Player' },
  { path: 'LaunchMedia/Launch.html', name: 'singlefile', title: 'Media Player' },
];

/** The web portal's pages load it from here. */
const portalScript = 'vendors/custom/badgemanagement/js/CommonBindMaster.js';

/** Each page is one file with its script and its style, so that no browser joins a new page with an old script. */
export async function buildLaunchPages(): Promise<void> {
  const { storePassPhrase, vimeoPlayerHost } = settings;
  const { outputFiles } = await build({
    entryPoints: [
      ...pages.map(({ name }) => join(source, `${name}.ts`)),
      join(source, 'page.css'),
      join(root, 'src/portal/commonbindmaster.ts'),
    ],
    bundle: true,
    minify: true,
    write: false,
    outdir: launchPagesBuild,
    format: 'iife',
    target: browsers,
    define: { buildSettings: JSON.stringify({ storePassPhrase, vimeoPlayerHost }) },
  });
  const built = (name: string) =>
    outputFiles.find(({ path }) => path.endsWith(`/${name}`))?.text.trim() ?? '';
  const template = await readFile(join(source, 'page.html'), 'utf8');

  const files: Files = new Map([[portalScript, built('commonbindmaster.js')]]);
  for (const { path, name, title } of pages) {
    const page = template
      .replace('<html', `<html data-page="${name}"`)
      .replace('TITLE', title)
      .replace('<style>', () => `<style>${built('page.css')}`)
      .replace('<script>', () => `<script>${built(`${name}.js`)}`);
    files.set(path, withPolicy(page));
  }
  for (const [name, picture] of await readFolder(join(source, 'pictures')))
    files.set(`SCORM/${name}`, picture);
  await fillFolder(launchPagesBuild, files);
}
