import { Component, effect, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '../icon';

/**
 * Turns the pages of a `strip` whose tiles lie beyond its edge. Fingers and keys reach them without buttons, a mouse does
 * not.
 *
 *     <app-stripways [strip]="strip" /> <ul #strip class="strip">…</ul>
 */
@Component({
  selector: 'app-stripways',
  imports: [Icon, TranslatePipe],
  template: `
    @if (before() || after()) {
      <button
        class="btn btn--icon"
        type="button"
        [attr.aria-label]="'PREVIOUSITEMS' | translate"
        [disabled]="!before()"
        (click)="turn(-1)"
      >
        <app-icon name="back" />
      </button>
      <button
        class="btn btn--icon"
        type="button"
        [attr.aria-label]="'NEXTITEMS' | translate"
        [disabled]="!after()"
        (click)="turn(1)"
      >
        <app-icon name="forward" />
      </button>
    }
  `,
  host: { class: 'wide' },
})
export class StripWays {
  readonly strip = input.required<HTMLElement>();
  /** Whether tiles lie there. */
  protected readonly before = signal(false);
  protected readonly after = signal(false);

  constructor() {
    effect((onCleanup) => {
      const strip = this.strip();
      const look = () => {
        const place = Math.abs(strip.scrollLeft); // negative from right to left
        this.before.set(place > 8);
        this.after.set(place + strip.clientWidth < strip.scrollWidth - 8);
      };
      const sizes = new ResizeObserver(look);
      sizes.observe(strip);
      strip.addEventListener('scroll', look);
      onCleanup(() => {
        sizes.disconnect();
        strip.removeEventListener('scroll', look);
      });
    });
  }

  protected turn(pages: 1 | -1): void {
    const strip = this.strip();
    const isRightToLeft = getComputedStyle(strip).direction === 'rtl';
    strip.scrollBy({ left: strip.clientWidth * pages * (isRightToLeft ? -1 : 1) });
  }
}
