/** 36 characters in the shape 8-4-4-4-12, all of them random. */
export function guid(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(16));
  const digits = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
  return digits.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}

/** A whole number of exactly that many decimal digits. */
export function randomNumber(digits: number): number {
  const [draw] = crypto.getRandomValues(new BigUint64Array(1));
  const fraction = Number(draw >> 11n) / 2 ** 53;
  return Math.floor((1 + 9 * fraction) * 10 ** (digits - 1));
}
