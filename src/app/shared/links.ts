import { afterNextRender, Directive, ElementRef, inject } from '@angular/core';
import { Helpers } from '../helpers';

/** A link without a target does nothing, instead of leading to the top of the page. */
@Directive({ selector: '[href]', host: { '(click)': 'follow($event)' } })
export class HrefDirective {
  protected follow(event: Event): void {
    const href = (event.currentTarget as Element).getAttribute('href');
    if (!href || href === '#') event.preventDefault();
  }
}

/** Takes the place of its parent element. */
@Directive({ selector: '[appunwraptag]' })
export class UnwrapTagDirective {
  constructor() {
    const { nativeElement } = inject<ElementRef<Element>>(ElementRef);
    afterNextRender(() => Helpers.unwrapTag(nativeElement));
  }
}
