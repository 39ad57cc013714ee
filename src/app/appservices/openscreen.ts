import { computed, DestroyRef, effect, inject, Service, type Signal, signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { filter, map } from 'rxjs';
import { AppBase } from '../appbase';
import { BreadCrumbService } from './breadcrumb';
import type { PageCodes } from './logging/pagecodes';

/** One stop of the trail above the signed-in pages. */
export interface Crumb {
  /** A translation key or a plain name. */
  readonly label: string;
  /** Below the tenant's model; `addressOfScreen` gives that of a screen. */
  readonly address: string;
  /** Translation key of the module's name. */
  readonly title: string;
  /** Path of the module. */
  readonly module: string;
  readonly icon?: string;
  /** The module's own start page. */
  readonly isRoot?: true;
  readonly id?: string | number;
}

/** What a routed screen is to the frame around it. */
export interface ScreenDuties {
  /** Its name in the server's reports, for all screens that they count. */
  readonly page?: PageCodes;
  /** Its entry in the event log, if it has one: type, section, action and message, all translation keys. */
  readonly log?: readonly [type: string, section: string, action: string, message: string];
  /** Names what the screen shows, where that entry tells it. The entry waits for the name. */
  readonly name?: () => string | undefined;
  /** Its part of the trail, behind that of the screens below it. Follows the signals that it reads. */
  readonly trail?: () => readonly Crumb[];
  /** What else is to be done each time that the learner comes to the screen, also back from one above it. */
  readonly enter?: () => void;
}

/**
 * Does what every routed screen owes the frame. To be called in its constructor. Says whether a child route has taken
 * the place of the screen: it lives on below it, and is entered again when it is the visible one.
 */
export function openScreen({ page, log, name = () => '', trail, enter }: ScreenDuties): Signal<boolean> {
  const base = inject(AppBase);
  const route = inject(ActivatedRoute);
  const changes = inject(Router).events.pipe(
    filter((event) => event instanceof NavigationEnd),
    map(() => !!route.firstChild),
  );
  const isCovered = toSignal(changes, { initialValue: !!route.firstChild });
  effect(() => {
    if (isCovered()) return;
    untracked(() => {
      base._navigation.route = route;
      if (page) base._loggingService.savePageSession(page);
      enter?.();
      base._commonService.showMainUI(true);
    });
  });
  const shown = computed(name);
  effect(() => {
    const detail = shown();
    if (log && detail != null && !isCovered()) untracked(() => base.log(...log, detail));
  });
  if (trail) inject(DestroyRef).onDestroy(inject(Trail).show(route.pathFromRoot.length, trail));
  return isCovered;
}

/**
 * Asks whether a screen, or the piece of one that calls this in its constructor, is still what the learner sees. After
 * an `await` it has to, before it leads on, loads anew or opens a dialog: the answer may come when she has left.
 *
 *     private readonly isStillShown = stillShown();
 */
export function stillShown(): () => boolean {
  const { currentNavigation } = inject(Router);
  const route = inject(ActivatedRoute);
  const life = inject(DestroyRef);
  return () => !life.destroyed && !route.firstChild && !untracked(currentNavigation);
}

/** Where a screen lies below the tenant's model, for example "/vorode/courses/" and a token. */
export function addressOfScreen(route: ActivatedRoute): string {
  const segments = route.snapshot.pathFromRoot.flatMap(({ url }) => url.map(({ path }) => path));
  return `/${segments.slice(1).join('/')}`;
}

/** Puts the parts of all open screens one behind the other, in whatever order their names arrive. */
@Service()
class Trail {
  private readonly breadCrumbs = inject(BreadCrumbService);
  private readonly parts = signal<readonly { depth: number; crumbs: () => readonly Crumb[] }[]>([]);

  constructor() {
    effect(() => {
      const crumbs = this.parts().flatMap((part) => part.crumbs());
      // A list below a list of its own kind begins the trail anew.
      const start = crumbs.findLastIndex(({ isRoot }) => isRoot);
      if (crumbs.length) untracked(() => this.write(crumbs.slice(Math.max(0, start))));
    });
  }

  /** Gives what takes the part away again. */
  show(depth: number, crumbs: () => readonly Crumb[]): () => void {
    const part = { depth, crumbs };
    this.parts.update((parts) => [...parts, part].sort((one, other) => one.depth - other.depth));
    return () => this.parts.update((parts) => parts.filter((other) => other !== part));
  }

  private write(crumbs: readonly Crumb[]): void {
    this.breadCrumbs.breadcrumbs = [];
    for (const { label, address, title, module, icon = '', isRoot = false, id } of crumbs)
      this.breadCrumbs.add(label, address, title, module, icon, false, isRoot, null, null, id);
  }
}
