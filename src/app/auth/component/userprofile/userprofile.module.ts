import type { Routes } from '@angular/router';
import { BodyFrameComponent } from '../../../pages/layout/bodyframe';
import { ProfileService } from './profileservice';
import { UserProfileComponent } from './userprofile';

export const UserProfileModule: Routes = [
  {
    path: '',
    component: BodyFrameComponent,
    providers: [ProfileService],
    children: [{ path: '', component: UserProfileComponent }],
  },
];
