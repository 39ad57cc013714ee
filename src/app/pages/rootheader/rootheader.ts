import { Component, type ElementRef, inject, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { AppBaseComponent } from '../../appbase';
import { MultilingualModule } from '../../appservices/multilingual';
import { MultiTenancy } from '../../appservices/multitenancy';
import { SignInForm } from '../../auth/component/signin/signinform';
import { TypedName } from '../../auth/typedname';
import { DialogHead } from '../../shared/dialoghead';
import { CartButton } from '../layout/cartbutton';
import { ProjectLogo } from '../../shared/projectlogo';

/** The bar for visitors: the organisation's logo, the cart where it sells courses, and the way in. */
@Component({
  selector: 'app-root-header',
  imports: [CartButton, DialogHead, MultilingualModule, ProjectLogo, SignInForm],
  templateUrl: './rootheader.html',
  styleUrl: './rootheader.css',
})
export class RootHeaderComponent extends AppBaseComponent {
  private readonly _multiTenancy = inject(MultiTenancy);
  private readonly router = inject(Router);
  private readonly typedName = inject(TypedName);
  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');

  protected readonly isReady = signal(false);
  protected readonly isShoppingCartEnabled = signal(false);
  protected readonly isOpen = signal(false);

  constructor() {
    super();
    void this.start();
  }

  private async start(): Promise<void> {
    const { _appSessionObject, _commonService } = this._base;
    await _commonService.isAppInitialized();
    await this._multiTenancy.loadLogoManagement();
    const modules = await _appSessionObject.getDomainSetting('chkModules');
    this.isShoppingCartEnabled.set(modules.some(({ SwitchValue }) => SwitchValue === 'Shopping Cart'));
    this.isReady.set(true);
    void this._multiTenancy.setProjetIconTitle();
    _commonService.showMainUI(true);
  }

  /** Each time a new form: nothing is left of what was typed before. */
  protected openLogin(): void {
    this.typedName.text = '';
    this.isOpen.set(true);
    this.dialog().nativeElement.showModal();
  }

  protected closed(): void {
    this.isOpen.set(false);
    // The form may have left its step in the address.
    void this.router.navigate([], { queryParamsHandling: 'preserve', replaceUrl: true });
  }

  protected async redirectlogo(click: Event): Promise<void> {
    click.preventDefault();
    // Past an empty page, so that the catalogue is built afresh.
    await this._base._navigation.navigate(['approot', 'clearhistory']);
    await this._base._navigation.navigate(['approot', 'listcatalogue']);
  }
}
