import { inject, Service } from '@angular/core';
import { Router, type Routes } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { AppSessionObject } from '../appsessionobjects/appsessionobject';
import { enAppSession } from '../appsessionobjects/enappsession';
import { CommonService } from '../common/common';
import type { MenuModuleItem } from '../model/domain';
import { rowsOf } from '../model/rowsof';
import { MultiTenancy } from './multitenancy';

/**
 * Where learners start: in the first of their modules that has a screen, or in the only one of a tenant without a menu.
 * Paths begin with "/".
 */
@Service()
export class HomeModule {
  private readonly session = inject(AppSessionObject);
  private readonly common = inject(CommonService);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly router = inject(Router);

  /** As the sign-in stored it, or else the server's; undefined when there is none to be had. */
  async path(): Promise<string | undefined> {
    return (await this.stored()) ?? (await this.current().catch(() => undefined));
  }

  stored(): Promise<string | undefined> {
    return this.firstPath(this.session.text(enAppSession.userModule));
  }

  /** What the server says now. Rejects when it does not answer. */
  async current(): Promise<string | undefined> {
    return this.firstPath(
      await firstValueFrom(this.common.getUserModule(this.session.text(enAppSession.domainID))),
    );
  }

  private async firstPath(modules: unknown): Promise<string | undefined> {
    const { isCompleteVersion, activeModuleName } = this.multiTenancy;
    const only = isCompleteVersion === 'no' ? [{ path: activeModuleName }] : [];
    const paths = [...only, ...rowsOf<MenuModuleItem>(modules)].map(({ path }) =>
      String(path ?? '').replace(/^\/?/, '/'),
    );
    if (!paths.length) return undefined;
    const screens = await this.screens();
    return paths.find((path) => !screens || hasScreen(path, screens));
  }

  /** The signed-in area is loaded on first use. Whoever asks here is about to enter it. */
  private async screens(): Promise<ReadonlySet<string> | undefined> {
    const area = this.router.config.find(({ path }) => path === 'b2b');
    const routes = (await area?.loadChildren?.()) as Routes | undefined;
    return routes && pathsOf(routes.flatMap(({ children = [] }) => children));
  }
}

/** The paths at which routes show something, without their parameters: the others only lead on. */
export const pathsOf = (routes: Routes): ReadonlySet<string> =>
  new Set(
    routes
      .filter(({ component, loadChildren }) => component ?? loadChildren)
      .map(({ path = '' }) => path.split('/:')[0]),
  );

/** Whether a module's path leads to one of the screens, or to something below it. */
export const hasScreen = (path: unknown, screens: ReadonlySet<string>): boolean =>
  [...screens].some((screen) => `${path}/`.replace(/^\//, '').startsWith(`${screen}/`));
