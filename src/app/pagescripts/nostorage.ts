/** Where the browser keeps nothing for this site, its pages go on with a storage that lasts until they are left. */
class PassingStorage {
  [key: string]: unknown;

  getItem(key: string): string | null {
    return Object.hasOwn(this, key) ? String(this[key]) : null;
  }

  setItem(key: string, value: string): void {
    this[key] = String(value);
  }

  removeItem(key: string): void {
    delete this[key];
  }

  clear(): void {
    for (const key of Object.keys(this)) delete this[key];
  }
}

for (const name of ['localStorage', 'sessionStorage'] as const) {
  try {
    void window[name].length;
  } catch {
    Object.defineProperty(window, name, { value: new PassingStorage() });
    // Such a browser refuses locks too, and whoever waits for one would go no further.
    Object.defineProperty(navigator, 'locks', { value: undefined });
  }
}
