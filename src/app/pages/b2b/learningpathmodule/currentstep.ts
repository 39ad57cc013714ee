import { afterRenderEffect, ElementRef, inject } from '@angular/core';

/** Brings the step that comes next into view, once the path is there: dozens may lie before it. */
export function showCurrentStep(isThere: () => boolean): void {
  const screen = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  afterRenderEffect(() => {
    if (isThere()) screen.querySelector('.step[aria-current]')?.scrollIntoView({ block: 'nearest' });
  });
}
