import { inject, Service } from '@angular/core';
import { inTime } from '../api/intime';
import { AppSessionObject } from '../appsessionobjects/appsessionobject';
import { enAppSession } from '../appsessionobjects/enappsession';
import { CommonService } from '../common/common';
import type { MenuModuleItem } from '../model/domain';
import { rowsOf } from '../model/rowsof';

/** The first of the learner's modules, which is where they start. Paths begin with "/". */
@Service()
export class HomeModule {
  private readonly session = inject(AppSessionObject);
  private readonly common = inject(CommonService);

  /** As the sign-in stored it, or else the server's; undefined when there is none to be had. */
  async path(): Promise<string | undefined> {
    return this.stored() ?? (await this.current().catch(() => undefined));
  }

  stored(): string | undefined {
    return firstPath(this.session.text(enAppSession.userModule));
  }

  /** What the server says now. Rejects when it does not answer. */
  async current(): Promise<string | undefined> {
    return firstPath(await inTime(this.common.getUserModule(this.session.text(enAppSession.domainID))));
  }
}

function firstPath(modules: unknown): string | undefined {
  const path: unknown = rowsOf<MenuModuleItem>(modules)[0]?.path;
  return typeof path === 'string' && path ? path.replace(/^\/?/, '/') : undefined;
}
