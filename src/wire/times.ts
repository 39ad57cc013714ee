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

/** Date and time as the device writes them, without commas: "6/24/2019 6:24:01 PM". */
export const localMoment = (date = new Date()): string =>
  // Some browsers put a narrow blank before "PM", which the server does not know.
  date.toLocaleString().replaceAll(',', '').replace(/\s/g, ' ');
