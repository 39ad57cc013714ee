import type { Routes } from '@angular/router';
import { BodyFrameComponent } from '../../layout/bodyframe';
import { GlobalSearchComponent } from './globalsearch';
import { GlobalSearchService } from './globalsearchservice';

export const GlobalSearchModule: Routes = [
  {
    path: '',
    component: BodyFrameComponent,
    providers: [GlobalSearchService],
    children: [{ path: '', component: GlobalSearchComponent }],
  },
];
