import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, input, type TemplateRef } from '@angular/core';
import type { Id } from './courses/course';
import { CoursePath } from './path/coursepath';
import { PathPanel } from './path/pathpanel';
import type { OpenStep } from './path/pathsteps';

/**
 * The page of a course or assessment: its sheets, the learning path beside them, and on phones a bar with the main
 * button. What is marked `phoneaction` stands in that bar too.
 */
@Component({
  selector: 'app-itempage',
  imports: [NgTemplateOutlet, PathPanel],
  template: `
    @let isInPath = path.panel() || path.isAwaited();
    <div class="sheets" [class.columns]="isInPath">
      <div class="stack"><ng-content /></div>
      @if (isInPath) {
        <aside
          app-pathpanel
          class="sheet stack"
          [kind]="kind()"
          [path]="path.panel()"
          [language]="language()"
          [launchedFromLP]="launchedFromLP()"
        ></aside>
      }
    </div>
    <div class="actionbar">
      <ng-content select="[phoneaction]" />
      <ng-container [ngTemplateOutlet]="wayIn()" />
    </div>
  `,
  host: { style: 'display: contents' },
  styles: `
    /* The trail leaves room for a heading, not for a sheet. */
    .sheets {
      margin-block-start: var(--space-2);
    }
    .actionbar:empty {
      display: none;
    }
  `,
})
export class ItemPage {
  readonly kind = input<OpenStep>('VORODEING');
  readonly language = input.required<string>();
  readonly launchedFromLP = input.required<Id | null>();
  /** The main button. */
  readonly wayIn = input.required<TemplateRef<unknown>>();

  protected readonly path = inject(CoursePath);
}
