import { Component, inject } from '@angular/core';
import { CommonService } from '../common/common';

/** The organisation's logo, as its settings name it. */
@Component({
  selector: 'app-project-logo',
  host: { style: 'display: contents' },
  template: `@if (picture) {
    <img class="logo logo_new" alt="" [src]="picture" />
  }`,
})
export class ProjectLogo {
  private readonly common = inject(CommonService);
  protected readonly picture = this.common.pathbind(this.common.brProjectLogo ?? '', 'commonImages');
}
