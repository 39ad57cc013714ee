/** A session time as the server can read it, and what was wrong with the course's own. */
export interface SessionTime {
  readonly value: string;
  /** It had fewer than three parts and stayed as it was. */
  readonly isShort: boolean;
  readonly isValid: boolean;
}

/** Brings the odd times of courses ("0000:05:30.25", "1:2:3") to HH:MM:SS where that can be done. */
export function sessionTime(text: string): SessionTime {
  const parts = text.split('.')[0].split(':');
  const isShort = parts.length < 3;
  const [hours, minutes, seconds] = parts.slice(0, 3).map(validVal);
  const value = isShort ? text : [Number(hours) >= 24 ? '23' : hours, minutes, seconds].join(':');
  return { value, isShort, isValid: /^(\d|[01]\d|2[0-3]):[0-5]\d:[0-5]\d$/.test(value) };
}

function validVal(part: string): string {
  if (Number.isNaN(Number(part))) return '00';
  const two = part.length < 2 && Number(part) < 10 ? `0${part}` : part.slice(-2);
  return Number(two) > 59 ? '59' : two;
}
