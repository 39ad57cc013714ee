import type { Routes } from '@angular/router';
import { BodyFrameComponent } from '../../../pages/layout/bodyframe';
import { MasterData } from './masterdata';

export const MasterDataModule: Routes = [
  { path: '', component: BodyFrameComponent, children: [{ path: '', component: MasterData }] },
];
