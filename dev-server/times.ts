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
