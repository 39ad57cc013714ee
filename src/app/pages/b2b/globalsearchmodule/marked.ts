import { Component, computed, input } from '@angular/core';

/** A name in which the term is marked. */
@Component({
  selector: 'app-marked',
  template: `<bdi>
    @for (piece of pieces(); track $index) {
      @if ($odd) {
        <mark class="highlight_color_global">{{ piece }}</mark>
      } @else {
        <span>{{ piece }}</span>
      }
    }
  </bdi>`,
  styles: `
    mark {
      border-radius: 3px;
      background: var(--brand-soft);
      color: inherit;
    }
  `,
})
export class Marked {
  readonly text = input.required<string>();
  readonly term = input.required<string>();
  protected readonly pieces = computed(() => piecesOf(this.text(), this.term()));
}

/** Every second piece is the term, in whatever letters. */
export function piecesOf(text: string, term: string): string[] {
  const pattern = term.replace(/[$()*+.?[\\\]^{|}]/g, String.raw`\$&`);
  return pattern ? text.split(new RegExp(`(${pattern})`, 'gi')) : [text];
}
