/** The records of a list, as replied or as stored text. Anything else counts as an empty one. */
export function rowsOf<T extends object>(list: unknown): T[] {
  const rows = typeof list === 'string' ? parsed(list) : list;
  return Array.isArray(rows) ? rows.filter((row): row is T => !!row && typeof row === 'object') : [];
}

/** Where the server writes null there is nothing: without the field no screen says "null". */
export const withoutNulls = <T extends object>(row: T): T =>
  Object.fromEntries(Object.entries(row).filter(([, value]) => value !== null)) as T;

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
