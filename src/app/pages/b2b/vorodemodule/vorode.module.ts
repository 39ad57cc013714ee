import type { Routes } from '@angular/router';
import { BodyFrameComponent } from '../../layout/bodyframe';

/** The e-learning screens. */
export const VorodeModule: Routes = [{ path: '', component: BodyFrameComponent, children: [] }];
