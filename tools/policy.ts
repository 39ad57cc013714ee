import { createHash } from 'node:crypto';
import { settings } from '../src/environments/settings.ts';

const CHARSET = '<meta charset="utf-8" />';

/**
 * Writes into a page the Content-Security-Policy under which it works: the two then never come from different versions,
 * whatever a web server or a cache does. The page's own scripts are named by their digests. Pictures, films, documents,
 * frames, and the styles and fonts of its theme may come from wherever an organisation has them, and its ADFS server is
 * asked for its keys.
 */
export function withPolicy(page: string): string {
  const scripts = page.matchAll(/<script>([\s\S]*?)<\/script>/g);
  const digests = Array.from(
    scripts,
    ([, script = '']) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`,
  );
  // Other settings name sites where anybody may leave a script, such as one for films.
  const { containerUrl, scriptUrls, tagManagerUrl, trackerUrl } = settings;
  const addresses = [containerUrl, tagManagerUrl, trackerUrl, ...scriptUrls];
  const hosts = [...new Set(addresses.filter((one) => URL.canParse(one)).map((one) => new URL(one).origin))]
    // The development server serves the client too.
    .filter((origin) => /^https?:/.test(origin) && !origin.includes('//localhost'));
  const known = ["'self'", ...hosts].join(' ');
  const policy = [
    `default-src ${known}`,
    `script-src ${known} ${digests.join(' ')}`,
    "style-src * 'unsafe-inline'",
    'connect-src *',
    'img-src * data: blob:',
    'media-src * data: blob:',
    'font-src * data:',
    'frame-src *',
    "object-src 'none'",
    "base-uri 'self'",
  ];
  // Before the first script: it holds for what follows.
  const [start, ...rest] = page.split(CHARSET);
  if (!rest.length) throw new Error(`No place for the policy: the page lacks ${CHARSET}`);
  const meta = `<meta http-equiv="Content-Security-Policy" content="${policy.join('; ')}" />`;
  return start + CHARSET + meta + rest.join(CHARSET);
}
