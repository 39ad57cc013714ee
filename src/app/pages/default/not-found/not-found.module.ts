import type { Routes } from '@angular/router';
import { BodyFrameComponent } from '../../layout/bodyframe';
import { NotFoundComponent } from './not-found';

export const NotFoundModule: Routes = [
  { path: '', component: BodyFrameComponent, children: [{ path: '', component: NotFoundComponent }] },
];
