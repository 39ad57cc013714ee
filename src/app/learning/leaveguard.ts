import type { CanDeactivateFn } from '@angular/router';
import { isPage } from '../pagekind';
import { SessionTimeoutService } from '../pagescripts/sessiontimeout';

/** Keeps the learner on a screen that says it must not be left now. A sign-out waits only for what holds the session. */
export const LeaveGuard: CanDeactivateFn<{ canDeactivate?(): boolean } | null> = (
  screen,
  _route,
  _state,
  { url },
) => (isPage(['logout'], url) && !SessionTimeoutService.isHeldHere()) || (screen?.canDeactivate?.() ?? true);
