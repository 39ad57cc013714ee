/** Hides the digits between the first and the last characters; a short text loses all of them. */
export function maskedNumber(keepStart: number, keepEnd: number, text: string): string {
  const end = text.length - keepEnd;
  if (end <= keepStart) return text.replace(/\d/g, '*');
  return text.slice(0, keepStart) + text.slice(keepStart, end).replace(/\d/g, '*') + text.slice(end);
}

/** Phones write the digits of their own language. */
export const asciiDigits = (typed: string): string =>
  typed.replace(/\p{Nd}/gu, (digit) => {
    const code = digit.codePointAt(0)!;
    let zero = code;
    while (/\p{Nd}/u.test(String.fromCodePoint(zero - 1))) zero--;
    return String(code - zero);
  });

/** "old | new" or "old | struck | new" as markup; no price at all is "Free". */
export function priceMarkup(price?: string | null): string {
  if (!price) return 'Free';
  const parts = price.split(' | ');
  if (parts.length === 3) return `${parts[0]} <s>${parts[1]}  </s>&nbsp;${parts[2]}/-`;
  return parts.length === 2 ? `${parts[0]} ${parts[1]}/-` : `${price}/-`;
}

/** Month/day/year hours:minutes in UTC. */
export function utcDateTime(now: Date): string {
  const [year, month, day, hours, minutes] = now.toISOString().split(/[-T:]/);
  return `${month}/${day}/${year} ${hours}:${minutes}`;
}
