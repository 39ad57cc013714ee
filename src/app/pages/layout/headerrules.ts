const STORE_SHIFT_MS = 330 * 60_000;

export interface Order {
  readonly orderStatus?: string;
  readonly orderObjects?: readonly unknown[] | null;
}

/** How many things lie in the cart: the first order that is not paid. */
export const openOrderSize = (orders: readonly Order[] | null): number =>
  orders?.find(({ orderStatus }) => orderStatus !== 'Success')?.orderObjects?.length ?? 0;

/** The learner's time, moved to where the notification store counts from, as "12/4/2026 9:40:00 PM". */
export function storeDateTime(now: Date): string {
  const moved = new Date(now.getTime() - STORE_SHIFT_MS);
  const date = [moved.getMonth() + 1, moved.getDate(), moved.getFullYear()].join('/');
  const minutes = String(moved.getMinutes()).padStart(2, '0');
  return `${date} ${moved.getHours() % 12 || 12}:${minutes}:00 ${moved.getHours() < 12 ? 'AM' : 'PM'}`;
}

/** First letters of the first and the last name. */
export function initialsOf(name: string): string {
  const words = name.split(/\s+/).filter(Boolean);
  return [...new Set([words.at(0), words.at(-1)])].map((word) => [...(word ?? '')][0] ?? '').join('');
}
