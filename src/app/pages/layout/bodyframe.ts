import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { addressHolds } from '../../pagekind';

/** The root of every feature module: the trail above the module's screens. */
@Component({
  selector: '.m-grid__item.m-grid__item--fluid.m-grid.m-grid--ver-desktop.m-grid--desktop.m-body',
  imports: [RouterOutlet],
  template: `<main class="page parent" [class]="view"><router-outlet /></main>`,
})
export class BodyFrameComponent {
  protected readonly view = addressHolds('/admin') ? 'admin_view' : 'user_view_wrapper';
}
