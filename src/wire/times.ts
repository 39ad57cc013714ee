/** HH:MM:SS of a number of seconds, its fraction dropped. A text that is already in that form stays as it is. */
export function secTOhhmmss(seconds: number | string): string {
  if (String(seconds).includes(':')) return String(seconds);
  const whole = Math.floor(Number(seconds)) || 0;
  return [whole / 3600, (whole / 60) % 60, whole % 60]
    .map((part) => String(Math.floor(part)).padStart(2, '0'))
    .join(':');
}

/** Seconds of HH:MM:SS; 0 for anything else. */
export function hhmmssTOsec(text: string): number {
  const [hours, minutes, seconds] = text.split(':').map(Number);
  return hours * 3600 + minutes * 60 + seconds || 0;
}

/** HH:MM:SS of a duration in milliseconds. */
export const msToHMS = (milliseconds: number): string => secTOhhmmss(milliseconds / 1000);

/** Date and time in the learner's time zone, whatever the device writes: "6/24/2019 6:24:01 PM". */
export function localMoment(date = new Date()): string {
  const day = [date.getMonth() + 1, date.getDate(), date.getFullYear()].join('/');
  const time = [date.getHours() % 12 || 12, two(date.getMinutes()), two(date.getSeconds())].join(':');
  return `${day} ${time} ${halfOfDay(date)}`;
}

const halfOfDay = (date: Date) => (date.getHours() < 12 ? 'AM' : 'PM');

const two = (value: number) => String(value).padStart(2, '0');

/** Moments that a phone keeps for the server: "12/31/2026 16:40", in UTC. */
export function utcMoment(date = new Date()): string {
  const [year, month, day, hour, minute] = date.toISOString().split(/[-T:]/);
  return `${month}/${day}/${year} ${hour}:${minute}`;
}

/** 31/12/2026 */
export const dayText = (date: Date): string =>
  `${two(date.getDate())}/${two(date.getMonth() + 1)}/${date.getFullYear()}`;

/** Moments that the server writes for learners: "31/12/2026 04:40 PM". */
export const momentText = (date: Date | undefined): string =>
  date
    ? `${dayText(date)} ${two(date.getHours() % 12 || 12)}:${two(date.getMinutes())} ${halfOfDay(date)}`
    : '-';
