/** One notification as the server sends it. */
export interface NotificationItem {
  readonly Ref_Notification_ID: number;
  /** Display name of the module that it belongs to. */
  readonly Module: string;
  /** Markup. */
  readonly Massage: string;
  readonly IsRead?: boolean | 0 | 1;
  /** Its age in words. */
  readonly CreatedOnInDays: string;
}

export interface NotificationCategoryCount {
  readonly Category: string;
  readonly NotificationCount: number;
}

/** The text on the bell: "07", "42", "99+"; none for no notifications. */
export function badgeText(count: number): string {
  if (count > 99) return '99+';
  return count ? String(count).padStart(2, '0') : '';
}
