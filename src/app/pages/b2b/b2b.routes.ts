import { inject } from '@angular/core';
import {
  type CanActivateFn,
  mapToCanActivate,
  mapToCanActivateChild,
  Router,
  type Routes,
} from '@angular/router';
import { HomeModule } from '../../appservices/homemodule';
import { AuthGuard } from '../../auth/guards';
import { Obstacle, problemOf } from '../../start/problem';
import { LaunchModule } from './launchmodule/launch.module';
import { PageFrameComponent } from '../layout/pageframe';
import { PendingAttempts } from '../../learning/launch/pendingattempts';
import { VorodeSharedDataService } from '../../learning/courses/vorodeshareddata';

/** The area has no start page of its own: learners land in their first module. */
const firstModule: CanActivateFn = async () => {
  const router = inject(Router);
  const obstacle = inject(Obstacle);
  const home = inject(HomeModule);
  try {
    const path = (await home.stored()) ?? (await home.current());
    return router.parseUrl(path ? `/b2b${path}` : '/b2b/404');
  } catch (failure) {
    obstacle.kind.set(problemOf(failure));
    return false;
  }
};

const assess = () => import('./assessmodule/assessmodule.module').then((file) => file.AssessModule);
const vorode = () => import('./vorodemodule/vorode.module').then((file) => file.VorodeModule);

const information = () => import('./informationmodule/information.module');

/**
 * The signed-in area. One line for each module, which is loaded on first use; the first entry that serves the whole
 * address wins. The header offers only what stands here.
 */
export const Appb2bModule: Routes = [
  ...LaunchModule,
  {
    path: '',
    component: PageFrameComponent,
    providers: [PendingAttempts, VorodeSharedDataService],
    canActivate: mapToCanActivate([AuthGuard]),
    canActivateChild: mapToCanActivateChild([AuthGuard]),
    // The learner may have signed out in another tab.
    runGuardsAndResolvers: 'always',
    children: [
      {
        path: 'clearhistory',
        loadChildren: () =>
          import('../clearcomponentcache/clearcomponentcache.module').then(
            (file) => file.ClearComponentCacheModule,
          ),
      },
      {
        path: 'badges',
        loadChildren: () => import('./badgesmodule/badges.module').then((file) => file.BadgesModule),
      },
      {
        path: 'feedback',
        loadChildren: () => import('./feedbackmodule/feedback.module').then((file) => file.FeedbackModule),
      },
      {
        path: 'download',
        loadChildren: () =>
          import('./downloadmodule/managedownload.module').then((file) => file.ManageDownloadModule),
      },
      {
        path: 'learningpath',
        loadChildren: () =>
          import('./learningpathmodule/learningpath.module').then((file) => file.LearningPathModule),
      },
      {
        path: 'library',
        loadChildren: () => import('./librarymodule/library.module').then((file) => file.LibraryModule),
      },
      { path: 'vorode', loadChildren: vorode },
      { path: 'vorode/:topicID', loadChildren: vorode },
      { path: 'assess', loadChildren: assess },
      { path: 'catalogue/assess', loadChildren: assess },
      {
        path: 'user/profile',
        loadChildren: () =>
          import('../../auth/component/userprofile/userprofile.module').then(
            (file) => file.UserProfileModule,
          ),
      },
      {
        path: 'support',
        loadChildren: () => import('./supportmodule/support.module').then((file) => file.SupportModule),
      },
      {
        path: 'global',
        loadChildren: () =>
          import('./globalsearchmodule/globalsearch.module').then((file) => file.GlobalSearchModule),
      },
      ...['aboutus', 'disclaimer', 'securityprivacy', 'termsandconditions'].map((path) => ({
        path,
        loadChildren: () => information().then((file) => file.InformationModule),
      })),
      { path: 'contact', loadChildren: () => information().then((file) => file.ContactModule) },
      {
        path: 'passwordmanagement',
        loadChildren: () =>
          import('../../auth/component/forgotpasswordmodule/change-password.module').then(
            (file) => file.ChangePasswordModule,
          ),
      },
      {
        path: 'managepassword',
        loadChildren: () =>
          import('../../auth/component/fieldpassword/changepassword.module').then(
            (file) => file.ChangePasswordModule,
          ),
      },
      {
        path: 'masterdata',
        loadChildren: () =>
          import('../../auth/component/masterdatamodule/masterdata.module').then(
            (file) => file.MasterDataModule,
          ),
      },
      {
        path: '404',
        loadChildren: () =>
          import('../default/not-found/not-found.module').then((file) => file.NotFoundModule),
      },
      // "home" is where organisations with the learner experience send people after the sign-in.
      ...['index', 'home'].map((path) => ({ path, canActivate: [firstModule], children: [] })),
      { path: '', pathMatch: 'full', redirectTo: 'index' },
      { path: 'android_asset/www', pathMatch: 'full', redirectTo: 'index' },
    ],
  },
  { path: '**', redirectTo: '404' },
];
