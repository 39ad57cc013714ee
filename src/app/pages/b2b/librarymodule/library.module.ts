import type { Routes } from '@angular/router';
import { BodyFrameComponent } from '../../layout/bodyframe';
import { LibraryTopicComponent } from './library';

export const LibraryModule: Routes = [
  {
    path: '',
    component: BodyFrameComponent,
    children: [
      { path: '', component: LibraryTopicComponent },
      { path: 'doc/:docid', component: LibraryTopicComponent },
    ],
  },
];
