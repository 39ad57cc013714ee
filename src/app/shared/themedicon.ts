import { Component, input } from '@angular/core';
import { Icon } from '../icon';

/**
 * An icon for which the organisation's theme may have one of its own. Where the theme draws something, ours has no room
 * beside it and wraps out of sight.
 */
@Component({
  selector: 'app-themed-icon',
  imports: [Icon],
  template: `<i aria-hidden="true" [class]="theme()"></i><app-icon [name]="name()" />`,
  styles: `
    :host {
      display: inline-flex;
      flex: none;
      flex-wrap: wrap;
      inline-size: 1.25rem;
      block-size: 1.25rem;
      overflow: hidden;
    }

    i {
      font-size: 1.2rem;
      font-style: normal;
      line-height: 1.25rem;
    }
  `,
})
export class ThemedIcon {
  readonly name = input.required<string>();
  /** The class by which the theme knows it. */
  readonly theme = input<string>();
}
