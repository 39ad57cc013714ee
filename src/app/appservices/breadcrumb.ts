import { inject, Service, signal, type Type } from '@angular/core';
import { type Observable, Subject } from 'rxjs';
import { percentDecoded } from '../../wire/escapes';
import { kept } from '../appsessionobjects/kept';
import { pageAddress, pageKind } from '../pagekind';
import { createIn } from './createin';
import { MultiTenancy } from './multitenancy';

/** One page of the trail above the signed-in pages. */
export interface BreadCrumbItem {
  /** A translation key or a plain name. */
  readonly label: string;
  readonly params: unknown;
  /** Below the tenant's model, decoded, for example "/vorode/subtopic/" and a route token. */
  readonly url: string;
  /** The heading of the bar while this item is the first. */
  readonly title: string;
  /** Path of the module below the tenant's model. */
  readonly rootmodule: string;
  readonly iconclass: string;
  /** The module's own start page: the bar shows only the heading. */
  readonly isRoot: boolean;
  readonly uniqueID?: string | number;
}

export interface BreadCrumbEvent<T = readonly BreadCrumbItem[]> {
  readonly breadCrumb: T;
}

/** Holds the trail. Screens add themselves when they open; the bar follows the streams. */
@Service()
export class BreadCrumbService {
  breadcrumbs: readonly BreadCrumbItem[] = [];
  rootmodule = '';
  /** False while the phone's back button must not leave the page. */
  isGoback = true;
  /** Whether the bar may be seen. */
  readonly shown = signal(false);

  private readonly multiTenancy = inject(MultiTenancy);
  private readonly trail = new Subject<BreadCrumbEvent>();
  private readonly toRoot = new Subject<BreadCrumbEvent>();
  private readonly changes = new Subject<BreadCrumbEvent<unknown>>();

  /** Takes the item only when the page that is open lies at or below its address. */
  add(
    label: string,
    url: string,
    title: string,
    rootmodule: string,
    iconclass: string,
    reset: boolean,
    isRoot: boolean,
    params?: unknown,
    _unused?: unknown,
    uniqueID?: string | number,
  ): void {
    if (reset) this.breadcrumbs = [];
    const path = url.replace(/\/$/, '');
    const address = pageAddress();
    const decoded = percentDecoded(path);
    const open =
      pageKind().admin ||
      path.includes('subtopic') ||
      [path, decoded].some((text) => address.includes(text)) ||
      percentDecoded(address).includes(decoded);
    if (!open) return;

    const known = this.breadcrumbs.some(
      (item) =>
        same(item.label, label) && (same(item.url, decoded) || (item.uniqueID ?? '') === (uniqueID ?? '')),
    );
    if (!known) {
      this.breadcrumbs = [
        ...this.breadcrumbs,
        { label, params: params ?? '', url: decoded, title, rootmodule, iconclass, isRoot, uniqueID },
      ];
    }
    this.trail.next({ breadCrumb: this.breadcrumbs });
  }

  watchForBreadCrumb(): Observable<BreadCrumbEvent> {
    return this.trail.asObservable();
  }

  watchToRoot(): Observable<BreadCrumbEvent> {
    return this.toRoot.asObservable();
  }

  onBreadCrumbChange(): Observable<BreadCrumbEvent<unknown>> {
    return this.changes.asObservable();
  }

  /** Leads back to the start page of the trail's module. */
  goToRoot(): void {
    this.toRoot.next({ breadCrumb: this.breadcrumbs });
  }

  /** Lets the bar be seen, unless the tenant has but one course or the page was opened from outside its module. */
  show(): void {
    const { isCompleteVersion, topicStructure } = this.multiTenancy;
    const isOneCourse = isCompleteVersion === 'no' && topicStructure === 'Single Topic Single LI';
    const isOutside = kept.get('islaunchfromextmodule') === 'true';
    this.shown.set(!isOutside && (!isOneCourse || pageKind().admin));
  }

  clearAll(): void {
    this.rootmodule = '';
    this.breadcrumbs = [];
    this.shown.set(false);
  }

  removeLastItem(): void {
    this.breadcrumbs = this.breadcrumbs.slice(0, -1);
  }

  changeBreadCrumb(value: unknown): void {
    this.changes.next({ breadCrumb: value });
  }

  initBreadCrumb(container: string, bar: Type<unknown>, host: object): void {
    createIn(host, container, bar);
  }
}

function same(one: string, other: string): boolean {
  return one.toLowerCase() === other.toLowerCase();
}
