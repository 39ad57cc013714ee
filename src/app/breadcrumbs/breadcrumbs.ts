import { Component, DestroyRef, Directive, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type ActivatedRoute, type ActivatedRouteSnapshot, PRIMARY_OUTLET, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BackButton } from '../../device';
import { type BreadCrumbItem, BreadCrumbService } from '../appservices/breadcrumb';
import { Events } from '../appservices/events';
import { HomeModule } from '../appservices/homemodule';
import { MultiTenancy } from '../appservices/multitenancy';
import { decodeSegments, removeDuplicates } from '../appservices/routing';
import { kept } from '../appsessionobjects/kept';
import { CommonService } from '../common/common';
import { Icon } from '../icon';
import { addressHolds, pageKind } from '../pagekind';

/** Marks the trail, wherever a page shows one. */
@Directive({ selector: '[appBreadCrumb]' })
export class BreadCrumbDirective {}

/** A stop that a route names. */
type RouteCrumb = Pick<ActivatedRouteSnapshot, 'params' | 'queryParams'> &
  Readonly<Record<'label' | 'title' | 'iconclass' | 'rootmodule' | 'url', string>>;

/** The trail above a signed-in page, and what the phone's back button does there. */
@Component({
  selector: 'app-base-breadcrumbs',
  imports: [BreadCrumbDirective, Icon, TranslatePipe],
  templateUrl: './breadcrumbs.html',
  styleUrl: './breadcrumbs.css',
})
export class BaseBreadcrumbsComponent {
  private readonly service = inject(BreadCrumbService);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly homeModule = inject(HomeModule);
  private readonly commonService = inject(CommonService);
  private readonly events = inject(Events);
  private readonly router = inject(Router);

  protected readonly isShown = this.service.shown;
  protected readonly breadcrumbs = signal<readonly BreadCrumbItem[]>([]);
  protected readonly title = signal('');
  protected readonly iconclass = signal('');
  /** Path of the trail's module with the tenant's model in front. */
  private rootmodule = '';

  constructor() {
    this.service
      .watchForBreadCrumb()
      .pipe(takeUntilDestroyed())
      .subscribe(({ breadCrumb }) => this.follow(breadCrumb));
    this.service
      .watchToRoot()
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.gotoRoot());
    if (this.commonService.isMobile()) {
      inject(DestroyRef).onDestroy(inject(BackButton).register(999, () => this.backButtonPressed()));
    }
  }

  /** One step back: to the page before, to the module's start page, or to the learner's home. */
  async goback(): Promise<void> {
    const trail = this.breadcrumbs();
    if (this.isSingleTrail()) return;
    if (trail.length === 1) return this.gotoMain();
    if (trail.length) {
      const back = trail.length - 2;
      const root = `${modelOfPage()}/${trail[0].rootmodule}`;
      const isBare = root === `${this.multiTenancy.currentDomainModel}/`;
      return this.openItem(back, isBare ? root + trail[back].rootmodule : root);
    }
    if (pageKind().admin) return this.navigateBack(['/admin'], true);
    return this.navigateBack([`/${modelOfPage()}${await this.getDefaultUrl()}`], true);
  }

  gotoMain(): void {
    this.service.goToRoot();
  }

  async navigatePage(item: BreadCrumbItem): Promise<void> {
    const trail = this.breadcrumbs();
    const at = trail.indexOf(item);
    const opening = this.openItem(at, rootOf(trail[0]));
    this.service.show();
    await opening;
  }

  /** Opens the start page of the trail's module. */
  async gotoRoot(): Promise<void> {
    if (this.isSingleTrail() || !this.breadcrumbs().length) return;
    const opening = this.navigateBack([
      pageKind().admin ? `/admin/${this.withoutModel(this.rootmodule)}` : `/${this.rootmodule}`,
    ]);
    this.breadcrumbs.set([]);
    this.service.show();
    await opening;
  }

  /** Opens an address as the new root. Unless `direct`, every page that still lives is left first. */
  async navigateBack(path: readonly string[], direct = false): Promise<void> {
    const parts = decodeSegments(path);
    const segments = removeDuplicates(parts.length === 1 ? parts[0].replace('//', '/').split('/') : parts);
    this.service.clearAll();
    if (!direct) {
      const area = pageKind().admin ? 'admin' : this.multiTenancy.currentDomainModel;
      await this.router.navigate([area, 'clearhistory'], { skipLocationChange: true });
    }
    await this.router.navigate(segments, { info: 'back' });
    if (!direct) this.service.changeBreadCrumb(segments);
  }

  /** Path of the learner's first page; it never fails. */
  async getDefaultUrl(): Promise<string> {
    const home = this.homePage();
    if (home === '/home') return home;
    return (await this.homeModule.path()) ?? home;
  }

  removeDuplicates<T>(list: readonly T[]): T[] {
    return removeDuplicates(list);
  }

  /** The trail that the open routes below `route` tell by their data, without what the screens add. */
  getBreadcrumbs(
    route: ActivatedRoute,
    address = '',
    trail: readonly RouteCrumb[] = [],
  ): readonly RouteCrumb[] {
    const next = route.children.find(({ outlet }) => outlet === PRIMARY_OUTLET);
    if (!next) return trail;
    const { data, params, queryParams, url: segments } = next.snapshot;
    const url = [address, ...segments.map(({ path }) => path)].join('/');
    const { breadcrumb: label, title, iconclass } = data;
    const crumb = { label, title, iconclass, params, queryParams, rootmodule: this.rootmodule, url };
    return this.getBreadcrumbs(next, url, 'breadcrumb' in data ? [...trail, crumb] : trail);
  }

  private follow(trail: readonly BreadCrumbItem[]): void {
    const [first] = trail;
    if (first) {
      this.title.set(first.title);
      this.rootmodule = this.service.rootmodule = rootOf(first);
      if (first.isRoot) this.iconclass.set(first.iconclass);
    }
    // A module's own start page says its name itself.
    if (first?.isRoot) this.service.breadcrumbs = [];
    this.breadcrumbs.set(first?.isRoot ? [] : trail);
    this.service.show();
  }

  private openItem(at: number, root: string): Promise<void> {
    const trail = this.breadcrumbs();
    const url = trail[at].url.replace(this.withoutModel(root), '');
    this.rootmodule = root;
    this.service.breadcrumbs = trail.slice(0, at + 1);
    this.breadcrumbs.set(this.service.breadcrumbs);
    return this.navigateBack([pageKind().admin ? `/admin/${url}` : `/${root}/${url}`]);
  }

  private backButtonPressed(): void {
    // Where a key stands in for the button, the same key closes an open dialog.
    if (!this.service.isGoback || document.querySelector('dialog[open]')) return;
    if (document.getElementById('responsivesearch')?.className) {
      this.events.publish('serach:backbutton');
    } else if (kept.get('islaunchfromextmodule') !== 'true') {
      void this.goback();
    } else {
      void this.navigateBack([pageKind().admin ? '/admin' : `/${modelOfPage()}${this.homePage()}`]);
    }
  }

  private homePage(): '/home' | '/index' {
    return this.multiTenancy.rbtInterface === 'LXP' ? '/home' : '/index';
  }

  private withoutModel(path: string): string {
    return path.replace(this.multiTenancy.currentDomainModel, '');
  }

  /** In a tenant of one topic its only item leads nowhere. */
  protected isSingleTrail(): boolean {
    return (
      this.multiTenancy.isCompleteVersion === 'no' &&
      !pageKind().admin &&
      this.multiTenancy.topicStructure === 'Single Topic Multiple LI' &&
      this.breadcrumbs().length === 1
    );
  }
}

const modelOfPage = () => (addressHolds('b2b') ? 'b2b' : 'b2c');

const rootOf = ({ rootmodule }: BreadCrumbItem) =>
  pageKind().admin ? `/${rootmodule}` : `${modelOfPage()}/${rootmodule}`;
