import { globSync, readFileSync } from 'node:fs';
import { expect, it } from 'vitest';

/** These hold every text; the other languages show English in its place. */
const complete = ['en'];

/** Capital letters that only the server, the device or a browser reads. */
const notTexts = [
  'LOGIN',
  'OPENSLATER',
  'PG_B2B_USER_LOGIN',
  'POST',
  'REMAINING',
  'UNIX',
  'USGUID',
  'VORODEING',
];

const keysOf = (language: string) =>
  Object.keys(JSON.parse(readFileSync(`src/assets/i18n/${language}.json`, 'utf8')) as object);
const sources = (files: string) =>
  globSync(files, {
    exclude: ['**/*.spec.ts', '**/testing.ts', '**/endpoints/**', '**/logging/*{codes,events}.ts'],
  }).map((file) => readFileSync(file, 'utf8').replace(/\/\*[^]*?\*\/|\/\/ .*/g, ''));
const matches = (text: string, pattern: RegExp) => [...text.matchAll(pattern)].map(([, key = '']) => key);

/** What a template translates, and the keys that it hands to shared pieces of screen. */
const translated = (template: string) => [
  ...template
    .split(/\| translate\b/)
    .slice(0, -1)
    .map((part) => part.slice(Math.max(part.lastIndexOf('{{'), part.lastIndexOf('="'))))
    .flatMap((expression) => matches(expression.replace(/[!=]== '[^']*'/g, ''), /'([^']*)'/g)),
  ...matches(template, /\s(?!id|for)[a-z]\w*="([A-Z]{4,})"/g),
];

/** Words in capitals, but for types, comparisons and the fields of requests. */
const named = (code: string) =>
  matches(
    code,
    /(?<!(?:[!=]==|\||case|includes\(|\b(?!label|text|title|heading|caption|action|name)\w+\??:(?: readonly)?)\s*)'([A-Z][A-Z0-9_]{3,})'(?!:|\s*(?:[!=]==|\|))/g,
  );

it('has a text for every key that templates and code name', () => {
  const keys = [
    ...sources('src/app/**/*.{html,ts}').flatMap(translated),
    ...sources('src/app/**/*.ts').flatMap(named),
  ];
  const known = new Set([...keysOf('en'), ...notTexts]);
  expect([...new Set(keys)].filter((key) => /\w/.test(key) && !known.has(key))).toEqual([]);
});

it.each(complete)('has all texts in "%s", and no others', (language) => {
  expect(keysOf(language)).toEqual(keysOf('en'));
});
