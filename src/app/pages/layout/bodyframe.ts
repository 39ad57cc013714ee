import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { BaseBreadcrumbsComponent } from '../../breadcrumbs/breadcrumbs';
import { pageKind } from '../../pagekind';
import { ShadowCssDirective } from '../../start/shadowcss';
import { focusNewHeadings } from './newheading';

/** The root of every feature module: the trail above the module's screens. */
@Component({
  selector: '.m-grid__item.m-grid__item--fluid.m-grid.m-grid--ver-desktop.m-grid--desktop.m-body',
  imports: [BaseBreadcrumbsComponent, RouterOutlet, ShadowCssDirective],
  template: `<main class="page parent" [class]="view">
    <app-base-breadcrumbs />
    <router-outlet appShadowCss shadowCustomCss=":host{position: unset !important;}" />
  </main>`,
})
export class BodyFrameComponent {
  protected readonly view = pageKind().admin ? 'admin_view' : 'user_view_wrapper';

  constructor() {
    focusNewHeadings();
  }
}
