import { globSync, readFileSync } from 'node:fs';
import { expect, it } from 'vitest';
import { completeTexts } from './texts.ts';

const textsOf = (file: string) => JSON.parse(readFileSync(file, 'utf8')) as Record<string, string>;
const english = textsOf('src/assets/i18n/en.json');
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
  ...matches(template, /\s(?!id|for|kind)[a-z]\w*="([A-Z]{4,})"/g),
];

/** What code has translated or tells the learner, and the keys that it gives to templates under a name that says so. */
const named = (code: string) => [
  ...matches(code, /(?<!console)\.(?:instant|error|success|warning)\((?=([^()]*))/g).flatMap((values) =>
    matches(values.replace(/[!=]== '[^']*'/g, ''), /['`]([^'`]*)['`]/g),
  ),
  ...matches(code, /\b(?:log|say|tell)\((?=([^()]*))/g).flatMap((values) =>
    matches(values, /'([A-Z][A-Z0-9_]{3,})'/g),
  ),
  ...matches(code, /\b(?:label|name|heading|title|caption|text|missing|when): '([A-Z][A-Z0-9_]{3,})'/g),
];

it('has a text for every key that templates and code name', () => {
  const keys = [
    ...sources('src/app/**/*.{html,ts}').flatMap(translated),
    ...sources('src/app/**/*.ts').flatMap(named),
  ];
  expect([...new Set(keys)].filter((key) => /\w/.test(key) && !(key in english))).toEqual([]);
});

/** What a text has filled in, and its markup. */
const fixed = (text = '') => (text.match(/\{\{.*?\}\}|<.*?>/g) ?? []).sort().join();

it('has in every language what its English texts have filled in', () => {
  const faults = globSync('src/assets/i18n/*.json').flatMap((file) =>
    Object.entries(textsOf(file))
      .filter(([key, text]) => !(key in english) || fixed(text) !== fixed(english[key]))
      .map(([key]) => `${file}: ${key}`),
  );
  expect(faults).toEqual([]);
});

it('fills the gaps of an unfinished language with English', () => {
  const sources = new Map([
    ['en.json', '{"DAY": "Day", "NIGHT": "Night"}'],
    ['fr.json', '{"DAY": "Jour"}'],
  ]);
  expect(completeTexts(sources).get('fr.json')).toBe('{"DAY":"Jour","NIGHT":"Night"}');
});
