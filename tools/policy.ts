import { createHash } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { settings } from '../src/environments/settings.ts';
import { launchPages } from './launchpages.ts';

/**
 * The Content-Security-Policy under which a build's own pages work. Their scripts are named by their digests, so it
 * belongs to this build alone. Pictures, films, documents and frames may come from wherever an organisation has them,
 * and its ADFS server is asked for its keys.
 */
export async function contentSecurityPolicy(client: string): Promise<string> {
  const pages = ['index.html', ...launchPages.map((path) => `assets/${path}`)];
  const texts = await Promise.all(pages.map((path) => readFile(join(client, path), 'utf8')));
  const scripts = texts.flatMap((text) => [...text.matchAll(/<script>([\s\S]*?)<\/script>/g)]);
  const digests = scripts.map(
    ([, script = '']) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`,
  );
  const addresses = Object.values(settings).filter((value) => URL.canParse(String(value)));
  const hosts = [...new Set(addresses.map((address) => new URL(String(address)).origin))]
    // The development server serves the client too.
    .filter((origin) => /^https?:/.test(origin) && !origin.includes('//localhost'));
  const known = ["'self'", ...hosts].join(' ');
  return [
    `default-src ${known}`,
    `script-src ${known} ${[...new Set(digests)].join(' ')}`,
    `style-src ${known} 'unsafe-inline'`,
    'connect-src *',
    'img-src * data: blob:',
    'media-src * data: blob:',
    `font-src ${known} data:`,
    'frame-src *',
    "object-src 'none'",
    "base-uri 'self'",
  ].join('; ');
}
