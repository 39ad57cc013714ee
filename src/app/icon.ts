import { Component, computed, input } from '@angular/core';

/** Arrows point along the reading direction, so they mirror in right-to-left pages. */
const WAYS = ['back', 'forward', 'indent', 'next', 'outdent', 'sign-out'];

/** A picture of `assets/icons/icons.svg` by name. Decoration only: the text beside it says the meaning. */
@Component({
  selector: 'app-icon',
  host: { style: 'display: contents' },
  template: `<svg class="icon" [class.icon--way]="isWay()" aria-hidden="true">
    <use [attr.href]="'assets/icons/icons.svg#' + name()" />
  </svg>`,
})
export class Icon {
  readonly name = input.required<string>();
  protected readonly isWay = computed(() => WAYS.includes(this.name()));
}
