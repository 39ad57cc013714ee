import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { type ApplicationConfig, ErrorHandler, provideBrowserGlobalErrorListeners } from '@angular/core';
import {
  provideRouter,
  RouteReuseStrategy,
  withComponentInputBinding,
  withInMemoryScrolling,
  withNavigationErrorHandler,
  withRouterConfig,
} from '@angular/router';
import { provideServiceWorker } from '@angular/service-worker';
import { provideTranslateLoader, provideTranslateParser, provideTranslateService } from '@ngx-translate/core';
import { isPhonePreview, provideDevice } from '../device';
import { environment } from '../environments/environment';
import { answersInTime } from './api/intime';
import { whileLeaving } from './api/whileleaving';
import { routes } from './app.routes';
import { LinkSignIn } from './appservices/linksignin';
import { LanguageFiles, LanguageNumbers } from './appservices/multilingual';
import { AuthLinkSignIn } from './auth/linksignin';
import { GlobalErrorHandler } from './errorhandler/globalerrorhandler';
import { reportNavigationError, ScreenReuse } from './start/routing';

export const appConfig: ApplicationConfig = {
  providers: [
    provideBrowserGlobalErrorListeners(),
    { provide: ErrorHandler, useExisting: GlobalErrorHandler },
    provideHttpClient(withInterceptors([whileLeaving, answersInTime])),
    provideRouter(
      routes,
      withComponentInputBinding(),
      withInMemoryScrolling({ scrollPositionRestoration: 'top' }),
      withRouterConfig({ paramsInheritanceStrategy: 'always', resolveNavigationPromiseOnError: true }),
      withNavigationErrorHandler(reportNavigationError),
    ),
    { provide: RouteReuseStrategy, useClass: ScreenReuse },
    provideTranslateService({
      loader: provideTranslateLoader(LanguageFiles),
      parser: provideTranslateParser(LanguageNumbers),
    }),
    // The phone preview has a worker of its own, and one address can have only one.
    provideServiceWorker('ngsw-worker.js', { enabled: environment.production && !isPhonePreview() }),
    provideDevice(),
    { provide: LinkSignIn, useExisting: AuthLinkSignIn },
  ],
};
