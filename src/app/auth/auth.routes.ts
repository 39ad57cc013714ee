import type { Routes } from '@angular/router';
import { AppGuard } from './guards';

/** The pages before and around the signed-in area. */
export const AuthModule: Routes = [
  {
    path: 'login',
    canActivate: [AppGuard],
    loadComponent: () => import('./component/signin/signin').then((file) => file.AuthComponent),
  },
  {
    path: 'proxy',
    canActivate: [AppGuard],
    loadComponent: () => import('./component/proxy/proxy').then((file) => file.ProxyComponent),
  },
  {
    path: 'logout',
    loadComponent: () => import('./component/logout/logout').then((file) => file.LogoutComponent),
  },
  ...['changepassword', 'passwordmanagement'].map((path) => ({
    path,
    loadComponent: () => import('./component/newpassword/newpassword').then((file) => file.NewPasswordPage),
  })),
];
