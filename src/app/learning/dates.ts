import { hasWords, localeOf } from '../appservices/locale';

/**
 * Reads DD/MM/YYYY, with or without "04:40 PM" behind it, and YYYY-MM-DD, with or without "T16:40" or " 16:40", in the
 * learner's time zone. The year 1900 stands for no date, and so does a month that does not exist.
 */
export function readDate(text: string | null | undefined): Date | undefined {
  const moment = /^(?!1900)\d{4}-\d\d-\d\d[ T]/.test(text ?? '') ? new Date(text ?? '') : undefined;
  if (moment?.getTime()) return moment;
  const dayFirst = (text ?? '').replace(/^(\d{4})-(\d\d)-(\d\d).*/, '$3/$2/$1');
  const parts = /^(\d{1,2})\/(\d{1,2})\/(\d{4})(?:\s+(\d{1,2}):(\d{2})\s*([ap]m)?)?/i.exec(dayFirst);
  if (!parts || parts[3] === '1900') return undefined;
  const [day, month, year, hour = 0, minute = 0] = parts.slice(1, 6).map((part) => Number(part ?? 0));
  const half = parts[6]?.toLowerCase();
  const date = new Date(year, month - 1, day, half ? (hour % 12) + (half === 'pm' ? 12 : 0) : hour, minute);
  return date.getMonth() === month - 1 ? date : undefined;
}

/**
 * Some moments come with the month first, such as "5/12/2026 9:12 PM" for a day in May. This turns them into what `readDate`
 * reads, and leaves other texts as they are.
 */
export function fromMonthFirst(text: string | null | undefined): string {
  const sent = text ?? '';
  const moment = new Date(sent);
  return /^\d{4}-/.test(sent) || !moment.getTime() ? sent : moment.toISOString();
}

/** "12 May 2026", in digits where the browser has no words. Texts that are no date, such as "-" and "NA", give nothing. */
export function shownDay(
  text: string | null | undefined,
  language: string,
  parts: Intl.DateTimeFormatOptions = { day: 'numeric', month: 'long', year: 'numeric' },
): string {
  const options = hasWords(language) ? parts : ({ dateStyle: 'short' } as const);
  return readDate(text)?.toLocaleDateString(dateLocale(language), options) ?? '';
}

/** "Yesterday, 16:40" for what is near, the day for what is not. */
export function shownMoment(text: string | undefined, language: string, now = new Date()): string {
  const date = readDate(text);
  if (!date) return '';
  const days = Math.round((dayOf(date) - dayOf(now)) / 86_400_000);
  if (days > 0 || days < -1 || !hasWords(language)) return shownDay(text, language);
  const day = new Intl.RelativeTimeFormat(localeOf(language), { numeric: 'auto' }).format(days, 'day');
  const comma = { ar: '،', ja: '', zh: '' }[language] ?? ',';
  const name = day.charAt(0).toLocaleUpperCase(localeOf(language)) + day.slice(1);
  return `${name}${comma} ${shownTime(text, language)}`;
}

/** "16:40" */
export function shownTime(text: string | undefined, language: string): string {
  const options = { hour: '2-digit', minute: '2-digit' } as const;
  return readDate(text)?.toLocaleTimeString(dateLocale(language), options) ?? '';
}

/** "12 May 2026, 16:40", for lists in which one day may stand twice. */
export function shownDayAndTime(text: string | null | undefined, language: string): string {
  const options = { dateStyle: hasWords(language) ? 'medium' : 'short', timeStyle: 'short' } as const;
  return readDate(text)?.toLocaleString(dateLocale(language), options) ?? '';
}

/** "1 hr 5 min" for 01:05:20, also with its seconds, "40 sec" for less than a minute, nothing for no time. */
export function shownDuration(text: string | undefined, language: string, hasSeconds = false): string {
  const [hour = 0, minute = 0, second = 0] = (text ?? '').split(':').map((part) => Number(part) || 0);
  const parts: [number, string][] =
    hour || minute
      ? [
          [hour, 'hour'],
          [minute, 'minute'],
          [hasSeconds ? second : 0, 'second'],
        ]
      : [[second, 'second']];
  return parts
    .filter(([value]) => value)
    .map(([value, unit]) =>
      value.toLocaleString(localeOf(language), { style: 'unit', unit, unitDisplay: 'short' }),
    )
    .join(' ');
}

/** Day before month, and 24 hours. */
const dateLocale = (language: string) => localeOf(language).replace(/^en$/, 'en-GB');

const dayOf = (date: Date) => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate());
