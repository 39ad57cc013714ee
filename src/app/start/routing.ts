import { inject } from '@angular/core';
import {
  BaseRouteReuseStrategy,
  Router,
  type ActivatedRouteSnapshot,
  type NavigationError,
} from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { ModalService } from '../appservices/modal';
import { GlobalErrorHandler } from '../errorhandler/globalerrorhandler';
import { Obstacle } from './problem';

const NO_MATCH = 4002;
/** How browsers say that a part of the application did not arrive. */
const NOT_LOADED = /import\w* .*module|module script/i;

/**
 * An address that no route accepts may name a partner of the tenant, but only when it came from outside: what the
 * client itself asked for names a page.
 */
export function reportNavigationError({ error, id, url }: NavigationError): void {
  const router = inject(Router);
  const obstacle = inject(Obstacle);
  const hasScreen = !!router.routerState.root.firstChild;
  const isOwn = id > 1 && router.currentNavigation()?.trigger === 'imperative';
  if ((error as { code?: unknown }).code === NO_MATCH) {
    if (!isOwn) {
      // Production builds shorten the router's own sentence.
      const path = url.split(/[?#]/, 1)[0].replace(/^\//, '');
      const sentence = `Cannot match any routes. URL Segment: '${path}'`;
      inject(GlobalErrorHandler).handleError(new Error(sentence));
      return;
    }
    if (!hasScreen) obstacle.kind.set('nowhere');
  } else if (NOT_LOADED.test(String(error))) {
    if (hasScreen) {
      const advice = inject(TranslateService).instant('Please check your network connection and try again');
      inject(ModalService).error(advice);
    } else obstacle.kind.set('offline');
  }
  console.error(error);
}

/** A screen is built anew whenever its own part of the address changes. */
export class ScreenReuse extends BaseRouteReuseStrategy {
  override shouldReuseRoute(future: ActivatedRouteSnapshot, current: ActivatedRouteSnapshot): boolean {
    return future.routeConfig === current.routeConfig && String(future.url) === String(current.url);
  }
}
