/** The records of a list, as replied or as stored text. Anything else counts as an empty one. */
export function rowsOf<T extends object>(list: unknown): T[] {
  const rows = typeof list === 'string' ? parsed(list) : list;
  return Array.isArray(rows) ? rows.filter((row): row is T => !!row && typeof row === 'object') : [];
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
