import { Component, inject, signal } from '@angular/core';
import { CommonService } from '../../common/common';

/** The organisation's own picture, or the logo of its theme. */
@Component({
  selector: 'app-project-logo',
  host: { class: 'logo logo_new' },
  template: `@if (picture()) {
    <img [src]="picture()" alt="" (error)="picture.set('')" />
  }`,
  styles: `
    :host {
      display: block;
    }
    :host:has(img) {
      background: none;
    }
    img {
      display: block;
      max-inline-size: 100%;
      block-size: 100%;
    }
  `,
})
export class ProjectLogo {
  private readonly common = inject(CommonService);
  protected readonly picture = signal(this.common.pathbind(this.common.brProjectLogo ?? '', 'commonImages'));
}
