import { Component, computed, inject, input } from '@angular/core';
import { CommonService } from '../common/common';

/** The picture of something to learn. A pattern stands in for one that is missing or does not load. */
@Component({
  selector: 'app-thumb',
  template: `@if (address(); as address) {
    <img #image alt="" loading="lazy" [src]="address" (error)="image.hidden = true" />
  }`,
  styles: ':host { display: block }',
  host: { class: 'thumb', '[attr.data-thumb]': 'pattern()' },
})
export class Thumb {
  /** From 1 to 6. */
  readonly pattern = input.required<number>();
  /** As the server names it. */
  readonly path = input<string>();

  private readonly _commonService = inject(CommonService);
  protected readonly address = computed(() => {
    const path = this.path();
    return path && path !== '-' && path !== 'null' ? this._commonService.getThumbnailUrl(path) : '';
  });
}
