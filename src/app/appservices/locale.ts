import { Service } from '@angular/core';
import { kept } from '../appsessionobjects/kept';

/** Some of the platform's language codes are those of a country. */
const LANGUAGES: Readonly<Record<string, string>> = {
  by: 'be',
  ma: 'ms',
  mr: 'mr-u-nu-latn', // with the digits of its texts
  tm: 'tk',
  ua: 'uk',
};

/** The platform's code of a language as all others write it: "nb_no" is "nb-NO". */
export const tagOf = (language: string): string => LANGUAGES[language] ?? language.replace('_', '-');

/** Lists ask for each of their dates, and an answer takes longer than writing the date. */
const locales = new Map<string, string>();

/**
 * By what the browser writes dates and numbers: a wrong locale is an exception. English for languages whose words it does
 * not have.
 */
export function localeOf(language: string): string {
  const locale = locales.get(language) ?? supportedLocale(language);
  locales.set(language, locale);
  return locale;
}

/** Of some languages the browser knows the name only, and calls January "M01". */
function supportedLocale(language: string): string {
  try {
    const [locale] = Intl.DateTimeFormat.supportedLocalesOf(tagOf(language));
    const month = new Date(2027, 0).toLocaleDateString(locale, { month: 'long' });
    return locale && !month.startsWith('M0') ? locale : 'en';
  } catch {
    return 'en';
  }
}

export const hasWords = (language: string): boolean => language === 'en' || localeOf(language) !== 'en';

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
