import { isNeverCleared } from '../appsessionobjects/kept';

/**
 * Whatever the page writes to a full local storage lasts until the page is left, so that the learner can go on. The
 * storage itself then holds nothing under that key, rather than something old. Only what learners did stays as far as
 * it was kept.
 */
export function outlastFullStorage(): void {
  const unsaved = new Map<string, string>();
  const { getItem, setItem, removeItem, clear } = Storage.prototype;
  Object.assign(Storage.prototype, {
    setItem(this: Storage, key: string, value: string): void {
      if (this !== localStorage) return setItem.call(this, key, value);
      unsaved.delete(key);
      try {
        setItem.call(this, key, value);
      } catch {
        if (!isNeverCleared(key)) removeItem.call(this, key);
        unsaved.set(key, String(value));
      }
    },
    getItem(this: Storage, key: string): string | null {
      return (this === localStorage ? unsaved.get(key) : undefined) ?? getItem.call(this, key);
    },
    removeItem(this: Storage, key: string): void {
      if (this === localStorage) unsaved.delete(key);
      removeItem.call(this, key);
    },
    clear(this: Storage): void {
      if (this === localStorage) unsaved.clear();
      clear.call(this);
    },
  });
}
