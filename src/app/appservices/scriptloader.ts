import { Service } from '@angular/core';

export interface LoadedScript {
  readonly src: string;
  readonly loaded: boolean;
}

/** Adds page scripts from the app's assets. Completes when a script has been added, not when it has run. */
@Service()
export class ScriptLoaderService {
  private readonly added = new Set<string>();

  load(host: string, ...addresses: readonly string[]): Promise<LoadedScript[]> {
    return this.loadScripts(host, addresses);
  }

  loadScripts(host: string, addresses: readonly string[], loadOnce = false): Promise<LoadedScript[]> {
    return Promise.all(addresses.map((src) => this.loadScript(host, src, loadOnce)));
  }

  async loadScript(host: string, src: string, loadOnce = false): Promise<LoadedScript> {
    if (!loadOnce || !this.added.has(src)) {
      document.querySelector(host)?.append(Object.assign(document.createElement('script'), { src }));
      this.added.add(src);
    }
    return { src, loaded: true };
  }
}
