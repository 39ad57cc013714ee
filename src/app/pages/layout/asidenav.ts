import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, effect, type ElementRef, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { filter, firstValueFrom, type Observable } from 'rxjs';
import { BackButton } from '../../../device';
import { environment } from '../../../environments/environment';
import { AppBaseComponent } from '../../appbase';
import { MultilingualModule } from '../../appservices/multilingual';
import { MultiTenancy } from '../../appservices/multitenancy';
import { enAppSession, type SessionKey } from '../../appsessionobjects/enappsession';
import { kept } from '../../appsessionobjects/kept';
import { AppGuard } from '../../auth/guards';
import { Icon } from '../../icon';
import { screenPaths } from '../../learning/modules';
import type { MenuModuleItem } from '../../model/domain';
import { rowsOf } from '../../model/rowsof';
import { pageKind } from '../../pagekind';
import { administrationEntries, iconOf, learnerEntries } from './menuentries';
import { ProjectLogo } from '../../shared/projectlogo';
import { ThemedIcon } from '../../shared/themedicon';
import { SideMenu } from './sidemenu';

const TRIES = 5;

interface Entry {
  readonly label: string;
  /** Below the tenant's model, or the whole path in the administration area. */
  readonly path: string;
  readonly href: string;
  readonly icon: string;
  readonly iconClass?: string;
  readonly picture?: string;
}

/** The modules that the learner may open, beside the page or in a drawer; on phones the first ones at the bottom too. */
@Component({
  selector: 'app-aside-nav',
  imports: [Icon, MultilingualModule, NgTemplateOutlet, ProjectLogo, ThemedIcon],
  templateUrl: './asidenav.html',
  styleUrl: './asidenav.css',
})
export class AsideNavComponent extends AppBaseComponent {
  private readonly _multiTenancy = inject(MultiTenancy);
  private readonly backButton = inject(BackButton);
  private readonly guard = inject(AppGuard);
  private readonly router = inject(Router);
  protected readonly menu = inject(SideMenu);
  protected readonly location = location;

  private readonly isAdmin = pageKind().admin;
  private readonly screens = screenPaths();
  private readonly modules = signal<readonly MenuModuleItem[]>([]);
  protected readonly isLoading = signal(true);
  private readonly drawer = viewChild.required<ElementRef<HTMLDialogElement>>('drawer');

  private readonly arrivals = this.router.events.pipe(filter((event) => event instanceof NavigationEnd));
  private readonly address = toSignal(this.arrivals);
  protected readonly entries = computed(() => {
    const isPhone = this._base._commonService.isMobile();
    return this.isAdmin
      ? administrationEntries(this.modules(), isPhone).map((node) => this.nodeEntry(node))
      : learnerEntries(this.modules(), isPhone, this.screens).map((module) => this.moduleEntry(module));
  });

  constructor() {
    super();
    void this.load();
    // A menu that could not be had at first comes with the next page.
    this.arrivals.pipe(takeUntilDestroyed()).subscribe(() => {
      if (!this.isLoading() && !this.modules().length) void this.load();
    });
    effect((onCleanup) => {
      const drawer = this.drawer().nativeElement;
      if (!this.menu.isOpen()) return drawer.close();
      drawer.showModal();
      onCleanup(this.backButton.register(1000, () => this.closeMenu()));
    });
  }

  private get currentDomainModel(): string {
    return `/${this._multiTenancy.currentDomainModel}`;
  }

  private async load(): Promise<void> {
    const { _commonService } = this._base;
    this.isLoading.set(true);
    const domainId = await _commonService.isAppInitialized();
    if (this.isAdmin) {
      await this.fill(enAppSession.adminModule, () => _commonService.getAdminModule(domainId));
    } else if (!environment.isSandbox) {
      await this.fill(enAppSession.userModule, () => _commonService.getUserModule(domainId));
    }
    this.isLoading.set(false);
  }

  /** Takes the stored list, or else the server's. Without either the menu stays empty. */
  private async fill(key: SessionKey, ask: () => Observable<MenuModuleItem[]>): Promise<void> {
    this.modules.set(rowsOf(this._base.session(key)));
    for (let tries = 0; tries < TRIES && !this.modules().length; tries++) {
      try {
        const reply = await firstValueFrom(ask());
        this._base._encryptedStorage.set(key, JSON.stringify(reply));
        this.modules.set(reply);
        return;
      } catch {
        // The next try may have more luck.
      }
    }
  }

  private moduleEntry({ Name, path, iconClass }: MenuModuleItem): Entry {
    const href = `${this.currentDomainModel}/${path}`.replace('//', '/');
    return { label: Name, path, href, icon: iconOf(path), iconClass };
  }

  private nodeEntry({ Name, Ref_MenuStructure_ID, ImagePath }: MenuModuleItem): Entry {
    const path = `admin/subpagelist/${Ref_MenuStructure_ID}`;
    const picture = ImagePath && this._base.domainProtoCol + ImagePath;
    return { label: Name, path, href: `/${path}`, icon: 'flag', picture };
  }

  protected getActiveClass(path: string): string {
    this.address();
    return this._base._commonService.getActiveClass(this.currentDomainModel, path);
  }

  /** The menu does nothing in the area where the learner is; the tabs of phones lead to its start. */
  protected async menuClick(
    click: MouseEvent,
    { path, href }: Entry,
    isThere = !!this.getActiveClass(path),
  ): Promise<void> {
    // The browser opens new tabs and windows itself.
    if (click.ctrlKey || click.metaKey || click.shiftKey) return;
    click.preventDefault();
    this.closeMenu();
    if (isThere) return;
    kept.remove('launchedFromLP');
    kept.set('AssingedCourse', 'true');
    this._base._breadCrumbService.clearAll();
    await this.router.navigateByUrl(href);
  }

  protected async redirectlogo(click: Event): Promise<void> {
    click.preventDefault();
    this.closeMenu();
    const home = await this.guard.getDefaultUrl();
    const isThere = location.pathname.includes(home) || location.pathname.includes('home');
    if (!isThere) await this._base._navigation.navigate([home]);
  }

  protected closeMenu(): void {
    this.menu.isOpen.set(false);
  }
}
