import { Directive, effect, ElementRef, inject, input } from '@angular/core';

/** Adds a style to the element's shadow root. */
@Directive({ selector: '[appShadowCss]' })
export class ShadowCssDirective {
  readonly shadowCustomCss = input('');
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    effect(() => {
      const style = document.createElement('style');
      style.textContent = this.shadowCustomCss();
      try {
        (this.element.shadowRoot ?? this.element.attachShadow({ mode: 'open' })).append(style);
      } catch {
        // Some elements can have no shadow root.
      }
    });
  }
}
