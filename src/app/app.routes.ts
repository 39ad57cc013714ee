import type { Routes } from '@angular/router';
import { AuthModule } from './auth/auth.routes';

/** Feature modules are loaded on first use. What no entry accepts may name a partner of the tenant. */
export const routes: Routes = [
  ...['', 'null', 'android_asset/www', 'www'].map(
    (path) => ({ path, pathMatch: 'full', redirectTo: 'proxy' }) as const,
  ),
  { path: 'launchmedia', redirectTo: 'b2b/launchmedia' },
  { path: 'b2b', loadChildren: () => import('./pages/b2b/b2b.routes').then((file) => file.Appb2bModule) },
  {
    path: 'approot',
    pathMatch: 'full',
    loadComponent: () => import('./pages/rootheader/rootheader').then((file) => file.RootHeaderComponent),
  },
  {
    path: 'approot/clearhistory',
    loadChildren: () =>
      import('./pages/clearcomponentcache/clearcomponentcache.module').then(
        (file) => file.ClearComponentCacheModule,
      ),
  },
  {
    path: 'approot/sharecode',
    loadComponent: () => import('./auth/component/sharecode/sharecode').then((file) => file.ShareCode),
  },
  ...AuthModule,
];
