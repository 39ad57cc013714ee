import { Service, signal } from '@angular/core';

/** How the side menu stands. Header, frame and menu share it. */
@Service()
export class SideMenu {
  /** The drawer that takes the menu's place on narrow screens. */
  readonly isOpen = signal(false);
  /** "icons" is the folded menu. */
  readonly shape = signal<'full' | 'icons' | 'none'>('full');

  fold(): void {
    this.shape.update((shape) => (shape === 'icons' ? 'full' : 'icons'));
  }
}
