import { Service, signal } from '@angular/core';

/** How the side menu stands. Header, frame and menu share it. */
@Service()
export class SideMenu {
  /** Some organisations show none. */
  readonly isOffered = signal(true);
  /** Folded to its icons. */
  readonly isMenuHide = signal(false);
  /** The drawer that takes the menu's place on narrow screens. */
  readonly isOpen = signal(false);
}
