/** What the server knows of earlier searches, each a list in one text. */
export interface SearchHistoryRow {
  readonly UserMostSearchedText: string;
  readonly DomainMostSearchedText: string;
}

export interface SearchSuggestion {
  readonly name: string;
  /** A translation key. */
  readonly subcategory: 'Recently Searched' | 'Most Searched';
}

/** The learner's own searches first. The lists begin with their separator, and three of each are enough. */
export function suggestionsOf(rows: readonly SearchHistoryRow[] | null): SearchSuggestion[] {
  const [row] = rows ?? [];
  const list = (text: string | undefined, subcategory: SearchSuggestion['subcategory']) =>
    (text ?? '')
      .split(' #| ')
      .slice(1, 4)
      .filter(Boolean)
      .map((name) => ({ name, subcategory }));
  return [
    ...list(row?.UserMostSearchedText, 'Recently Searched'),
    ...list(row?.DomainMostSearchedText, 'Most Searched'),
  ];
}

/** Those that hold the typed text. */
export function matching(source: readonly SearchSuggestion[], typed: string): SearchSuggestion[] {
  const wanted = typed.trim().toLowerCase();
  return source.filter(({ name }) => name.toLowerCase().includes(wanted));
}
