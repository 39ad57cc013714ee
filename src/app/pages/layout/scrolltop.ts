import { Component, signal } from '@angular/core';
import { MultilingualModule } from '../../appservices/multilingual';
import { Icon } from '../../icon';

const OFFSET = 500;

/** Leads back to the top of a long page. */
@Component({
  selector: 'app-scroll-top',
  imports: [Icon, MultilingualModule],
  host: { '(window:scroll)': 'follow()' },
  template: `@if (isFarDown()) {
    <button class="btn btn--icon" type="button" [attr.aria-label]="'BACKTOTOP' | translate" (click)="toTop()">
      <app-icon name="up" />
    </button>
  }`,
  styles: `
    .btn {
      position: fixed;
      /* Above the footer. */
      inset-block-end: calc(var(--space-8) + env(safe-area-inset-bottom));
      inset-inline-end: var(--space-5);
      z-index: var(--z-sticky);
      border-color: var(--line);
      background: var(--surface);
      box-shadow: var(--shadow-lift);
    }
    @media (max-width: 768px) {
      .btn {
        inset-block-end: calc(80px + env(safe-area-inset-bottom));
      }
    }
  `,
})
export class ScrollTopComponent {
  protected readonly isFarDown = signal(false);

  protected follow(): void {
    this.isFarDown.set(scrollY > OFFSET);
  }

  protected toTop(): void {
    const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
    scrollTo({ top: 0, behavior: isCalm ? 'instant' : 'smooth' });
  }
}
