import type { ActivatedRoute } from '@angular/router';

/** Whether the signed-in area has a module of that name. What would lead nowhere is not offered. */
export function hasModule(route: ActivatedRoute, name: string): boolean {
  return route.pathFromRoot.some(({ routeConfig }) =>
    routeConfig?.children?.some(({ path }) => path?.split('/')[0] === name),
  );
}
