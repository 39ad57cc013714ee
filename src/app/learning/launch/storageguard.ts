import { isDeclared, keptRecords as storage } from '../../appsessionobjects/kept';

/**
 * Courses share the browser's storage with the client, and some empty all of it to begin anew. What the client had there
 * comes back, until the returned function is called.
 */
export function guardStorage(): () => void {
  const copy = new Map(Object.entries(storage).filter(([key]) => isDeclared(key)));
  // Pages hear of all changes but their own. This one makes none.
  const frame = document.body.appendChild(document.createElement('iframe'));
  frame.hidden = true;
  const page = frame.contentWindow!;
  page.addEventListener('storage', ({ key, newValue, storageArea }) => {
    if (storageArea === page.sessionStorage) return;
    if (key === null) {
      for (const [name, value] of copy) if (storage.getItem(name) === null) storage.setItem(name, value);
    } else if (newValue === null) copy.delete(key);
    else if (isDeclared(key)) copy.set(key, newValue);
  });
  // A course in the page may empty it while it goes.
  return () => setTimeout(() => frame.remove(), 1000);
}
