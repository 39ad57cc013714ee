/**
 * The route that a deep link stands for. A part of its address may hold a place for a parameter, "{{Param1}}", which
 * becomes a token. Places count in the order in which they stand: one with another number stays as it is.
 */
export function routeOf(link: Readonly<Record<string, string>>, tokenOf: (id: string) => string): string[] {
  let next = 1;
  const path = link['URL'].replace(location.origin, '').replace(/^\//, '');
  return path.split('/').map((part) => {
    if (part.indexOf('}}') < 1) return part;
    const name = `Param${next++}`;
    return part.replace(`{{${name}}}`, () => tokenOf(link[name]));
  });
}
