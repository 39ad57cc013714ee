import type { Routes } from '@angular/router';
import { ProxyComponent } from './component/proxy/proxy';
import { AuthComponent } from './component/signin/signin';
import { AppGuard } from './guards';

/** The pages before and around the signed-in area. The sign-in comes with the application: every visitor needs it. */
export const AuthModule: Routes = [
  { path: 'login', canActivate: [AppGuard], component: AuthComponent },
  { path: 'proxy', canActivate: [AppGuard], component: ProxyComponent },
  {
    path: 'logout',
    loadComponent: () => import('./component/logout/logout').then((file) => file.LogoutComponent),
  },
  ...['passwordmanagement', 'changepassword', 'setnewpassword/:usercode'].map((path) => ({
    path,
    loadChildren: () =>
      import('./component/forgotpasswordmodule/forgot-password.module').then((file) => file.ForgotPassword),
  })),
];
