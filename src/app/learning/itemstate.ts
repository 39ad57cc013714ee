import { Component, input, output } from '@angular/core';
import { MultilingualModule } from '../appservices/multilingual';
import { ListState } from '../shared/liststate/liststate';

/** What stands in the place of a course or assessment that cannot be shown, or not yet. */
@Component({
  selector: 'app-itemstate',
  imports: [ListState, MultilingualModule],
  template: `
    @switch (state()) {
      @case ('loading') {
        <div class="sheet sheet--flush" aria-busy="true" [attr.aria-label]="'LOADING' | translate">
          <span class="hero skeleton"></span>
          <div class="hero__body">
            <span class="skeleton" style="block-size: 24px; inline-size: 112px"></span>
            <span class="skeleton" style="block-size: 32px; inline-size: 62%"></span>
            <span class="skeleton wide" style="block-size: 48px; inline-size: 172px"></span>
          </div>
        </div>
      }
      @case ('failed') {
        <app-liststate
          kind="failed"
          text="PROGRESSISSAFE"
          action="TRYAGAIN"
          [heading]="failure()"
          (acted)="retry.emit()"
        />
      }
      @case ('denied') {
        <app-liststate
          kind="empty"
          text="COURSEMAYHAVEENDED"
          action="BACKTOHOME"
          [heading]="denial()"
          (acted)="home.emit()"
        />
      }
    }
  `,
  // The trail leaves room for a heading, not for a sheet.
  host: { style: 'display: block; margin-block-start: var(--space-2)' },
})
export class ItemState {
  readonly state = input.required<'loading' | 'failed' | 'denied'>();
  /** Translation keys: it did not load, and the learner may not see it. */
  readonly failure = input.required<string>();
  readonly denial = input.required<string>();
  readonly retry = output();
  readonly home = output();
}
