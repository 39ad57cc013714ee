import { globSync, readFileSync } from 'node:fs';
import { expect, it } from 'vitest';

/** These hold every text; the other languages show English in its place. */
const complete = ['en'];

const keysOf = (language: string) =>
  Object.keys(JSON.parse(readFileSync(`src/assets/i18n/${language}.json`, 'utf8')) as object);
const sources = (files: string) =>
  globSync(files, { exclude: ['**/*.spec.ts'] }).map((file) =>
    readFileSync(file, 'utf8').replace(/\/\*[^]*?\*\//g, ''),
  );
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

/** Keys that code has translated, or gives to templates under a name that says so. */
const named = (code: string) => [
  ...matches(code, /\b(?:instant|log|say|tell|error|success|warning)\(([^()]*)/g).flatMap((values) =>
    matches(values.replace(/[!=]== '[^']*'/g, ''), /'([A-Z][A-Z0-9_]{3,})'/g),
  ),
  ...matches(code, /\b(?:label|heading|title|caption|text): '([A-Z][A-Z0-9_]{3,})'/g),
];

it('has a text for every key that templates and code name', () => {
  const keys = [
    ...sources('src/app/**/*.{html,ts}').flatMap(translated),
    ...sources('src/app/**/*.ts').flatMap(named),
  ];
  const known = new Set(keysOf('en'));
  expect([...new Set(keys)].filter((key) => /\w/.test(key) && !known.has(key))).toEqual([]);
});

it.each(complete)('has all texts in "%s", and no others', (language) => {
  expect(keysOf(language)).toEqual(keysOf('en'));
});
