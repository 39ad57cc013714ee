import { isDeclared, kept, keptRecords as storage } from '../../appsessionobjects/kept';

/**
 * Courses share the browser's storage with the client, and some empty all of it to begin anew. What the client had there
 * comes back, until the returned function is called. That settles once everything is there.
 */
export function guardStorage(): () => Promise<void> {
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
  return async () => {
    // A course may empty it while it goes, and the frame hears of that a moment later.
    for (let n = 0; n < 100 && copy.has('LMSver') && !kept.has('LMSver'); n++)
      await new Promise((goOn) => setTimeout(goOn, 10));
    frame.remove();
  };
}
