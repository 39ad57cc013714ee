import { inject, Service } from '@angular/core';
import { Router, type Routes } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { AppSessionObject } from '../appsessionobjects/appsessionobject';
import { enAppSession } from '../appsessionobjects/enappsession';
import { CommonService } from '../common/common';
import type { MenuModuleItem } from '../model/domain';
import { rowsOf } from '../model/rowsof';

/** The first of the learner's modules that has a screen, which is where they start. Paths begin with "/". */
@Service()
export class HomeModule {
  private readonly session = inject(AppSessionObject);
  private readonly common = inject(CommonService);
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
    const paths = rowsOf<MenuModuleItem>(modules).map(({ path }) => String(path ?? '').replace(/^\/?/, '/'));
    if (!paths.length) return undefined;
    const screens = await this.screens();
    return paths.find((path) => path !== '/' && (!screens || isServed(path, screens)));
  }

  /** The signed-in area is loaded on first use. Whoever asks here is about to enter it. */
  private async screens(): Promise<ReadonlySet<string> | undefined> {
    const area = this.router.config.find(({ path }) => path === 'b2b');
    const routes = (await area?.loadChildren?.()) as Routes | undefined;
    return routes && pathsOf(routes.flatMap(({ children = [] }) => children));
  }
}

/** The paths at which routes show something, without their parameters. With an empty list of children they only lead on. */
export const pathsOf = (routes: Routes): ReadonlySet<string> =>
  new Set(
    routes.filter(({ children }) => children?.length !== 0).map(({ path = '' }) => path.split('/:')[0]),
  );

/** Whether a route leads to the path or to something above it. */
export const isServed = (path: string, routes: ReadonlySet<string>): boolean =>
  [...routes].some((route) => `${path.replace(/^\//, '')}/`.startsWith(`${route}/`));
