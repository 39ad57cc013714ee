import { kept, keptRecords as storage } from '../../appsessionobjects/kept';

/**
 * Courses share the browser's storage with the client, and some empty all of it. What was there comes back, until the
 * returned function is called; what has been removed since the start, as by a sign-out, stays away.
 */
export function guardStorage(): () => void {
  let copy = new Map<string, string>();
  /** This page hears of no change that it makes itself. Without this key, a course has just emptied the storage. */
  const look = () => {
    if (kept.has('LMSver')) copy = new Map(Object.entries(storage) as [string, string][]);
  };
  const follow = ({ key, newValue, storageArea }: StorageEvent) => {
    if (storageArea !== storage) return;
    if (key === null) {
      for (const [name, value] of copy) if (storage.getItem(name) === null) storage.setItem(name, value);
    } else if (newValue === null) copy.delete(key);
    else copy.set(key, newValue);
  };
  look();
  const looking = setInterval(look, 1000);
  addEventListener('storage', follow);
  return () => {
    clearInterval(looking);
    removeEventListener('storage', follow);
  };
}
