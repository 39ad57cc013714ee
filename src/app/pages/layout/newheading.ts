import { afterEveryRender, DestroyRef, ElementRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { filter } from 'rxjs';

/**
 * Moves the focus to the heading of each new page below this component: screen readers say it, and the keyboard goes on
 * from there. The heading may come later than its page. A learner who is busy elsewhere by then is left alone.
 */
export function focusNewHeadings(): void {
  const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** What led to the page and is still there, for example a link of the menu. */
  let leader: Element | null = null;
  let heading: HTMLElement | null = null;

  inject(Router)
    .events.pipe(
      filter((event) => event instanceof NavigationStart),
      takeUntilDestroyed(),
    )
    .subscribe(() => (leader = document.activeElement));
  // Pages are built while they are hidden, and what is hidden takes no focus.
  const appearance = new ResizeObserver(() => {
    if (!heading?.getClientRects().length) return;
    appearance.disconnect();
    const { activeElement } = document;
    if (activeElement !== document.body && activeElement !== leader) return;
    heading.tabIndex = -1;
    // On the way back to a list the learner's place counts, not its heading.
    heading.focus({ preventScroll: true });
  });
  afterEveryRender({
    read: () => {
      const found = page.querySelector('h1');
      if (found === heading) return;
      heading = found;
      appearance.disconnect();
      if (found) appearance.observe(found);
    },
  });
  inject(DestroyRef).onDestroy(() => appearance.disconnect());
}
