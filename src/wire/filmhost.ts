type Address = Pick<URL, 'host' | 'pathname' | 'protocol'>;

/**
 * Whether `address` belongs to the player of the film host: a host's name, or a path on the organisation's own `server`,
 * where the development server plays films itself.
 */
export function isOnFilmHost(
  { protocol, host, pathname }: Address,
  filmHost: string,
  server: string,
): boolean {
  const player = new URL(filmHost.startsWith('/') ? filmHost : `https://${filmHost}/`, server);
  return /^https?:$/.test(protocol) && host === player.host && pathname.startsWith(player.pathname);
}
