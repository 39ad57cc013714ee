/** Whether the text matches a pattern of the tenant's settings. One that cannot be read forbids nothing. */
export function fitsPattern(text: string, pattern: string): boolean {
  try {
    return new RegExp(pattern).test(text);
  } catch {
    return true;
  }
}
