export { dayText, localMoment, momentText } from '../src/wire/times.ts';

/**
 * Negative numbers go back; `setDate` carries over month ends.
 */
export function daysFromToday(days: number): Date {
  const date = new Date();
  date.setDate(date.getDate() + days);
  return date;
}
