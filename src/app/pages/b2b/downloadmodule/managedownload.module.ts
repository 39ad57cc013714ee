import type { Routes } from '@angular/router';
import { BodyFrameComponent } from '../../layout/bodyframe';
import { ManageDownloadComponent } from './managedownload';

export const ManageDownloadModule: Routes = [
  {
    path: '',
    component: BodyFrameComponent,
    data: { breadcrumb: 'ManageDownload', title: 'ManageDownload' },
    children: [{ path: '', component: ManageDownloadComponent }],
  },
];
