import { Component, inject, input, output } from '@angular/core';
import { MultilingualModule } from '../../../appservices/multilingual';
import { CommonService } from '../../../common/common';
import { Icon } from '../../../icon';
import { ListState } from '../../../shared/liststate/liststate';

/** Says that a path did not load: in its place, or above what was there before. */
@Component({
  selector: 'app-pathfailure',
  imports: [Icon, ListState, MultilingualModule],
  template: `
    @if (isOld()) {
      <div class="alert" role="alert" data-tone="error">
        <app-icon name="warn" />
        <span>{{ 'PATHDIDNOTLOAD' | translate }}. {{ text | translate }}</span>
        <button class="btn btn--quiet" type="button" (click)="retry.emit()">
          {{ 'TRYAGAIN' | translate }}
        </button>
      </div>
    } @else {
      <app-liststate
        kind="failed"
        heading="PATHDIDNOTLOAD"
        text="PROGRESSISSAFE"
        action="TRYAGAIN"
        (acted)="retry.emit()"
      />
    }
  `,
  styles: `
    .alert {
      align-items: center;
    }
  `,
})
export class PathFailure {
  /** An older state stands below. */
  readonly isOld = input.required<boolean>();
  readonly retry = output();
  protected readonly text = inject(CommonService).isOnLine()
    ? 'PROGRESSISSAFE'
    : 'Please_check_internet_connectivity';
}
