import { inject } from '@angular/core';
import {
  BaseRouteReuseStrategy,
  Router,
  type ActivatedRouteSnapshot,
  type NavigationError,
} from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { ModalService } from '../appservices/modal';
import { isMissingPart, loadNewVersion } from '../appservices/parts';
import { GlobalErrorHandler } from '../errorhandler/globalerrorhandler';
import { Obstacle } from './problem';

const NO_MATCH = 4002;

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
  } else if (isMissingPart(error)) {
    const modal = inject(ModalService);
    const translate = inject(TranslateService);
    void loadNewVersion(url).then((isOnItsWay) => {
      if (isOnItsWay) return;
      if (hasScreen) modal.error(translate.instant('Please check your network connection and try again'));
      else obstacle.kind.set('offline');
    });
  }
  console.error(error);
}

/** A screen is built anew whenever its own part of the address changes. */
export class ScreenReuse extends BaseRouteReuseStrategy {
  override shouldReuseRoute(future: ActivatedRouteSnapshot, current: ActivatedRouteSnapshot): boolean {
    return future.routeConfig === current.routeConfig && String(future.url) === String(current.url);
  }
}
