/**
 * The organisation's own files are asked for where the page came from. Records name them with or without "www.", and by
 * http as well: to a browser these are other sites, whose courses can't report and whose documents can't be read.
 */
export function fromOwnHost(address: string, page: Pick<URL, 'host' | 'origin'>): string {
  const [, host = '', path = ''] = /^https?:\/\/([^/?#]+)(.*)$/is.exec(address) ?? [];
  return host && bare(host) === bare(page.host) ? page.origin + path : address;
}

/** Browsers leave a frame that comes by http empty where its page came by https. */
export const forFrame = (address: string, page: Pick<URL, 'protocol'>): string =>
  page.protocol === 'https:' ? address.replace(/^http:/i, 'https:') : address;

const bare = (host: string): string => host.toLowerCase().replace(/^www\./, '');
