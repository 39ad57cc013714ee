/** The attempt that the launch pages keep up to date. They and the launcher know it by this name. */
const NEWEST = 'UserKeyValues';
/** Attempts that had to make room for a newer one. */
const PARKED = 'parkedUserKeyValues';

/** SCORM attempts, as JSON texts, that the server has not taken yet. The oldest comes first. */
export function unsentAttempts(): string[] {
  const newest = localStorage.getItem(NEWEST);
  return newest ? [...parked(), newest] : parked();
}

/** Makes room for the attempt of another course. */
export function parkAttempt(): void {
  const waiting = unsentAttempts();
  if (!localStorage.getItem(NEWEST)) return;
  localStorage.setItem(PARKED, JSON.stringify([...new Set(waiting)]));
  localStorage.setItem(NEWEST, '');
}

/** Forgets this attempt; one that a course has written meanwhile stays. */
export function dropAttempt(attempt: string): void {
  if (localStorage.getItem(NEWEST) === attempt) localStorage.setItem(NEWEST, '');
  const others = parked().filter((one) => one !== attempt);
  if (others.length) localStorage.setItem(PARKED, JSON.stringify(others));
  else localStorage.removeItem(PARKED);
}

/** Call it before the local storage is cleared; what it returns puts the attempts back. */
export function keepAttempts(): () => void {
  const kept = [NEWEST, PARKED].map((key) => [key, localStorage.getItem(key)] as const);
  return () => {
    for (const [key, value] of kept) if (value) localStorage.setItem(key, value);
  };
}

function parked(): string[] {
  try {
    const list: unknown = JSON.parse(localStorage.getItem(PARKED) ?? '[]');
    return Array.isArray(list) ? list.map(String) : [];
  } catch {
    return [];
  }
}
