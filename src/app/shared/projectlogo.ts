import { Component, inject } from '@angular/core';
import { AppSessionObject } from '../appsessionobjects/appsessionobject';
import { CommonService } from '../common/common';

/** The organisation's logo, or that of the partner who sent the learner; its name where there is none. */
@Component({
  selector: 'app-project-logo',
  host: { style: 'display: contents' },
  template: `@if (picture) {
      <img class="logo logo_new" alt="" [src]="picture" />
    } @else {
      <strong
        ><bdi>{{ name }}</bdi></strong
      >
    }`,
  styles: `
    strong {
      display: -webkit-box;
      overflow: hidden;
      color: var(--ink);
      font-size: var(--text-l);
      line-height: 1.25;
      -webkit-line-clamp: 2;
      -webkit-box-orient: vertical;
    }
  `,
})
export class ProjectLogo {
  private readonly common = inject(CommonService);
  protected readonly picture = this.common.pathbind(
    this.common.brProjectLogo || this.common.brProjectLogoForTp || '',
    'commonImages',
  );
  protected readonly name = inject(AppSessionObject).domainSetting('txtProjectTitle')[0].SwitchValue;
}
