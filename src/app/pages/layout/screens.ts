import { inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';

/** Paths of the signed-in area's screens, for the frame's parts: only what has a screen can be offered. */
export function screenPaths(): ReadonlySet<string | undefined> {
  return new Set(inject(ActivatedRoute).routeConfig?.children?.map(({ path }) => path));
}
