/** Seconds as "hh:mm:ss"; more than 99 hours take more digits. */
export function sessionTime(seconds: number): string {
  return [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60].map(twoDigits).join(':');
}

/** The next second of a twelve-hour clock whose hour has no leading zero. */
export function nextClockText(text: string): string {
  const [hours, minutes, seconds] = text.split(':').map(Number);
  const total = hours * 3600 + minutes * 60 + seconds + 1;
  const hour = Math.floor(total / 3600);
  return [hour === 13 ? 1 : hour, twoDigits(Math.floor(total / 60) % 60), twoDigits(total % 60)].join(':');
}

/** Play time as "mm:ss"; the minutes start again with every hour. */
export function playTime(seconds: number): string {
  return [Math.floor(seconds / 60) % 60, seconds % 60].map(twoDigits).join(':');
}

export function twoDigits(number: number): string {
  return String(number).padStart(2, '0');
}
