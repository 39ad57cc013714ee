import type { CanDeactivateFn } from '@angular/router';

/** Keeps the learner on a screen that says it must not be left now. */
export const LeaveGuard: CanDeactivateFn<{ canDeactivate?(): boolean } | null> = (screen) =>
  screen?.canDeactivate?.() ?? true;
