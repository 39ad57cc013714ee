import { environment } from '../../environments/environment';
import { isOnFilmHost } from '../../wire/filmhost';

/** The player of this host goes on where the film stopped, and reports by itself. */
export function isVimeo(address: string): boolean {
  const url = Object.assign(document.createElement('a'), { href: address });
  return isOnFilmHost(url, environment.vimeoPlayerHost, environment.appDomainbaseURL);
}
