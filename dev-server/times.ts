const two = (value: number) => String(value).padStart(2, '0');

/** 31/12/2026 */
export const dayText = (date: Date): string =>
  `${two(date.getDate())}/${two(date.getMonth() + 1)}/${date.getFullYear()}`;

/** 31/12/2026 04:40 PM */
export const momentText = (date: Date | undefined): string =>
  date
    ? `${dayText(date)} ${two(date.getHours() % 12 || 12)}:${two(date.getMinutes())} ${date.getHours() < 12 ? 'AM' : 'PM'}`
    : '-';

export function daysFromToday(days: number): Date {
  const date = new Date();
  date.setDate(date.getDate() + days);
  return date;
}

export const durationText = (seconds: number): string =>
  [seconds / 3600, (seconds % 3600) / 60, seconds % 60].map((part) => two(Math.floor(part))).join(':');

/** Seconds of HH:MM:SS; 0 for anything else. */
export function secondsOf(text: string): number {
  const parts = text.split(':').map(Number);
  if (parts.length !== 3 || parts.some(Number.isNaN)) return 0;
  return parts.reduce((sum, part) => sum * 60 + part, 0);
}
