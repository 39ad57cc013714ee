import type { Routes } from '@angular/router';
import { AppGuard } from './guards';

/** The pages before and around the signed-in area. */
export const AuthModule: Routes = [
  {
    path: 'login',
    canActivate: [AppGuard],
    loadComponent: () => import('../start/testpage').then((file) => file.TestPage),
  },
  {
    path: 'proxy',
    canActivate: [AppGuard],
    loadComponent: () => import('../start/testpage').then((file) => file.TestPage),
  },
  { path: 'logout', redirectTo: 'login' },
];
