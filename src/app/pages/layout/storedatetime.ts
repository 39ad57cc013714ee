const SHIFT_MS = 330 * 60_000;

/** The learner's time, moved to where the notification store counts from, as "12/4/2026 9:40:00 PM". */
export function storeDateTime(now: Date): string {
  const moved = new Date(now.getTime() - SHIFT_MS);
  const date = [moved.getMonth() + 1, moved.getDate(), moved.getFullYear()].join('/');
  const minutes = String(moved.getMinutes()).padStart(2, '0');
  return `${date} ${moved.getHours() % 12 || 12}:${minutes}:00 ${moved.getHours() < 12 ? 'AM' : 'PM'}`;
}
