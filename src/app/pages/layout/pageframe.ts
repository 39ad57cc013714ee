import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';

/** Surrounds every signed-in screen. */
@Component({
  selector: '.m-grid.m-grid--hor.m-grid--root.m-page',
  imports: [RouterOutlet],
  template: `<router-outlet />`,
})
export class PageFrameComponent {}
