import { Service } from '@angular/core';
import { kept } from '../appsessionobjects/kept';

/** Some of the platform's language codes are those of a country. */
const LANGUAGES: Readonly<Record<string, string>> = {
  by: 'be',
  ma: 'ms',
  tm: 'tk',
  ua: 'uk',
};

/**
 * The platform's code of a language as browsers know it: "nb_no" is "nb-NO". English for those that they don't know. All
 * dates and numbers are written by it: a wrong one is an exception.
 */
export function localeOf(language: string): string {
  const tag = LANGUAGES[language] ?? language.replace('_', '-');
  try {
    return Intl.DateTimeFormat.supportedLocalesOf(tag)[0] ?? 'en';
  } catch {
    return 'en';
  }
}

/** A decimal number as the language writes it: "4,7". Everything else stays. */
export function shownNumber(value: unknown, language: string): string {
  const text = String(value ?? '');
  const decimals = /^\d+\.(\d+)$/.exec(text)?.[1]?.length;
  return decimals
    ? Number(text).toLocaleString(localeOf(language), {
        minimumFractionDigits: decimals,
        useGrouping: false,
      })
    : text;
}

@Service()
export class LocaleService {
  /** Of the learner's language. */
  getLocale(): string {
    return localeOf(kept.get('lngCode') ?? 'en');
  }
}
