import { inject, Service } from '@angular/core';
import {
  type ActivatedRoute,
  NavigationEnd,
  type NavigationExtras,
  type Params,
  Router,
} from '@angular/router';
import { filter } from 'rxjs';
import { kept } from '../appsessionobjects/kept';
import { Helpers } from '../helpers';
import { pageKind } from '../pagekind';
import { MultiTenancy } from './multitenancy';
import { decodeSegments, removeDuplicates, tenantRoute } from './routing';

/** The one way in which screens change pages. They name targets as seen from the tenant. */
@Service()
export class NavigationService {
  currentUrl?: string;
  previousUrl?: string;
  /** The route from which the next `navigateChild` starts. */
  route?: ActivatedRoute;

  private readonly router = inject(Router);
  private readonly multiTenancy = inject(MultiTenancy);

  constructor() {
    this.router.events.pipe(filter((event) => event instanceof NavigationEnd)).subscribe(({ url }) => {
      this.previousUrl = this.currentUrl;
      this.currentUrl = url;
      setTimeout(() => Helpers.block('.bg_global', false), 500);
    });
  }

  getPreviousUrl(): string | undefined {
    return this.previousUrl;
  }

  /**
   * Opens a page as the new root. Given `options` stand in for the query parameters. `keepExternal` false marks a
   * launch from outside the target's module: there the way back leads to the module's home. Resolves with false when
   * the page could not be opened; it never rejects.
   */
  navigate(
    path: readonly string[],
    queryParams?: Params | null,
    options?: NavigationExtras | null,
    keepExternal = true,
  ): Promise<boolean> {
    if (!keepExternal) {
      kept.set('url_ext', '');
      kept.set('islaunchfromextmodule', 'true');
    }
    const { segments, area } = tenantRoute(path, {
      address: location.pathname,
      // Before the tenant is known only pages of its most common model can be meant.
      model: this.multiTenancy.currentDomainModel || 'b2b',
      mode: kept.get('mode') || 'admin',
    });
    return this.open(segments, options ?? { queryParams }, area === 'admin');
  }

  /** Goes on from `route`, without the tenant's model in front. */
  async navigateChild(path: readonly string[], queryParams?: Params | null): Promise<boolean> {
    Helpers.block('.bg_global', true);
    const segments = decodeSegments(removeDuplicates(path));
    const isOpen = await this.open(segments, { queryParams, relativeTo: this.route }, pageKind().admin);
    if (!isOpen) Helpers.block('.bg_global', false);
    return isOpen;
  }

  removeDuplicates<T>(list: readonly T[]): T[] {
    return removeDuplicates(list);
  }

  private async open(
    segments: readonly string[],
    extras: NavigationExtras,
    isAdmin: boolean,
  ): Promise<boolean> {
    const isOpen = await this.router.navigate(segments, extras);
    // A later navigation that took the place of this one is no failure.
    if (isOpen !== false || !isAdmin || this.router.currentNavigation()) return isOpen;
    return this.router.navigate(['admin', 'error'], { ...extras, relativeTo: undefined });
  }
}
