/** The query of a server path: "?DomainID=1&Keyword=a%2Bb". Names go out as they are spelt. */
export function queryOf(values: Readonly<Record<string, string | number>>): string {
  const pairs = Object.entries(values).map(([name, value]) => `${name}=${encodeURIComponent(value)}`);
  return `?${pairs.join('&')}`;
}
