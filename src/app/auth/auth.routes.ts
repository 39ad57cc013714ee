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
  {
    path: 'initiatesso',
    loadComponent: () => import('./component/arrival/adfsstart').then((file) => file.AdfsStart),
  },
  {
    path: 'redirect',
    loadComponent: () => import('./component/arrival/adfsreturn').then((file) => file.AdfsReturn),
  },
  ...['sso', 'sso/:ssoid', 'b2cadminsso', 'b2cadminsso/:ssoid'].map((path) => ({
    path,
    loadComponent: () => import('./component/arrival/ssologin').then((file) => file.SsoLogin),
  })),
  {
    path: 'jwtauthenticate',
    loadComponent: () => import('./component/arrival/tokensignin').then((file) => file.TokenSignIn),
  },
  ...['deeplinkurl', 'deeplinkurl/:uniqueurl'].map((path) => ({
    path,
    loadComponent: () => import('./component/arrival/deeplink').then((file) => file.DeepLink),
  })),
  {
    path: 'confirmation/:userid',
    loadComponent: () =>
      import('./component/mailconfirmation/mailconfirmation').then((file) => file.MailConfirmation),
  },
  {
    path: 'forgotpassword',
    loadChildren: () =>
      import('./component/fieldpassword/forgotpassword.module').then((file) => file.ForgotPasswordModule),
  },
  { path: 'managepassword', redirectTo: 'b2b/managepassword' },
  ...['passwordmanagement', 'changepassword', 'setnewpassword/:usercode'].map((path) => ({
    path,
    loadChildren: () =>
      import('./component/forgotpasswordmodule/forgot-password.module').then((file) => file.ForgotPassword),
  })),
];
